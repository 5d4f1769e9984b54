#include "bot/bot.h"

#include <algorithm>

#include "bot/bot_order.h"
#include "runtime/json.h"
#include "runtime/log.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/names.h"
#include "story/puzzles/ho_scene.h"

// When the automatic player decides. What it then does is in bot_actions.cpp.

namespace {

constexpr Point kOffScreen{9999, 9999};
constexpr int kLongestCarry = 3;
constexpr int kBonusChapter = 115;  // F4
constexpr int kEnough = 30;         // energy, to go on with

// Would a press reach it, as far as its own family goes?
bool TakesInput(const Scene& scene, const std::string& name) {
  const Object* object = scene.HasObject(name) ? scene.Find(name) : nullptr;
  if (!object || !scene.IsOnScreen(*object)) return false;
  for (; object; object = object->parent) {
    if (!object->input || !object->visible) return false;
  }
  return true;
}

}  // namespace

Bot::Bot(Game& game, BotReport& report)
    : game_(game), report_(report), settings_(game.app.config), hands_(game) {
  order_ = settings_.use_alternate_progress ? AlternateOrder(game.progress_names) : game.progress_names;
  const bool is_visit = game.chapter.IsVisit() && game.chapter.type != "scr";
  std::erase_if(order_, [&](const ProgressRow& row) {
    const auto is_won_by = [&row](const std::string& place) {
      return row.event == "win_" + GetObjectName(place);
    };
    const std::vector<std::string>& places = game.chapter.places;
    return is_visit && std::none_of(places.begin(), places.end(), is_won_by);
  });
}

void Bot::Start() {
  if (is_playing_) return;
  is_playing_ = true;
  game_.interface.inventory.SetAutohide(false);
  way_ = std::make_unique<BotWay>(game_, order_);
  wait_ = settings_.step_wait;
}

void Bot::Stop(const std::string& reason) {
  is_playing_ = false;
  wait_ = 0;
  report_.stopped_by = reason;
  if (!reason.empty()) Log("Error:: " + reason + " >> " + NextEvent());
  game_.record.kx_global.erase("bot");
}

void Bot::Advance(double seconds) {
  if (wait_ <= 0) return;
  wait_ -= seconds;
  if (wait_ <= 0) Step();
}

// The story is over: in the credits, or because nothing is left to do. The bonus chapter may follow.
void Bot::End() {
  const bool goes_on = settings_.auto_bonus && bonus_enabled && game_.record.current_type() == "std";
  if (goes_on) return hands_.BotSendKey(kBonusChapter);
  Stop();
}

void Bot::Step() {
  wait_ = 0;
  // A timed search ends with the question whether there shall be another.
  const bool is_asked =
      game_.chapter.type == "scr" && NextEvent().empty() && !game_.interface.window_stack.IsEmpty();
  if (is_asked || game_.rooms.GetCurrentRoom() == "rm_credits") return End();
  for (const auto rule : {&Bot::WaitForGame, &Bot::CloseMap, &Bot::LeaveGallery, &Bot::AnswerTutorial,
                          &Bot::TakeTask, &Bot::TakeOver, &Bot::AskForHint, &Bot::LeaveStuckEvent,
                          &Bot::DropCarried, &Bot::FindPieces, &Bot::Play}) {
    const Next next = (this->*rule)();
    if (!next) continue;
    if (is_playing_) wait_ = *next * settings_.step_wait;
    return;
  }
}

void Bot::AddHandler(Moment moment, const std::string& event, Handler handler) {
  handlers_[{moment, event}] = std::move(handler);
}

bool Bot::Handle(Moment moment, const std::string& event) {
  const auto handle = [&](const std::string& claimed) {
    const auto found = handlers_.find({moment, claimed});
    return found != handlers_.end() && found->second();
  };
  return handle(event) || (!event.empty() && handle(""));
}

std::string Bot::NextEvent() const {
  for (const ProgressRow& row : order_) {
    if (!game_.progress.IsEventDone(row.event) && !set_aside_.contains(row.event)) return row.event;
  }
  return "";
}

bool Bot::IsLocked() const {
  return game_.interface.IsLocked() || game_.interface.HasJustClosed() || game_.rooms.IsSwitching() ||
         game_.zones.subroom_anim() || !game_.interface.window_stack.IsEmpty() ||
         !game_.interface.dialog_video.GetDialogVideoActive().empty() ||
         TakesInput(game_.scene, "obj_int_dialog_character_input");
}

// --- The rules

// What plays by itself is pushed along.
Bot::Next Bot::WaitForGame() {
  if (!IsLocked()) {
    locked_steps_ = 0;
    return {};
  }
  if (locked_steps_ > settings_.game_lock_check_max && !Handle(Moment::Locked, previous_)) {
    Stop("the game stays locked");
    return kNoWait;
  }
  if (!game_.interface.window_stack.IsEmpty()) AnswerWindow();
  if (TakesInput(game_.scene, "obj_int_dialog_video_skip")) game_.interface.dialog_video.SkipClick();
  if (TakesInput(game_.scene, "obj_int_dialog_character_input")) hands_.BotMouseClick(kDesignCentre);
  ++locked_steps_;
  return 1;
}

