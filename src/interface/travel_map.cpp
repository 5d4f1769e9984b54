/*
 * Draws the chapter's map and lets the player travel by it. Init makes the places from the
 * painting; without one, places_ stays empty and VisitMapRoom records nothing. VisitMapRoom keeps
 * here_ and the saved visits up to date, and MapShow reads them through Refresh before the map is
 * revealed. While a place is held, pressed_ names the one whose glow and label are up; EndPress
 * puts both away, and Release decides on the journey.
 */
#include "interface/travel_map.h"

#include <algorithm>
#include <filesystem>

#include "interface/cursors.h"
#include "interface/frame_grid.h"
#include "interface/scene_view.h"
#include "runtime/json.h"
#include "runtime/scene_file.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/menu_ways.h"
#include "shell/names.h"
#include "story/diary.h"

namespace {

constexpr const char* kMap = "int_map";
constexpr const char* kMapContent = "int_map_impl";
constexpr const char* kMapInput = "int_map_input";  // takes presses while the map comes and goes
constexpr const char* kScreen = "obj_map_screen";
constexpr const char* kPlayer = "obj_map_player";
constexpr const char* kMapPopup = "obj_map_popup";
constexpr const char* kName = "txt_map_name_popup_frame";
constexpr const char* kPressTimer = "tmr_map_port_click";
constexpr const char* kTouch = "audio/aud_menter";
constexpr const char* kRooms = "spr_map_rooms_";
constexpr const char* kMarks = "spr_map_mark_";
constexpr const char* kNames = "obj_map_name_";

constexpr double kMapFadeSeconds = 0.5, kMapGlowSeconds = 0.3, kPopupSeconds = 0.35, kPressSeconds = 2;
constexpr double kMapPulseSeconds = 2;
constexpr float kPulse = 1.1f, kMapGlow = 0.5f;
constexpr float kNameDepth = 1000, kNameEnds = 24;  // over all places of the layer; beside the letters

// Around the middle of a place.
constexpr Point kMark{62, -46}, kLabel{0, 78}, kFigure{-62, -44};
constexpr Point kPopupSize{300, 150}, kPopupWay{70, 75}, kThumbnail{178, 100};
constexpr FrameRules kMapFrame{
    .corner_w = 68, .corner_h = 19, .mid_w = 4, .mid_h = 2, .fixed_h = 40, .border_w = 60};

// One name gives the button, its glow and the room: "diary" stands for btn_map_button_diary and
// rm_diary.
const struct {
  std::string name, title;
} kGalleries[] = {{"diary", "str_int_map_diary"},
                  {"achievements", "str_extra_achievments"},
                  {"collectibles", "str_extra_collectibles"},
                  {"screensavers", "str_extra_screensavers"}};

std::string Picture(const std::string& place) { return kRooms + place; }

// The player's own map, which is kept for all chapters that are saved together: the places in the order of
// the first visits, and what was to be done in each when it was last unfolded.
Json& SavedMap(Game& game, const char* part, const Json& empty) {
  Json& map = game.record.Common(game.chapter.type)["map"];
  if (!map.is_object()) map = Json::object();
  Json& kept = map[part];
  // A part that is missing or has another type is replaced by `empty`, so callers can append or
  // index at once. They get a reference into the record itself, and what they write there is the
  // kept map.
  if (kept.type() != empty.type()) kept = empty;
  return kept;
}
Json& Visited(Game& game) { return SavedMap(game, "room", Json::array()); }
Json& Waiting(Game& game) { return SavedMap(game, "task", Json::object()); }

}  // namespace

void TravelMap::Init(float depth) {
  Interface& interface = game_.interface;
  Scene& scene = game_.scene;
  interface.LoadWidget("map");
  interface.WidgetAdd("map", depth);
  reveal_.Init(scene, kMapContent, {.seconds = kMapFadeSeconds});
  popup_.Init(scene, kMapPopup, {.seconds = kPopupSeconds, .in = linear, .out = linear});
  scene[kMapInput].Input(false).OnPress([] {});

  BindButton("close", [this] { MapClose(); });
  interface.KeepAtEdge("btn_map_button_close", 1, scene["btn_map_button_close"]->position->x);
  for (const auto& gallery : kGalleries) {
    BindButton(
        gallery.name, [this, room = "rm_" + gallery.name] { OpenGallery(room); }, gallery.title);
  }

  const std::string painting = game_.app.assets + "/levels/" + game_.chapter.Home() + "/map/map.xml";
  if (!std::filesystem::exists(painting)) return;
  LoadSceneFile(scene, game_.app.pictures, painting);
  scene[kScreen].Attach(kMapContent).Depth(-1);
  for (const std::string& layer : scene.ChildrenOf(kScreen)) {
    for (const std::string& picture : scene.ChildrenOf(layer)) {
      // "spr_map_rooms_attic1" becomes the place "attic1". Pictures of a layer with other names
      // stay plain scenery.
      if (picture.starts_with(kRooms)) MakePlace(picture.substr(std::string(kRooms).size()));
    }
  }
}

