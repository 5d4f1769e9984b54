#pragma once
#include <string>

#include "interface/scale_panel.h"
#include "story/room.h"

// A place with the names that follow from it.
struct Site {
  const story::Room* room;  // null for an openable item
  const story::Place* place;

  bool IsOpenable() const { return !room; }
  bool IsZone() const { return room && place != &room->view; }
  std::string Scene() const { return room ? "rm_" + room->name : "int_deploy_inv"; }
  // In whose presence its events may run.
  std::string Owner() const { return room ? Scene() : place->item; }
  std::string Zone() const { return IsZone() ? "zz_" + place->name : room ? "" : place->name; }
  std::string Gate() const { return IsZone() ? "gzz_" + room->name + "_" + place->name : place->item; }
  std::string Object(const std::string& kind, const std::string& thing) const {
    return kind + "_" + place->name + "_" + thing;
  }
  // In the room's own view, or on the item's icon.
  std::string Copy(const std::string& thing) const {
    return "spr_" + (room ? room->name + "_" + place->name : place->item) + "_" + thing;
  }
  // What is dragged for a use: the thing in the bag, the one that lies there, or a spell.
  std::string Dragged(const story::Step& step) const {
    if (step.is_magic) return ScalePanel::Button(step.item);
    return step.is_loose ? Object("spr", step.item) : "inv_" + step.Used();
  }
};

// A step, and where it is done.
struct Located {
  Site site;
  const story::Step* step;
};
