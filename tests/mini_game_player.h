/*
 * Sets up a chapter around one mini-game and plays it by the pointer, without the real room it
 * belongs to. Begin makes the app and the chapter, Restart builds the game from them, and since
 * the record is saved in between, a test can go on where it stopped. Presses and drags first check
 * that the object is really what the pointer would hit, then wait until the scene is quiet.
 */
#pragma once
#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "bot/bot_pointer.h"
#include "game_fixture.h"

// Plays one mini-game by the pointer, with no more of its room than the name.
class MiniGamePlayer : public testing::Test {
 protected:
  // `events`: what has a record, beside the game's own.
  void Begin(const std::string& chapter, const std::string& name, const std::string& room, void (*add)(Game&),
             const std::vector<std::string>& events = {}) {
    BeginInAttic(folder_.path());
    Options options = Headless(folder_.path());
    options.start = "";
    options.config.Set("tutorial", "0");
    app_ = std::make_unique<App>(options);
    name_ = name;
    // Captured by value, because the chapter keeps this function and Restart runs it again long
    // after Begin's arguments are gone.
    const auto init = [name, room, add, events](Game& game) {
      for (const std::string& place : {room, std::string("rm_yard4")}) {
        game.scene.MakeStored(place, Kind::Plain);
        game.modules[place];
      }
      add(game);
      for (const std::string& event : events) game.progress_names.push_back({event});
      for (const char* kind : {"opn_", "win_"}) game.progress_names.push_back({kind + name});
    };
    chapter_ = {.name = chapter, .type = "std", .start_room = room, .scenes = {init}};
    Restart();
    game().rooms.GotoRoom("mg_" + name);
    Run(3);
  }
  Game& game() { return *game_; }

  // Close the window and come back.
  void Restart() {
    if (game_) app_->SaveRecord();
    // The old game has to be gone before the new one is made on the same app. Assigning directly
    // would build the new one first.
    game_.reset();
    game_ = std::make_unique<Game>(*app_, chapter_);
    Run(3);
  }

  void Run(double seconds) {
    for (double left = seconds; left > 0; left -= 0.05) game().scene.Advance(0.05);
  }
  void Rest() {
    do {
      game().scene.Advance(0.05);
    } while (game().scene.IsBusy() || game().interface.IsLocked());
  }

  void PressAt(const std::string& name, Point local = {}) {
    const Object* const object = game().scene.Find(name);
    ASSERT_TRUE(object) << name;
    const Point at = game().scene.ToLayout(*object, local);
    // Something lying on top would take the press, so a covered object fails here.
    ASSERT_EQ(game().scene.PressTarget(at), object) << name;
    BotPointer(game()).BotMouseClick(at);
  }
  void Press(const std::string& name, Point local = {}) {
    PressAt(name, local);
    Rest();
  }
  void Press(const std::string& part, int number) {
    Press("obj_" + name_ + "_" + part + "_" + std::to_string(number));
  }
  void Drag(const std::string& piece, const std::string& place) {
    const Scene& scene = game().scene;
    ASSERT_TRUE(scene.Find(piece)) << piece;
    ASSERT_TRUE(scene.Find(place)) << place;
    const Point from = scene.ToLayout(*scene.Find(piece));
    ASSERT_EQ(scene.PressTarget(from), scene.Find(piece)) << piece;
    BotPointer hand(game());
    hand.BotMouseDown(from);
    hand.BotMouseMove(scene.ToLayout(*scene.Find(place)));
    // Lets go where the pointer already is, since the place may have moved meanwhile.
    hand.BotMouseUp(scene.pointer());
    Rest();
  }

  bool IsWon() { return game().progress.IsEventDone("win_" + name_); }

 private:
  TemporaryFolder folder_;
  std::unique_ptr<App> app_;
  std::string name_;
  Chapter chapter_;
  // Declared last so that it is destroyed first, before the app and the chapter it was built from.
  std::unique_ptr<Game> game_;
};
