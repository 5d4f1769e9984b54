/*
 * Plays a chapter's walkthrough once for each room and writes one picture file for each close-up
 * there. A `Tour` fills the record up to the room's first step, starts the chapter from it, then
 * replays the remaining events one at a time. After each event the `Easel` draws every close-up
 * twice, by itself and as the room shows it, and the pair is kept if it counts as a new state. The
 * `Sheet` of each close-up lays its states out in a grid at the end. The running game and its
 * record are used up by this.
 */
#include "bot/sheet.h"

#include <SDL_image.h>

#include <algorithm>
#include <filesystem>
#include <map>

#include "runtime/json.h"
#include "runtime/rasters.h"
#include "runtime/renderer.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"

namespace {

constexpr int kWidth = 350, kHeight = 245, kLine = 22, kMargin = 6;  // of a picture and the words over it
constexpr int kColumns = 2;

// Cuts off what would stick out at the right or at the bottom, and copies nothing if the place
// lies wholly beyond them. `left` and `top` must not be negative. Only the three colour bytes are
// copied, so the opacity of `to` stays as it was.
void Paste(const Image& from, Image& to, int left, int top) {
  const int width = std::min(from.width, to.width - left), height = std::min(from.height, to.height - top);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) std::copy_n(from.At(x, y), 3, to.At(left + x, top + y));
  }
}

// A picture in memory that scenes are drawn into.
class Easel {
 public:
  explicit Easel(const App& app)
      : surface_(SDL_CreateRGBSurfaceWithFormat(0, int(kWidestLayout), int(kDesignSize.y), 32,
                                                SDL_PIXELFORMAT_RGB888)),
        target_(SDL_CreateSoftwareRenderer(surface_.get()), SDL_DestroyRenderer),
        renderer_(target_.get(), app.pictures, app.fonts, app.strings) {
    // `Tour::Look` compares pictures pixel by pixel, so anything that glitters by itself would
    // pass for a new state.
    renderer_.wishes.twinkles = false;
  }

  // What the scene shows of an area, as large as all pictures on a sheet are.
  Image Draw(const Scene& scene, Rect area) {
    renderer_.Draw(scene);
    SDL_RenderPresent(target_.get());
    // The layout begins `kWideMargin` to the left of the design's zero, and the surface begins at
    // its own zero.
    area.x += kWideMargin;
    const Rect shown = Overlap(area, {0, 0, kWidestLayout, kDesignSize.y});
    const Image part =
        CutOut(ImageFrom(surface_.get()), int(shown.x), int(shown.y), int(shown.w), int(shown.h));
    return Scale(part, kWidth, kHeight);
  }

 private:
  // Each of these three is built on the one before it and they are destroyed in reverse, so their
  // order must stay.
  Raster surface_;
  std::unique_ptr<SDL_Renderer, void (*)(SDL_Renderer*)> target_;
  Renderer renderer_;
};

// All states of one close-up.
struct Sheet {
  struct State {
    std::string event;
    Image near, far;
  };
  Rect area;  // of the room that shows it
  std::vector<State> states;

  void Save(const Fonts& fonts, const std::string& file) const {
    // The rows are rounded up: three states in two columns need (3 + 1) / 2 = 2 rows. With cells
    // of 718 by 273 the sheet becomes 1436 by 546.
    const int count = int(states.size()), rows = (count + kColumns - 1) / kColumns;
    const int width = 2 * kWidth + 3 * kMargin, height = kLine + kHeight + kMargin;
    Image sheet(std::min(count, kColumns) * width, rows * height);
    // A fourth byte of 255 makes the whole sheet opaque, which `Paste` would not do.
    for (std::size_t i = 3; i < sheet.pixels.size(); i += 4) sheet.pixels[i] = 255;
    for (int i = 0; i < count; ++i) {
      const State& state = states[std::size_t(i)];
      // State 3 stands in column 1 and row 1, so its left is 718 + 6 = 724 and its top 273.
      const int left = i % kColumns * width + kMargin, top = i / kColumns * height;
      Paste(fonts.Line(state.event, kLine * 0.8f, false), sheet, left, top);
      Paste(state.near, sheet, left, top + kLine);
      Paste(state.far, sheet, left + kWidth + kMargin, top + kLine);
    }
    const Raster picture(ToSurface(sheet));
    if (IMG_SavePNG(picture.get(), file.c_str()) != 0) throw std::runtime_error("can't write " + file);
  }
};

// Goes through the story of one room, and looks at its close-ups after every step.
class Tour {
 public:
  Tour(App& app, Easel& easel, const std::string& chapter, const story::Room& room)
      : app_(app), easel_(easel), chapter_(*FindChapter(chapter)), room_(room) {}

  void Make(const std::string& folder) {
    const story::Names way = chapter_.walkthrough();
    // If the walkthrough has no step in this room, `first` is the end: everything counts as done
    // and only the opening state is drawn.
    const auto first =
        std::find_if(way.begin(), way.end(), [this](const auto& event) { return IsHere(event); });
    Enter({way.begin(), first});
    // The areas are measured on gates in the scene, so this has to wait until `Enter` has brought
    // the room up.
    for (const story::Place& zone : room_.zones) Begin(zone);
    Look("");
    for (auto event = first; event != way.end(); ++event) {
      // Events of other rooms are replayed too, as later steps here may build on them.
      app_.game().Replay({*event});
      Look(*event);
    }
    for (const auto& [zone, sheet] : sheets_)
      sheet.Save(app_.fonts, folder + "/" + room_.name + "_" + zone->name + ".png");
  }

