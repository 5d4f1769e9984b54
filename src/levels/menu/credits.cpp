/*
 * Types the credits letter by letter under alternating signs, over and over, and records a won
 * story. Open starts the endless Roll, which works through the blocks group by group; Close stops
 * the script and clears the stage. Whether the last event of the current story is done decides if
 * the win is written down, and whether Leave goes to the menu or back to the room before.
 */
#include "levels/menu/menu.h"
#include "runtime/json.h"
#include "runtime/utf8.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr const char* kNames = "obj_credits_names";
constexpr Point kPlace{520, 460};
constexpr float kLineStep = 30;
constexpr double kLetterSeconds = 0.05, kLineSeconds = 2.3, kCreditsFadeSeconds = 0.9, kLogoSeconds = 0.2;

// Who is named under which sign, and how many lines stand together.
const struct Block {
  const char* logo;
  std::vector<int> groups;
} kBlocks[] = {
    {"spr_credits_label_swan_logo", {1, 1, 2, 2, 1, 3, 2, 2, 1, 2, 2, 2, 6, 6}},
    {"spr_credits_label_lantern_logo", {1, 2, 2, 2, 2, 2, 2, 2, 3, 5, 5, 2, 2, 3, 2, 4, 2, 8, 6, 1, 1}},
};

// The event that ends a story. The credits follow it, and they write down that it was won.
const std::map<std::string, std::string> kLastEvents{{"std", "win_mgchanges3"}, {"ext", "use_spell4_4"}};

// The credits, typed on a dark stage. They go round until the player leaves.
class Credits {
 public:
  explicit Credits(Game& game) : game_(game), script_(game.scene, "credits") {
    LoadFrontRoom(game, "rm_credits");
    const auto leave = [this] { Leave(); };
    AddButtons(game, {{"obj_credits_btn_exit", "exit", leave, 23, ""},
                      {"btn_credits_close", "close", leave, 23, ""}});
    game.interface.KeepAtEdge("btn_credits_close", 1, 976);
  }
  Tasks& tasks() { return script_.tasks(); }

  void PreOpen() {
    game_.interface.InterfaceSetVisible(false);
    for (const Block& block : kBlocks) game_.scene[block.logo].Opacity(0);
    game_.scene["spr_credits_logo_ce"].Visible(game_.app.config.Is("collectors"));
  }

  void Open() {
    Roll();
    if (HasWon()) {
      WriteDownWin();
      game_.app.platform->MarketingPlacement("after_outro_" + game_.record.current_type(), "");
    }
    PlayTheme(game_, "audio/aud_rm_credits_env");
  }

  void Close() {
    // The script stops before the lines go, so that TypeLine does not go on writing to a deleted
    // object.
    script_.Stop();
    ClearLines();
    StopTheme(game_);
    game_.story.sound.TakeUpMusEnv();
    game_.interface.InterfaceSetVisible(true);
  }

  // Back to where they were opened; after the end of a story, to the menu.
  void Leave() {
    game_.scene["rm_credits"].Input(false);
    game_.story.sound.PlayAudio("sfx", "audio/aud_click_menu_closedoor");
    if (HasWon()) {
      WriteDownWin();
      return game_.LevelSwitch("menu");
    }
    // Without a room to return to, the menu takes its place.
    const std::string& from = game_.rooms.logical_room();
    game_.rooms.GotoRoom(from.empty() ? "rm_menu" : from);
  }

 private:
  bool HasWon() const {
    const std::string type = game_.record.current_type();
    const auto last = kLastEvents.find(type);
    if (last == kLastEvents.end()) return false;
    // The record is read through a const reference, which cannot add a missing event, so contains
    // has to be asked before the lookup.
    const Json& events = game_.record.Events(type);
    return events.contains(last->second) && events[last->second].value("done", 0) == 1;
  }

  void WriteDownWin() {
    const std::string type = game_.record.current_type();
    Json& common = game_.record.Common(type);
    common["gamewin"] = true;
    common["gamestart"] = false;
    game_.app.SaveRecord();
  }

  Task Roll() {
    for (std::size_t block = 0, line = 1;; block = (block + 1) % std::size(kBlocks)) {
      // The line number runs on from sign to sign and starts again only with the first one.
      if (block == 0) line = 1;
      for (const Block& other : kBlocks) ShowLogo(other.logo, &other == &kBlocks[block]);
      for (const int count : kBlocks[block].groups) {
        co_await ShowGroup(int(line), count);
        line += std::size_t(count);
      }
    }
  }

  // One sign goes before the next one comes.
  void ShowLogo(const std::string& logo, bool on) {
    // The sign that goes fades during the first 0.2 seconds; the one that comes waits that long
    // and is full at 0.4. Both start from their present opacity, so nothing jumps.
    const double begin = on ? kLogoSeconds : 0;
    const float now = game_.scene[logo]->opacity;
    game_.scene.Animate(
        logo, Property::Opacity,
        {{0, linear, now}, {begin, linear, now}, {begin + kLogoSeconds, linear, on ? 1.0f : 0.0f}});
  }

  Task ShowGroup(int first, int count) {
    for (int i = 0; i < count; ++i) {
      // Centres the group on the holder: three lines stand at -30, 0 and 30, two at -15 and 15.
      const float y = (float(i) - float(count - 1) / 2) * kLineStep;
      co_await TypeLine(first + i, y);
    }
    co_await script_.Wait(kLineSeconds);
    game_.scene.Fade(kNames, 0, kCreditsFadeSeconds);
    // Waits exactly as long as the fade, since ClearLines makes the holder opaque again and the
    // old lines must be gone from sight by then.
    co_await script_.Wait(kCreditsFadeSeconds);
    ClearLines();
  }

  // A line that begins with a blank is a heading. Every letter appears in its final place.
  Task TypeLine(int number, float y) {
    const std::string& text = game_.app.strings["str_dialog_credits_names_" + std::to_string(number)];
    const bool is_heading = text.starts_with(" ");
    const std::string object = "txt_credits_names_" + std::to_string(number);
    Ref line = game_.scene.Make(object, Kind::Text, kNames).Words(text);
    line.Get()->text.size = is_heading ? 26 : 22;
    line.Get()->text.colour = is_heading ? 0xE8B868 : 0xF8ECD2;
    line.Get()->text.centred = false;
    line.Position({-game_.scene.DrawnSize(*line).x / 2, y}).Words("");
    // Counted in characters, not bytes, because in UTF-8 a letter may take several bytes and must
    // not be cut.
    const std::size_t count = CountCharacters(text);
    for (std::size_t shown = 1; shown <= count; ++shown) {
      game_.scene[object].Words(FirstCharacters(text, shown));
      // No wait after the last letter: ten letters take nine waits, 0.45 seconds.
      if (shown < count) co_await script_.Wait(kLetterSeconds);
    }
  }

  void ClearLines() {
    for (const std::string& line : game_.scene.ChildrenOf(kNames)) game_.scene[line].Delete();
    // Close may come in the middle of a fade, which would otherwise go on and overwrite the
    // opacity set below.
    game_.scene.StopTrack(kNames, Property::Opacity);
    game_.scene[kNames].Position(kPlace).Opacity(1);
  }

  Game& game_;
  RoomScript script_;
};

}  // namespace

void AddCredits(Game& game) {
  const auto room = std::make_shared<Credits>(game);
  Module& module = game.modules["rm_credits"];
  module.pre_open += [room] { room->PreOpen(); };
  module.open += [room] { room->Open(); };
  module.close += [room] { room->Close(); };
  module.back = [room] { room->Leave(); };
}
