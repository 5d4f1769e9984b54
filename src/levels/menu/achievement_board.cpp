/*
 * Lays out the achievement medals in four rows and turns newly earned ones to gold. The
 * constructor builds each medal once, a dull icon with a gold picture hung on the same medal;
 * after that Refresh has only to set the opacity of the gold from the global record. The flag
 * "done" decides whether the gold shows, and "anim_played" whether the change has already been
 * played.
 */
#include "levels/menu/menu.h"
#include "runtime/json.h"
#include "shell/achievement_list.h"
#include "shell/game.h"

namespace {

constexpr Point kFirstMedal{232, 204}, kMedalStep{112, 132};
constexpr int kRows[] = {6, 5, 6, 5};
constexpr float kIcon = 46, kLabelY = -98;
constexpr double kReadSeconds = 2;
// A new medal is dull at first, and then the gold comes through.
constexpr double kDullSeconds = 0.4, kGoldSeconds = 0.7, kGlitterSeconds = 1.6;

// A board with a medal for each achievement. What was earned since the last visit turns to gold before the
// player's eyes.
class AchievementBoard {
 public:
  explicit AchievementBoard(Game& game) : game_(game), label_(game, "achievements") {
    std::size_t next = 0;
    float y = kFirstMedal.y;
    for (const int count : kRows) {
      // Centres the shorter rows under the longest: a row of 5 begins (6 - 5) * 112 / 2 = 56
      // further right, at 288 instead of 232.
      const float x = kFirstMedal.x + float(kRows[0] - count) * kMedalStep.x / 2;
      // The index runs on from row to row. The rows add up to 22, so kAchievements must have at
      // least that many entries.
      for (int i = 0; i < count; ++i) AddMedal(kAchievements[next++], {x + float(i) * kMedalStep.x, y});
      y += kMedalStep.y;
    }
  }

  void Refresh() {
    Json& record = game_.record.kx_global["achievements"];
    bool is_news = false;
    for (const Achievement& achievement : kAchievements) {
      Json& state = record[achievement.name];
      const std::string gold = "spr_achievements_" + achievement.name;
      // A change begun on an earlier visit could still be running and would overwrite the opacity
      // set below.
      game_.scene.StopTrack(gold, Property::Opacity);
      const bool is_earned = state.value("done", 0) == 1;
      game_.scene[gold].Opacity(is_earned ? 1 : 0);
      if (!is_earned || state.value("anim_played", false)) continue;
      // Noted before the animation has run: if the player leaves halfway, the medal is simply gold
      // on the next visit.
      state["anim_played"] = true;
      TurnToGold(gold);
      is_news = true;
    }
    label_.Hide();
    if (!is_news) return;
    // One timer serves however many medals are new, so the sound plays once, just as their gold
    // begins to show.
    game_.scene.SetTimer(
        "tmr_achievements_snd", kDullSeconds,
        [this] { game_.story.sound.PlayAudio("sfx", "audio/aud_achievments_appear_sound"); },
        "rm_achievements");
  }

 private:
  void AddMedal(const Achievement& achievement, Point place) {
    Scene& scene = game_.scene;
    const std::string medal = "obj_achievements_" + achievement.name,
                      gold = "spr_achievements_" + achievement.name,
                      picture = "levels/menu/rm_achievements/spr_achievements_medal";
    scene.Make(medal, Kind::Plain, "obj_achievements_obj")
        .Position(place)
        .Picture(picture)
        .OnPress([this, achievement, place] {
          label_.Show("str_achievements_name_" + achievement.name,
                      "str_achievements_description_" + achievement.name, place + Point{0, kLabelY});
          game_.scene.SetTimer(
              "tmr_achivements_popup_port_auto", kReadSeconds, [this] { label_.Hide(); }, "rm_achievements");
        });
    AddIcon(achievement, gold + "_bad", medal).Colour({0.55f, 0.36f, 0.42f}).Opacity(0.6f);
    scene.Make(gold, Kind::Plain, medal).Picture(picture + "_gold").Input(false);
    // Hung on the gold picture rather than on the medal, because Refresh and TurnToGold change the
    // opacity of that picture alone.
    AddIcon(achievement, gold + "_icon", gold);
    if (achievement.needed < 2) return;
    // Some are earned again and again; the number tells them apart.
    const std::string number = "txt_achievements_" + achievement.name, plate = gold + "_number";
    scene.Make(plate, Kind::Plain, medal)
        .Picture(picture + "_number")
        .Position({30, 30})
        .Input(false)
        .Depth(1);
    scene.Make(number, Kind::Text, plate).Words(std::to_string(achievement.needed));
    scene[number].Get()->text.size = 18;
    scene[number].Get()->text.colour = 0xFFF0D0;
  }

  Ref AddIcon(const Achievement& achievement, const std::string& icon, const std::string& parent) {
    return game_.scene.Make(icon, Kind::Plain, parent)
        .Picture("things/" + achievement.name)
        .Size({kIcon, kIcon})
        .Input(false);
  }

  void TurnToGold(const std::string& gold) {
    const std::string glitter = "pfx_" + gold;
    // The times count from the start: the gold stays hidden until 0.4 seconds and is full at 0.7,
    // so the change itself takes 0.3.
    game_.scene.Animate(gold, Property::Opacity,
                        {{0, linear, 0}, {kDullSeconds, linear, 0}, {kGoldSeconds, linear, 1}});
    // The glitter hangs on the medal, the parent of the gold, which is itself still invisible at
    // this moment.
    game_.scene.Make(glitter, Kind::Sparkle, game_.scene[gold]->parent->name).Scale(2).Input(false);
    game_.scene.SetTimer(
        "tmr_" + gold, kGlitterSeconds, [this, glitter] { game_.scene[glitter].Delete(); },
        "rm_achievements");
  }

  Game& game_;
  Label label_;
};

}  // namespace

void AddAchievements(Game& game) {
  LoadFrontRoom(game, "rm_achievements");
  // The medals' callbacks hold a bare pointer to the board; the shared pointer in the refresh
  // callback keeps it alive.
  const auto board = std::make_shared<AchievementBoard>(game);
  AddGallery(game, {.name = "achievements", .refresh = [board] { board->Refresh(); }, .keeps_music = true});
}
