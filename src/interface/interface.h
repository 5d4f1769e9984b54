#pragma once
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "interface/black_bar_text.h"
#include "interface/character_dialog.h"
#include "interface/deploy_inv.h"
#include "interface/dialog_hint.h"
#include "interface/dialog_ho.h"
#include "interface/dialogs/dialogs.h"
#include "interface/energy_panel.h"
#include "interface/frame_subroom.h"
#include "interface/hud_buttons.h"
#include "interface/info_panel.h"
#include "interface/inventory.h"
#include "interface/item_panel.h"
#include "interface/key_tasks.h"
#include "interface/keyboard.h"
#include "interface/panel_notification.h"
#include "interface/pause.h"
#include "interface/popup.h"
#include "interface/recharge_button.h"
#include "interface/scale_panel.h"
#include "interface/skull_button.h"
#include "interface/story_dialog.h"
#include "interface/strategy_guide.h"
#include "interface/task_panel.h"
#include "interface/task_panel_mini_ho.h"
#include "interface/text_dialog.h"
#include "interface/travel_map.h"
#include "interface/tutorial.h"
#include "interface/video_dialog.h"
#include "interface/window_stack.h"

class Game;

// The layer of widgets over the scene. Each widget is an object `int_<name>` under the widget host, at a
// depth of its own: larger is nearer the player.
class Interface {
 public:
  explicit Interface(Game& game);

  // The object under which every widget hangs, and the layer for what flies over them.
  static constexpr const char* originhub = "int_hub";
  static constexpr const char* int_top = "int_top";

  // Read a widget's scene file, `<name>.xml` in the interface's folder.
  void LoadWidget(const std::string& name);
  // Put a widget's object under the host. DIRECTION -1 or 1 keeps it at the left or right edge of wide
  // screens: `position` is its x at the design width.
  void WidgetAdd(const std::string& name, float depth, int direction = 0, float position = 0);
  // The same for a part of a widget, by its full name.
  void KeepAtEdge(const std::string& object, int direction, float position);
  void WideScreenUpdate();  // after a change of the layout's width

  // The input lock: one switch that keeps presses from everything below it. The last call wins.
  void Lock(bool on);
  bool IsLocked() const;
  // Something that lies over the game and stops its time has come or gone: time goes on for what is on top.
  void LetTimeGoOn();
  // Input of all widgets, for the length of a room switch.
  void InterfaceSetInput(bool on);
  // The widgets around the scene, for the length of a story video or a conversation. Which they are depends
  // on what is being played. What begins in the dark wants them gone at once.
  void InterfaceSetVisible(bool on, bool fade = true);
  // A mode after the story has only some of them.
  void FitHud();
  // For good: where nothing is played there are only captions, videos and windows.
  void HideHud();
  void WidgetSetVisible(const std::string& name, bool on, bool fade);
  void WidgetSetInput(const std::string& name, bool on);
  // The bag and the panels of puzzles and searches take turns at the foot of the screen.
  void MakeWayForPanel(bool on);
  // A close-up closes by itself, perhaps just as the player is about to do so, or while he still works in it.
  // Until half a second after it has gone, no press where it was reaches what lies behind. `frame` and
  // `close_button` say where that is.
  void ClosesByItself(const std::string& frame, const std::string& close_button);
  bool HasJustClosed() const;
  // Is the back key still meant for that close-up? Not when the player has opened something since.
  bool IsBackLate(bool is_anything_open) const;
  // A close-up has gone, or a move of a puzzle is over: presses count again. One that came just before is
  // answered now.
  void AnswerEarlyPress();
  // Something has kept the player waiting since `began`: his last press counts, if what he pressed still
  // takes it.
  void AnswerPressSince(double began);
  // A button that one presses again and again, each time for a move that takes a while. Presses on such
  // buttons that come during a move are counted, and answered one after the other.
  void CountPresses(const std::string& button) { counted_.insert(button); }

  // The player goes on to another scene or zone: what was said of this one goes.
  void LeaveFor(const std::string& place);

  // A button's glow: its focus object fades in and out, from wherever the last fade stopped.
  void BindGlow(const std::string& button, const std::string& focus, double full_seconds = 0.3);

  Inventory inventory;
  BlackBarText blackbartext;
  FrameSubroom frame_subroom;
  DeployInv deploy_inv;
  VideoDialog dialog_video;
  CharacterDialog dialog_character;
  StoryDialog dialog_story;
  Popup popup;
  TaskPanel task_panel;
  ItemPanel item_panel;
  TaskPanelMiniHo task_panel_mini_ho;
  DialogHo dialog_ho;
  KeyTasks key_tasks;
  Tutorial tutorial;
  TextDialog dialog;
  RechargeButton button_hint, button_skip;
  DialogHint dialog_hint;
  InfoPanel info_panel;
  PanelNotification panel_notification;
  HudButtons hud_buttons;
  SkullButton skull_button;
  ScalePanel scale_panel;
  TravelMap map;
  StrategyGuide strategy_guide;
  WindowStack window_stack;
  Pause pause;
  Dialogs dialogs;
  EnergyPanel energy_panel;
  Keyboard keyboard;

 private:
  struct Placement {
    int direction;
    float position;
  };
  struct Press {
    std::string button;
    Point at, in_button;  // the button may move
  };
  void Place(const std::string& object, const Placement& placement);
  void Pressed(const Object* target);  // anywhere; null where nothing takes it
  bool IsButton(const Object* object) const { return object && buttons_.contains(object->name); }
  std::optional<Press> Counted(const Object* target) const;
  const Object* BelowLock(Point at) const;
  void PressedTooEarly();
  void AnswerPressBy(double end);
  bool AnswerCounted();

  Game& game_;
  std::map<std::string, Placement> placements_;  // by object
  std::set<std::string> buttons_;                // whatever glows under the pointer
  std::set<std::string> counted_;                // buttons whose presses are counted
  std::optional<Press> turning_;                 // the last of their presses, while one is being answered
  std::vector<Press> waiting_;
  double heard_press_ = -1, locked_press_ = -1;  // when the player last pressed, and when in vain
  Point locked_at_;
  std::string locked_on_;  // what lay there below the lock; empty for nothing
  double closed_by_itself_ = -10;
};
