/*
 * Sets out what can be taken, used and opened in the museum, and adds the lock that bars its hall.
 * The room is a script of named events: a win or a use at one spot frees things or opens ways at
 * another. HallLock is a mini-game of its own, tied to the script by the name hallentrance1 and
 * answered there by win_hallentrance1.
 */
#include "levels/level1/level1.h"
#include "shell/game.h"
#include "story/puzzles/input_code.h"
#include "story/remarks.h"

using namespace story;

// The museum: other people's best days under glass, none with a name. A keypad bars the next hall; the other
// door lies behind the place where a portrait used to hang.
Room museum1() {
  // The items form a chain. The hairpin from the hall entrance opens one side of the showcase,
  // which gives the nameplate and the stone flower. With the crystal flower, the latter opens the
  // bust and frees the house layout. That and the carriage layout, in either order, begin the game
  // on the secret door, and winning it leads to the mystery room.
  return room(
      "museum1",  //
      arrival("bbt_museum1_open", 0),
      turn("see_museum1_door_open1")
          .after("win_mgsuperpuzzle1")
          .plays("door_open", "aud_rm_secretroom1_open_door"),

      use("portrait1")
          .idle("aud_xx_rm_museum1_wall")
          .says("bbt_museum1_portrait1")
          .end(frees("anm_museum1_use_portrait1"), shown("use_portrait1_2"))
          .then(StartWall),
      on("win_wall1")
          .end(gone("use_portrait1", "use_portrait1_2"), rest("wall"), opens("gzz_museum1_secretdoor1")),
      on("win_mgsuperpuzzle1").end(gone("gmg_museum1_mgsuperpuzzle1", "spr_museum1_secretdoor1")),
      on("see_museum1_door_open1").end(opens("grm_museum1_mysteryroom1")),

      zone("hallentrance1",  //
           get("hairpin1"),
           use("code1")
               .idle("aud_xx_zz_hallentrance1_lock")
               .says("bbt_hallentrance1_code1")
               .end(frees("mmg"))
               .begins("hallentrance1"),
           on("win_hallentrance1")
               .at("obj_hallentrance1_button_4")
               .end(gone("buttons"), opens("grm_museum1_featshall1"),
                    rest("lamp_1", "lamp_2", "lamp_3", "lamp_4", "lamp_5", "panels", "anm_museum1_hall_left",
                         "anm_museum1_hall_right"))),

      zone("showcase1",  //
           get("nameplate1"), get("stoneflower1"), get("preciousapple1").takes("cup1_1"),
           get("cup1_1").piece_of("cup1"),
           use("hairpin1")
               .idle("aud_xx_zz_showcase1_1")
               .used_up()
               .plays("door_left_open")
               .end(frees("nameplate1", "stoneflower1")),
           use("employeecard1").idle("aud_xx_zz_showcase1_2").end(frees("preciousapple1", "cup1_1")),
           note("note"))
          .stays(),

      zone("bust1",  //
           get("portablestove1"), get("parchment1"), get("houselayout1"),
           get("pretzel1_1").piece_of("pretzel1"),
           use("nameplate1").idle("aud_xx_zz_bust1_2").end(frees("parchment1", "pretzel1_1")),
           use("stoneflower1").idle("aud_xx_zz_bust1_1", "crystalflower1"),
           use("crystalflower1").idle("aud_xx_zz_bust1_1", "stoneflower1"),
           joint("stoneflower1", "crystalflower1")
               .used_up()
               .plays("open", "aud_zz_bust1_open_1")
               .end(frees("houselayout1"))),

      zone("secretdoor1",  //
           get("employeecard1"), use("carriagelayout1").idle("aud_xx_zz_secretdoor1_map", "houselayout1"),
           use("houselayout1").idle("aud_xx_zz_secretdoor1_map", "carriagelayout1"),
           joint("carriagelayout1", "houselayout1")
               .end(opens("gmg_museum1_mgsuperpuzzle1"))
               .begins("mgsuperpuzzle1")));
}

namespace {

// The lock beside the double doors. They open with it, in the close-up and in the room behind.
class HallLock : public InputCode {
 public:
  explicit HallLock(Game& game)
      : InputCode(game, "zz_hallentrance1", "rm_museum1", Code{{4, 6, 7, 11, 1}, "pointer"}) {}

 private:
  Task Celebrate() override {
    game_.interface.blackbartext.Hide();  // the clue is no longer needed
    // The leaves in the room are started without waiting, so they move together with the panels of
    // the close-up. Only the panels are awaited.
    for (const char* leaf : {"anm_museum1_hall_left", "anm_museum1_hall_right"}) game_.scene.Play(leaf);
    co_await game_.Play(Part("anm", "panels"), "aud_zz_hallentrance1_open_door");
  }
};

}  // namespace

// The key has to match the name given to begins() in the room's script.
void AddKeypad(Game& game) { game.story.mini_games["hallentrance1"] = std::make_unique<HallLock>(game); }
