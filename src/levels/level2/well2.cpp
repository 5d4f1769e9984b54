/*
 * Runs the puzzle on the lid of the well and stores its state. GemLid holds the gems as a string
 * of letters, one for each slot, and Well shows it with one sprite per slot. A press moves the
 * sprites towards other slots, then changes the board and draws anew, which puts every sprite back
 * in its own slot with the picture that now belongs there. The two JSON functions turn the letters
 * into named gems with places, and back.
 */
#include "levels/level2/well2.h"

#include <array>
#include <cstring>
#include <map>

#include "levels/level2/level2.h"
#include "shell/game.h"
#include "story/puzzles/mini_game.h"

// The lid of the well grows out of it: the gems want to lie as the small sign on it has them.

namespace {

constexpr double kMoveSeconds = 0.3, kGrowSeconds = 0.5, kFadeSeconds = 0.5, kLookSeconds = 1;
constexpr Point kWell{7, 188};
constexpr const char *kLid = "obj_well2_mmg", *kGems = "obj_well2_gems";

// The order is that of GemLid::gems: 0 to 19 the left ring, 20 to 23 the place between, 24 to 43
// the right ring. Slots 16 to 19, 20 to 23 and 24 to 27 share their heights, so a slide by four
// slots goes straight across. Beside the bar the next slot is the higher one in both rings, which
// is why they run round in opposite senses.
constexpr std::array<Point, 44> kSlots{{
    {-67.5, -49},    {-87, -83},    {-124.5, -94},  {-162.5, -93.5}, {-200, -83.5}, {-217, -50},
    {-218, -10},     {-217, 28},    {-217, 66},     {-218, 104},     {-217, 143},   {-200, 177},
    {-162.5, 189.5}, {-124, 188.5}, {-86.5, 177.5}, {-68, 143.5},    {-68, 106},    {-68, 65.5},
    {-68, 26.5},     {-68, -10},    {2.5, 106},     {2.5, 65.5},     {2.5, 26.5},   {2, -10},
    {75, 106},       {75, 65.5},    {75, 26.5},     {75, -10},       {77, -49.5},   {94, -83},
    {131, -94},      {170, -94},    {206, -82},     {225.5, -49},    {226, -10.5},  {226.5, 27.5},
    {225.5, 66.5},   {226.5, 104},  {226.5, 142.5}, {206, 174.5},    {170, 189},    {131, 189},
    {95.5, 175.5},   {76.5, 141.5},
}};

constexpr const char* kGem = "spr_well2_";

// The '.' of an empty slot falls to black too, but Draw makes such a slot transparent and to_json
// leaves its name empty.
std::string ColourOf(char gem) { return gem == 'w' ? "white" : gem == 'p' ? "purple" : "black"; }

class Well : public BoardGame<GemLid> {
 public:
  explicit Well(Game& game) : BoardGame(game, "zz_well2", "rm_hinterland2") {
    // The sprites have to be made before Draw looks them up by name.
    for (std::size_t slot = 0; slot < kSlots.size(); ++slot) {
      game.scene.Make(Gem(slot), Kind::Plain, kGems).Input(false);
    }
    for (const auto& [side, ring] : {std::pair{"left", GemLid::kLeft}, {"right", GemLid::kRight}}) {
      BindRepeated(Part("spr", side + std::string("_up")), [this, ring = ring] { return Turn(ring, true); });
      BindRepeated(Part("spr", side + std::string("_down")),
                   [this, ring = ring] { return Turn(ring, false); });
    }
    BindRepeated(Part("spr", "centre_left"), [this] { return Slide(-1); });
    BindRepeated(Part("spr", "centre_right"), [this] { return Slide(1); });
    KeepSolved();
    Draw();
  }

 private:
  std::string Gem(std::size_t slot) const { return Part("spr", "gem", int(slot) + 1); }

  void Draw() override {
    for (std::size_t slot = 0; slot < kSlots.size(); ++slot) {
      const char colour = board.gems[slot];
      const Ref sample = game_.scene[kGem + ColourOf(colour)];
      game_.scene[Gem(slot)]
          .Picture(sample->picture)
          .Size(sample->size)
          .Position(kSlots[slot])
          .Opacity(colour == '.' ? 0 : 1);
    }
    // A ring without the bar has a gap of four slots, and turning it would carry the gap away from
    // the middle.
    Allow("left_up", board.IsFull(GemLid::kLeft));
    Allow("left_down", board.IsFull(GemLid::kLeft));
    Allow("right_up", board.IsFull(GemLid::kRight));
    Allow("right_down", board.IsFull(GemLid::kRight));
    Allow("centre_left", board.CanSlide(-1));
    Allow("centre_right", board.CanSlide(1));
    game_.scene[Part("spr", "centre_left_light")].Opacity(board.IsWonBySliding(-1) ? 1 : 0);
    game_.scene[Part("spr", "centre_right_light")].Opacity(board.IsWonBySliding(1) ? 1 : 0);
  }

  void Allow(const std::string& button, bool is_on) {
    constexpr float kOff = 0.35f;
    game_.scene[Part("spr", button)].Input(is_on).Opacity(is_on ? 1 : kOff);
  }