 private:
  // True if the event is a step of this place or is named among the events of one of its
  // reactions.
  static bool IsDoneAt(const story::Place& place, const std::string& event) {
    const auto is_step = [&event](const story::Step& step) { return step.Event() == event; };
    const auto is_told = [&event](const story::Reaction& reaction) {
      return std::count(reaction.events.begin(), reaction.events.end(), event) > 0;
    };
    return std::any_of(place.steps.begin(), place.steps.end(), is_step) ||
           std::any_of(place.reactions.begin(), place.reactions.end(), is_told);
  }
  // A thing that the player does here: all films and conversations before the first are over.
  bool IsHere(const std::string& event) const {
    for (const story::Place* const place : room_.Places()) {
      for (const story::Step& step : place->steps) {
        if (step.Event() == event) return true;
      }
    }
    return false;
  }

  void Enter(const story::Names& done) {
    constexpr double kStep = 0.05, kSettles = 3;
    Record& record = app_.record;
    // All earlier progress of this type of chapter is dropped, so that each tour starts from the
    // same state.
    record.ProgressReset(chapter_.type);
    for (const std::string& event : done) record.Events(chapter_.type)[event] = {{"done", 1}, {"start", 0}};
    // These marks are set beforehand, as `SkipTurns` in visit.cpp does, so that nothing waits for
    // a press.
    for (const char* mark : {"arrival", "look", "zoom"})
      record.Events(chapter_.type)["opn_" + room_.name][mark] = true;
    record.Common(chapter_.type)["chapter"] = chapter_.name;
    record.Common(chapter_.type)["currentroom"] = "rm_" + room_.name;
    // The record has to be complete by now, since the chapter starts from it.
    app_.AskFor(chapter_);
    app_.SwitchIfAsked();
    Scene& scene = app_.game().scene;
    // Three seconds in small steps let the opening movements come to rest before anything is
    // compared.
    for (double seconds = 0; seconds < kSettles; seconds += kStep) scene.Advance(kStep);
    // Only the level stays in sight, so the interface does not get into the pictures.
    for (const std::string& part : scene.ChildrenOf("root")) scene[part].Visible(part == Rooms::level);
  }

  void Begin(const story::Place& zone) {
    constexpr float kAround = 1.25f;
    const Scene& scene = app_.game().scene;
    const Object& gate = *scene.Find("gzz_" + room_.name + "_" + zone.name);
    const Rect hit = scene.HitArea(gate);
    const Point middle = scene.ToLayout(gate, {hit.x + hit.w / 2, hit.y + hit.h / 2});
    // The widest of three wishes wins, in the shape of the pictures. A hit area of 100 by 100 asks
    // for 100, 143 and 175, so the width is 175 * 1.25 = 218.75 and the height about 153.
    const float width = std::max({hit.w, hit.h * kWidth / kHeight, float(kWidth) / 2}) * kAround;
    const float height = width * kHeight / kWidth;
    // Near an edge the area is pushed inwards and keeps its size. It must not be larger than the
    // layout, or the bounds of the clamp would cross.
    const float left = std::clamp(middle.x - width / 2, -kWideMargin, kDesignSize.x + kWideMargin - width);
    sheets_[&zone].area = {left, std::clamp(middle.y - height / 2, 0.0f, kDesignSize.y - height), width,
                           height};
  }

  // What others do to the room around it is no new state.
  void Look(const std::string& event) {
    Scene& scene = app_.game().scene;
    for (auto& [zone, sheet] : sheets_) {
      // Braces evaluate from left to right: `DrawZone` has detached the close-up and shown the
      // level again before the room is drawn.
      Sheet::State state{event, DrawZone("zz_" + zone->name), easel_.Draw(scene, sheet.area)};
      // A change in the close-up itself always counts, a change in the room's view only if the
      // event belongs to this close-up.
      const bool is_new = sheet.states.empty() || sheet.states.back().near.pixels != state.near.pixels ||
                          (IsDoneAt(*zone, event) && sheet.states.back().far.pixels != state.far.pixels);
      if (is_new) sheet.states.push_back(std::move(state));
    }
  }

  Image DrawZone(const std::string& zone) {
    Scene& scene = app_.game().scene;
    const Point size = scene[zone]->size;
    const Rect area{-size.x / 2, -size.y / 2, size.x, size.y};
    // Hung on the root at full size, the close-up can be drawn while the level is hidden.
    scene[zone].Attach("root").Position(kDesignCentre).Scale(1).Opacity(1).Visible(true).Clip(area);
    scene[Rooms::level].Visible(false);
    // The area was relative to the close-up's middle, and the easel wants it in the layout.
    const Image picture =
        easel_.Draw(scene, {kDesignCentre.x + area.x, kDesignCentre.y + area.y, size.x, size.y});
    scene[Rooms::level].Visible(true);
    scene[zone].Detach();
    return picture;
  }

  App& app_;
  Easel& easel_;
  const Chapter& chapter_;
  const story::Room& room_;
  std::map<const story::Place*, Sheet> sheets_;
};

}  // namespace

bool MakeSheets(App& app) {
  const std::string folder = app.config.Text("sheet"), only = app.config.Text("sheet.room");
  if (folder.empty()) return false;
  std::filesystem::create_directories(folder);
  // Both are taken before the loop, because each tour puts another chapter in the place of the
  // running one.
  const bool is_all = app.game().IsMenu();
  const std::string chapter = app.game().chapter.name;
  for (const std::string& name : is_all ? ChapterNames() : std::vector{chapter}) {
    if (!FindChapter(name)->walkthrough) continue;
    for (const auto make : FindChapter(name)->rooms) {
      const story::Room room = make();
      Easel easel(app);
      if (only.empty() || room.name == only) Tour(app, easel, name, room).Make(folder);
    }
  }
  // Also true if `sheet.room` fits no room and nothing was written.
  return true;
}
