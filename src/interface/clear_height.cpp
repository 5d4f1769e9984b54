/*
 * Picks, out of several heights, the one where a band covers the least area of what the player may
 * want. WantedPlaces collects rectangles in layout coordinates from the tree of the current place
 * and from the interface, depending on `wanted`. ClearHeight then sums the overlap for each
 * height, so an area shared by two places counts twice.
 */
#include "interface/clear_height.h"

#include <algorithm>

#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/seen_things.h"

namespace {

// Without the reach that it has beyond its picture: an open letter takes presses from everywhere.
Rect SeenPlaceOf(const Game& game, const Object& object) {
  const Scene& scene = game.scene;
  const Point size = scene.DrawnSize(object);
  // The press area is cut to the picture's bounds, or without a picture to the drawn size around
  // the centre. With neither, it stays whole.
  Rect seen = scene.HitArea(object);
  if (!object.picture.empty()) {
    seen = Overlap(seen, game.app.pictures.Bounds(object.picture, object.size));
  } else if (size.x > 0 && size.y > 0) {
    seen = Overlap(seen, {-size.x / 2, -size.y / 2, size.x, size.y});
  }
  return Moved(seen, [&](Point at) { return scene.ToLayout(object, at); });
}

// The dark beside a close-up, or the lock: a widget's press area where there is nothing to see.
bool IsBackground(const Object& object) {
  return object.name.starts_with("obj_int_") && object.picture.empty() && object.children.empty();
}

// What is wanted below an object, as far as it is seen.
void ListWanted(const Game& game, Wanted wanted, const Object& parent, std::vector<Rect>& places) {
  for (const Object* child : parent.children) {
    // Skipping a child skips all below it too, since the descent comes last.
    if (!child->input || !child->visible || child->opacity == 0 || IsBackground(*child)) continue;
    const std::string kind = GetObjectPrefix(child->name);
    const bool is_thing = wanted == Wanted::Presses || kind == "spr" || kind == "obj";  // gates are no things
    // Texts count even when they take no press; other kinds need a press action or must be
    // draggable.
    if ((is_thing && (child->on.press || child->draggable)) || kind == "txt")
      places.push_back(SeenPlaceOf(game, *child));
    ListWanted(game, wanted, *child, places);
  }
}

std::vector<Rect> WantedPlaces(Game& game, Wanted wanted) {
  const Scene& scene = game.scene;
  const std::string place = game.Place();
  std::vector<Rect> places;
  if (scene.HasObject(place)) ListWanted(game, wanted, *scene.Find(place), places);
  // When Place() is something other than the room, what is seen from the room does not count.
  if (place == game.rooms.GetCurrentRoom()) {
    for (const SeenThing& thing : ThingsSeenFromRoom(game)) places.push_back(thing.area);
  }
  if (wanted == Wanted::Presses) {
    ListWanted(game, wanted, *scene.Find(Interface::originhub), places);
    places.push_back(game.interface.blackbartext.Area());
    return places;
  }
  for (const std::string button : {"int_button_skull", "int_button_mirror"}) {
    // Visibility is asked of the widget, while the rectangle comes from its "obj_" object.
    const bool is_there = scene.HasObject(button) && scene.Find(button)->visible;
    if (is_there && scene.HasObject("obj_" + button))
      places.push_back(SeenPlaceOf(game, *scene.Find("obj_" + button)));
  }
  return places;
}

}  // namespace

float ClearHeight(Game& game, Wanted wanted, const Rect& band, const std::vector<float>& heights) {
  const std::vector<Rect> places = WantedPlaces(game, wanted);
  const auto hidden = [&](float height) {
    float area = 0;
    for (const Rect& place : places) {
      const Rect both = Overlap(place, {band.x, band.y + height, band.w, band.h});
      area += both.w * both.h;
    }
    return area;
  };
  // `heights` must not be empty, as the result is dereferenced. Among equals the earliest wins, so
  // their order is a preference: covered areas of 500, 0 and 0 pick the second height.
  return *std::min_element(heights.begin(), heights.end(),
                           [&](float a, float b) { return hidden(a) < hidden(b); });
}
