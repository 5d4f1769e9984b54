/*
 * Declares the workshop with its four zones, a small puzzle with a radio, and a camera move to
 * Alice. Dial is the puzzle's state and works out where pointer and knob belong; Radio turns it a
 * step at a time and draws it. The room begins the puzzle by the name radio3, under which AddRadio
 * has registered it, and waits for win_radio3 to release what lies behind the lid. SeeAlice runs
 * as the room's moment "look".
 */
#include "levels/level3/level3.h"
#include "shell/game.h"
#include "story/movements.h"
#include "story/puzzles/mini_game.h"
#include "story/remarks.h"

using namespace story;

namespace {

// Named twice, by the moment in the room and by SeeAlice when it reports the task done. The two
// have to agree.
constexpr const char* kWorkshopTask = "task_3_4";

// The radio: its pointer has four places, and the last one opens the lid.
struct Dial {
  // The number of places is also the length of the puzzle: IsWon compares with it, so four places
  // mean three turns. Each turn but the last leaves a place to go, and each needs its own click
  // sound.
  static constexpr std::array<Point, 4> kPlaces{{{0, 0}, {34, 5}, {62, 10}, {94, 15}}};

  // Counts from 1, while kPlaces counts from 0. Place subtracts the one and relies on the range
  // that IsSound tests.
  int position = 1;

  Point Place() const { return kPlaces[std::size_t(position - 1)]; }
  // Gives 0, 0.6, 1.2 and 1.8 for the four positions.
  float KnobTurn() const { return 0.6f * float(position - 1); }
  bool IsWon() const { return position == int(kPlaces.size()); }
  bool IsSound() const { return position >= 1 && position <= int(kPlaces.size()); }
};
// The field's name becomes the key in the JSON, and reading fails if that key is absent. The macro
// has to stand in the namespace of Dial.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Dial, position)

class Radio : public BoardGame<Dial> {
 public:
  explicit Radio(Game& game) : BoardGame(game, "zz_radio3", "rm_workshop3", Help::None) {
    BindRepeated(kKnob, [this] { return Turn(); });
  }

 private:
  static constexpr const char* kKnob = "obj_radio3_regulator";
  static constexpr const char* kTurned = "vid_radio3_clk_regulator3";
  static constexpr const char* kPointer = "spr_radio3_pointer";

  // Takes a dial instead of reading the board, so that DrawWon can show the last place, (94, 15)
  // with the knob at 1.8, whatever the board says.
  void Show(const Dial& dial) {
    game_.scene[kPointer].Position(dial.Place());
    game_.scene[kTurned].Rotation(dial.KnobTurn());
  }
  void Draw() override { Show(board); }
  void DrawWon() override { Show({int(Dial::kPlaces.size())}); }
  std::string NextPress() const override { return kKnob; }

  Task Turn() {
    // Both starting values are read before the position moves on, and so is the number of the
    // sound: the three turns play clicks 1, 2 and 3. The first turn takes the pointer from (0, 0)
    // to (34, 5) and the knob from 0 to 0.6.
    const Point from = board.Place();
    const float turned = board.KnobTurn();
    game_.story.sound.Effect("aud_zz_radio3_click_" + std::to_string(board.position));
    ++board.position;
    const std::vector<Key> way{{0, smooth, from}, {0.2, smooth, from}, {0.8, smooth, board.Place()}};
    game_.scene.Play(kTurned);
    // Not awaited. Its keys have the same times as the pointer's below, so waiting for the pointer
    // covers both.
    game_.scene.Animate(kTurned, Property::Rotation,
                        {{0, smooth, turned}, {0.2, smooth, turned}, {0.8, smooth, board.KnobTurn()}});
    co_await game_.scene.Animated(kPointer, Property::Position, way);
  }

  Task Celebrate() override { co_await game_.Play("anm_radio3_cap_open", "aud_zz_radio3_open_after"); }
};

// A look at the woman in the moonlight.
Task SeeAlice(Game& game) {
  game.story.sound.PlayAudio("mus", "audio/aud_tension_mus", false, 0, 60);
  // The view rests until 0.5, has moved by (-150, -50) at 1, stays there until 3 and is back at 4.
  constexpr Point here{}, there{-150, -50};
  const std::vector<Key> way{
      {0, smooth, here}, {0.5, smooth, here}, {1, smooth, there}, {3, smooth, there}, {4, smooth, here}};
  co_await LookAround(game, "rm_workshop3", way);
  // The mark bears the names of the room and of its moment, and is set only after the look has run
  // to its end.
  game.story.stage.SetMark("workshop3", "look");
  ShowBbt(game, "bbt_workshop3_open");
  game.interface.key_tasks.KeyTaskDone(kWorkshopTask, [&game] { game.story.stage.GoOn(); });
}

}  // namespace

