/*
 * Shows what a search in a zone still wants, as shapes, as names or as one number. Init has to run
 * first, since it loads the widget and hangs it on the zone's frame; Show then stores zone, kind
 * and lines, places the panel and makes the entries. Entry turns a line's index into an object
 * name, and Draw, DeleteTask and Move find the objects again by that name, so zone_ and kind_ have
 * to stay as they were when the entries were made.
 */
#include "interface/task_panel_mini_ho.h"

#include <algorithm>

#include "interface/frame_grid.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr const char* kListPanel = "obj_int_taskpanel_mini_ho";
constexpr const char* kListRoot = "obj_int_taskpanel_mini_ho_root";
constexpr const char* kColumn = "grd_int_taskpanel_mini_ho_back";
constexpr const char* kPlate = "spr_int_taskpanel_mini_ho_back";
constexpr const char* kListWindow = "obj_int_taskpanel_mini_ho_tasks_crop";
constexpr const char* kTasks = "obj_int_taskpanel_mini_ho_tasks";
constexpr const char* kAnchor = "obj_int_frame_subroom_panel_ho";

constexpr float kBehindFrame = 4, kBeforeFrame = 10;
constexpr FrameGrid kBack{
    .grid_w = 154, .grid_h = 450, .corner_w = 48, .corner_h = 65, .mid_w = 6, .mid_h = 6};
constexpr Rect kColumnWindow{-62, -200, 124, 400};
constexpr float kHiddenByFrame = 26;  // of the column
// Shapes stand at y -147, -47, 53 and 153, within the column's window from -200 to 200. A fifth at
// 253 lies outside and is clipped until Move brings it up.
constexpr float kFirstY = -147, kShapeStep = 100, kNameStep = 55;
constexpr float kShapeSize = 70, kNameWidth = 98, kCountY = 4;
constexpr float kNameLetters = 18, kCountLetters = 20;

constexpr double kShowSeconds = 0.5, kHideSeconds = 0.3, kListFadeSeconds = 0.5, kListMoveSeconds = 0.15;
constexpr unsigned kFontColour = 0xE1C291;
constexpr Tint kFound{0.5f, 0.48f, 0.42f}, kMarkedName{1, 0.35f, 0.3f}, kShape{0, 0, 0},
    kMarkedShape{0.6f, 0, 0};
constexpr Point kNumberPlace{26, 26};
constexpr float kNumberLetters = 22;

}  // namespace

void TaskPanelMiniHo::Init() {
  game_.interface.LoadWidget("task_panel_mini_ho");
  Scene& scene = game_.scene;
  scene["int_taskpanel_mini_ho"].Attach(kAnchor);
  scene[kListRoot].Opacity(0).Input(false);
  FrameGridSet(scene, "int_taskpanel_mini_ho_back", kBack);
  for (const char* back : {kColumn, kPlate}) scene[back].OnPress([] {});  // beside the zone, yet no way out
}

void TaskPanelMiniHo::Show(const std::string& zone, Kind kind, std::vector<Line> lines) {
  zone_ = zone;
  kind_ = kind;
  lines_ = std::move(lines);
  Place(kind);
  MakeEntries();
  game_.scene[kListRoot].Input(true);
  game_.scene.Fade(kListRoot, 1, kShowSeconds, smooth);
}

void TaskPanelMiniHo::Hide() {
  game_.scene[kListRoot].Input(false);
  game_.scene.Fade(kListRoot, 0, kHideSeconds, smooth);
}

// A zone 400 wide puts the column at x 75 + 200 = 275; for a zone 300 high the plate with the
// number goes to y -150.
void TaskPanelMiniHo::Place(Kind kind) {
  Scene& scene = game_.scene;
  const Point zone = scene.DrawnSize(*scene["zz_" + zone_]);
  const bool is_column = kind != Kind::Count;
  scene[kListPanel].Position(is_column ? Point{75 + zone.x / 2, 0} : Point{0, -zone.y / 2});
  scene[kAnchor].Depth(is_column ? kBehindFrame : kBeforeFrame);
  scene[kColumn].Visible(is_column).Input(is_column);
  scene[kPlate].Visible(!is_column).Input(!is_column);
  // The frame covers 26 of the column's width, so half of that, 13, brings the list to the middle
  // of what can be seen.
  scene[kListWindow].X(is_column ? kHiddenByFrame / 2 : 0);
  scene[kListWindow].Clip(is_column ? std::optional(kColumnWindow) : std::nullopt);
}

