#pragma once
#include <string>
#include <vector>

#include "interface/reveal.h"
#include "runtime/scene.h"
#include "shell/chapter.h"

class Game;

// The front end: where the program starts, and where every story comes back to.
extern const Chapter menu;

void AddIntro(Game& game);
void AddMainMenu(Game& game);
void AddExtras(Game& game);
void AddSequel(Game& game);     // "Do you like Ossmere?"
void AddMoreGames(Game& game);  // as far as the configuration knows any:
bool HasMoreGames(const Game& game);
// The rooms that every chapter has: a story may end in the credits, and what was found or earned can be
// looked at in the middle of a game.
void AddSharedRooms(Game& game);
void AddCredits(Game& game);
void AddCollectibles(Game& game);
void AddAchievements(Game& game);
void AddScreensavers(Game& game);
void AddDiary(Game& game);

// --- front_room.cpp: what these rooms have in common.

// Read a room's scene file and let the shell know of it.
void LoadFrontRoom(Game& game, const std::string& name);

// A button of such a room. Its caption is the text `str_<object>`, if there is one.
struct FrontButton {
  std::string object;
  std::string shape;  // of shapes.xml; empty: it is drawn in the room's own file, with spr_<object>_focus
  Action press;
  float letters = 23;
  std::string sound = "audio/aud_click_menu";
};
void AddButtons(Game& game, const std::vector<FrontButton>& buttons);

// The script of such a room: a long action that is called off when the room is left. Its steps wait for
// nothing but this.
class RoomScript {
 public:
  explicit RoomScript(Scene& scene, std::string name) : scene_(scene), timer_("tmr_" + std::move(name)) {}

  Scene::Awaiter Wait(double seconds);  // or until the player wants to go on
  void GoOn();
  void Stop();
  Tasks& tasks() { return tasks_; }

 private:
  Scene& scene_;
  std::string timer_;
  Action next_;
  Tasks tasks_;
};

// The music of the front end, over the room's own ambience.
void PlayTheme(Game& game, const std::string& ambience);
void LeaveTheme(Game& game);  // it may go on in the next room, but doesn't begin there
void StopTheme(Game& game);

// --- gallery.cpp: rooms that show what a player has collected. They lead back to where he was.

struct Gallery {
  std::string name;                 // "collectibles" is the room rm_collectibles
  Action refresh;                   // still in the dark: what has come since the last visit?
  std::function<bool()> may_leave;  // empty: at any time
  bool keeps_music = false;
  bool is_silent = false;  // it has no sounds of its own
};
// The room's own file has been read by then.
void AddGallery(Game& game, const Gallery& gallery);

// The label of a gallery, with the name of something and a line about it.
class Label {
 public:
  Label(Game& game, const std::string& gallery);
  void Show(const std::string& title_id, const std::string& text_id, Point place);
  void Hide();

 private:
  Game& game_;
  std::string name_;
  Reveal reveal_;
};

// --- album.cpp: the rooms of the modes after the story. Anna leafs back through her diary there, and the
// player chooses a scene to visit.

// A number from 1 to `count` that goes round, kept in the record of an event.
class Ring {
 public:
  Ring(Game& game, std::string event, std::string field, int count);
  int at() const;
  void Turn(int step);

 private:
  Game& game_;
  const std::string event_, field_;
  const int count_;
};

struct Album {
  std::string name;                    // "replayroom" is the room rm_replayroom
  std::vector<FrontButton> buttons;    // what lies on the pages
  std::function<void(int step)> turn;  // to the next page, or to the one before
  Action refresh;                      // show the page
};
void AddAlbum(Game& game, const Album& album);
void ShowCounter(Game& game, int at, int count);
// A small picture of a scene, whatever its chapter. A room is shown without the things in it.
void ShowScene(Game& game, const std::string& window, const std::string& scene, Point size);

// --- expedition.cpp: every room again, for what was missed in it.
extern const Chapter levelexp;
// --- replay.cpp: every search and every game again.
extern const Chapter levelrpl;

// --- winter.cpp: what moves in the pictures.

// Snow falls over a room for as long as it is on screen.
void LetItSnow(Game& game, const std::string& room, int flakes);
// Lamps and their light on the water: everything below that object brightens and fades, each in its own time.
void Flicker(Game& game, const std::string& group);
