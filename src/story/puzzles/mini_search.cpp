/*
 * Runs a small search in a zone and keeps its progress in the event record of its win. The
 * constructor wires up presses, hints and event subscribers; Begin starts the search once the
 * earlier events are done. A press goes to Find, or for pairs to Match, which calls Find when two
 * halves fit. Find saves what is left and calls Refresh, which reads it back through Open and sets
 * what takes input. After the last find the event is marked done first and HandOver shows the
 * prize, whose callback then calls the event's handlers.
 */
#include "story/puzzles/mini_search.h"

#include <algorithm>
#include <utility>

#include "interface/cursors.h"
#include "interface/see_off.h"
#include "runtime/json.h"
#include "shell/game.h"
#include "story/scenery.h"

using story::Search;

namespace {

constexpr double kStartSeconds = 0.5, kAppearSeconds = 0.5, kFindSeconds = 1, kLightSeconds = 0.3;

TaskPanelMiniHo::Kind PanelOf(Search::Kind kind) {
  if (kind == Search::Kind::Silhouettes) return TaskPanelMiniHo::Kind::Shapes;
  return kind == Search::Kind::Words ? TaskPanelMiniHo::Kind::Names : TaskPanelMiniHo::Kind::Count;
}

// It was found, and its sparkle is still there.
bool IsFlying(Game& game, const std::string& thing) { return game.scene.HasObject("pfx_" + thing); }

}  // namespace

// event_ is built from zone_, which works only because zone_ is declared before it: zone "desk"
// gives "win_deskho". The search is held by reference and must outlive this object.
MiniSearch::MiniSearch(Game& game, const std::string& room, std::string zone, const Search& search)
    : game_(game), search_(search), zone_(std::move(zone)), event_("win_" + zone_ + "ho") {
  for (std::size_t i = 0; i < std::size_t(search.count); ++i) {
    if (search.kind != Search::Kind::Pairs) {
      Bind(Name(i), [this, i] { Find(i); });
      continue;
    }
    for (int half = 1; half <= int(Things(i).size()); ++half) {
      const std::string thing = Name(i, half);
      Bind(thing, [this, i, half] { Match(i, half); });
      game.scene.Make(thing + "_add", Kind::Plain, thing)
          .Picture(TaskPanelMiniHo::kLight)
          .Opacity(0)
          .Input(false);
    }
  }

  game.story.stage.Expect("spr_" + zone_ + "_ho_win");
  game.story.hints.Ask(event_, [this] { return NextThing(); });
  Module& hooks = game.modules["zz_" + zone_];
  hooks.open += [this] {
    if (IsRunning()) Show();
  };
  hooks.pre_close += [this] {
    if (IsRunning()) game_.interface.task_panel_mini_ho.Hide();
  };
  // Each event is heard with and without "_end", so Begin may be called more than once; it returns
  // early when the search has started.
  for (const std::string& event : search.earlier) {
    for (const char* phase : {"", "_end"})
      game.events.AddSubscriber(
          event + phase, [this] { Begin(); }, room);
  }
  for (const auto& [thing, event] : search.locks) {
    for (const char* phase : {"", "_end"}) {
      game.events.AddSubscriber(
          event + phase,
          [this, line = Line(std::size_t(thing - 1))] {
            // Refresh comes first, so input and the saved marks follow the lifted lock even when
            // the zone is closed; the panel is touched only while it shows this search.
            Refresh();
            const bool is_shown = IsRunning() && game_.zones.GetCurrentSubRoom() == "zz_" + zone_;
            if (is_shown) game_.interface.task_panel_mini_ho.DeleteMarked(line);
          },
          room);
    }
  }
  game.events.AddSubscriber(event_, [this] {
    if (game_.progress.IsEventDone(event_))
      game_.interface.inventory.AddObject("inv_" + search_.item, "spr_" + zone_ + "_ho_win");
  });
  game.events.AddSubscriber(
      event_, [this] { Refresh(); }, room);
}

Tasks& MiniSearch::tasks() const { return game_.tasks(); }

// Things start without input; Refresh turns it on for those that can be found.
void MiniSearch::Bind(const std::string& thing, std::function<void()> press) {
  game_.story.stage.Expect(thing);
  game_.scene[thing].Input(false).OnPress(std::move(press)).OnHover(HoverCursor(game_, CURSOR_HAND));
}

std::string MiniSearch::Name(std::size_t task, int half) const {
  const std::string name = "spr_" + zone_ + "_obj" + std::to_string(task + 1);
  return half == 0 ? name : name + "_" + std::to_string(half);
}

