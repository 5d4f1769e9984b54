/*
 * Sells energy in up to five slots and teaches the player about the lot that is free. Open picks
 * the lots into lots_, Fill draws them, and the tick and the platform's energy messages ask for
 * them to be drawn again. A purchase goes from Buy to the store and back to Answer, under a cover
 * that Wait puts up and takes away. While lesson_ isn't 0, only the first slot can be bought from,
 * and Close ends the lesson instead of the shop. LessonDialog leads here from outside, through the
 * port's "shop" and "tutorial" panels.
 */
#include "interface/dialogs/shop.h"

#include <algorithm>

#include "interface/clock_text.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

// What comes first when there are more lots than slots.
constexpr const char* kShelf[] = {"lot_5", "lot_1", "lot_2", "lot_3", "lot_4"};
constexpr std::size_t kOffers = 5;
constexpr float kSlotWidth = 176;

constexpr const char* kWait = "obj_dialog_shop_wait";
constexpr const char* kLesson = "obj_dialog_shop_lesson";
constexpr double kPatienceSeconds = 8, kLikeSeconds = 0.3, kShopFadeSeconds = 0.3;
constexpr Tint kShade{0.5f, 0.5f, 0.5f};

// Slots count from 0, names from 1: slot 0 is "lot1".
std::string Slot(std::size_t slot) { return "lot" + std::to_string(slot + 1); }

// The result points into lots, so the caller has to keep that vector while using it; null when
// there is no such lot.
const Platform::Lot* Find(const std::vector<Platform::Lot>& lots, const std::string& name) {
  const auto found =
      std::find_if(lots.begin(), lots.end(), [&name](const Platform::Lot& lot) { return lot.name == name; });
  return found == lots.end() ? nullptr : &*found;
}

}  // namespace

ShopDialog::ShopDialog(Game& game) : Dialog(game, "shop") {
  game.port.panels["shop"] = [this](const std::string& action, const std::string& parameter) {
    if (action == "hide") return Close();
    // Asking for a shop that is already shown changes nothing, not even its mode.
    if (!IsShown()) Show(parameter);
  };
  game.port.panels["tutorial"] = [this](const std::string& action, const std::string& parameter) {
    LessonDialog& lesson = game_.interface.dialogs.lesson;
    // Only the first character counts. A lesson is given while fewer steps are done than its
    // number: with 2 done, lessons 1 and 2 are passed over, while 3 and 4 still come.
    const int number = parameter.empty() ? 0 : parameter[0] - '0';
    if (action == "hide") {
      EndLesson();
      if (lesson.IsShown()) lesson.Close();
    } else if (game_.app.platform->EnergyTutorialSteps() < number) {
      // Lessons 2 and 3 have a dialog of their own; the others are taught inside the shop.
      number == 2 || number == 3 ? lesson.Show(parameter) : Teach(number);
    }
  };
  energy_ = game.messages.Subscribe("Platform_energy", [this](const auto&) {
    if (IsShown()) Refresh();
  });
}

void ShopDialog::Init() {
  std::vector<Button> buttons{{"center", [this] { Leave(); }}};
  for (std::size_t slot = 0; slot < kOffers; ++slot) {
    buttons.push_back({Slot(slot), [this, slot] { Buy(slot); }});
  }
  Add(buttons);
  game_.scene[kWait].OnPress([] {});
  game_.scene["spr_dialog_shop_lesson_close"].OnPress([this] { EndLesson(); });
  // The time until the next free lot runs on while the shop is open, so its text has to be drawn
  // again.
  const auto tick = [this] {
    if (IsShown()) Refresh();
  };
  game_.scene.Play("anm_dialog_shop_tick", tick, true);
}

void ShopDialog::Open() {
  const std::vector<Platform::Lot> offered = game_.app.platform->Lots();
  // The free lot comes first because a lesson leaves only slot 0 open. The others follow in the
  // order of kShelf until five are there: with the free lot and the whole shelf on offer, lot_4
  // drops out.
  lots_.clear();
  if (const Platform::Lot* const gift = Find(offered, "free")) lots_.push_back(*gift);
  for (const char* name : kShelf) {
    const Platform::Lot* const lot = Find(offered, name);
    if (lot && lots_.size() < kOffers) lots_.push_back(*lot);
  }
  lesson_ = 0;
  has_gift_ = false;
  game_.scene[kLesson].Visible(false).Input(false);
  Wait(false);
}

