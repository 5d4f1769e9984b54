#pragma once
#include <map>
#include <string>
#include <vector>

#include "interface/interface.h"
#include "runtime/messages.h"
#include "runtime/scene.h"
#include "shell/chapter.h"
#include "shell/event_queue.h"
#include "shell/module.h"
#include "shell/port.h"
#include "shell/progress.h"
#include "shell/record.h"
#include "shell/rooms.h"
#include "shell/zones.h"
#include "story/story.h"

class App;

// One chapter being played. It owns everything but what lasts for the whole run (see App); a chapter switch
// destroys it and builds the next, so nothing has to be cleaned up.
class Game {
 public:
  Game(App& app, const Chapter& chapter);
  ~Game();

  App& app;
  const Chapter chapter;
  Record& record;  // lives in App: it is carried over a chapter switch

  Scene scene;
  Messages messages;
  std::vector<ProgressRow> progress_names;  // the walkthrough, in order
  std::vector<std::string> room_names;      // the scenes, in the order in which they were made
  std::map<std::string, Module> modules;    // by scene and zone object: "rm_attic1", "zz_boxes1"

  Progress progress;
  EventQueue events;
  Port port;
  Interface interface;
  Rooms rooms;
  Zones zones;
  Story story;

  // Put the profile's game mode into force: for the scenes' look, and for the widgets, which are told.
  void UpdateGameMode();
  // Let every scene put on again the look that depends on the mode.
  void UpdateSceneLooks();
  // How far the hint and the skip have recharged: it counts however the game ends. What still recharges
  // changes all the time, which is no reason to save.
  void RecordRecharges(bool is_saved_anyway);
  // What the widgets keep in the record, written down before the game is left.
  void SaveInterface();
  // Tell the player what went wrong with a saved game, if anything did. `then` runs once he knows.
  void TellNotice(Action then = {});
  // Leave this chapter for another, once the handler that asks has returned.
  void LevelSwitch(const std::string& chapter);
  // In the menu nothing is played: it keeps no events, and where the player is in it is not recorded.
  bool IsMenu() const { return chapter.type.empty(); }
  bool IsLoading() const { return loading_; }
  // What lies on top for the player: the close-up of an open item, a zone, or the scene.
  std::string Place() const;
  Tasks& tasks() { return scene.tasks(); }

  // The words that content uses most.
  void Lock(bool on) { interface.Lock(on); }
  Scene::Awaiter Play(std::string animation, std::string sound = "");
  void complete(const std::string& event);  // mark it done and fire it
  // Do all these as loading a saved game does them: nothing flies, nothing is reported or paid for.
  void Replay(const std::vector<std::string>& steps);

 private:
  void MenuLoad();
  void LevelLoad();
  void MakeRecords();
  void GotoStartRoom();
  bool loading_ = true;
};
