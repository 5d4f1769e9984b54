#include "story/diary.h"

#include <algorithm>

#include "runtime/json.h"
#include "shell/game.h"

namespace {

// What brings each page, along the way of the story. The last one is read before the others are complete.
const struct {
  const char* event;
  int page;
} kFinds[] = {{"opn_street1", 1},     {"opn_theaterhall1", 2},     {"opn_museum1", 3},
              {"opn_featshall1", 4},  {"clk_diary1", kDiaryPages}, {"opn_livingroom2", 5},
              {"opn_trophyroom2", 6}, {"opn_townsquare2", 7},      {"opn_performanceplace2", 8},
              {"opn_hinterland2", 9}, {"opn_workshop2", 10},       {"opn_hut3", 11},
              {"opn_basement3", 12},  {"opn_workshop3", 13},       {"opn_privateplot3", 14},
              {"opn_barn3", 15},      {"opn_dressingroom3", 16}};

// The diary on the map button opens, a page flies in, and it glows.
void ShowNewPage(Game& game) {
  constexpr const char* kLetter = "vid_int_button_map_diary_letter";
  Scene& scene = game.scene;
  const auto diary = [](const char* part) { return "spr_int_button_map_diary_" + std::string(part); };
  const float open = scene[diary("opened")]->opacity, closed = scene[diary("closed")]->opacity;
  scene.Animate(diary("opened"), Property::Opacity,
                {{0, linear, open}, {0.3, linear, open}, {0.6, linear, 1}});
  scene.Animate(diary("closed"), Property::Opacity,
                {{0, linear, closed}, {0.5, linear, closed}, {0.7, linear, 0}});
  scene.Animate(diary("focus"), Property::Opacity, {{0, linear, open}, {1, linear, open}, {2, linear, 1}});
  scene[kLetter].Opacity(1);
  scene.Play(kLetter, [&scene] { scene[kLetter].Opacity(0); });
}

void AddPageDiary(Game& game, int page) {
  std::vector<int> found = FoundPages(game);
  if (std::count(found.begin(), found.end(), page)) return;
  found.push_back(page);
  Json& diary = game.record.Common(game.chapter.type)["diary"];
  diary["last_page"] = found.size();
  diary["current"] = (found.size() + 1) / 2;
  found.resize(std::max(found.size(), diary["pages"].size()));
  diary["pages"] = found;
  diary["show"] = true;
  if (!game.IsLoading()) ShowNewPage(game);
}

}  // namespace

// The record may know more than this chapter does, and may be older than the diary.
void AddDiaryPages(Game& game) {
  const auto add = [&game] {
    const Json& events = game.record.Events(game.chapter.type);
    for (const auto& [event, page] : kFinds) {
      const auto known = events.find(event);
      if (known != events.end() && known->value("done", 0) != 0) AddPageDiary(game, page);
    }
  };
  for (const auto& find : kFinds) game.events.AddSubscriber(find.event, add);
}

// Whatever else a damaged record holds there is passed over.
std::vector<int> FoundPages(const Game& game) {
  if (game.chapter.type != "std") return {};
  std::vector<int> found;
  for (const Json& page : game.record.Common("std")["diary"]["pages"]) {
    const int number = page.is_number_integer() ? page.get<int>() : 0;
    if (number >= 1 && number <= kDiaryPages) found.push_back(number);
  }
  return found;
}