void ShopDialog::Fill() {
  for (std::size_t slot = 0; slot < kOffers; ++slot) FillSlot(slot);
  // Keeps the row centred when slots are empty: three lots leave two free, so it moves by 2 * 176
  // / 2 = 176. Open never takes more than five, so the difference can't wrap below zero.
  game_.scene["dialog_shop_lots"].X(float(kOffers - lots_.size()) * kSlotWidth / 2);
  game_.scene["dialog_shop_button_center"].Input(lesson_ == 0).Colour(lesson_ == 0 ? Tint{} : kShade);
}

void ShopDialog::FillSlot(std::size_t slot) {
  Scene& scene = game_.scene;
  const std::string name = Slot(slot), object = "dialog_shop_" + name, button = Name("_button_" + name);
  scene[object].Visible(slot < lots_.size()).Input(slot < lots_.size());
  if (slot >= lots_.size()) return;

  // A copy, since name, price and energy are changed for drawing only; lots_ keeps "free", by
  // which Buy knows the gift.
  Platform::Lot lot = lots_[slot];
  bool can_buy = lesson_ == 0 || slot == 0;
  if (lot.name == "free") {
    const std::optional<Platform::Balance> balance = game_.app.platform->EnergyBalance();
    // An unknown balance counts as no waiting time. The gift of lesson 4 is there whatever the
    // clock says.
    const double seconds = balance ? balance->gift_seconds : 0;
    const bool is_there = seconds <= 0 || has_gift_;
    lot.price = is_there ? game_.app.strings["str_dialog_shop_free"] : HoursText(seconds);
    can_buy = can_buy && is_there;
    SetButtonColor(name, is_there ? "green" : "gray");
    const std::vector<Platform::Lot> offered = game_.app.platform->Lots();
    // In lesson 4 the slot shows the picture, text and amount of "free_tutorial", if the platform
    // offers it.
    if (const Platform::Lot* const gift = Find(offered, "free_tutorial"); gift && has_gift_) {
      lot.name = gift->name;
      lot.energy = gift->energy;
    }
  }
  scene[object].Colour(lesson_ == 0 || slot == 0 ? Tint{} : kShade);
  scene["spr_" + object].Picture("interface/dialogs/spr_shop_" + lot.name);
  scene["txt_" + object].TextId("str_shop_" + lot.name);
  scene["txt_" + object + "_count"].Words("+" + std::to_string(lot.energy));
  scene["txt_" + button].Words(lot.price);
  scene[button].Input(can_buy);
}

// --- Buying

void ShopDialog::Buy(std::size_t slot) {
  // The slot still says "free" during lesson 4, so the name that the store gets is settled here.
  // FillSlot takes the input from slots beyond lots_, which keeps the index in range.
  const bool is_gift = has_gift_ && lots_[slot].name == "free";
  const std::string lot = is_gift ? "free_tutorial" : lots_[slot].name;
  // Only a paid lot is refused without a network; a free one is asked for all the same.
  const bool is_paid = !lot.starts_with("free");
  if (is_paid && !game_.app.platform->IsOnline())
    return void(game_.port.Request("dialog", "show", "netexit"));
  Wait(true);
  game_.app.platform->Ask("store", lot, [this, lot](bool is_bought) { Answer(lot, is_bought); });
}

void ShopDialog::Answer(const std::string& lot, bool is_bought) {
  Wait(false);
  // Lesson 4 counts as done only here, when its gift has been taken; EndLesson by itself doesn't
  // count it.
  if (is_bought && lot == "free_tutorial") {
    has_gift_ = false;
    game_.app.platform->SetEnergyTutorialSteps(2);
  }
  if (is_bought && lot.starts_with("free")) EndLesson();
  Refresh();
  // The question whether the player likes the game follows a paid lot, and only when the purchases
  // stand at exactly 2.
  if (!is_bought || lot.starts_with("free") || game_.app.platform->Purchases() != 2) return;
  const auto like = [this] { game_.port.Request("dialog", "show", "like"); };
  game_.scene.SetTimer("tmr_dialog_like", kLikeSeconds, like, "int_window");
}