void AddRadio(Game& game) { game.story.mini_games["radio3"] = std::make_unique<Radio>(game); }

// Alice's workshop. The kiln forges what the chandelier lacks, its light parts the hands before the nook, and
// the radio keeps what it is tuned for. All of it serves one amulet.
Room workshop3() {
  // The work goes round the zones. The screwdriver frees the retainer in the radio, and the
  // retainer frees the sledgehammer and the regulator at the anvil. In the oven the fire sphere
  // lights the kiln and is kept, since the chandelier needs it again; carcass, chisel and hammer
  // then give the ornament. The finished chandelier opens homuse3, whose display joins the
  // regulator to begin the radio. After the amulet, scenes follow in a chain: restoration, talk,
  // Lars's past, and only that last one opens the garden.
  return room(
      "workshop3",  //
      hum("spirit").until("use_lifeamulet3"), moment("look", SeeAlice).task(kWorkshopTask),
      video("workshop3_restoration3", Voice::Spoken).after("use_lifeamulet3"),
      talk("alice3_1")
          .after("see_workshop3_restoration3")
          .instead_of("anm_workshop3_alice3_static")
          .faces("grave", "kind")
          .gives("brokenheart3")
          .hands_over("aud_take_stuff_1"),
      video("workshop3_larspast3").after("dlg_workshop3_alice3_1").leads_to("privateplot3"),

      use("lifeamulet3").idle("aud_workshop3_lifeamulet3_idle"),
      on("see_workshop3_restoration3")
          .end(gone("alice3", "alice3_light", "use_lifeamulet3"), loops("alice3_static")),
      on("see_workshop3_larspast3")
          .end(opens("grm_workshop3_privateplot3"), gone("moonlight"), shown("garden", "evening")),
      on("win_homuse3").end(gone("gho_workshop3_homuse3")),

      zone("oven3",  //
           hum().from("use_firesphere3_1"), get("redpennant3"),
           get("chandelierdetail3").end(gone("anm_oven3_chandelierdetail3")),
           click("firesphere3_1")
               .takes("redpennant3")
               .sound("aud_click_zz_oven3_open")
               .end(rest("clk_firesphere3_1"), frees("use_firesphere3_1")),
           use("firesphere3_1")
               .of("firesphere3")
               .keeps()
               .idle("aud_oven3_firesphere3_1_idle")
               .end(gone("use_firesphere3_1"), loops("fire"), frees("use_carcass3_2")),
           use("carcass3_2").of("carcass3").idle("aud_oven3_carcass3_2_idle").end(offers("use_chisel3")),
           use("chisel3").idle("aud_xx_zz_oven3_stick").end(offers("use_sledgehammer3")),
           use("sledgehammer3")
               .idle("aud_xx_zz_oven3_stick")
               .used_up()
               .hides("use_chisel3", "use_carcass3_2")
               .plays("chandelierdetail3")
               .end(offers("chandelierdetail3"))),

      zone("hands3",  //
           get("screwdriver3"),
           use("chandelier3")
               .idle("aud_xx_zz_hands3_hands")
               .plays("right", "aud_zz_hands3_open_right")
               .plays("left", "aud_zz_hands3_open_left")
               .end(opens("gho_workshop3_homuse3"))),

      zone("anvil3",  //
           get("sledgehammer3"), get("weldingmachine3"), get("candle3_3").piece_of("candle3"),
           get("regulator3"),
           use("retainer3")
               .idle("aud_xx_zz_anvil3_anvil")
               .hides("jaw")
               .end(frees("sledgehammer3", "regulator3"))),

      zone("radio3",  //
           get("grapes3").takes("shellpart3_1"), get("shellpart3_1").piece_of("shellpart3"), get("chisel3"),
           get("retainer3"), get("candle3_2").piece_of("candle3"),
           use("screwdriver3")
               .takes("chisel3")
               .idle("aud_xx_zz_radio3_1")
               .end(frees("retainer3", "candle3_2")),
           use("display3").idle("aud_xx_zz_radio3_3", "regulator3"),
           use("regulator3")
               .idle("aud_xx_zz_radio3_2", "display3")
               .end(gone("use_regulator3"), shown("clk_regulator3"), rest("clk_regulator3")),
           joint("display3", "regulator3").end(offers("mmg")).begins("radio3"),
           on("win_radio3")
               .at("obj_radio3_regulator")
               .end(gone("regulator"), rest("cap_open"), frees("grapes3", "shellpart3_1"))));
}
