/*
 * Declares a room and keeps track of seven containers that are opened one by one in its search.
 * The room itself is a value made of linked steps; Vending builds the close-up with the search and
 * adds a spot for each container. A press runs OpenContainer, which plays the opening, writes the
 * new state into the record of `opn_lane4` and deletes the container. On `opn_lane4`,
 * TakeAwayOpened reads that record through Opened and deletes those opened before.
 */
#include "levels/levelext/levelext.h"
#include "runtime/json.h"
#include "shell/game.h"

using namespace story;

namespace {

// The jugglers' bag is full of containers, and each hides one or two of the things that are to be paired.
// They lie on them, so nothing else has to know which are open. The room remembers those by their numbers.
constexpr std::size_t kContainers = 7;

// Containers count from 1 here, while the list of opened ones counts from 0: container 3 has the
// mark `vending4_3` and stands at index 2.
std::string Mark(int container) { return "vending4_" + std::to_string(container); }

// Games of earlier versions have a mark for each.
std::vector<bool> Opened(Game& game) {
  // The result has seven entries in every case. Until the search has started, all are closed,
  // whatever the record holds.
  std::vector<bool> opened;
  if (!game.progress.IsEventStart("win_vending4ho")) return std::vector(kContainers, false);
  // A missing entry becomes null, which is no array; that and a list that is too short read as
  // closed instead of failing.
  const Json kept = game.progress.EventRecord("opn_lane4").value("vending4", Json());
  for (std::size_t i = 0; i < kContainers; ++i) {
    const bool is_open = kept.is_array() && i < kept.size() && kept[i] == true;
    // Three sources can open a container: the record, the finished search, which opens all of
    // them, and the mark.
    opened.push_back(is_open || game.progress.IsEventDone("win_vending4ho") ||
                     game.story.stage.HasMark("lane4", Mark(int(i) + 1)));
  }
  return opened;
}

void TakeAway(Game& game, int container) {
  // A container consists of two objects, for instance `obj_vending4_3` and `anm_vending4_3`, and
  // both have to go.
  for (const char* kind : {"obj_", "anm_"}) game.scene[kind + Mark(container)].Delete();
}

Task OpenContainer(Game& game, int container) {
  game.Lock(true);
  co_await game.Play("anm_" + Mark(container), "aud_mmg_zz_vending4_open");
  game.Lock(false);
  // The list is read after the animation, not before it, and written back whole, so the other
  // containers keep the state they have at that moment.
  std::vector<bool> opened = Opened(game);
  opened[std::size_t(container - 1)] = true;
  game.progress.EventRecord("opn_lane4")["vending4"] = opened;
  TakeAway(game, container);
}

void TakeAwayOpened(Game& game) {
  const std::vector<bool> opened = Opened(game);
  // Writing the result back carries the marks over into the record, so that from then on the list
  // alone is enough.
  game.progress.EventRecord("opn_lane4")["vending4"] = opened;
  for (int container = 1; container <= int(kContainers); ++container) {
    if (opened[std::size_t(container - 1)]) TakeAway(game, container);
  }
}

Place Vending() {
  // Shell and starfish together open the bag, give the lever and free the search; its four pairs
  // lead to the file. The token belongs to a separate branch that frees the pliers and the
  // instruction.
  Place made =
      zone("vending4",  //
           get("lever4"), get("pliers4"), get("instruction4"),
           use("shell4").idle("aud_xx_zz_vending4_2", "starfish4"),
           use("starfish4").idle("aud_xx_zz_vending4_2", "shell4"),
           joint("shell4", "starfish4")
               .takes("lever4")
               .used_up()
               .plays("bag_open", "aud_zz_vending4_open_bag")
               .end(frees("mini_ho")),
           search()
               .pairs(4)
               .starts_after("use_shell4", "use_starfish4")
               .sounds("aud_mmg_zz_vending4_click", "aud_mmg_zz_vending4_right", "aud_mmg_zz_vending4_wrong")
               .plays("win", "aud_mmg_zz_vending4_win")
               .prize("file4"),
           on("opn_lane4").then(TakeAwayOpened),
           on("win_vending4ho").end(gone("win", "1", "2", "3", "4", "5", "6", "7")),
           use("token4").idle("aud_xx_zz_vending4_1").plays("glass").end(frees("pliers4", "instruction4")),
           note("note").unfolds("vending4_note", "aud_zz_vending4_open_letter").says("bbt_vending4_note"));
  // The spots are named `1` to `7`, the names that the end of the search removes, so both have to
  // change along with kContainers. The number is captured by value because the loop is over when
  // the spot is pressed.
  for (int container = 1; container <= int(kContainers); ++container) {
    made.Add(spot(std::to_string(container), [container](Game& game) { OpenContainer(game, container); }));
  }
  return std::move(made).stays();
}

}  // namespace

// The lane behind the theatre, and no way back. A kite fetches a ladder, a plank makes a floor, and the
// shooting booth pays for what the vending machine sells.
Room lane4() {
  // The file frees the fasteners; projectile and ramrod open the shooting gallery, whose token is
  // used in `vending4`. The kite opens the roof with its board, and the lever has to be used
  // before the board can open the storage.
  return room(
      "lane4",  //
      video("lane4_assault4")
          .says("bbt_lane4_assault4")
          .music("audio/aud_first_appear_2_mus", 27)
          .task("task_4_5"),
      closes("facade4", "auditorium4", "office4"),

      remark("wheel"), remark("roof"),
      use("kite4").idle("aud_xx_rm_lane4_ladder").end(gone("roof"), opens("gzz_lane4_roof4")),
      on("win_mgshooting4").end(shown("shootingrange4_token4", "shootingrange4_oillamp4")),
      on("get_token4").end(gone("shootingrange4_token4")),
      on("get_oillamp4").end(gone("shootingrange4_oillamp4")),
      on("get_token4", "get_oillamp4").end(gone("gmg_lane4_mgshooting4", "lights")),

      zone("storagegate4",  //
           get("starfish4"),
           use("lever4").idle("aud_xx_zz_storagegate4_lever").plays("door").end(frees("use_board4")),
           use("board4").idle("aud_xx_zz_storagegate4_wood").end(opens("grm_lane4_storage4"))),

      zone("shootingrange4",  //
           get("bells4_1").piece_of("bells4"), get("fasteners4"),
           use("file4").idle("aud_xx_zz_shootingrange4_2").used_up().plays("cap").end(frees("fasteners4")),
           use("projectile4").idle("aud_xx_zz_shootingrange4_1").takes("bells4_1").end(frees("use_ramrod4")),
           use("ramrod4")
               .idle("aud_xx_zz_shootingrange4_xx")
               .end(gone("use_projectile4"), shown("spr_lane4_lights"), opens("gmg_lane4_mgshooting4"))
               .begins("mgshooting4")),

      zone("roof4",  //
           get("board4"), get("brace4"), get("wire4"),
           use("eastpointer4").idle("aud_xx_zz_roof4_1").plays("flap").end(frees("brace4", "wire4"))),

      Vending());
}