// Nothing can be pressed before the store has answered; but it may never do that. However fast it is, a quick
// double press buys once.
void ShopDialog::Wait(bool on) {
  Scene& scene = game_.scene;
  // The cover takes presses at once, even when it is about to go, and gives them up only when the
  // fade has ended. So a second press within those 0.3 seconds still lands on it.
  scene[kWait].Input(true);
  scene.Animate(kWait, Property::Opacity,
                {{0, linear, scene[kWait]->opacity}, {kShopFadeSeconds, linear, on ? 1 : 0}},
                [this, on] { game_.scene[kWait].Input(on); });
  // Stopped either way: an answer ends the patience, and a new wait starts again with the full
  // eight seconds.
  scene.StopTimer("tmr_dialog_shop_wait");
  if (!on) return;
  const auto give_up = [this] {
    Wait(false);
    game_.port.Request("dialog", "show", "serverexit");
  };
  scene.SetTimer("tmr_dialog_shop_wait", kPatienceSeconds, give_up, "int_window");
}

// --- Leaving

// Who leaves for the first time is shown what he could have had for nothing.
void ShopDialog::Leave() {
  const Platform& platform = *game_.app.platform;
  const std::optional<Platform::Balance> balance = platform.EnergyBalance();
  // An unknown balance is no gift here, unlike in FillSlot: nobody is kept back for something that
  // may not be there. If the request is taken, the shop stays open with lesson 1, whose end sets
  // the steps to 1, so that the next press leaves.
  const bool has_gift = balance && balance->gift_seconds <= 0;
  if (platform.EnergyTutorialSteps() == 0 && has_gift && game_.port.Request("tutorial", "show", "1")) return;
  Close();
}

void ShopDialog::Close() {
  if (lesson_ != 0) return EndLesson();
  Wait(false);
  // LessonDialog::GoToShop left the energy panel showing on the way here, so it is put away now.
  if (mode_ == "tutorial") game_.port.Request("energy_panel", "hide");
  Hide();
}

// --- Lessons

void ShopDialog::Teach(int lesson) {
  // A lesson for a closed shop is dropped, which is why GoToShop opens the shop before it asks for
  // lesson 4.
  if (!IsShown()) return;
  lesson_ = lesson;
  has_gift_ = lesson == 4;
  game_.scene["txt_dialog_shop_lesson"].TextId("str_port_tutorial_" + std::to_string(lesson));
  game_.scene[kLesson].Visible(true).Input(true).Opacity(0);
  game_.scene.Fade(kLesson, 1, kShopFadeSeconds, Curve::Decelerating);
  Refresh();
}

void ShopDialog::EndLesson() {
  Platform& platform = *game_.app.platform;
  // The count never goes down: whoever is at step 2 stays there.
  if (lesson_ == 1) platform.SetEnergyTutorialSteps(std::max(1, platform.EnergyTutorialSteps()));
  if (lesson_ == 0) return;
  lesson_ = 0;
  game_.scene[kLesson].Input(false);
  game_.scene.Fade(kLesson, 0, kShopFadeSeconds, Curve::Decelerating);
  Refresh();
}

// --- No energy left

static void PointAtPanel(Scene& scene, bool on) {
  constexpr const char* kArrow = "spr_energy_panel_arrow";
  // The arrow belongs to the energy panel, which is loaded only when it is first shown.
  if (!scene.HasObject(kArrow)) return;
  scene[kArrow].Visible(on);
  scene.Animate(kArrow, Property::Y, {{0, smooth, 88}, {0.7, smooth, 108}, {1.4, smooth, 88}}, {}, on);
}

void LessonDialog::Init() {
  Add(std::vector<Button>{{"left", [this] { Close(); }}, {"right", [this] { GoToShop(); }}});
}

void LessonDialog::Open() {
  // The panel has to be there before its arrow can be pointed at it.
  game_.port.Request("energy_panel", "show");
  PointAtPanel(game_.scene, mode_ == "2");
}

void LessonDialog::Fill() { game_.scene["txt_dialog_lesson"].TextId("str_port_tutorial_" + mode_); }

void LessonDialog::Close() {
  PointAtPanel(game_.scene, false);
  Hide();
  game_.port.Request("energy_panel", "hide");
}

void LessonDialog::GoToShop() {
  // Both are read before Hide, as the dialog is no longer shown afterwards. The energy panel calls
  // this too, without a lesson, and then the shop opens in its plain mode.
  const bool is_teaching = IsShown(), is_first = is_teaching && mode_ == "2";
  PointAtPanel(game_.scene, false);
  // Hide and not Close, which would take the energy panel away too.
  if (is_teaching) Hide();
  game_.port.Request("shop", "show", is_teaching ? "tutorial" : "");
  if (is_first) game_.port.Request("tutorial", "show", "4");
}