// Tasks count from 0 in this class, but from 1 in Search, in its maps and in object names.
std::vector<std::string> MiniSearch::Things(std::size_t task) const {
  return search_.Things(zone_, int(task) + 1);
}

std::size_t MiniSearch::Line(std::size_t task) const {
  const auto shared = search_.shared.find(int(task) + 1);
  return shared == search_.shared.end() ? task : std::size_t(shared->second - 1);
}

bool MiniSearch::IsMarked(std::size_t task) const {
  const auto lock = search_.locks.find(int(task) + 1);
  return lock != search_.locks.end() && !game_.progress.IsEventDone(lock->second);
}

std::vector<TaskPanelMiniHo::Line> MiniSearch::Lines() const {
  const std::vector<bool> open = Open();
  std::vector<TaskPanelMiniHo::Line> lines(open.size());
  for (std::size_t i = 0; i < open.size(); ++i) {
    // A task that shares another's line starts at -1, one with its own line at 0, and open tasks
    // are then added to the line they use. With three open tasks, the third sharing the first
    // line, left becomes 2, 1, -1.
    lines[i] = {.left = Line(i) == i ? 0 : -1, .marked = IsMarked(i)};
  }
  for (std::size_t i = 0; i < open.size(); ++i) lines[Line(i)].left += open[i];
  return lines;
}

bool MiniSearch::IsRunning() const {
  return game_.progress.IsEventStart(event_) && !game_.progress.IsEventDone(event_);
}

std::vector<bool> MiniSearch::Open() const {
  // Before the start every task is open and after the win none is; only a running search reads its
  // record.
  std::vector<bool> open(std::size_t(search_.count), !game_.progress.IsEventDone(event_));
  if (!IsRunning()) return open;
  const Json& saved = game_.progress.EventRecord(event_)["task"];
  // With nothing left it would be won: such a record is damaged, and the search begins anew.
  if (!saved.is_array() || std::find(saved.begin(), saved.end(), 1) == saved.end()) return open;
  for (std::size_t i = 0; i < open.size() && i < saved.size(); ++i) open[i] = saved[i] == 1;
  return open;
}

void MiniSearch::Save(const std::vector<bool>& open) {
  Json& record = game_.progress.EventRecord(event_);
  // Open compares with 1, so the flags are written as numbers: open, found, open becomes [1, 0, 1]
  // with "found" 1.
  record["task"] = std::vector<int>(open.begin(), open.end());
  record["found"] = std::count(open.begin(), open.end(), false);
  std::vector<int> marked(open.size());
  for (std::size_t i = 0; i < open.size(); ++i) marked[i] = IsMarked(i);
  record["marked"] = marked;
}

// What opens it has been done: in live play, or in a saved game that was left right there.
void MiniSearch::Begin() {
  const bool is_due =
      std::all_of(search_.earlier.begin(), search_.earlier.end(),
                  [this](const std::string& event) { return game_.progress.IsEventDone(event); });
  if (!is_due || game_.progress.IsEventStart(event_) || game_.progress.IsEventDone(event_)) return;
  Save(Open());
  game_.progress.SetEventStart(event_);
  Refresh();
  if (game_.zones.GetCurrentSubRoom() != "zz_" + zone_) return;
  game_.Lock(true);
  Show();
  game_.scene.After(kStartSeconds, [this] {
    game_.Lock(false);
    game_.story.stage.GiveTip();
  });
}

void MiniSearch::Show() {
  game_.story.hints.PutFirst(event_);
  game_.interface.task_panel_mini_ho.Show(zone_, PanelOf(search_.kind), Lines());
}

void MiniSearch::Refresh() {
  const std::vector<bool> open = Open();
  if (IsRunning()) Save(open);
  const std::vector<TaskPanelMiniHo::Line> lines = Lines();
  int shown = search_.kind == Search::Kind::Silhouettes ? TaskPanelMiniHo::kShapes : search_.count;
  std::set<std::size_t> offered;
  for (std::size_t i = 0; i < lines.size(); ++i) {
    if (lines[i].left > 0 && shown-- > 0) offered.insert(i);
  }
  for (std::size_t i = 0; i < open.size(); ++i) {
    // Find refreshes while the thing is still appearing; it is passed over here and left to the
    // refresh after the wait.
    if (IsFlying(game_, Things(i).front())) continue;
    const bool can_be_found = open[i] && IsRunning() && offered.contains(Line(i)) && !IsMarked(i);
    for (const std::string& thing : Things(i)) {
      game_.scene[thing].Input(can_be_found);
      if (!open[i]) story::ShowFound(game_.scene, search_, thing);
    }
  }
}

