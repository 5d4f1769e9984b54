/*
 * Runs a search in which found things are carried to a basket. Plan() builds the entries with
 * their locks and hints, and HoMemory1 binds the handlers for dragging, opening and reading. A
 * carried thing passes from GetObject to the drop handler and on to PutIn, which records the find
 * before the flight and counts it down after landing. The rose and the ring are first reached
 * through a letter and a casket, so open_note_ and is_casket_open_ help decide what can be used
 * meanwhile. Restore rebuilds the same picture from the record without playing anything.
 */
#include "interface/cursors.h"
#include "levels/level1/level1.h"
#include "shell/game.h"
#include "story/drops.h"
#include "story/puzzles/ho_scene.h"
#include "story/remarks.h"

// The search for Mother's keepsakes. Twelve things are put into her sewing basket; then a doll comes to light
// that nobody had put there. A rose lies under a letter, and a ring in a casket, beside another letter.

namespace {

constexpr const char* kBasket = "obj_homemory1_use_objects";
constexpr const char* kHeap[] = {"obj_homemory1_heap", "obj_homemory1_objects", "obj_homemory1_front",
                                 "anm_homemory1_obj_2_over"};
constexpr const char* kCasket = "anm_homemory1_obj_9_open";
constexpr const char* kLetter = "spr_homemory1_note1";
constexpr const char* kLetterInCasket = "spr_homemory1_note2";
constexpr const char* kLetterAgain = "anm_homemory1_obj_2_over";  // beside the basket, once it has been read
constexpr const char* kRose = "spr_homemory1_obj_2";
constexpr const char* kPressedRose = "spr_homemory1_note1_rose";  // the same, as it lies on the letter
constexpr const char* kRing = "spr_homemory1_obj_9";
constexpr const char* kDoll = "spr_homemory1_obj_13";
constexpr Tint kDimmed{0.42f, 0.4f, 0.5f};
constexpr double kCasketFade = 0.3, kLies = 0.2;

HoPlan Plan() {
  HoPlan plan{.name = "homemory1", .exit_room = "rm_attic1", .pages = {"tutorial_ho1"}};
  for (int i = 1; i <= 13; ++i) {
    HoEntry entry;
    entry.name = "obj_" + std::to_string(i);
    const std::string thing = plan.Thing(entry.name), lock = entry.name + "_unlock";
    // Only the rose and the ring get a lock. Their hints follow the order of the steps: for the
    // ring the lock's place, the letter in the casket, the enlarged letter, and last the pair of
    // ring and basket that every entry gets below.
    if (thing == kRose) {
      entry.locks = {{lock}};
      entry.hints = {{plan.Place(lock)}, {"spr_homemory1_note1_big"}};
    } else if (thing == kRing) {
      entry.locks = {{lock}};
      entry.hints = {{plan.Place(lock)}, {kLetterInCasket}, {"spr_homemory1_note2_big"}};
    }
    entry.last = thing == kDoll;
    entry.hints.push_back({thing, kBasket});
    plan.entries.push_back(entry);
  }
  return plan;
}

class HoMemory1 : public HoScene {
 public:
  explicit HoMemory1(Game& game);

  bool Uncover() override;

 private:
  void Bind(const HoEntry& entry, const std::string& thing) override;
  void BindLock(const HoEntry& entry, const std::string& lock) override;
  void BindNotes() override;
  void Restore() override;
  void KeepTrack() override;
  void Opened() override;
  void Closed() override { open_note_ = 0; }
  HoView View() const override { return {"", open_note_ == 0 ? "" : "letter"}; }
  std::set<std::string> Live() const override;
  Task RevealLast() override;
  void Win() override { HandOver(); }

  void GetObject(const HoEntry& entry);
  Task PutIn(const HoEntry& entry);
  void SetRequest(bool on);
  void NameBasket();

  void NoteOpen(int note, Point from);
  void NoteClose();
  Task OpenCasket();
  Task CloseCasket();
  void ShowEmptyCasket();
  void Dim(bool on);

