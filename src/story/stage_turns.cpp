/*
 * Finds the turn that is due in the current room, plays it and carries out what it leads to. GoOn
 * is the hub: it tries a turn, then an unread task, then a tip, and the sequel of a played turn
 * comes back to it unless that leads to another room. Stir tries only the turn, one step later on
 * the scene's clock. No turn is queued: what is due is worked out afresh from progress events and
 * room marks, so a turn has to record its event before the next one can come.
 */
#include <algorithm>

#include "runtime/json.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/gates.h"
#include "story/remarks.h"
#include "story/stage.h"
#include "story/talk.h"

using namespace story;

// The turns of the story: what comes by itself when it is due, and what follows an action.

// Mother's cameo says whether she wants to speak.
static void LightCameo(Game& game) {
  Stage& stage = game.story.stage;
  if (!game.chapter.calls) return;
  if (stage.DueCall()) {
    // The button doesn't remember which call lit it; TakeCall asks again when it is pressed.
    game.interface.skull_button.Activate([&stage] { stage.TakeCall(); });
  } else {
    game.interface.skull_button.Deactivate();
  }
}

void Stage::Open(const Room& room) {
  // A turn that was begun but never recorded may begin again, since BeginTurn refuses only the one
  // named here.
  begun_.clear();
  game_.story.place_sounds.Begin(room.name);
  const std::string opened = "opn_" + room.name;
  // Recorded once, and before GoOn, so that a turn that waits for the opening is already due
  // there.
  if (!game_.progress.IsEventDone(opened)) game_.complete(opened);
  LightCameo(game_);
  GoOn();
}

const Room* Stage::CurrentRoom() const {
  for (const auto& room : rooms_) {
    // Declared rooms have bare names and the game's have a prefix: "attic1" is found for
    // "rm_attic1". With no match the caller gets null and has to do without a room.
    if ("rm_" + room->name == game_.rooms.GetCurrentRoom()) return room.get();
  }
  return nullptr;
}

std::vector<const Place*> Stage::PlacesAtHand() const {
  const Room* const room = CurrentRoom();
  std::vector<const Place*> places = room ? room->Places() : std::vector<const Place*>{};
  // These are at hand in whatever room, even where no declared room is found.
  for (const auto& openable : openables_) places.push_back(openable.get());
  return places;
}

const Place* Stage::PlaceOnScreen() const {
  const std::string open = game_.Place();
  for (const Place* const place : PlacesAtHand()) {
    if (open == place->name || GetObjectName(open) == place->name) return place;
  }
  return nullptr;
}

// The order of `room.turns` decides between several due turns. One without a zone fits even while
// a zone is open; one with a zone fits only in that zone. An event counts as done by a mark of
// this room or by the game's progress, and an empty `earlier` holds nothing back.
const Turn* Stage::DueTurn(const Room& room, const std::string& zone) const {
  const auto is_done = [&](const std::string& event) {
    return HasMark(room.name, event) || game_.progress.IsEventDone(event);
  };
  for (const Turn& turn : room.turns) {
    const bool is_here = turn.zone.empty() || turn.zone == zone;
    if (is_here && !is_done(turn.event) && std::all_of(turn.earlier.begin(), turn.earlier.end(), is_done)) {
      return &turn;
    }
  }
  return nullptr;
}

// An open zone closes for a turn that isn't played in it; it begins then.
bool Stage::BeginTurn() {
  const Room* const room = CurrentRoom();
  if (!room || game_.zones.subroom_anim()) return false;
  const std::string zone = GetObjectName(game_.zones.GetCurrentSubRoom());
  const Turn* const due = DueTurn(*room, zone);
  if (!due || due->event == begun_) return false;
  // DueTurn returns only turns of this zone or of none, so a difference means that a zone is open
  // and the turn belongs to the room. `begun_` stays as it is, which leaves the turn free to begin
  // later; true keeps GoOn from giving a tip meanwhile.
  if (due->zone != zone) {
    game_.zones.CloseSubRoom();
    return true;
  }
  // Set before playing, because the event is recorded only towards the end and DueTurn finds the
  // same turn until then.
  begun_ = due->event;
  PlayTurn(*room, *due);
  return true;
}

void Stage::GoOn() {
  if (BeginTurn() || game_.interface.key_tasks.TellUnread([this] { GoOn(); })) return;
  GiveTip();
}

bool Stage::IsQuiet() const {
  return !game_.interface.IsLocked() && !game_.interface.key_tasks.IsOpen() &&
         game_.interface.deploy_inv.GetCurrentName().empty() && !game_.rooms.IsSwitching();
}

// Whatever keeps it waiting stirs it again when it is over.
void Stage::Stir() {
  // Several stirs before the callback runs make one; the flag falls first thing in there, so that
  // what follows can stir again.
  if (is_stirred_ || game_.IsLoading() || game_.IsMenu()) return;
  is_stirred_ = true;
  game_.scene.After(0, [this] {
    is_stirred_ = false;
    game_.story.place_sounds.Update();
    LightCameo(game_);
    if (IsQuiet()) BeginTurn();
  });
}