// Whoever has no energy left takes the gift that is there, or buys the smallest lot. What asks nothing is
// closed.
void Bot::AnswerWindow() {
  const Dialogs& dialogs = game_.interface.dialogs;
  if (dialogs.shop.IsTop()) {
    const bool is_rich = game_.app.platform->EnergyBalance().value_or(Platform::Balance{}).points >= kEnough;
    const std::string lot = TakesInput(game_.scene, "dialog_shop_button_lot1") ? "lot1" : "lot2";
    Press("dialog_shop_button_" + (is_rich ? "center" : lot));
    return;
  }
  WindowStack& windows = game_.interface.window_stack;
  locked_steps_ % 3 == 2 ? windows.Back() : windows.Accept();
}

Bot::Next Bot::CloseMap() {
  if (!TakesInput(game_.scene, "int_map_impl")) return {};
  Press("btn_map_button_close");
  return 1;
}

// A notice's button leads into one, and it may have come under the pointer.
Bot::Next Bot::LeaveGallery() {
  const std::string& room = game_.rooms.GetCurrentRoom();
  if (!game_.modules[room].is_gallery) return {};
  Press("obj_" + GetObjectName(room) + "_btn_exit");
  return 1;
}

Bot::Next Bot::AnswerTutorial() {
  if (!game_.interface.tutorial.IsOpen()) return {};
  const std::string right = "obj_int_tutorial_buttons_right", left = "obj_int_tutorial_buttons_left";
  const std::string& wanted = settings_.tutorial_skip && TakesInput(game_.scene, right) ? right : left;
  if (!Press(wanted)) game_.interface.tutorial.GetTutorialActive();
  return 1;
}

Bot::Next Bot::TakeTask() {
  if (!TakesInput(game_.scene, "obj_int_dialog_task")) return {};
  Press("obj_int_dialog_task");
  return 1;
}

Bot::Next Bot::TakeOver() {
  if (!Handle(Moment::Before, NextEvent())) return {};
  return 1;
}

// Once at each place for each event. A hint that leads to another room is followed.
Bot::Next Bot::AskForHint() {
  if (!settings_.hint_on_step || !game_.scene["int_button_hint"]->input) return {};
  if (game_.interface.dialog_hint.IsOpen()) {
    Press("obj_int_dialog_hint_teleport");
    return 1;
  }
  const std::pair here{game_.Place(), NextEvent()};
  if (here == hinted_) return {};
  hinted_ = here;
  game_.story.hints.effect.DeleteHintFx();
  game_.interface.button_hint.Reload(0);
  Press("obj_int_button_hint");
  return 1;
}

Bot::Next Bot::LeaveStuckEvent() {
  const std::string event = NextEvent();
  steps_on_event_ = event == previous_ ? steps_on_event_ + 1 : 0;
  if (event.empty() || steps_on_event_ <= settings_.game_prg_repeats_count) return {};
  steps_on_event_ = 0;
  return Skip(event);
}

Bot::Next Bot::DropCarried() {
  if (!game_.scene.dragged()) {
    carrying_steps_ = 0;
    return {};
  }
  // In a search a thing may go along into a close-up, where its place is all that can be meant.
  HoScene* const search = FindHoScene(game_);
  const std::vector<std::string> places = search ? search->CreateHint() : std::vector<std::string>();
  if (places.size() == 1 && !game_.zones.subroom_anim() && Press(places[0])) return 1;
  if (++carrying_steps_ >= kLongestCarry) {
    carrying_steps_ = 0;
    hands_.BotMouseUp(kOffScreen);
    if (game_.scene.dragged()) hands_.BotMouseClick(kOffScreen);  // it was picked up by a click
  }
  return 1;
}

// Hidden pieces are looked for once in each place, whenever there is something new to do.
Bot::Next Bot::FindPieces() {
  const std::string event = NextEvent(), place = game_.Place();
  const bool is_room = place.starts_with("rm_"), is_zone = place.starts_with("zz_");
  const bool is_wanted = (is_room && settings_.get_collect) || (is_zone && settings_.get_screensaver);
  if (!is_wanted || event == pieces_for_ || searched_.contains(place)) return {};
  pieces_for_ = event;
  const std::string name = place.substr(3), piece = is_room ? "_collect_" : "_screensaver_";
  for (const ProgressRow& row : game_.progress_names) {
    if (row.event.find(piece) == std::string::npos || game_.progress.IsEventDone(row.event)) continue;
    const std::string sprite = "spr_" + name + row.event.substr(3);
    if (!game_.scene.HasObject(sprite)) continue;
    if (Press(sprite)) return 1;
    pieces_for_.clear();  // it is out of reach for now
    return {};
  }
  searched_.insert(place);
  return {};
}

Bot::Next Bot::Play() {
  const std::string event = NextEvent();
  if (event.empty()) {
    if (game_.chapter.type == "scr") return 1;  // it ends with a question
    End();
    return kNoWait;
  }
  previous_ = event;
  report_.last_try = event + " in " + game_.Place();
  if (game_.interface.dialog_ho.IsOpen()) {
    Press("obj_int_dialog_ho_button");
    return 1;
  }
  if (game_.story.notes.IsOpen() && !HasWorkOnNote()) {
    Press(game_.story.notes.big_pic());
    return 1;
  }
  if (OpenMap(event)) return 1;
  if (!game_.story.hints.Find(event).type.empty()) return PlayHinted(event);
  return event.starts_with("opn_") ? Enter(event) : SetAside(event);
}
