/*
 * Shows a list of tasks on a panel and strikes each off when its objects have flown in. Show
 * copies the list into lines_, LayOut places it and Draw writes the lines. CompleteTask counts
 * down at once, but the line is redrawn and marked done only in Arrived, after the flight if there
 * is an object to fly. When all the lines are done, Event_DialogHo_Show goes out. Init has to come
 * first, as it makes the objects that the other methods move and fill.
 */
#include "interface/task_panel.h"

#include <algorithm>

#include "interface/foot_panel.h"
#include "interface/see_off.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr double kGlowSeconds = 1;
constexpr std::size_t kMostLines = 15, kMostRows = 3, kRowLength = 5;
constexpr float kWidth = 724, kWidestColumn = 190, kRowHeight = 24, kMiddleY = 30;
constexpr unsigned kInk = 0x3A1E14, kLockedInk = 0xA03020;
constexpr float kStrikeLength = 100;

std::string Part(const char* kind, std::size_t line, const char* part = "") {
  return std::string(kind) + "_int_taskpanel_task_" + std::to_string(line + 1) + part;
}

}  // namespace

Tasks& TaskPanel::tasks() const { return game_.tasks(); }

void TaskPanel::Init(float depth) {
  Scene& scene = game_.scene;
  game_.interface.LoadWidget("taskpanel");
  game_.interface.WidgetAdd("taskpanel", depth);
  for (std::size_t i = 0; i < kMostLines; ++i) {
    const std::string panel = "int_taskpanel_impl";
    scene.Make(Part("spr", i), Kind::Plain, panel)
        .Picture("interface/spr_int_taskpanel_glow")
        .Depth(1)
        .Opacity(0);
    scene.Make(Part("txt", i), Kind::Text, panel).Depth(2).Get()->text.size = 19;
    scene.Make(Part("spr", i, "_done"), Kind::Plain, panel)
        .Picture("interface/spr_int_taskpanel_strike")
        .Depth(3);
  }
  reveal_.Init(scene, "int_taskpanel_impl", kFootPanel);
}

void TaskPanel::Show(const std::vector<Line>& lines, const std::string& own_panel) {
  game_.interface.MakeWayForPanel(true);
  if (!own_panel_.empty()) game_.scene[own_panel_].Detach();
  own_panel_ = own_panel;
  if (!own_panel.empty()) game_.scene[own_panel].Attach("int_taskpanel_impl").Depth(0);
  game_.scene["obj_int_taskpanel"].Visible(own_panel.empty());
  lines_.clear();
  // A task with nothing left from the start counts as done, or it would hold up the end of the
  // list.
  for (const Line& line : lines) lines_.push_back({line, line.left == 0});
  LayOut();
  reveal_.HideAtOnce();  // another list comes in afresh
  reveal_.Show();
}

void TaskPanel::Hide() {
  if (!IsShown()) return;
  // With the lines gone, an object still in flight finds none in Arrived and changes nothing.
  lines_.clear();
  game_.interface.MakeWayForPanel(false);
  reveal_.Hide();
}

int TaskPanel::Find(const std::string& text_id) const {
  const auto found =
      std::find_if(lines_.begin(), lines_.end(), [&](const Shown& line) { return line.text_id == text_id; });
  return found == lines_.end() ? -1 : int(found - lines_.begin());
}

