#include "interface/task_panel.h"

#include <algorithm>

#include "interface/foot_panel.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr double kSeeOffSeconds = 1;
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
  const bool is_developer = game_.app.config.Is("developer");
  win_key_ = game_.messages.Subscribe("Application_Key", [this, is_developer](const auto& fields) {
    if (is_developer && IsShown() && fields["key"] == ' ') game_.messages.Send("Event_DialogHo_Show");
  });
  reveal_.Init(scene, "int_taskpanel_impl", kFootPanel);
}

void TaskPanel::Show(const std::vector<Line>& lines) {
  game_.interface.MakeWayForPanel(true);
  lines_.clear();
  for (const Line& line : lines) lines_.push_back({line, line.left == 0});
  LayOut();
  reveal_.HideAtOnce();  // another list comes in afresh
  reveal_.Show();
}

void TaskPanel::Hide() {
  if (!IsShown()) return;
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
  const std::size_t rows = std::clamp((count + kRowLength - 1) / kRowLength, std::size_t(1), kMostRows);
  const std::size_t columns = std::max(std::size_t(1), (count + rows - 1) / rows);
  const float column = std::min(kWidestColumn, kWidth / float(columns));
  for (std::size_t i = 0; i < kMostLines; ++i) {
    const std::size_t row = i / columns;
    const std::size_t length = std::min(columns, count - std::min(count, row * columns));
    const Point place{(float(i % columns) - float(length - (length > 0)) / 2) * column,
                      kMiddleY + (float(row) - float(rows - 1) / 2) * kRowHeight};
    for (const std::string& part : {Part("txt", i), Part("spr", i), Part("spr", i, "_done")}) {
      game_.scene[part].Position(place).Visible(i < count);
    }
    if (i < count) Draw(i);
  }
}

void TaskPanel::Draw(std::size_t index) {
  const Shown& line = lines_[index];
  Ref text = game_.scene[Part("txt", index)];
  text.TextId(line.left > 1 ? "str_int_taskpanel_pattern_multiple" : "str_int_taskpanel_pattern")
      .TextParam(0, game_.app.strings[line.text_id])
      .TextParam(1, std::to_string(line.left));
  text.Opacity(line.left > 0 ? 1 : 0.45f).Get()->text.colour = line.locked ? kLockedInk : kInk;
  text.Get()->text.italic = line.left == 0;
  const float width = game_.scene.DrawnSize(*text.Get()).x + 8;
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

void TaskPanel::CompleteTask(const std::string& text_id, const std::string& object) {
  const int line = Find(text_id);
  if (line < 0) return;
  Shown& shown = lines_[std::size_t(line)];
  shown.left = std::max(0, shown.left - 1);
  game_.scene.Animate(
      Part("spr", std::size_t(line)), Property::Opacity,
      {{0, Curve::Decelerating, 0}, {0.7, Curve::Decelerating, 1}, {kSeeOffSeconds, Curve::Decelerating, 0}});
  if (game_.scene.HasObject(object)) {
    SeeOff(text_id, object);
  } else {
    Arrived(text_id);
  }
}

// The thing lifts out of the scene, sparkles, and fades on its way to its line.
Task TaskPanel::SeeOff(std::string text_id, std::string object) {
  constexpr double kLift = 0.35;
  constexpr Curve linear = Curve::Linear, smooth = Curve::Smooth;
  Scene& scene = game_.scene;
  game_.story.sound.PlayAudio("sfx", "audio/aud_hide_sfx");
  const std::string carrier = "fly_int_taskpanel_" + object;
  const Object& layer = *scene.Find(Interface::int_top);
  const Point from = scene.FromLayout(layer, scene.ToLayout(*scene.Find(object)));
  const Object* const text = scene.Find(Part("txt", std::size_t(Find(text_id))));
  const Point to = scene.FromLayout(layer, scene.ToLayout(*text));
  scene.Make(carrier, Kind::Plain, Interface::int_top).Position(from).Input(false);
  scene[object].Input(false).AttachKeepingPlace(carrier);
  scene.Make("pfx_int_taskpanel_collect_" + object, Kind::Sparkle, carrier).Depth(10).Scale(2);

  scene.Animate(carrier, Property::Position,
                {{0, smooth, from}, {kLift, smooth, from}, {kSeeOffSeconds, smooth, to}});
  scene.Animate(carrier, Property::Scale,
                {{0, smooth, 1}, {kLift, smooth, 1.4}, {kSeeOffSeconds, smooth, 0.6}});
  const std::vector<Key> fade{{0, linear, 1}, {0.5, linear, 1}, {kSeeOffSeconds, linear, 0}};
  co_await scene.Animated(object, Property::Opacity, fade);
  scene[carrier].Delete();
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

Messages::Fields TaskPanel::CreateHintTable() const {
  Scene& scene = game_.scene;
  const auto is_ready = [&scene](const std::string& object) {
    return scene.HasObject(object) && scene[object]->input;
  };
  std::vector<const std::vector<std::string>*> ways;
  for (const Shown& line : lines_) {
    if (line.left == 0) continue;
    const auto way = std::find_if(line.hints.begin(), line.hints.end(), [&](const auto& objects) {
      return std::all_of(objects.begin(), objects.end(), is_ready);
    });
    if (way != line.hints.end()) ways.push_back(&*way);
  }
  if (ways.empty()) return nullptr;
  Messages::Fields table{{"hint", Messages::Fields::array()}};
  for (const std::string& object : *ways[std::size_t(scene.Random(0, int(ways.size()) - 1))]) {
    const Point at = scene.ToLayout(*scene.Find(object));
    table["hint"].push_back({{"obj_name", object}, {"pos_x", at.x}, {"pos_y", at.y}});
  }
  return table;
}

void TaskPanel::ShowHoHint() {
  const Messages::Fields table = CreateHintTable();
  if (table.is_null()) {
    game_.messages.Send("Event_HoHint_NoObjects");
  } else {
    game_.messages.Send("Command_Effect_ShowHoHint", table);
  }
}
