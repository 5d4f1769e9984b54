/*
 * Shows the players' names in seven slots and lets one be chosen, added or deleted. current_ is
 * the slot in focus: Open takes it from whoever plays now, a press on a slot or a new player moves
 * it, and Fill brings it back among the names before it draws. Choosing and deleting look up the
 * name behind it afresh, so the list is read from the app each time. A change of player goes
 * through MakeWay, which may have to ask first.
 */
#include "interface/dialogs/profile.h"

#include <algorithm>
#include <utility>

#include "shell/app.h"
#include "shell/game.h"

static constexpr int kSlots = 7;
static constexpr const char* kAgain = "tmr_dialog_profile_again";
static constexpr double kDoublePressSeconds = 0.4;

void ProfileDialog::Init() {
  std::vector<Button> buttons{{"left", [this] { Choose(); }},
                              {"center", [this] { game_.interface.dialogs.addprofile.Show("add"); }},
                              {"right", [this] { Delete(); }}};
  for (int slot = 0; slot < kSlots; ++slot) {
    // The exchange moves the focus and tells whether it was there before. Two presses on slot 2
    // within 0.4 seconds choose it; slot 2 and then slot 3 only move the focus.
    const auto choose = [this, slot] {
      const bool is_again = std::exchange(current_, slot) == slot && game_.scene.TimerLeft(kAgain) > 0;
      if (is_again) return Choose();
      // The timer does nothing when it runs out; only the time it has left counts.
      game_.scene.SetTimer(
          kAgain, kDoublePressSeconds, [] {}, kAlways);
      Fill();
    };
    buttons.push_back({std::to_string(slot + 1), choose, "", "slot"});
  }
  Add(buttons);
}

void ProfileDialog::Open() {
  const std::vector<std::string> names = game_.app.Players();
  // A player who isn't in the list gives names.size(), which Fill brings back to the last name.
  current_ = int(std::find(names.begin(), names.end(), game_.app.Player()) - names.begin());
}

void ProfileDialog::Fill() {
  Scene& scene = game_.scene;
  const std::vector<std::string> names = game_.app.Players();
  // With no names the upper limit is still 0, so the focus always has a button to stand on; with
  // nine names it is 6.
  current_ = std::clamp(current_, 0, std::max(0, std::min(kSlots, int(names.size())) - 1));
  for (int slot = 0; slot < kSlots; ++slot) {
    const std::string button = Name("_button_" + std::to_string(slot + 1));
    const bool is_taken = slot < int(names.size());
    scene["txt_" + button].Words(is_taken ? names[std::size_t(slot)] : "");
    scene[button].Input(is_taken);
  }
  scene["spr_dialog_profile_names_focus"]
      .Visible(!names.empty())
      .Position(scene[Name("_button_" + std::to_string(current_ + 1))]->position);

  for (const char* button : {"left", "right"}) SetButton(button, !names.empty());

  const bool has_room = int(names.size()) < kSlots;
  scene[Name("_button_center")].Input(has_room).Colour(has_room ? Tint{} : Tint{0.5f, 0.5f, 0.5f});
}

std::string ProfileDialog::Chosen() const {
  const std::vector<std::string> names = game_.app.Players();
  return current_ < int(names.size()) ? names[std::size_t(current_)] : "";
}

void ProfileDialog::Choose() {
  const std::string name = Chosen();
  if (name.empty()) return;
  // Holds the name, not the slot, so that an answer given later still means the same player.
  const auto set = [this, name] {
    if (name != game_.app.Player()) game_.app.ProfileSet(name);
    Close();
    game_.TellNotice();
  };
  name == game_.app.Player() ? set() : MakeWay(set);
}

void ProfileDialog::MakeWay(Action then) {
  if (!game_.app.WouldLosePlayer()) return then();
  game_.interface.dialogs.common.Ask("loseguest", std::move(then), {}, game_.app.Player());
}

void ProfileDialog::Created() {
  // Counts on the new player being the last in the list.
  current_ = int(game_.app.Players().size()) - 1;
  Refresh();
}

void ProfileDialog::Delete() {
  const std::string name = Chosen();
  const auto yes = [this, name] {
    game_.app.ProfileDelete(name);
    // The slots have moved up after the deletion, so the focus is looked up again before drawing.
    Open();
    Refresh();
    game_.app.Players().empty() ? game_.interface.dialogs.addprofile.Show("new") : game_.TellNotice();
  };
  game_.interface.dialogs.common.Ask("delprofile", yes, {}, name);
}