// Without a title, as for the close button, the pointer just sets off the sound.
void TravelMap::BindButton(const std::string& name, const Action& press, const std::string& title) {
  const std::string button = "btn_map_button_" + name;
  game_.interface.BindGlow(button, "spr_map_button_" + name + "_focus");
  const auto enter = [this, title] {
    game_.story.sound.PlayAudio("sfx", kTouch);
    if (!title.empty()) game_.interface.popup.PopupShow(title);
  };
  game_.scene[button].OnPress(press).AddHover(enter, [this] { game_.interface.popup.PopupHide(); });
}

void TravelMap::MakePlace(const std::string& place) {
  Scene& scene = game_.scene;
  const std::string picture = Picture(place);
  places_.push_back(place);
  // Glow and mark are children of the picture and take no input, so a press on them is left to the
  // place below.
  scene.Make(picture + "_focus", Kind::Plain, picture)
      .Picture("interface/spr_map_focus")
      .Input(false)
      .Opacity(0);
  scene.Make(kMarks + place, Kind::Plain, picture).Position(kMark).Input(false);
  MakeName(place);
  scene[picture].OnPress([this, place] { Press(place); }).OnHover(HoverCursor(game_, CURSOR_LOUPE));
  scene[picture].Get()->on.release = [this, place] { Release(place); };
}

// It lies over the land, not in its place's picture: the next place's road may begin there.
void TravelMap::MakeName(const std::string& place) {
  Scene& scene = game_.scene;
  const Object& picture = *scene.Find(Picture(place));
  const std::string name = kNames + place, label = "spr_map_label_" + place;
  scene.Make(name, Kind::Plain, picture.parent->name)
      .Position(picture.position + kLabel)
      .Depth(kNameDepth)
      .Input(false);
  scene.Make(label, Kind::Plain, name).Picture("interface/spr_map_label");
  const Ref text = scene.Make("txt_map_" + place, Kind::Text, name);
  text.Get()->text = scene["txt_map_label"]->text;
  // Set after the look is copied, because the copy brings the template's own id along.
  text.Get()->text.id = "pop_" + place;
  // A text 176 wide needs 200 with its ends; on a label of 160 that stretches it by 1.25. A
  // shorter text leaves the label at its own width, and the height stays as it is.
  const float wide = (scene.DrawnSize(*text).x + kNameEnds) / scene.DrawnSize(*scene[label]).x;
  scene[label].Scale({std::max(1.0f, wide), 1});
}

// --- What it knows

void TravelMap::VisitMapRoom(const std::string& scene) {
  // A search with the exit room rm_attic1 counts as attic1. A scene without an exit room stands
  // for itself.
  const std::string& exit_room = game_.modules[scene].exit_room;
  const std::string place = GetObjectName(exit_room.empty() ? scene : exit_room);
  // A scene that isn't on the painting leaves here_ at the last place that was.
  if (std::find(places_.begin(), places_.end(), place) == places_.end()) return;
  here_ = place;
  if (IsVisited(place)) return;
  // Appended on the first visit alone, which keeps the list free of doubles and in the order of
  // the visits.
  Visited(game_).push_back(place);
  Waiting(game_)[place] = Json::array();
}

bool TravelMap::IsVisited(const std::string& place) const {
  const Json& rooms = Visited(game_);
  return std::find(rooms.begin(), rooms.end(), place) != rooms.end();
}

// One room is enough to lock a place: its closed_behind names the place, and its own "opn_" event
// is done.
bool TravelMap::IsLocked(const std::string& place) const {
  const auto& rooms = game_.story.stage.rooms();
  return std::any_of(rooms.begin(), rooms.end(), [&](const auto& room) {
    const story::Names& closed = room->closed_behind;
    return std::find(closed.begin(), closed.end(), place) != closed.end() &&
           game_.progress.IsEventDone("opn_" + room->name);
  });
}

