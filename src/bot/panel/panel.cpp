/*
 * Draws the developers' bar of buttons and labels, opens one list at a time below it, and turns
 * hot keys and presses into calls on the game. What outlasts the panel sits in the Setting passed
 * in; the open list and the measured times are its own. When a setting that shows on the bar or
 * the open list changes, DrawButtons builds the bar anew, while Advance keeps labels and
 * visibility up to date after each frame. ButtonDown is a toggle, so the press of a step or a room
 * calls it once more to close the list.
 */
#include "bot/panel/panel.h"

#include <algorithm>
#include <cstdio>
#include <functional>
#include <map>
#include <utility>

#include "bot/panel/jumps.h"
#include "interface/scene_view.h"
#include "runtime/log.h"
#include "runtime/scene_file.h"
#include "runtime/window.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"

namespace {

constexpr const char* kRoot = "cheater";
constexpr const char* kButtons = "cheater_buttons";
constexpr float kOverAll = 13;
constexpr float kShort = Plate::kLine, kTall = 60;  // the height of a button
constexpr float kBeside = PagedList::kWidth + 8;    // what else belongs to a list stands there

constexpr const char* kRoomView = "spr_cheater_room_miniback";
constexpr Point kView{196, 147};

// What is to be known at any time, with its width.
constexpr std::pair<const char*, float> kLabels[] = {{"current_room", 140},
                                                     {"current_subroom", 130},
                                                     {"current_lock", 106},
                                                     {"current_fps", 62},
                                                     {"current_version", 56}};
constexpr Tint kRed{0.6f, 0.1f, 0.1f}, kGreen{0.1f, 0.3f, 0.14f};

double SecondsSince(std::chrono::steady_clock::time_point moment) {
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - moment).count();
}

// A list and its button.
struct List {
  const char* name;
  const char* words;
  bool is_in_menu;
};
// The buttons follow this order. In the menu only the lists marked true get one.
constexpr List kLists[] = {{"progress", "Steps", false},
                           {"room", "Rooms", false},
                           {"execute", "Console", true},
                           {"music", "Music", true}};

std::string ListOf(const std::string& name) { return "cheater_" + name + "_list"; }

// Everything hangs below the root, which is made before the first part of it.
Game& MakeRoot(Game& game) {
  // This runs in the first initialiser of the constructor, because the lists and the sound board
  // are built under the parents made here. The root stays hidden until ShowOrHide runs.
  LoadSceneFile(game.scene, game.app.pictures, game.app.assets + "/developer/panel.xml");
  game.scene.Make(kRoot, Kind::Plain, "root").Depth(kOverAll).Visible(false).Input(false);
  for (const List& list : kLists) {
    game.scene.Make(ListOf(list.name), Kind::Plain, kRoot).X(8).Visible(false).Input(false);
  }
  return game;
}

// What is to be done stands out by its kind, what is done by a colour of its own.
Tint TintOf(const std::string& event, bool is_done) {
  static const std::map<std::string, Tint> kKinds{
      {"opn", {0.72f, 0.74f, 0.86f}}, {"get", {0.96f, 0.94f, 0.8f}},  {"use", {0.94f, 0.84f, 0.93f}},
      {"clk", {0.8f, 0.93f, 0.95f}},  {"win", {0.95f, 0.78f, 0.74f}}, {"see", {0.78f, 0.92f, 0.76f}},
      {"dlg", {0.78f, 0.92f, 0.76f}}};
  // Done goes before kind. A prefix that is not in the table gets the default tint.
  if (is_done) return {0.45f, 0.75f, 0.68f};
  const auto kind = kKinds.find(GetObjectPrefix(event));
  return kind == kKinds.end() ? Tint{} : kind->second;
}

}  // namespace

// game_ is declared first and therefore set first, so MakeRoot has run before any other member
// touches the scene. Keep that order in the class. The music's columns are 400 wide for its long
// paths, which leaves 800 / 400 = 2 of them on show.
Panel::Panel(Game& game, Setting& setting)
    : game_(MakeRoot(game)),
      tools_(game, setting.speed),
      review_(game),
      progress_(game.scene, "progress"),
      rooms_(game.scene, "room"),
      music_(game.scene, "music", 400),
      sound_board_(game, ListOf("music")),
      console_(game),
      set_(setting) {
  Scene& scene = game.scene;
  scene["obj_cheater_soundhelper"].Position({kBeside, 0});
  AddPlate(scene, ListOf("progress"),
           {.name = "progress_step",
            .area = {kBeside, 24, 120, Plate::kLine},
            .words = "Next step",
            .press = [this] { Step(), ShowProgress(); }});
  // Made without words: ShowProgress writes them, since they change with the setting.
  AddPlate(scene, ListOf("progress"),
           {.name = "progress_check_back", .area = {kBeside, 46, 120, Plate::kLine}, .press = [this] {
              set_.is_show_done = !set_.is_show_done;
              ShowProgress();
            }});
  scene.Make(kRoomView, Kind::Plain, ListOf("room")).Position({kBeside + kView.x / 2, 24 + kView.y / 2});
  DrawButtons();
}

