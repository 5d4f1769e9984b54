/*
 * Runs the button that takes the player between two times. A press goes through Press, which
 * decides between showing a waiting item, travelling and a caption that says why not. Travel plays
 * the film, and only when that has ended does it change the room. The plan's events are read from
 * the game's progress, while enabled and active are kept in the button itself.
 */
#include "story/widgets/ability_button.h"

#include "interface/story_button.h"
#include "shell/game.h"
#include "story/openable.h"
#include "story/remarks.h"
#include "story/story_video.h"

namespace {

constexpr const char* kName = "ability";
constexpr const char* kButton = "obj_int_button_ability";
constexpr const char* kMusic = "audio/level1/mus/aud_time_travel_mus";
constexpr float kDepth = 23, kX = 62;
constexpr double kMusicGoesOn = 30;  // after the film

}  // namespace

Tasks& AbilityButton::tasks() const { return game_.tasks(); }

AbilityButton::AbilityButton(Game& game, AbilityPlan plan) : game_(game), plan_(std::move(plan)) {
  game.interface.LoadWidget("button_ability");
  game.interface.WidgetAdd("button_ability", kDepth, -1, kX);
  game.interface.BindGlow(kButton, "spr_int_button_ability_focus");
  ShowStoryButton(game, kName, false);
}

Task AbilityButton::FlyIn(std::string charm) { return FlyIntoStoryButton(game_, kName, std::move(charm)); }
void AbilityButton::Show() { ShowStoryButton(game_, kName, true); }

void AbilityButton::SetActive(bool on) {
  // Before Enable both Activate and Deactivate are ignored, and an ignored call isn't made up for
  // later.
  if (!is_enabled_) return;
  is_active_ = on;
  LightStoryButton(game_, kName, on);
}

bool AbilityButton::IsDone(const std::string& event) const {
  // An empty name counts as not done, so a plan without an item never passes the first check in
  // Press.
  return !event.empty() && game_.progress.IsEventDone(event);
}

void AbilityButton::Press() {
  // Comes before the check for active: while the item waits to be used, even an active button
  // doesn't travel.
  if (IsDone(plan_.item_taken) && !IsDone(plan_.item_used)) return ShowDeployInv(game_, plan_.item);
  if (is_active_) {
    Travel();
    return;
  }
  const bool must_talk = !plan_.talk.empty() && !IsDone(plan_.talk);
  ShowBbt(game_, must_talk ? plan_.talk_caption : "bbt_button_ability_disabled");
}

Task AbilityButton::Travel() {
  const std::string room = game_.rooms.GetCurrentRoom();
  const auto way = plan_.ways.find(room);
  const std::string target = way == plan_.ways.end() ? plan_.elsewhere : way->second;
  const bool is_first = !plan_.first_use.empty() && !IsDone(plan_.first_use);
  const std::string film = is_first ? "vid_ability_transfer_past_epic" : "vid_ability_transfer_past_casual";
  game_.interface.deploy_inv.Hide(true);
  game_.zones.CloseSubRoom(true);
  game_.Lock(true);

  // Lives in the coroutine, which stays suspended until the film's callback has written to it.
  bool was_skipped = false;
  Scene::Awaiter journey{[this, film, &was_skipped](Action then) {
    PlayDialogVideo(game_, film, [&was_skipped, then = std::move(then)](bool skipped) {
      was_skipped = skipped;
      then();
    });
    // Has to follow PlayDialogVideo, which stops all music before the film begins.
    game_.story.sound.PlayAudio("mus", kMusic);
  }};
  co_await journey;

  if (is_first) game_.progress.SetEventDone(plan_.first_use);
  game_.scene[room].Visible(false);  // until it is entered again
  game_.rooms.GotoRoom(target);
  game_.Lock(false);
  // By now the end of the film has restarted the usual music. After a skip the journey's music is
  // cut off; otherwise the usual music pauses for it.
  if (was_skipped) {
    game_.story.sound.StopAudio("mus", kMusic);
  } else {
    game_.story.sound.PauseMusEnv(kMusicGoesOn);
  }
  game_.interface.InterfaceSetVisible(true);
}

std::shared_ptr<AbilityButton> AddAbilityButton(Game& game, AbilityPlan plan) {
  const auto charm = std::make_shared<AbilityButton>(game, std::move(plan));
  // The handler shares ownership, so the button lives at least as long as the handler does.
  game.scene[kButton].OnPress([charm] { charm->Press(); });
  return charm;
}