// What the hint points at.
HintRecord MiniSearch::NextThing() const {
  if (!IsRunning()) return {};
  const std::vector<bool> open = Open();
  const auto next = std::size_t(std::find(open.begin(), open.end(), true) - open.begin());
  if (next == open.size()) return {};
  // A locked task cannot be pressed yet, so the hint leads to the event that unlocks it.
  if (IsMarked(next)) return game_.story.hints.Find(search_.locks.at(int(next) + 1));
  if (Things(next).size() == 1) return {.type = "click", .place = Things(next).front()};
  return {.type = "use", .thing = Name(next, 1), .place = Name(next, 2)};
}

// --- Playing

// It counts at once, and the next one can be found while it flies. The last one is waited for.
Task MiniSearch::Find(std::size_t task) {
  std::vector<bool> open = Open();
  open[task] = false;
  const bool is_won = std::find(open.begin(), open.end(), true) == open.end();
  TaskPanelMiniHo& panel = game_.interface.task_panel_mini_ho;
  for (const std::string& thing : Things(task)) {
    if (search_.appears) {
      Appear(thing);
    } else {
      SeeOff(game_, thing, panel.Entry(Line(task)));
    }
  }
  panel.DeleteTask(Line(task));
  if (is_won) {
    // The last find is not saved yet: Open takes a running record with nothing open for damaged
    // and would offer everything again. The game is locked instead, and Save comes just before
    // SetEventDone.
    game_.Lock(true);
  } else {
    Save(open);
    Refresh();
  }
  co_await game_.scene.Wait(kFindSeconds);
  if (!is_won) {
    Refresh();
    co_return;
  }
  if (!search_.last.empty()) {
    co_await game_.Play("anm_" + zone_ + "_" + search_.last, search_.last_sound);
  }
  Save(open);
  game_.progress.SetEventDone(event_);
  Refresh();
  HandOver();
}

// The name is taken by value because Find does not wait for this task, and its loop variable is
// gone before the animation ends.
Task MiniSearch::Appear(std::string thing) {
  const std::string light = "pfx_" + thing;
  game_.story.sound.PlayAudio("sfx", "audio/aud_hide_sfx");
  game_.scene[thing].Input(false);
  game_.scene.Make(light, Kind::Sparkle, thing).Scale(2).Input(false);
  const std::vector<Key> rise{{0, smooth, 0}, {kAppearSeconds, smooth, 1}, {kFindSeconds, smooth, 1}};
  co_await game_.scene.Animated(thing, Property::Opacity, rise);
  // IsFlying looks for this light, so deleting it lets Refresh handle the thing again.
  game_.scene[light].Delete();
}

// The prize comes when the player takes it, or with the saved game.
void MiniSearch::HandOver() {
  game_.interface.task_panel_mini_ho.Hide();
  game_.interface.dialog_ho.Show("spr_" + zone_ + "_ho_win", [this] {
    game_.events.CallEventHandler(event_);
    GetObjectSfx(game_);
  });
  if (!search_.behind.empty()) {
    game_.story.stage.AnimPlay("anm_" + zone_ + "_" + search_.behind, {}, search_.behind_sound);
  }
}

// The first half lights up and waits. Pressed again it goes dark, and so does a wrong couple.
Task MiniSearch::Match(std::size_t task, int half) {
  const std::string pressed = Name(task, half), light = pressed + "_add";
  const std::string waiting = std::exchange(waiting_, "");
  if (waiting.empty() && Things(task).size() == 1) {
    Find(task);
    co_return;
  }
  if (waiting.empty() || waiting == pressed) {
    Play(search_.click_sound);
    game_.scene.Fade(light, waiting.empty() ? 1 : 0, kLightSeconds, smooth);
    if (waiting.empty()) waiting_ = pressed;
    co_return;
  }
  // 3 - half turns 1 into 2 and 2 into 1, which names the other half of the same task.
  const bool is_pair = waiting == Name(task, 3 - half);
  // The pressed half lights up in 0.3 s while the waiting one stays lit, then both go dark by 0.6
  // s.
  const std::vector<Key> flash{{0, smooth, 0}, {kLightSeconds, smooth, 1}, {2 * kLightSeconds, smooth, 0}};
  const std::vector<Key> fade{{0, smooth, 1}, {kLightSeconds, smooth, 1}, {2 * kLightSeconds, smooth, 0}};
  Play(is_pair ? search_.right_sound : search_.wrong_sound);
  game_.scene.Animate(waiting + "_add", Property::Opacity, fade);
  game_.scene.Animate(light, Property::Opacity, flash);
  if (is_pair) Find(task);
}

void MiniSearch::Play(const std::string& sound) {
  if (!sound.empty()) game_.story.sound.Effect(sound);
}