// --- Keys

void Panel::HotKey(int key) {
  // The numbers are virtual key codes of Windows. 112 is F1, and Alt is added on top, so F1 with
  // and without it are different keys here.
  constexpr int kAltF1 = 112 + Window::kWithAlt;
  const auto review = [this] { review_.ReviewMode(); };
  const auto larger = [this] { review_.Resize(0.1f); };
  const auto smaller = [this] { review_.Resize(-0.1f); };
  const struct {
    int key;
    const char* name;
    std::function<void()> act;  // empty: somebody else's key
    bool is_for_review = false;
  } keys[] = {
      {9, "Tab"},
      {19, "Pause/Break", review, true},
      {32, "Space", [this] { SkipMG(); }},
      {'H', "H"},
      {'I', "I", [this] { tools_.InterfaceSetVisible(); }},
      {'Q', "Q", [this] { Step(); }},
      {'S', "S", [this] { SkipVideo(); }},
      {'T', "T"},
      {107, "(Numpad) +", larger, true},
      {109, "(Numpad) -", smaller, true},
      {112, "F1"},
      {113, "F2"},
      {114, "F3"},
      {115, "F4"},
      {116, "F5"},
      {123, "F12", review, true},
      {187, "=", larger, true},
      {189, "-", smaller, true},
  };
  // During a review Alt+F1 goes on to the table, which has no entry for it, and so does nothing.
  if (key == kAltF1 && !IsReviewing()) return HandleAltF1();
  for (const auto& known : keys) {
    // While a review is on, only its own keys pass, so that Space or Q can't move the game that
    // stands still.
    if (known.key != key || (IsReviewing() && !known.is_for_review)) continue;
    Log(std::string("[cheater]: Hot key ") + known.name + " pressed");
    // A key without an act is logged and nothing more.
    if (known.act) known.act();
  }
}

void Panel::HandleAltF1() {
  set_.is_shown = !set_.is_shown;
  // An open list is closed whether the panel comes or goes, so it reappears without one.
  if (!open_.empty()) ButtonDown(open_);
  ShowOrHide();
}

// It would be in the way of the picture that is looked at.
void Panel::ShowOrHide() {
  // Advance asks this after each frame, which is how the panel goes and comes back with a review.
  const bool on = set_.is_shown && !IsReviewing();
  game_.scene[kRoot].Visible(on).Input(on);
}

// --- Buttons

void Panel::DrawButtons() {
  Scene& scene = game_.scene;
  // The bar is built from nothing each time, so its height, its lit buttons and the choice of
  // buttons follow the state of the moment.
  if (scene.HasObject(kButtons)) scene[kButtons].Delete();
  scene.Make(kButtons, Kind::Plain, kRoot);
  // The lists and the tools begin at 20 + 4 = 24 under a short bar and at 60 + 4 = 64 under a tall
  // one.
  const float height = set_.is_tall ? kTall : kShort, below = height + 4;
  for (const List& list : kLists) scene[ListOf(list.name)].Y(below);
  DrawBar(height);
  // The label plates come out of DrawBar empty, so they are written only after it.
  DrawLabels();
  if (set_.has_tools) DrawTools(below);
}

void Panel::DrawBar(float height) {
  Scene& scene = game_.scene;
  // A plate without a press still catches one, so a click between two buttons doesn't reach the
  // game.
  AddPlate(scene, kButtons,
           {.name = "buttons_ground",
            .area = {-kWideMargin, -4, kWidestLayout, height + 4},
            .colour = Plate::kGround});
  float x = 4;
  // Each button moves x on by its width and a gap of 2: the first begins at 4 and is 52 wide, so
  // the next begins at 58. Buttons left out in the menu leave no hole.
  const auto add = [&](const std::string& name, float width, const std::string& words, bool is_lit,
                       Action press) {
    AddPlate(scene, kButtons,
             {.name = name,
              .area = {x, 1, width, height - 2},
              .words = words,
              .colour = is_lit ? Plate::kLit : Plate::kFace,
              .press = std::move(press)});
    x += width + 2;
  };

  // The setting goes to TurnOver by reference and is flipped in place, outside the panel, so the
  // next chapter's panel finds it.
  add("but", 52, "Tools", set_.has_tools, [this] { TurnOver(set_.has_tools); });
  for (const List& list : kLists) {
    if (game_.IsMenu() && !list.is_in_menu) continue;
    add(std::string(list.name) + "_back", 60, list.words, open_ == list.name,
        [this, name = list.name] { ButtonDown(name); });
  }
  for (const auto& [name, width] : kLabels) {
    AddPlate(scene, kButtons,
             {.name = name, .area = {x, 1, width, height - 2}, .colour = Plate::kGround, .centred = false});
    x += width;
  }
  add("mode_back", 44, "Tall", set_.is_tall, [this] { TurnOver(set_.is_tall); });
  add("skip_back", 68, "Skip film", false, [this] { SkipVideo(); });
  add("sound_back", 52, "Sound", set_.has_sound, [this] { SoundOnOff(); });
  if (!open_.empty()) add("close", 28, "✕", false, [this] { ButtonDown(open_); });
}