void TaskPanelMiniHo::MakeEntries() {
  Scene& scene = game_.scene;
  // Deleted by parent, since Entry already gives names for the new zone and kind and would miss
  // the old ones.
  for (const std::string& old : scene.ChildrenOf(kTasks)) scene[old].Delete();
  if (kind_ == Kind::Count) {
    MakeText(0, kCountLetters, kCountY).TextId("tsk_" + zone_ + "ho_task");
    return Draw(0);
  }
  float y = kFirstY;
  for (std::size_t i = 0; i < lines_.size(); ++i) {
    const bool is_name = kind_ == Kind::Names;
    // Names keep a line with 0 left, drawn as found, and drop -1; shapes drop both. A dropped line
    // takes no room, but i still counts it: with 1, 0, 1 left, the shapes at -147 and -47 belong
    // to tasks 1 and 3.
    if (lines_[i].left < (is_name ? 0 : 1)) continue;
    if (is_name) {
      MakeText(i, kNameLetters, y).Get()->text.wrap = kNameWidth;
    } else {
      MakeShape(i, y);
    }
    Draw(i);
    y += is_name ? kNameStep : kShapeStep;
  }
}

Ref TaskPanelMiniHo::MakeText(std::size_t task, float letters, float y) {
  Ref made = game_.scene.Make(Entry(task), ::Kind::Text, kTasks).Y(y);
  made.Get()->text.size = letters;
  made.Get()->text.colour = kFontColour;
  return made;
}

// The thing's own picture in black, before a light.
void TaskPanelMiniHo::MakeShape(std::size_t task, float y) {
  Scene& scene = game_.scene;
  const Ref thing = scene["spr_" + zone_ + "_obj" + std::to_string(task + 1)];
  const Point size = thing->size;
  const std::string entry = Entry(task);
  scene.Make(entry, ::Kind::Plain, kTasks).Picture(kLight).Y(y);
  // The longer side becomes 70: a thing of 140 by 90 is scaled by 0.5 to 70 by 45. The 1 in the
  // maximum keeps an empty size from dividing by zero.
  scene.Make(entry + "_shape", ::Kind::Plain, entry)
      .Picture(thing->picture)
      .Size(size)
      .Scale(kShapeSize / std::max({1.0f, size.x, size.y}));
  TextLook& number = scene.Make(entry + "_text", ::Kind::Text, entry).Position(kNumberPlace).Get()->text;
  number.size = kNumberLetters;
  number.colour = kFontColour;
}

void TaskPanelMiniHo::Draw(std::size_t task) {
  Scene& scene = game_.scene;
  const std::string entry = Entry(task);
  const Line& line = lines_[task];
  if (kind_ == Kind::Count) {
    const auto is_left = [](const Line& one) { return one.left > 0; };
    // Counts lines, not things: with 2, 0 and 1 left it says 2.
    scene[entry].TextParam(0, std::to_string(std::count_if(lines_.begin(), lines_.end(), is_left)));
  } else if (kind_ == Kind::Names) {
    scene[entry]
        .TextId(line.left > 1 ? "str_int_taskpanel_pattern_multiple" : "str_int_taskpanel_pattern")
        .TextParam(0, game_.app.strings["tsk_" + zone_ + "ho_task" + std::to_string(task + 1)])
        .TextParam(1, std::to_string(line.left))
        .Colour(line.left == 0 ? kFound
                : line.marked  ? kMarkedName
                               : Tint{});
  } else {
    scene[entry + "_shape"].Colour(line.marked ? kMarkedShape : kShape);
    scene[entry + "_text"].Words(line.left > 1 ? "×" + std::to_string(line.left) : "");
  }
}

// An index past the end is ignored here, while DeleteTask takes one that must be valid.
void TaskPanelMiniHo::DeleteMarked(std::size_t task) {
  if (task >= lines_.size()) return;
  lines_[task].marked = false;
  Draw(task);
}

void TaskPanelMiniHo::DeleteTask(std::size_t task) {
  --lines_[task].left;
  // A name or the number is just redrawn, and so is a shape that still stands for something: from
  // 3 left it goes to "×2". A shape with nothing left goes on to fade out.
  if (kind_ != Kind::Shapes || lines_[task].left > 0) return Draw(kind_ == Kind::Count ? 0 : task);
  const std::string entry = Entry(task);
  game_.scene.Fade(entry, 0, kListFadeSeconds, smooth, [this, entry] {
    game_.scene[entry].Delete();
    Move();
  });
}

// The shapes close up.
void TaskPanelMiniHo::Move() {
  float y = kFirstY;
  for (std::size_t i = 0; i < lines_.size(); ++i) {
    if (lines_[i].left <= 0) continue;
    // Starting from where the entry is now lets a move that is still under way go on without a
    // jump. When the first of three goes, the second moves from -47 to -147 and the third from 53
    // to -47.
    const float from = game_.scene[Entry(i)]->position->y;
    game_.scene.Animate(Entry(i), Property::Y, {{0, smooth, from}, {kListMoveSeconds, smooth, y}});
    y += kShapeStep;
  }
}

// Task 2 of "dollhouse1" is "spr_dollhouse1_task3" as a shape. For Count the index plays no part,
// as one text serves the whole list.
std::string TaskPanelMiniHo::Entry(std::size_t task) const {
  if (kind_ == Kind::Count) return "txt_" + zone_ + "ho_task";
  return (kind_ == Kind::Shapes ? "spr_" : "txt_") + zone_ + "_task" + std::to_string(task + 1);
}