// A few rows of about the same length, each in the middle.
void TaskPanel::LayOut() {
  const std::size_t count = std::min(lines_.size(), kMostLines);
  // Seven lines give (7 + 4) / 5 = 2 rows and (7 + 1) / 2 = 4 columns, each min(190, 724 / 4) =
  // 181 wide. An empty list still gets one row and one column, so nothing is divided by zero.
  const std::size_t rows = std::clamp((count + kRowLength - 1) / kRowLength, std::size_t(1), kMostRows);
  const std::size_t columns = std::max(std::size_t(1), (count + rows - 1) / rows);
  const float column = std::min(kWidestColumn, kWidth / float(columns));
  for (std::size_t i = 0; i < kMostLines; ++i) {
    const std::size_t row = i / columns;
    // The last row may be shorter, 3 of 4 with seven lines, and is centred by its own length: x is
    // -181, 0 and 181. The inner min keeps the unsigned difference from wrapping in rows past the
    // end, whose length is 0.
    const std::size_t length = std::min(columns, count - std::min(count, row * columns));
    const Point place{(float(i % columns) - float(length - (length > 0)) / 2) * column,
                      kMiddleY + (float(row) - float(rows - 1) / 2) * kRowHeight};
    for (const std::string& part : {Part("txt", i), Part("spr", i), Part("spr", i, "_done")}) {
      // The test of i comes first, as lines_ may have no such entry. A task with a picture of its
      // own shows no text here.
      game_.scene[part].Position(place).Visible(i < count && lines_[i].picture.empty());
    }
    if (i < count) Draw(i);
  }
}

void TaskPanel::Draw(std::size_t index) {
  const Shown& line = lines_[index];
  if (!line.picture.empty()) return;
  Ref text = game_.scene[Part("txt", index)];
  text.TextId(line.left > 1 ? "str_int_taskpanel_pattern_multiple" : "str_int_taskpanel_pattern")
      .TextParam(0, game_.app.strings[line.text_id])
      .TextParam(1, std::to_string(line.left));
  text.Opacity(line.left > 0 ? 1 : 0.45f).Get()->text.colour = line.locked ? kLockedInk : kInk;
  text.Get()->text.italic = line.left == 0;
  // Measured after the words and the slant are set, since both change the width: 142 drawn plus 8
  // makes 150, and the strike is scaled by 1.5.
  const float width = game_.scene.DrawnSize(*text).x + 8;
  game_.scene[Part("spr", index, "_done")]
      .Opacity(line.left == 0 ? 1 : 0)
      .Scale(Point{width / kStrikeLength, 1});
}

void TaskPanel::SetTaskMark(const std::string& text_id, bool locked) {
  const int line = Find(text_id);
  if (line < 0) return;
  lines_[std::size_t(line)].locked = locked;
  Draw(std::size_t(line));
}

void TaskPanel::CompleteTask(const std::string& text_id, const std::string& object,
                             const std::string& sound) {
  const int line = Find(text_id);
  if (line < 0) return;
  Shown& shown = lines_[std::size_t(line)];
  // A further call for a finished task leaves it at 0.
  shown.left = std::max(0, shown.left - 1);
  game_.scene.Animate(
      Part("spr", std::size_t(line)), Property::Opacity,
      {{0, Curve::Decelerating, 0}, {0.7, Curve::Decelerating, 1}, {kGlowSeconds, Curve::Decelerating, 0}});
  if (game_.scene.HasObject(object)) {
    Fly(text_id, object, sound);
  } else {
    Arrived(text_id);
  }
}

Task TaskPanel::Fly(std::string text_id, std::string object, std::string sound) {
  const auto line = std::size_t(Find(text_id));
  const std::string to = lines_[line].picture.empty() ? Part("txt", line) : lines_[line].picture;
  Task gone = SeeOff(game_, object, to, sound);
  co_await gone;
  // The line is looked up by its id again, since the list may have changed during the flight and
  // an index would then point elsewhere.
  Arrived(text_id);
}

void TaskPanel::Arrived(const std::string& text_id) {
  const int line = Find(text_id);
  if (line < 0) return;  // the list is gone, or another one is shown
  Draw(std::size_t(line));
  lines_[std::size_t(line)].done = lines_[std::size_t(line)].left == 0;
  const bool is_complete =
      std::all_of(lines_.begin(), lines_.end(), [](const Shown& shown) { return shown.done; });
  if (is_complete) game_.messages.Send("Event_DialogHo_Show");
}
