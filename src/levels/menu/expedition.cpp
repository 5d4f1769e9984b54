/*
 * Shows the rooms of the story four to a page, marks which still hide a curio or a picture piece,
 * and lets the player go there. The table kPlaces drives it: the event names, the number of pages
 * and the contents of the screens are derived from it. The open page lives in the record of the
 * opening event, where Ring reads and writes it, so refreshing and pressing a screen agree on it.
 */
#include <algorithm>

#include "levels/menu/menu.h"
#include "shell/game.h"
#include "shell/names.h"

namespace {

constexpr const char* kOpened = "opn_expeditionroom";
constexpr int kPerPage = 4;
constexpr Point kPlacePicture{292, 220};

// The rooms of the story, and what each hides from collectors: the numbers of its curio and of its piece of a
// picture. 0: there is none.
const struct Place {
  std::string room;
  int curio, piece;
} kPlaces[] = {
    {"rm_attic1", 1, 1},       {"rm_street1", 0, 2},
    {"rm_theaterhall1", 2, 3}, {"rm_museum1", 0, 4},
    {"rm_featshall1", 0, 5},   {"rm_mysteryroom1", 3, 6},
    {"rm_livingroom2", 0, 1},  {"rm_trophyroom2", 1, 2},
    {"rm_townsquare2", 0, 3},  {"rm_performanceplace2", 2, 4},
    {"rm_hinterland2", 0, 5},  {"rm_workshop2", 3, 6},
    {"rm_hut3", 0, 1},         {"rm_basement3", 1, 2},
    {"rm_workshop3", 0, 3},    {"rm_privateplot3", 2, 4},
    {"rm_barn3", 3, 5},        {"rm_dressingroom3", 0, 6},
    {"rm_facade4", 0, 0},      {"rm_auditorium4", 0, 1},
    {"rm_office4", 0, 2},      {"rm_lane4", 0, 3},
    {"rm_storage4", 2, 0},     {"rm_den4", 0, 4},
    {"rm_yard4", 0, 5},        {"rm_house4", 3, 6},
    {"rm_apartment4", 1, 0},
};
// Rounds up: 27 places at 4 to a page make 7 pages, the last with three screens in use.
constexpr int kPages = (int(std::size(kPlaces)) + kPerPage - 1) / kPerPage;

// The event of such a find; empty for none.
std::string Find(const Place& place, const char* kind, int number) {
  if (number == 0) return "";
  // The last character of the room name is taken as the chapter, so a room must end in its one
  // digit: rm_attic1 with curio 1 gives get_collect_1_1.
  return std::string("get_") + kind + "_" + place.room.back() + "_" + std::to_string(number);
}
std::string Curio(const Place& place) { return Find(place, "collect", place.curio); }
std::string Piece(const Place& place) { return Find(place, "screensaver", place.piece); }

story::Names ExpeditionRecords() {
  story::Names events{kOpened};
  for (const Place& place : kPlaces) {
    for (const std::string& event : {Curio(place), Piece(place)}) {
      // A room without a curio or a piece gives an empty name, which must not get among the
      // records.
      if (!event.empty()) events.push_back(event);
    }
  }
  return events;
}

// Can be made afresh for each use, as the page number is kept in the record and not in the Ring.
Ring Pages(Game& game) { return {game, kOpened, "page", kPages}; }

// What a screen of the open page shows; null for nothing.
const Place* On(Game& game, int screen) {
  // Pages and screens count from 1, rows from 0: screen 1 of page 2 is row 4. Screen 4 of page 7
  // would be row 27, past the end, and yields null.
  const std::size_t row = std::size_t((Pages(game).at() - 1) * kPerPage + screen - 1);
  return row < std::size(kPlaces) ? &kPlaces[row] : nullptr;
}

std::string Screen(int number) { return "obj_expeditionroom_screen" + std::to_string(number); }

// A find that does not exist has an empty name and never counts as missing.
bool IsMissing(Game& game, const std::string& find) { return !find.empty() && !game.story.finds.IsGet(find); }

void RefreshExpedition(Game& game) {
  ShowCounter(game, Pages(game).at(), kPages);
  // The remark looks at the whole table, not just at the open page.
  const bool is_left = std::any_of(std::begin(kPlaces), std::end(kPlaces), [&game](const Place& place) {
    return IsMissing(game, Curio(place)) || IsMissing(game, Piece(place));
  });
  game.scene["txt_album_remark"].TextId(is_left ? "str_expeditionroom_remark"
                                                : "str_expeditionroom_remark_all");
  for (int number = 1; number <= kPerPage; ++number) {
    const Place* const place = On(game, number);
    const std::string screen = Screen(number), picture = "spr_expeditionroom_screen" + std::to_string(number);
    // The pointer serves as a bool here. A screen without a place takes no input, and OpenRoom
    // relies on that.
    game.scene[screen].Visible(place).Input(place);
    if (!place) continue;
    ShowScene(game, picture + "_room", place->room, kPlacePicture);
    game.scene["txt_expeditionroom_screen" + std::to_string(number)].TextId("pop_" +
                                                                            GetObjectName(place->room));
    game.scene[picture + "_icon_collect"].Visible(IsMissing(game, Curio(*place)));
    game.scene[picture + "_icon_screensaver"].Visible(IsMissing(game, Piece(*place)));
  }
}

// Whoever goes where nothing is left to find is told so.
void OpenRoom(Game& game, int screen) {
  // Dereferenced without a check, since RefreshExpedition leaves input only to screens that have a
  // place.
  const Place& place = *On(game, screen);
  // The reference points into the static table, so it still holds when the dialog calls this after
  // OpenRoom has returned.
  const auto open = [&game, &place] { game.rooms.LeaveFor(VisitTo(place.room, game.chapter)); };
  const bool is_empty = !IsMissing(game, Curio(place)) && !IsMissing(game, Piece(place));
  is_empty ? game.interface.dialogs.common.Ask("emptyroom", open) : open();
}

void AddExpedition(Game& game) {
  std::vector<FrontButton> screens;
  for (int number = 1; number <= kPerPage; ++number) {
    screens.push_back({Screen(number), "", [&game, number] { OpenRoom(game, number); }});
  }
  // AddAlbum forms "rm_" and "opn_" names from this one, so it has to match both the chapter's
  // start room and kOpened, where the page is stored.
  AddAlbum(game, {.name = "expeditionroom",
                  .buttons = screens,
                  .turn = [&game](int step) { Pages(game).Turn(step); },
                  .refresh = [&game] { RefreshExpedition(game); }});
}

}  // namespace

const Chapter levelexp{.name = "levelexp",
                       .type = "exp",
                       .start_room = "rm_expeditionroom",
                       .scenes = {AddExpedition},
                       .records = ExpeditionRecords};