// Room and turn are held by reference across the waits, so neither may be moved or destroyed while
// the turn plays.
Task Stage::PlayTurn(const Room& room, const Turn& turn) {
  // Such a turn takes over everything, the recording of its event and the going on included.
  if (turn.own) {
    turn.own(game_);
    co_return;
  }
  const std::string scene = "rm_" + room.name, &next = turn.sequel.next_room;
  const std::string place = turn.zone.empty() ? room.name : turn.zone;
  const bool leads_away = !next.empty() || !turn.sequel.mini_game.empty();
  if (!turn.film.empty()) {
    constexpr double kCovered = 0.5;
    game_.story.sound.StopAllEnv();
    // The room goes black behind the film, so that it isn't seen again between the end of the film
    // and what comes next.
    if (leads_away) game_.scene.After(kCovered, [this, scene] { game_.scene[scene].Colour({0, 0, 0}); });
    co_await StoryVideo(game_, turn.film, turn.voice);
  }
  if (turn.silence > 0) game_.story.sound.Hush(turn.silence);
  if (!turn.played.empty()) {
    game_.Lock(true);
    for (const Played& part : turn.played) {
      // In room "attic1" a part "open" plays "anm_attic1_open"; with zone "desk" it is
      // "anm_desk_open".
      co_await game_.Play("anm_" + place + "_" + part.animation, part.sound);
    }
    game_.Lock(false);
  }
  // Whoever closes the window now is there, too.
  if (!next.empty()) game_.record.Common(game_.chapter.type)["currentroom"] = "rm_" + next;
  // This must come before Follow. GoOn would otherwise find this turn first again, refuse it as
  // begun, and never reach the later ones.
  if (turn.is_mark) {
    SetMark(room.name, turn.event);
  } else {
    game_.complete(turn.event);
  }
  // The ambience was stopped before the film, so the sounds of the room have to begin anew.
  if (!turn.film.empty() && next.empty()) game_.story.place_sounds.Begin(room.name);
  if (!turn.film.empty() && !leads_away) {
    // StoryVideo leaves the interface hidden, so a turn that stays in the room brings it back.
    game_.scene[scene].Colour({1, 1, 1});
    game_.interface.InterfaceSetVisible(true);
  }
  Follow(turn.sequel, [this] { GoOn(); });
}

void Stage::Follow(const Sequel& sequel, std::function<void()> then) {
  if (!sequel.soundtrack.empty()) {
    game_.story.sound.PlayAudio("mus", sequel.soundtrack, false, 0, sequel.soundtrack_seconds);
  }
  if (!sequel.remark.empty()) ShowBbt(game_, sequel.remark);
  if (sequel.remark.starts_with("sub_")) {  // said aloud
    const std::string voice = "aud_" + GetObjectName(sequel.remark) + "_voc";
    game_.story.sound.PlayAudio("voc", "audio/" + game_.chapter.Home() + "/voc/" + voice);
  }
  if (!sequel.mini_game.empty()) story::begins(sequel.mini_game)(game_);
  if (sequel.run) sequel.run(game_);
  // Leaving ends it here: neither `next_task` nor `then` is looked at, and the new room goes on by
  // itself.
  if (!sequel.next_room.empty()) return GotoRm(game_, sequel.next_room);
  KeyTasks& tasks = game_.interface.key_tasks;
  if (sequel.next_task.empty()) {
    if (then) then();
    return;
  }
  // With a task, `then` waits until the task is read, so the next turn doesn't cover it.
  const auto read = [this, then = std::move(then), once_read = sequel.once_read] {
    if (!under_way_.empty()) return;  // the end of that goes on
    if (once_read) once_read(game_);
    if (then) then();
  };
  sequel.is_first ? tasks.KeyTaskAdd(sequel.next_task, read) : tasks.KeyTaskDone(sequel.next_task, read);
}

// --- Conversations on a button

const Conversation* Stage::DueCall() const {
  for (const auto& call : calls_) {
    const auto is_done = [this](const std::string& event) { return game_.progress.IsEventDone(event); };
    // A call is named as if "_inv" were a room of the chapter. TakeCall gives Talk the same name,
    // so the event completed there is the one tested here.
    const std::string event = call->Event(game_.chapter.Home() + "_inv");
    if (!is_done(event) && std::all_of(call->earlier.begin(), call->earlier.end(), is_done))
      return call.get();
  }
  return nullptr;
}

void Stage::TakeCall() {
  if (const Conversation* const call = DueCall()) Talk(game_, game_.chapter.Home() + "_inv", *call);
}

// --- The tutorial

void Stage::GiveTip() {
  if (game_.zones.subroom_anim() || game_.interface.map.IsMapOpen()) return;
  const std::string zone = GetObjectName(game_.zones.GetCurrentSubRoom());
  const Tip::Moment moment = zone.empty() ? Tip::Moment::Entering : Tip::Moment::Opening;
  if (const Room* const room = CurrentRoom()) GiveTip(*room, moment, zone);
}

// What a closed zone has left to say is made up for when the room is entered again.
void Stage::GiveTip(const Room& room, Tip::Moment moment, const std::string& zone) {
  const auto is_done = [this](const std::string& event) { return game_.progress.IsEventDone(event); };
  for (const Tip& tip : room.tips) {
    // Entering takes every tip but those for opening, whatever their zone. Any other moment needs
    // the same moment and the same zone.
    const bool fits = moment == Tip::Moment::Entering ? tip.moment != Tip::Moment::Opening
                                                      : tip.moment == moment && tip.zone == zone;
    const bool is_due = fits && std::all_of(tip.earlier.begin(), tip.earlier.end(), is_done) &&
                        std::none_of(tip.later.begin(), tip.later.end(), is_done);
    // A page that was shown before or can't be seen yet answers false, and the next tip gets its
    // chance; one page at most comes up.
    if (is_due && game_.story.tutorials.TutorialShow(tip.page)) return;
  }
}