// What can be done anywhere, like a talk with a cameo, can be done here. Finds of collectors don't count: the
// map would never fall silent.
std::vector<std::string> TravelMap::TasksIn(const std::string& place) const {
  std::vector<std::string> tasks;
  for (const ProgressRow& row : game_.progress_names) {
    const bool is_extra = row.event.starts_with("get_collect") || row.event.starts_with("get_screensaver");
    const bool is_anywhere = row.place.empty() && game_.story.stage.IsDoneByHand(row.event);
    // A step without a place that isn't done by hand falls through to the comparison with "rm_" +
    // place, fails it everywhere, and so marks no place.
    const bool is_there = is_anywhere ? place == here_ : row.place == "rm_" + place;
    if (is_there && !is_extra && game_.progress.IsDue(row)) tasks.push_back(row.event);
  }
  return tasks;
}

void TravelMap::Refresh() {
  Scene& scene = game_.scene;
  const bool tells_tasks = game_.record.HasHelp("tasks");
  scene["obj_map_legend"].Visible(tells_tasks);
  for (const std::string& place : places_) {
    const bool is_known = IsVisited(place), is_locked = IsLocked(place);
    // A locked place can still be seen, but takes no press, so Release can't travel there.
    scene[Picture(place)].Visible(is_known).Input(is_known && !is_locked);
    scene[kNames + place].Visible(is_known);
    const std::vector<std::string> tasks = TasksIn(place);
    // Written for visited places even when the help is off. Unvisited ones are left out, so the
    // record doesn't name them.
    if (is_known) Waiting(game_)[place] = tasks;
    const std::string mark = is_locked ? "locked" : tasks.empty() ? "unlocked" : "task";
    // The lock outranks a waiting task, and it shows even without the help for tasks; the other
    // two marks need that help.
    scene[kMarks + place].Picture("interface/spr_map_legend_" + mark).Visible(is_locked || tells_tasks);
  }
  for (const auto& gallery : kGalleries) {
    // The diary needs a found page besides its room; the other galleries just need the room.
    const bool is_there = game_.modules.contains("rm_" + gallery.name) &&
                          (gallery.name != "diary" || !FoundPages(game_).empty());
    scene["btn_map_button_" + gallery.name].Visible(is_there).Input(is_there);
  }

  const Object* const here = scene.Find(Picture(here_));
  for (const std::string& layer : scene.ChildrenOf(kScreen)) {
    // As long as the player's place isn't known, no layer can be chosen, so they are shown
    // together and the figure is hidden.
    const bool is_now = !here || here->parent->name == layer;
    scene[layer].Visible(is_now).Input(is_now);
  }
  scene[kPlayer].Visible(here).Position(here ? here->position + kFigure : Point{});
}

// --- Coming and going

void TravelMap::MapShow() {
  Scene& scene = game_.scene;
  Refresh();
  game_.interface.blackbartext.Hide();
  scene.Animate("spr_map_player", Property::Scale,
                {{0, linear, 1}, {kMapPulseSeconds / 2, linear, kPulse}, {kMapPulseSeconds, linear, 1}}, {},
                true);
  scene.Animate(kMapContent, Property::Tint, {{0, smooth, Tint{0, 0, 0}}, {kMapFadeSeconds, smooth, Tint{}}});
  scene[kMapInput].Input(true);
  // The tutorial waits for the end of the reveal, when the places stand where its arrows are to
  // point.
  reveal_.Show([this] { game_.story.tutorials.TutorialShow("tutorial_map_2"); });
}

void TravelMap::MapClose() {
  // Release and the close button both lead here, and a map that is already going takes no second
  // close.
  if (!IsMapOpen()) return;
  Scene& scene = game_.scene;
  EndPress();
  game_.story.sound.PlayAudio("sfx", "audio/aud_closemap");
  scene.Animate(kMapContent, Property::Tint, {{0, smooth, Tint{}}, {kMapFadeSeconds, smooth, Tint{0, 0, 0}}});
  // The input layer goes on taking presses until the map is gone. The popup's tracks are stopped
  // then, so that an unfinished move doesn't run on into the next showing.
  reveal_.Hide([this] {
    game_.scene[kMapInput].Input(false);
    popup_.HideAtOnce();
    for (const Property moved : {Property::Position, Property::Scale})
      game_.scene.StopTrack(kMapPopup, moved);
  });
}

