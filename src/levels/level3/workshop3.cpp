#include "levels/level3/level3.h"
#include "shell/game.h"
#include "story/movements.h"
#include "story/puzzles/mini_game.h"
#include "story/remarks.h"

using namespace story;

namespace {

constexpr const char* kWorkshopTask = "task_3_4";

// The radio: its pointer has four places, and the last one opens the lid.
struct Dial {
  static constexpr std::array<Point, 4> kPlaces{{{0, 0}, {34, 5}, {62, 10}, {94, 15}}};

  int position = 1;

  Point Place() const { return kPlaces[std::size_t(position - 1)]; }
  bool IsWon() const { return position == int(kPlaces.size()); }
  bool IsSound() const { return position >= 1 && position <= int(kPlaces.size()); }
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Dial, position)

class Radio : public BoardGame<Dial> {
 public:
  explicit Radio(Game& game) : BoardGame(game, "zz_radio3", "rm_workshop3", Help::None) {
    Bind(kKnob, [this] { return Turn(); });
  }

 private:
  static constexpr const char* kKnob = "obj_radio3_regulator";
  static constexpr const char* kPointer = "spr_radio3_pointer";

  void Draw() override { game_.scene[kPointer].Position(board.Place()); }
  void DrawWon() override { game_.scene[kPointer].Position(Dial::kPlaces.back()); }
  std::string NextPress() const override { return kKnob; }

  Task Turn() {
    const Point from = board.Place();
    game_.story.sound.Effect("aud_zz_radio3_click_" + std::to_string(board.position));
    ++board.position;
    const std::vector<Key> way{{0, smooth, from}, {0.2, smooth, from}, {0.8, smooth, board.Place()}};
    game_.scene.Play("vid_radio3_clk_regulator3");
    co_await game_.scene.Animated(kPointer, Property::Position, way);
  }

  Task Celebrate() override { co_await game_.Play("anm_radio3_cap_open", "aud_zz_radio3_open_after"); }
};

// A look at the woman in the moonlight.
Task SeeAlice(Game& game) {
  game.story.sound.PlayAudio("mus", "audio/aud_tension_mus", false, 0, 60);
  constexpr Point here{}, there{-150, -50};
  const std::vector<Key> way{
      {0, smooth, here}, {0.5, smooth, here}, {1, smooth, there}, {3, smooth, there}, {4, smooth, here}};
  co_await LookAround(game, "rm_workshop3", way);
  game.story.stage.SetMark("workshop3", "look");
  ShowBbt(game, "bbt_workshop3_open");
  game.interface.key_tasks.KeyTaskDone(kWorkshopTask, [&game] { game.story.stage.GoOn(); });
}

}  // namespace

void AddRadio(Game& game) { game.story.mini_games["radio3"] = std::make_unique<Radio>(game); }

// Alice's workshop. The kiln forges what the chandelier lacks, its light parts the hands before the nook, and
// the radio keeps what it is tuned for. All of it serves one amulet.
Room workshop3() {
  return room(
      "workshop3",  //
      hum("spirit").until("use_lifeamulet3"), moment("look", SeeAlice).task(kWorkshopTask),
      video("workshop3_restoration3", Voice::Spoken).after("use_lifeamulet3"),
      talk("alice3_1")
          .after("see_workshop3_restoration3")
          .instead_of("anm_workshop3_alice3_static")
          .faces("grave", "kind")
          .gives("brokenheart3"),
      video("workshop3_larspast3").after("dlg_workshop3_alice3_1").leads_to("privateplot3"),

      use("lifeamulet3").idle("aud_workshop3_lifeamulet3_idle"),
      on("see_workshop3_restoration3")
          .end(gone("alice3", "alice3_light", "use_lifeamulet3"), loops("alice3_static")),
      on("see_workshop3_larspast3").end(opens("grm_workshop3_privateplot3")),
      on("win_homuse3").end(gone("gho_workshop3_homuse3", "spr_workshop3_hands3_ho")),

      zone("oven3",  //
           hum().from("use_firesphere3_1"), get("redpennant3"),
           get("chandelierdetail3").end(gone("anm_oven3_chandelierdetail3")),
           click("firesphere3_1")
               .takes("redpennant3")
               .sound("aud_click_zz_oven3_open")
               .end(rest("clk_firesphere3_1"), swap("doors"), frees("use_firesphere3_1")),
           use("firesphere3_1")
               .of("firesphere3")
               .keeps()
               .idle("aud_oven3_firesphere3_1_idle")
               .end(gone("use_firesphere3_1"), loops("fire", "vid_workshop3_oven3_fire"),
                    frees("use_carcass3_2")),
           use("carcass3_2")
               .of("carcass3")
               .idle("aud_oven3_carcass3_2_idle")
               .end(copy("carcass3_2"), shown("use_chisel3"), frees("use_chisel3")),
           use("chisel3")
               .idle("aud_xx_zz_oven3_stick")
               .end(copy("chisel3"), shown("use_sledgehammer3"), frees("use_sledgehammer3")),
           use("sledgehammer3")
               .idle("aud_xx_zz_oven3_stick")
               .hides("use_sledgehammer3", "use_chisel3", "use_carcass3_2")
               .plays("chandelierdetail3")
               .end(uncopy("carcass3_2", "chisel3"), copy("chandelierdetail3"), shown("chandelierdetail3"),
                    frees("chandelierdetail3"))),

      zone("hands3",  //
           get("screwdriver3"),
           use("chandelier3")
               .idle("aud_xx_zz_hands3_hands")
               .plays("right", "aud_zz_hands3_open_right")
               .plays("left", "aud_zz_hands3_open_left")
               .end(swap("door"), opens("gho_workshop3_homuse3"))),

      zone("anvil3",  //
           get("sledgehammer3"), get("weldingmachine3"), get("candle3_3").piece_of("candle3"),
           get("regulator3"),
           use("retainer3")
               .idle("aud_xx_zz_anvil3_anvil")
               .end(uncopy("vise_1"), copy("vise_2", "sledgehammer3", "regulator3"),
                    frees("sledgehammer3", "regulator3"))),

      zone("radio3",  //
           get("grapes3").takes("shellpart3_1"), get("shellpart3_1").piece_of("shellpart3"), get("chisel3"),
           get("retainer3"), get("candle3_2").piece_of("candle3"),
           use("screwdriver3")
               .takes("chisel3")
               .idle("aud_xx_zz_radio3_1")
               .end(swap("box_cap"), frees("retainer3", "candle3_2")),
           use("display3").idle("aud_xx_zz_radio3_3", "regulator3").end(copy("display3")),
           use("regulator3")
               .idle("aud_xx_zz_radio3_2", "display3")
               .end(gone("use_regulator3"), shown("clk_regulator3"), rest("clk_regulator3"),
                    copy("regulator3")),
           joint("display3", "regulator3").end(shown("mmg"), frees("mmg")).begins("radio3"),
           on("win_radio3")
               .at("obj_radio3_regulator")
               .end(gone("regulator"), rest("cap_open"), swap("cap"), uncopy("display3", "regulator3"),
                    copy("display3_2", "regulator3_2", "grapes3", "shellpart3_1"),
                    frees("grapes3", "shellpart3_1"))));
}