void Panel::DrawTools(float top) {
  constexpr float kStep = Plate::kLine + 1;
  // A list of its own, because the loop below moves each action out of it.
  std::vector<Tools::Tool> tools = tools_.List();
  // Ten tools make a ground 10 * 21 + 7 = 217 high, with a margin around the rows.
  AddPlate(game_.scene, kButtons,
           {.name = "but_toggles_ground",
            .area = {0, top - 4, 358, float(tools.size()) * kStep + 7},
            .colour = Plate::kGround});
  for (std::size_t i = 0; i < tools.size(); ++i) {
    AddPlate(game_.scene, kButtons,
             {.name = "but_toggle_" + tools[i].name,
              .area = {4, top + float(i) * kStep, 350, Plate::kLine},
              .words = std::to_string(i + 1) + ") " + tools[i].label,
              .press = std::move(tools[i].run),
              .centred = false});
  }
}

void Panel::TurnOver(bool& setting) {
  setting = !setting;
  DrawButtons();
}

void Panel::ButtonDown(const std::string& list) {
  // list may be open_ itself, as from the close button and Alt+F1. The comparison comes before the
  // assignment, but afterwards list has changed as well, so from here on only open_ is read.
  open_ = open_ == list ? "" : list;
  for (const List& each : kLists) {
    game_.scene[ListOf(each.name)].Visible(open_ == each.name).Input(open_ == each.name);
  }
  // Told at each change, so that the console also closes when another list takes its place.
  console_.Open(open_ == "execute");
  // Contents are gathered at each opening and so show the chapter as it is now.
  if (open_ == "progress") ShowProgress();
  if (open_ == "room") ShowRooms();
  if (open_ == "music") ShowMusic();
  DrawButtons();
}

// --- Lists

void Panel::ShowProgress() {
  std::vector<PagedList::Record> records;
  const std::vector<ProgressRow>& rows = game_.progress_names;
  for (std::size_t row = 0; row < rows.size(); ++row) {
    const std::string& event = rows[row].event;
    const bool is_done = game_.progress.IsEventDone(event);
    // Rows left out here make the place in the list differ from the row: with rows 0 to 9 done and
    // hidden, row 10 becomes record 0. Shade needs the place, Jump the row.
    if ((is_done && !set_.is_show_done) || !game_.progress.HasRecord(event)) continue;
    // The size before the push is the index the record will get. A find is shaded alone because
    // Jump does it alone.
    const auto shade = [this, number = records.size(), is_find = IsFind(event)](bool on) {
      return [this, number, is_find, on] { progress_.Shade(number, is_find, on); };
    };
    records.push_back({event, TintOf(event, is_done), [this, row] { Jump(row); }, shade(true), shade(false)});
  }
  progress_.Show(std::move(records));
  game_.scene["txt_cheater_progress_check_back"].Words(set_.is_show_done ? "Hide done" : "Show done");
}

void Panel::Jump(std::size_t row) {
  // Such a chapter moves on by stages, so whichever row is pressed, it is one step.
  if (game_.chapter.type == "scr") {
    Step();
    return ButtonDown("progress");
  }
  // next parts what was from what is to come. With next at 12, row 5 goes back, row 20 does 12 to
  // 20, and row 12 does just itself. Finds are asked for first, since they are done alone wherever
  // they stand.
  const std::size_t next = ProgressFind(game_);
  if (IsFind(game_.progress_names[row].event)) {
    ProgressExecuteOne(game_, row);
  } else if (row < next) {
    ProgressGoBack(game_, row);
  } else {
    ProgressExecute(game_, next, row);
  }
  // The press came from the open list, so this closes it.
  ButtonDown("progress");
}

void Panel::ShowRooms() {
  std::vector<PagedList::Record> records;
  for (const std::string& room : game_.room_names) {
    if (game_.rooms.LeadsOut(room)) continue;
    const std::string kind = GetObjectPrefix(room);
    const Tint colour = kind == "ho" ? Tint{1, 1, 0.8f} : kind == "mg" ? Tint{1, 0.85f, 1} : Plate::kFace;
    // The handlers hold their own copy of the room, as they are called long after this loop.
    const auto go = [this, room] {
      game_.rooms.GotoRoom(room);
      ButtonDown("room");
    };
    records.push_back({room, colour, go, [this, room] { ShowRoomMiniback(room); },
                       [this] { game_.scene[kRoomView].Visible(false); }});
  }
  rooms_.Show(std::move(records));
  // No row is pointed at yet, and a press may have closed the list with a picture still on.
  game_.scene[kRoomView].Visible(false);
}

