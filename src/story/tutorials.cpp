/*
 * Decides whether a tutorial page may come up, shows it and keeps in the record what the player
 * has seen and wished for. TutorialShow makes all the checks and opens the page; the button then
 * arrives as a message in Tutorial_Click, which marks the page and may change the wish. Until the
 * player has answered the opening offer, that takes the place of the page asked for, which waits
 * in `waiting_`. Story and search keep separate states, and Saved picks the one that fits the
 * current chapter.
 */
#include "story/tutorials.h"

#include <algorithm>
#include <utility>

#include "runtime/json.h"
#include "runtime/log.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr const char* kOffer = "tutorial_start";

// A find is explained where it lies (`tutorial_collectibles`) or once it was taken (`..._popup`), not twice.
std::string OtherOfPair(const std::string& page) {
  // It works both ways: "tutorial_collectibles_popup" gives "tutorial_collectibles" and the other
  // way round. A page without a partner gives an empty name.
  const std::size_t popup = page.find("_popup");
  if (popup != std::string::npos) return page.substr(0, popup);
  return page == "tutorial_collectibles" || page == "tutorial_screensavers" ? page + "_popup" : "";
}

// A way is there as soon as it is open: its light may still be coming, or switched off.
bool CanBeSeen(const Scene& scene, const std::string& name) {
  if (!scene.HasObject(name)) return false;
  const Object* const object = scene.Find(name);
  const bool is_way = name.starts_with("gho_") || name.starts_with("gzz_") || name.starts_with("gmg_");
  if (is_way && !object->input) return false;
  // For a way the walk begins at its parent, so its own light doesn't count, only its input.
  // Anything else must be visible itself, and one hidden or fully transparent parent is enough to
  // hide either.
  for (const Object* at = is_way ? object->parent : object; at; at = at->parent) {
    if (!at->visible || at->opacity == 0) return false;
  }
  return scene.IsOnScreen(*object);
}

bool IsSearch(const Game& game) { return game.record.current_type() == "scr"; }

// All that a record has of a page but whether it was shown.
Json LayoutOf(const TutorialPage& page) {
  Json arrows = Json::array();
  for (const std::string& target : page.targets) arrows.push_back({{"target", target}});
  return {{"noskip", page.noskip},
          {"posx", page.place.x},
          {"posy", page.place.y},
          {"input", page.name == kOffer},
          {"arrows", arrows}};
}

}  // namespace

Tutorials::Tutorials(Game& game) : game_(game) {
  click_ = game.messages.Subscribe("Event_Tutorial_Click", [this](const Messages::Fields& fields) {
    Tutorial_Click(fields.at("button_id"));
  });
}

// The timed search explains itself in every mode, until the player knows how it goes.
bool Tutorials::HasTutorial() const {
  if (!game_.app.config.Is("tutorial")) return false;
  if (IsSearch(game_)) return !game_.record.kx_global["secret"].value("tutorial_complete", false);
  const GameMode mode = game_.record.GetGameMode();
  const std::string type = game_.record.current_type();
  return (type == "std" || type == "ext") &&
         (mode == GameMode::Casual || (mode == GameMode::Custom && game_.record.IsCustomOn("tutorial")));
}

// The bonus chapter goes on with what the story has told. The search has its own, and asks nobody first.
Json& Tutorials::Saved() const {
  const bool is_search = IsSearch(game_);
  Json& saved =
      is_search ? game_.record.Events("scr")["see_tutorial_scr"] : game_.record.Events("std")["see_tutorial"];
  if (!saved.contains("state")) {
    // A "start" of 0 means that the offer is still to be answered. The search begins with 1, so
    // TutorialShow never puts the offer before its pages.
    saved = {{"done", 0},
             {"start", is_search ? 1 : 0},
             {"state", {{"no", int(All)}, {"currentpage", kOffer}, {"pages", Json::object()}}}};
  }
  if (std::exchange(has_pages_, true)) return saved;
  for (const TutorialPage& page : tutorial_pages) {
    // The ending "_scr" marks the pages of the search; each state gets only its own kind.
    if (page.name.ends_with("_scr") != is_search) continue;
    Json& kept = saved["state"]["pages"][page.name];
    // Adds "shown" only where it is missing, and the layout that follows has no such field, so a
    // saved 1 survives while the rest is renewed.
    kept.emplace("shown", 0);
    kept.update(LayoutOf(page));
  }
  return saved;
}

bool Tutorials::IsTutorialShown(const std::string& page) const {
  const Json& pages = Saved()["state"]["pages"];
  const auto found = pages.find(page);
  return found != pages.end() && found->value("shown", 0) == 1;
}

void Tutorials::TutorialSetShown(const std::string& page) { Saved()["state"]["pages"][page]["shown"] = 1; }

bool Tutorials::TutorialShow(const std::string& name) {
  const auto find = [this](const std::string& wanted) {
    return std::find_if(tutorial_pages.begin(), tutorial_pages.end(),
                        [&](const TutorialPage& page) { return page.name == wanted; });
  };
  auto page = find(name);
  if (page == tutorial_pages.end()) {
    Log("there is no tutorial page " + name);
    return false;
  }
  if (!HasTutorial() || IsSearch(game_) != page->IsOfSearch() || IsTutorialShown(name)) return false;
  // The page isn't marked as shown by this, so it can still come when its target is there.
  if (!page->targets.empty() && !CanBeSeen(game_.scene, page->targets.front())) return false;

  Json& saved = Saved();
  const int wish = saved["state"].value("no", int(All));
  // After Few only the `noskip` pages are left: "tutorial_deploy" still comes, "tutorial_page_1"
  // doesn't.
  if (wish == None || (wish == Few && !page->noskip)) return false;
  const bool is_offer = saved["start"] == 0;
  if (is_offer) {
    waiting_ = name;
    page = find(kOffer);
  }
  // The page is already up. True tells the caller to stop looking for another, and `waiting_` may
  // have taken a newer name by now.
  if (game_.interface.tutorial.IsOpen() && saved["state"]["currentpage"] == page->name) return true;
  saved["state"]["currentpage"] = page->name;
  game_.interface.blackbartext.Hide();
  game_.interface.tutorial.TutorialShow(*page, is_offer, wish == All && !IsSearch(game_));
  return true;
}

void Tutorials::Tutorial_Click(const std::string& button) {
  Json& saved = Saved();
  game_.interface.tutorial.TutorialHide();
  const std::string page = saved["state"].value("currentpage", kOffer);
  TutorialSetShown(page);
  if (const std::string other = OtherOfPair(page); button != "no" && !other.empty()) TutorialSetShown(other);
  // Must be set before the waiting page is shown below, or the offer would come up again in its
  // place.
  saved["start"] = 1;
  if (button == "no") saved["state"]["no"] = int(Few);
  if (button == "skipall") {
    saved["state"]["no"] = int(None);
    saved["done"] = 1;
  }
  // Emptied before the call, and the page goes through all checks again: if "tutorial_page_1"
  // waited and the answer was "no", the wish is Few by now and it stays away.
  if (const std::string next = std::exchange(waiting_, ""); !next.empty()) TutorialShow(next);
}