  // So many gems move on, from this slot on; `next` says where the one in a slot goes.
  template <class Next>
  Scene::Awaiter Move(std::size_t first, std::size_t count, const Next& next) {
    const auto way = [&](std::size_t slot) -> std::vector<Key> {
      return {{0, smooth, kSlots[slot]}, {kMoveSeconds, smooth, kSlots[next(slot)]}};
    };
    // All sprites start together and take equally long, so waiting for the last one is enough. The
    // count has to be at least one. The board is still unchanged here; the caller changes it
    // afterwards.
    const std::size_t last = first + count - 1;
    for (std::size_t slot = first; slot < last; ++slot) {
      game_.scene.Animate(Gem(slot), Property::Position, way(slot));
    }
    return game_.scene.Animated(Gem(last), Property::Position, way(last));
  }

  // An arrow that is held down keeps turning.
  Task Turn(std::size_t ring, bool up) {
    // Down is nineteen steps on, which modulo twenty is one step back without going below zero: in
    // the right ring slot 24 goes to 24 + (0 + 19) % 20 = 43, just as board.Turn puts the first
    // gem last.
    const std::size_t step = up ? 1 : GemLid::kRing - 1;
    const std::string arrow =
        Part("spr", std::string(ring == GemLid::kLeft ? "left" : "right") + (up ? "_up" : "_down"));
    do {
      game_.story.sound.Effect("aud_mmg_zz_well2_move_" + std::to_string(game_.scene.Random(1, 3)));
      co_await Move(ring, GemLid::kRing,
                    [=](std::size_t slot) { return ring + (slot - ring + step) % GemLid::kRing; });
      board.Turn(ring, up);
      Draw();
    } while (game_.scene.IsHeld(arrow));
  }

  Task Slide(int way) {
    game_.story.sound.Effect("aud_mmg_zz_well2_move_middle");
    // For a slide to the left the unsigned -4 wraps round and the sum wraps back, so slot 20 goes
    // to 16.
    co_await Move(board.Bar(), GemLid::kBar,
                  [=](std::size_t slot) { return slot + std::size_t(way * int(GemLid::kBar)); });
    board.Slide(way);
    Draw();
  }

  Task Grow(bool out) {
    const float from = out ? 0 : 1, to = 1 - from;
    const std::vector<Key> way{{0, smooth, out ? kWell : Point{}},
                               {kGrowSeconds, smooth, out ? Point{} : kWell}},
        size{{0, smooth, from}, {kGrowSeconds, smooth, to}};
    // The position is not waited for; the scale takes the same time, so its end is the end of
    // both.
    game_.scene.Animate(kLid, Property::Position, way);
    co_await game_.scene.Animated(kLid, Property::Scale, size);
  }

  Task Appear() override { return Grow(true); }

  Task Solve() override {
    const std::vector<Key> away{{0, smooth, 1}, {kFadeSeconds, smooth, 0}},
        back{{0, smooth, 0}, {kFadeSeconds, smooth, 1}};
    // The fade is on the whole group, as Draw sets the opacity of each gem anew. The board changes
    // while the group is invisible.
    co_await game_.scene.Animated(kGems, Property::Opacity, away);
    board = GemLid::Solved();
    Draw();
    co_await game_.scene.Animated(kGems, Property::Opacity, back);
    co_await game_.scene.Wait(kLookSeconds);
  }

  Task Celebrate() override {
    Task shrunk = Grow(false);
    co_await shrunk;
    game_.scene["anm_well2_use_onyx2"].Opacity(0);  // it goes with the lid
    co_await game_.Play("anm_well2_plate_open", "aud_zz_well2_open_mmg");
  }
};

}  // namespace

// Those of one colour are alike, and numbered as they lie.
void to_json(Json& record, const GemLid& lid) {
  std::map<char, int> count;
  for (std::size_t slot = 0; slot < kSlots.size(); ++slot) {
    const char gem = lid.gems[slot];
    // The opening board begins with b and p, so slot 0 is spr_well2_black_1 and slot 1
    // spr_well2_purple_1.
    const std::string name = gem == '.' ? "" : kGem + ColourOf(gem) + "_" + std::to_string(++count[gem]);
    record["field"].push_back({{"name", name}, {"x", kSlots[slot].x}, {"y", kSlots[slot].y}});
  }
  // This is -1 with the bar in the left ring, 0 with it between the rings and 1 in the right. It
  // is not read back, since the letters already tell where the bar is.
  record["buttons"] = int(lid.CanSlide(-1)) - int(lid.CanSlide(1));
}

void from_json(const Json& record, GemLid& lid) {
  if (!record.contains("field")) return record.at("gems").get_to(lid.gems), void();  // an earlier version's
  lid.gems.clear();
  for (const Json& slot : record["field"]) {
    const std::string name = slot.at("name");
    // A colour's first letter is the gem's own letter, so spr_well2_white_3 gives w; its number
    // and place are ignored. A further colour would need an initial of its own.
    lid.gems += name.starts_with(kGem) ? name[std::strlen(kGem)] : '.';
  }
}

void AddWell2(Game& game) { game.story.mini_games["well2"] = std::make_unique<Well>(game); }