// --- A press on a place: its name and picture show while it is held, and letting go travels there.

void TravelMap::Press(const std::string& place) {
  EndPress();
  pressed_ = place;
  game_.scene.Fade(Picture(place) + "_focus", kMapGlow, kMapGlowSeconds);
  // After two seconds the label goes by itself. Release doesn't ask for pressed_, so letting go
  // later still travels.
  game_.scene.SetTimer(
      kPressTimer, kPressSeconds, [this] { EndPress(); }, kMap);
  game_.story.sound.PlayAudio("sfx", kTouch);
  // ShowName rewrites the same popup, so it waits until the label of the place before is out of
  // sight.
  popup_.Hide([this, place] { ShowName(place); });
}

void TravelMap::EndPress() {
  // Called from the timer, a new press, a release and the closing; whichever comes first clears
  // pressed_, and the others find nothing to do.
  if (pressed_.empty()) return;
  Scene& scene = game_.scene;
  scene.StopTimer(kPressTimer);
  scene.Fade(Picture(pressed_) + "_focus", 0, kMapGlowSeconds);
  // Shrinks from the present scale, as the label may still be growing when the press ends.
  scene.Animate(kMapPopup, Property::Scale,
                {{0, smooth, scene[kMapPopup]->scale}, {kPopupSeconds, smooth, 0}});
  popup_.Hide();
  pressed_.clear();
}

void TravelMap::Release(const std::string& place) {
  if (!IsMapOpen()) return;
  EndPress();
  // Letting go beside the picture calls the journey off. EndPress has run by then, so the label
  // goes either way.
  if (!game_.scene.Covers(*game_.scene.Find(Picture(place)), game_.scene.pointer())) return;
  const std::string room = "rm_" + place;
  // A press on the place where the player already is just closes the map.
  if (room != game_.rooms.logical_room()) game_.rooms.GotoRoom(room);
  MapClose();
}

// The label grows out of the pointer, to the side where there is room for it.
void TravelMap::ShowName(const std::string& place) {
  Scene& scene = game_.scene;
  ShowView(game_.app, scene, "spr_map_popup_miniback", {game_.chapter.Home() + "/rm_" + place}, kThumbnail);
  const Ref name = scene[kName].TextId("pop_" + place);
  FitFrame(scene, "map_popup_frame", kMapFrame, scene.DrawnSize(*name));

  const Point from = scene.pointer();
  // The layout is centred on the design: with 1000 for the design and 1200 for the layout, the
  // right edge lies at 1100.
  const float right = (kDesignSize.x + scene.layout_width()) / 2;
  // With that edge, a pointer at x 900 would put the label at 970, past 1100 - 300 = 800, so it
  // goes left to 830. At y 100, less than the label's height of 150, it goes down to 175 instead
  // of up.
  const Point to{from.x + kPopupWay.x > right - kPopupSize.x ? from.x - kPopupWay.x : from.x + kPopupWay.x,
                 from.y < kPopupSize.y ? from.y + kPopupWay.y : from.y - kPopupWay.y};
  scene.Animate(kMapPopup, Property::Position, {{0, smooth, from}, {kPopupSeconds, smooth, to}});
  scene.Animate(kMapPopup, Property::Scale, {{0, smooth, 0}, {kPopupSeconds, smooth, 1}});
  popup_.Show();
}

// --- The player's collections hang in rooms of their own. They leave no trace in the story.

void TravelMap::OpenGallery(const std::string& room) {
  // Set before the journey, because BackFromGallery compares the scenes that come up with it.
  gallery_ = room;
  game_.story.sound.PlayAudio("sfx", "audio/aud_click_menu");
  // Hidden but not closed: reveal_ stays open, so the map can come back as it was left.
  game_.scene[kMap].Visible(false).Input(false);
  GotoGallery(game_, GetObjectName(room));
}

void TravelMap::BackFromGallery(const std::string& scene) {
  // The gallery's own arrival isn't the return; the first other scene is.
  if (gallery_.empty() || scene == gallery_) return;
  gallery_.clear();
  game_.scene[kMap].Visible(true).Input(true);
}