void Panel::ShowRoomMiniback(const std::string& room) {
  game_.scene[kRoomView].Visible(true);
  ShowView(game_.app, game_.scene, kRoomView, {game_.chapter.Home() + "/" + room}, kView);
}

void Panel::ShowMusic() {
  std::vector<PagedList::Record> records;
  for (const char* channel : {"sfx", "env", "mus_env"}) {
    // A record of nothing but a path has no press, so its plate is only there to be read.
    for (const std::string& path : game_.story.sound.GetAudio(channel)) records.push_back({path});
  }
  music_.Show(std::move(records));
}

// --- What the keys do, too

// The search against the clock goes on by stages, which its places can skip.
void Panel::Step() {
  // In the menu there is no step to do, and a subroom's animation is left to finish first.
  if (game_.IsMenu() || game_.zones.subroom_anim()) return;
  if (game_.chapter.type != "scr") return ProgressStep(game_);
  if (const auto skip = game_.modules[game_.rooms.GetCurrentRoom()].skip) skip();
}

void Panel::SkipVideo() {
  game_.interface.dialog_video.SkipClick();
  game_.interface.dialog_character.SkipClick();
}

// Whenever the player could skip it, charged or not.
void Panel::SkipMG() {
  // A subroom goes before the room behind it, so the skip belongs to what lies on top.
  const std::string place =
      game_.zones.IsInSubRoom() ? game_.zones.GetCurrentSubRoom() : game_.rooms.logical_room();
  if (!place.starts_with("mg_") && !place.starts_with("zz_")) return;
  // The input of the game's own skip button tells whether a skip is on offer. It is only read, not
  // pressed.
  if (!game_.scene["int_button_skip_impl"]->input || game_.interface.IsLocked()) return;
  if (const auto skip = game_.modules[place].skip) skip();
}

void Panel::SoundOnOff() {
  constexpr double kUsual = 0.7;
  set_.has_sound = !set_.has_sound;
  // One volume for all four outputs, 0 or 0.7, whatever each of them had before.
  for (const AudioOutput output :
       {AudioOutput::Effects, AudioOutput::Ambience, AudioOutput::Soundtrack, AudioOutput::Voice}) {
    game_.app.audio->SetVolume(output, set_.has_sound ? kUsual : 0);
  }
  DrawButtons();
}

// --- Labels

void Panel::Advance() {
  tools_.Advance();
  review_.Advance();
  ShowOrHide();

  const bool is_locked = game_.interface.IsLocked();
  // True only in the frame in which the lock changes. Locked at 10.0 s and released at 12.5 s, it
  // leaves 2.5 s for the label, which stands until the next release.
  if (is_locked != std::exchange(was_locked_, is_locked)) {
    if (!is_locked) locked_seconds_ = SecondsSince(locked_since_);
    locked_since_ = std::chrono::steady_clock::now();
  }
  constexpr double kCountSeconds = 0.2;
  ++frames_;
  // Counting over more than 0.2 s steadies the number: 13 frames in 0.25 s give 52. counted_since_
  // begins at the clock's epoch, so the first count as a rule ends at once with a rate near 0.
  if (const double seconds = SecondsSince(counted_since_); seconds > kCountSeconds) {
    frame_rate_ = frames_ / seconds;
    frames_ = 0;
    counted_since_ = std::chrono::steady_clock::now();
  }
  // Hidden labels are not kept up; the first frame after the panel is shown writes them.
  if (set_.is_shown) DrawLabels();
}

void Panel::DrawLabels() {
  const auto number = [](const char* format, double value) {
    // snprintf cuts off whatever goes beyond these 40 characters, the closing zero included.
    char words[40];
    std::snprintf(words, sizeof words, format, value);
    return std::string(words);
  };
  Scene& scene = game_.scene;
  WriteOnPlate(scene, "current_room", game_.rooms.GetCurrentRoom());
  WriteOnPlate(scene, "current_subroom", game_.zones.GetCurrentSubRoom());
  // The length of a lock is known only at its end, so until then there are just words.
  WriteOnPlate(scene, "current_lock",
               was_locked_ ? "input locked" : number("was locked %.1f s", locked_seconds_));
  ColourPlate(scene, "current_lock", was_locked_ ? kRed : kGreen);
  WriteOnPlate(scene, "current_fps", number("fps: %.1f", frame_rate_));
  WriteOnPlate(scene, "current_version", std::string("ver: ") + OSSMERE_VERSION);
}
