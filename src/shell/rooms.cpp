/*
 * Takes one scene off the screen and puts another on, with a black picture faded over the change.
 * GotoRoom decides whether a switch may begin; BreakOff then raises switching_, Switch darkens,
 * Hidden closes the old scene, Enter sets up the new one, and Shown opens it and lowers the flag.
 * The fades end in callbacks, so a request made meanwhile is kept in next_ and started by Shown.
 */
#include "shell/rooms.h"

#include <algorithm>
#include <utility>

#include "runtime/json.h"
#include "runtime/log.h"
#include "runtime/scene_file.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"

namespace {

constexpr const char* kBlack = "spr_room_black_screen";
constexpr double kHalfSeconds = 0.5;  // of a switch: into the dark, and out of it

}  // namespace

Rooms::Rooms(Game& game) : game_(game) {
  game.interface.LoadWidget("black_screens");  // the one below zoom zones too
  game.scene.Make(level, Kind::Plain, "root");
  game.scene[kBlack].Attach(level).Depth(1000).Position(kDesignCentre).Visible(false).Active(false);
}

void Rooms::Load(const std::string& scene) {
  const std::string folder = game_.app.assets + "/levels/" + game_.chapter.Home() + "/" + scene;
  LoadSceneFile(game_.scene, game_.app.pictures, folder + "/" + GetObjectName(scene) + ".xml");
  game_.room_names.push_back(scene);
}

void Rooms::GotoRoom(const std::string& scene, bool dont_save) {
  if (switching_) {
    // Only one request is kept; a later one replaces it.
    next_ = {scene, dont_save};
    return;
  }
  // Asked before the scene is looked up, as a scene outside the visit need not be known here.
  if (!dont_save && LeadsOut(scene)) return LeaveFor(*FindChapter(game_.chapter.name));
  if (!game_.modules.contains(scene)) {
    Log("there is no scene " + scene);
    return;
  }
  // Has to come before BreakOff: once switching_ is set, only Shown clears it. It follows the
  // lookup, so that no energy is spent on an unknown scene.
  if (!MayEnter(scene)) return;

  BreakOff(scene);
  if (!dont_save && !game_.IsMenu()) {
    logical_ = scene;
    game_.interface.map.VisitMapRoom(scene);
    // Written before the switch, so that the save in Hidden already names the new room.
    game_.record.Common(game_.record.current_type())["currentroom"] = scene;
    game_.events.CallRoomEventHandlers(scene);
  }
  ReportWay(scene);
  Switch([this, scene] { Enter(scene); });
}

bool Rooms::LeadsOut(const std::string& scene) const {
  const std::vector<std::string>& places = game_.chapter.places;
  return game_.chapter.IsVisit() && std::find(places.begin(), places.end(), scene) == places.end();
}

void Rooms::LeaveFor(const Chapter& chapter) {
  if (switching_) return;
  BreakOff("");
  game_.SaveInterface();
  // The chapter is copied, since this may run after the fade. Shown does not follow here, so
  // switching_ stays set and later room requests are only stored.
  Switch([this, chapter] { game_.app.AskFor(chapter); });
}

// Whatever goes on here is over.
void Rooms::BreakOff(const std::string& next) {
  // Raised first, because leaving a zone below runs its hooks, and one of them may ask for a room;
  // that request is then queued.
  switching_ = true;
  game_.story.hints.effect.DeleteHintFx();
  game_.interface.LeaveFor(next);
  game_.zones.Leave();
  game_.interface.deploy_inv.HideAtOnce();
}

// The first visit of a hidden-object scene costs energy. Nobody is left standing in the dark for it: not when
// the game begins there, and not where there is no way back.
bool Rooms::MayEnter(const std::string& scene) {
  if (GetObjectPrefix(scene) != "ho" || game_.progress.IsEventDone("opn_" + GetObjectName(scene)))
    return true;
  const bool is_free =
      game_.record.current_type() == "rpl" || game_.modules[scene].is_shut_in || current_.empty();
  if (!is_free) return game_.port.CheckEnergy("openho");
  if (game_.port.CheckEnergy("openho", true)) game_.port.CheckEnergy("openho");
  return true;
}

void Rooms::ReportWay(const std::string& scene) const {
  const std::string step = game_.port.GetLastTriggerNotDone();
  game_.port.Report("ChangeLocation", {{"name_out", current_},
                                       {"name_input", scene},
                                       {"current_progress", step == "not_progress" ? "in_menu" : step}});
}

void Rooms::Switch(std::function<void()> then) {
  game_.interface.InterfaceSetInput(false);
  const auto in_the_dark = [this, then = std::move(then)] {
    Hidden();
    then();
  };
  // With no scene on screen there is nothing to darken, and the new one is set up within this
  // call.
  if (current_.empty()) return in_the_dark();

  game_.modules[current_].pre_close();
  // Needed even after a zone was left, as Zones::Closed has turned the room on again.
  SetCurrentRoomInput(false);
  SetCurrentRoomActive(false);
  FadeBlack(0, 1, in_the_dark);
}

// In the dark one scene is taken away,
void Rooms::Hidden() {
  game_.zones.Finish();  // in case one was opened since
  game_.interface.tutorial.TutorialHide();
  if (!current_.empty()) {
    game_.story.notes.ShutBelow(current_);
    game_.modules[current_].close();
    game_.scene[current_].Detach().Active(true);
  }
  // After close(), so that what the old scene changes in the record there is saved too.
  if (autosave_) game_.app.SaveRecord();
}

// and the other one set up.
void Rooms::Enter(const std::string& scene) {
  game_.port.pinch_zoom.Reset();
  current_ = scene;
  game_.interface.map.BackFromGallery(scene);
  game_.scene[scene].Attach(level);
  game_.modules[scene].pre_open();
  game_.port.exit_lights.GrmLightOn(scene);
  game_.scene[scene].Visible(true).Opacity(1);
  SetCurrentRoomInput(false);
  SetCurrentRoomActive(false);
  FadeBlack(1, 0, [this] { Shown(); });
}

void Rooms::Shown() {
  game_.modules[current_].open();
  // A zone opened by open() keeps the room still; Zones::Closed gives the room back later.
  const bool is_covered = game_.zones.IsInSubRoom();  // it may have opened a zone at once
  SetCurrentRoomInput(!is_covered);
  game_.interface.InterfaceSetInput(true);
  if (!game_.IsMenu()) game_.UpdateSceneLooks();
  SetCurrentRoomActive(!is_covered);
  game_.scene[kBlack].Visible(false).Active(false);

  switching_ = false;
  if (current_ != "rm_intro" && game_.interface.window_stack.IsEmpty()) game_.TellNotice();
  // Must follow the lowering of switching_, or GotoRoom would only queue the request again.
  if (const auto next = std::exchange(next_, std::nullopt)) GotoRoom(next->scene, next->dont_save);
}

void Rooms::FadeBlack(float from, float to, std::function<void()> then) {
  const double seconds = game_.modules[current_].is_dark ? 0 : kHalfSeconds;
  game_.scene[kBlack].Visible(true).Active(true);
  game_.scene.Animate(kBlack, Property::Opacity, {{0, linear, from}, {seconds, linear, to}}, std::move(then));
}

void Rooms::SetCurrentRoomActive(bool on) {
  if (!current_.empty()) game_.scene[current_].Active(on);
}
void Rooms::SetCurrentRoomInput(bool on) {
  if (!current_.empty()) game_.scene[current_].Input(on);
}
