#pragma once
#include <string>
#include <vector>

#include "interface/reveal.h"

class Game;

// The travel map: a painting of the chapter's land, `map/map.xml` in the chapter's folder. A place appears on
// it once the player has been there, and a press on it travels there. It marks where something is left to do,
// and what the story has closed.
//
// The painting is made of layers that show the same land at different times; only the one in which the player
// is can be seen. A layer holds its places, `spr_map_rooms_attic1` for the room `rm_attic1`.
class TravelMap {
 public:
  explicit TravelMap(Game& game) : game_(game) {}
  void Init(float depth);
  bool IsDrawn() const { return !places_.empty(); }  // this chapter has a map

  // The player comes to a scene. A search or a puzzle counts as the room in which it lies.
  void VisitMapRoom(const std::string& scene);

  void MapShow();
  void MapClose();
  bool IsMapOpen() const { return reveal_.IsOpen(); }

  // A gallery was opened from the map. It lies over the map, which is there again when the player returns.
  bool IsFromMap() const { return !gallery_.empty(); }
  void BackFromGallery(const std::string& scene);  // another scene comes on the screen

 private:
  // `title` tells where it leads.
  void BindButton(const std::string& name, const Action& press, const std::string& title = "");
  void MakePlace(const std::string& place);
  void MakeName(const std::string& place);
  void Refresh();
  bool IsVisited(const std::string& place) const;
  bool IsLocked(const std::string& place) const;  // the story has closed it behind the player
  std::vector<std::string> TasksIn(const std::string& place) const;  // steps that can be done now

  void Press(const std::string& place);
  void EndPress();
  void Release(const std::string& place);
  void ShowName(const std::string& place);
  void OpenGallery(const std::string& room);

  Game& game_;
  Reveal reveal_, popup_;
  std::vector<std::string> places_;  // "attic1"
  std::string here_;                 // where the player is
  std::string pressed_;
  std::string gallery_;
};