  bool is_casket_open_ = false;
  // 0: none; 1: the letter over the rose; 2: the one in the casket. View and Uncover go by it.
  int open_note_ = 0;
  int basket_named_ = 0;  // how often
};

HoMemory1::HoMemory1(Game& game) : HoScene(game, Plan()) {
  // Its input is off until OpenCasket has finished playing, or the closed casket would already
  // block the heap.
  game.scene[kCasket].Input(false).OnPress([] {});  // it lies over the heap: nothing else can be taken
}

void HoMemory1::BindNotes() {
  const auto bind_letter = [this](const char* letter, int note) {
    // The letters start without input, since neither can be read yet. The position is looked up at
    // the press, not here, so the letter grows from wherever it lies by then.
    game_.scene[letter]
        .Input(false)
        .OnPress([this, letter, note] { NoteOpen(note, game_.scene.ToLayout(*game_.scene.Find(letter))); })
        .OnHover(HoverCursor(game_, CURSOR_LOUPE));
  };
  bind_letter(kLetterInCasket, 2);
  bind_letter(kLetterAgain, 1);
}

// --- Taking things and putting them into the basket

void HoMemory1::Bind(const HoEntry& entry, const std::string& thing) {
  // The handlers hold the entry by reference, so it has to outlive them. PutIn is started but not
  // awaited: the answer whether the basket took the thing goes back at once, while the flight is
  // still under way.
  const auto takes = [this, &entry, thing] {
    const bool is_there = IsLetGoOn(game_, kBasket);
    if (is_there) {
      PutIn(entry);
    } else {
      NameBasket();
    }
    return is_there;
  };
  const auto returned = [this] {
    SetRequest(false);
    RefreshInput();
  };
  const float scale = thing == kDoll ? 1 : 1.5f;
  hand_.Add(thing, {takes, [this, &entry] { GetObject(entry); }, returned, scale});
}

void HoMemory1::BindLock(const HoEntry& entry, const std::string& lock) {
  game_.scene[plan_.Place(lock)]
      .OnPress([this, &entry, lock] {
        // The rose is unlocked as soon as its letter is pressed. The ring has to wait, because
        // OpenCasket unlocks it only when the lid is up.
        if (plan_.Thing(entry.name) == kRing) {
          OpenCasket();
        } else {
          Unlock(entry, lock);
          NoteOpen(1, game_.scene[kLetter]->position);
        }
      })
      .OnHover(HoverCursor(game_, CURSOR_LOUPE));
}

// The open casket covers everything else.
std::set<std::string> HoMemory1::Live() const {
  std::set<std::string> live = HoScene::Live();
  // This only takes names away from the base's set, so a ring that is not live there does not
  // become live here.
  if (is_casket_open_) std::erase_if(live, [](const std::string& name) { return name != kRing; });
  return live;
}

void HoMemory1::GetObject(const HoEntry& entry) {
  // This also fades the casket that ShowEmptyCasket has put behind the ring. CloseCasket deletes
  // it in the end, so a ring picked up again later finds none to close.
  if (plan_.Thing(entry.name) == kRing && game_.scene.HasObject(kCasket)) CloseCasket();
  SetRequest(true);
  ShowBbt(game_, "bbt_homemory1_" + entry.name);
}

// The basket looks expectant while something is carried.
void HoMemory1::SetRequest(bool on) { game_.scene.Fade("anm_homemory1_request", on ? 1 : 0, 0.3); }

// Whoever has put nothing into the basket may not know what it is for.
void HoMemory1::NameBasket() {
  constexpr int kTimes = 2;
  // The remark comes at most twice, and not at all after the first find. The count is not written
  // to the record.
  if (!record().FoundObjects().empty() || basket_named_ == kTimes) return;
  ++basket_named_;
  ShowBbt(game_, "bbt_homemory1_basket");
}

// It counts from now on; while it flies, the next one can be taken.
Task HoMemory1::PutIn(const HoEntry& entry) {
  constexpr Curve up = Curve::Decelerating, down = Curve::Accelerating;
  constexpr double kRise = 0.2, kSeconds = 0.5;
  Scene& scene = game_.scene;
  const std::string thing = plan_.Thing(entry.name);
  const Point basket = scene[kBasket]->position, above = basket + Point{0, -90};
  SetRequest(false);
  game_.story.sound.Effect(thing == kDoll ? "aud_ho_homemory1_take_doll" : "aud_ho_homemory1_put");
  // It can't be grabbed again in flight. The keys below start from the scale and position it has
  // after this line.
  scene[thing].Draggable(false).AttachKeepingPlace("obj_homemory1_transporter");
  if (entry.name == "obj_2") {
    scene[kLetterAgain].Input(true);
    scene.Fade(kLetterAgain, 1, kLies);
  }
  // The find is recorded before the first wait, so it does not depend on the flight being
  // finished.
  AddFind(entry, thing);
  // A thing held at scale 1.5 shrinks to 1 in the first 0.2 seconds, while it rises to 90 above
  // the basket, and to 0.5 by 0.5 seconds, while it drops in. All three animations last equally
  // long, so awaiting the position is enough before the deletion.
  scene.Animate(thing, Property::Scale,
                {{0, up, scene[thing]->scale}, {kRise, up, 1}, {kSeconds, down, 0.5}});
  scene.Animate(thing, Property::Opacity, {{0, down, 1}, {kRise, down, 1}, {kSeconds, down, 0}});
  const std::vector<Key> way{{0, up, scene[thing]->position}, {kRise, up, above}, {kSeconds, down, basket}};
  co_await scene.Animated(thing, Property::Position, way);
  scene[thing].Delete();
  CountDown(entry, thing);
}

// --- What has to be opened

void HoMemory1::NoteOpen(int note, Point from) {
  // Letter 1 is always enlarged from kLetter, even when it is read again beside the basket; only
  // the starting point differs then.
  const std::string letter = note == 1 ? kLetter : kLetterInCasket;
  open_note_ = note;
  if (note == 1) {
    // The rose is drawn on the enlarged letter only while it still exists. The loose one is hidden
    // meanwhile, or it would be seen twice; NoteClose shows it again.
    game_.scene[kPressedRose].Opacity(game_.scene.HasObject(kRose) ? 1 : 0);
    game_.scene[kRose].Opacity(0);
  }
  Notes::Manner manner;
  manner.start = from;
  manner.text = "bbt_homemory1_note" + std::to_string(note);
  game_.story.notes.NoteScale({letter}, manner);
  game_.scene[letter].Input(false);
  game_.scene[letter + "_big"].OnPress([this] { NoteClose(); }).OnHover(HoverCursor(game_, CURSOR_DOWN));
  RefreshInput();
}

// What lay with a letter is in Anna's hand when she puts the letter down.
void HoMemory1::NoteClose() {
  if (!game_.story.notes.IsOpen()) return;
  Scene& scene = game_.scene;
  // The number is cleared before RefreshInput, which would otherwise still find a letter open, and
  // kept here for the branches below.
  const int note = std::exchange(open_note_, 0);
  game_.story.notes.NoteScale({});
  scene.SetCursor(CURSOR_DEFAULT);
  RefreshInput();
  // The ring goes straight into the basket when its letter is put down; nobody has to carry it
  // there.
  if (note == 2) {
    hand_.Lift(kRing);
    PutIn(Entry("obj_9"));
    return;
  }
  // Scaled to nothing rather than deleted, because NoteOpen needs it for every later reading.
  scene[kLetter].Scale(0);
  if (!scene.HasObject(kRose)) return;
  scene[kRose].Opacity(1);
  scene.StartDrag(kRose);
}

bool HoMemory1::Uncover() {
  // Remembered first, since NoteClose sets open_note_ back to 0. The result tells whether there
  // was a letter to put down.
  const bool is_reading = open_note_ != 0;
  if (is_reading) NoteClose();
  return is_reading;
}

Task HoMemory1::OpenCasket() {
  Scene& scene = game_.scene;
  // The lock holds until the last line. The wait of 0.3 seconds outlasts the fades of 0.2, so
  // letter and ring are fully visible before anything can be pressed.
  game_.Lock(true);
  is_casket_open_ = true;
  Dim(true);
  co_await game_.Play(kCasket, "aud_ho_homemory1_open");
  scene[kCasket].Input(true);
  scene[kLetterInCasket].Input(true);
  for (const char* found : {kLetterInCasket, kRing}) scene.Fade(found, 1, kLies);
  Unlock(Entry("obj_9"), "obj_9_unlock");
  co_await scene.Wait(0.3);
  game_.Lock(false);
}

Task HoMemory1::CloseCasket() {
  // Cleared before RefreshInput, so that Live stops holding back everything but the ring. The
  // casket loses its input before it fades, or it would go on catching presses meant for the heap.
  is_casket_open_ = false;
  Dim(false);
  RefreshInput();
  game_.scene[kCasket].Input(false);
  const std::vector<Key> fade{{0, smooth, 1}, {kCasketFade, smooth, 0}};
  co_await game_.scene.Animated(kCasket, Property::Opacity, fade);
  game_.scene[kCasket].Delete();
}

// Whoever comes back to it finds the ring in the open casket, and nothing else covered.
void HoMemory1::ShowEmptyCasket() {
  Scene& scene = game_.scene;
  if (!scene.HasObject(kRing)) return scene[kCasket].Delete();
  constexpr Point kBehindRing{10, -12};
  // Shown at frame 100 at once, at half size: with the ring at (300, 200) it lies at (310, 188).
  // is_casket_open_ stays false, so Live is not narrowed.
  scene[kCasket].Opacity(1).Frame(100).Input(false).Scale(0.5).Position(scene[kRing]->position + kBehindRing);
}

// --- The doll

// Whatever lies in the dark can't be read either.
void HoMemory1::Dim(bool on) {
  // The letter can be read only in the light, and only once nothing of obj_2 is left to find. It
  // is also the last layer of kHeap, so it darkens with the others.
  game_.scene[kLetterAgain].Input(!on && record().Left(Entry("obj_2")) == 0);
  for (const char* layer : kHeap) {
    game_.scene.Animate(
        layer, Property::Tint,
        {{0, linear, game_.scene[layer]->tint}, {kCasketFade, linear, on ? kDimmed : Tint{}}});
  }
}

Task HoMemory1::RevealLast() {
  constexpr Curve curve = Curve::Decelerating;
  constexpr double kSeconds = 1.6;
  Scene& scene = game_.scene;
  // The heap stays dark from here on; Restore sets up the same state when only the last entry is
  // left.
  Dim(true);
  game_.story.sound.Effect("aud_ho_homemory1_doll_appear");
  scene.Animate(kDoll, Property::Scale, {{0, curve, 0.6}, {kSeconds, curve, 1}});
  scene.Fade("anm_homemory1_obj_13_open", 1, kSeconds);
  const std::vector<Key> rise{{0, curve, 0}, {kSeconds, curve, 1}};
  co_await scene.Animated(kDoll, Property::Opacity, rise);
}

// --- Coming and going

void HoMemory1::KeepTrack() {
  Json unlocked;
  for (const char* hidden : {"obj_2", "obj_9"}) {
    // One truth value each, rose first: [true, false] when only the letter has been lifted.
    unlocked.push_back(!record().IsLocked(Entry(hidden)));
    if (record().Left(Entry(hidden)) == 0) own_record()[hidden] = true;
  }
  own_record()["unlocked"] = unlocked;
}

void HoMemory1::Restore() {
  Scene& scene = game_.scene;
  if (!record().IsLocked(Entry("obj_2"))) {
    scene[kLetter].Scale(0);
    if (!scene.HasObject(kRose)) scene[kLetterAgain].Opacity(1).Input(true);
  }
  if (!record().IsLocked(Entry("obj_9"))) ShowEmptyCasket();
  if (IsLastLeft()) {
    for (const char* layer : kHeap) scene[layer].Colour(kDimmed);
    // This has to come after the rose's branch above, which may just have turned the letter's
    // input on.
    scene[kLetterAgain].Input(false);
    scene["anm_homemory1_obj_13_open"].Opacity(1);
  }
}

void HoMemory1::Opened() {
  HoScene::Opened();
  ShowBbt(game_, "bbt_homemory1_open");
}

}  // namespace

void AddMemories(Game& game) {
  game.story.ho_scenes.push_back(std::make_unique<HoMemory1>(game));
  game.modules["ho_homemory1"].is_shut_in = true;
}
