/*
 * Builds a board with one heading and five lines below it, and listens for the end of each action
 * that the stage lists as done by hand. Each such end puts the action's name on top and writes the
 * lines anew.
 */
#include "bot/panel/sound_board.h"

#include "bot/panel/plates.h"
#include "shell/game.h"

namespace {

std::string Line(std::size_t i) { return "soundhelper_ActionsDone_" + std::to_string(i); }

}  // namespace

SoundBoard::SoundBoard(Game& game, const std::string& parent) : game_(game) {
  const std::string board = "obj_cheater_soundhelper";
  constexpr float kWidth = 196;
  game.scene.Make(board, Kind::Plain, parent);
  AddPlate(game.scene, board,
           {.name = "soundhelper_ground",
            .area = {-4, -4, kWidth + 8, float(kLines + 1) * Plate::kLine + 7},
            .colour = Plate::kGround});
  for (std::size_t i = 0; i <= kLines; ++i) {
    AddPlate(game.scene, board,
             {.name = Line(i),
              .area = {0, float(i) * Plate::kLine, kWidth, Plate::kLine - 1},
              .words = i == 0 ? "Actions done" : "",
              .colour = i == 0 ? Plate::kLit : Plate::kFace,
              .centred = false});
  }
  for (const std::string& event : game.story.stage.DoneByHand()) {
    // The name is copied, as `event` is gone once the loop is over.
    game.events.AddSubscriber(event + "_end", [this, name = event] { SoundHelperShow(name); });
  }
}

void SoundBoard::SoundHelperShow(const std::string& action) {
  // One goes for each that comes, so the loop below can count on `kLines` entries.
  done_.pop_back();
  done_.insert(done_.begin(), action);
  for (std::size_t i = 0; i < kLines; ++i) game_.scene["txt_cheater_" + Line(i + 1)].Words(done_[i]);
}
