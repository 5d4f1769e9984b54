/*
 * Runs the main menu: wires its boards, plays its theme, and decides what the player is asked or
 * told on arrival. The constructor loads the room first, and Bind then dresses its buttons and
 * hides those that this build or configuration doesn't offer. Refresh puts up the player's name
 * before each opening and whenever the player changes. Open chooses between Check, a chain of
 * dialogs for the first visit, and Greet, which that chain ends in as well.
 */
#include <algorithm>

#include "levels/menu/menu.h"
#include "runtime/json.h"
#include "shell/app.h"
#include "shell/game.h"
#include "shell/menu_ways.h"

namespace {

constexpr const char* kGuide = "Event_ButtonGuide_Click";
constexpr const char* kWarning = "tmr_menu_performance";
constexpr const char* kOpenDoor = "audio/aud_click_menu_opendoor";
constexpr double kPressSeconds = 0.5;  // in which a press is seen before it takes effect
constexpr float kGearX = 976, kGuideX = 908;
constexpr float kBoard = 180;  // the room for a name on the signpost
constexpr int kFlakes = 84;

// Night by the lake, and a signpost whose boards lead everywhere else.
class MainMenu {
 public:
  explicit MainMenu(Game& game) : game_(game) {
    LoadFrontRoom(game, "rm_menu");
    Bind();
    LetItSnow(game, "rm_menu", kFlakes);
    Flicker(game, "obj_menu_lights");
    for (const char* hanging : {"anm_menu_boat", "anm_menu_lamp"}) game.scene.Play(hanging, {}, true);
    TurnGear();
    player_changed_ = game.messages.Subscribe("Event_Player_Changed", [this](const auto&) { Refresh(); });
  }

  void Open() {
    game_.Lock(false);
    // A second running copy gets no further than this question, so it starts no theme and greets
    // nobody.
    if (game_.app.IsSecond()) {
      return game_.interface.dialogs.common.Ask("alreadyopen", [this] { game_.app.Quit(); });
    }
    game_.port.Request("energy_panel", "show");
    PlayTheme(game_, "audio/aud_rm_menu_env");
    if (game_.app.config.Text("platform") == "ios") {
      game_.scene.SetTimer(kWarning, kPressSeconds,
                           [this] { game_.app.platform->Ask("performance", "warning", [](bool) {}); });
    }
    // The count limits the checks to the first chapter of a run, and the flag to the first visit
    // within it. The flag is set only if the count fits, as the exchange comes second.
    const bool is_first = game_.app.chapters_begun() == 1 && !std::exchange(is_checked_, true);
    is_first ? Check() : Greet();
  }

  void Close() {
    // Whoever leaves within half a second would otherwise get the warning in the next room.
    game_.scene.StopTimer(kWarning);
    LeaveTheme(game_);
  }

  void Refresh() {  // somebody else may be playing
    const std::string& player = game_.app.Player();
    const Ref caption = game_.scene["txt_menu_but_profile"].TextParam(0, player).Visible(!player.empty());
    // A name is shrunk to fit but never enlarged: one 240 wide gets 180 / 240 = 0.75, while one
    // 120 wide stays at 1.
    const float size = std::min(1.0f, kBoard / game_.scene.DrawnSize(*caption).x);
    game_.scene["txt_menu_but_profile"].Scale({size, size});
  }

 private:
  void Bind() {
    // The buttons capture this reference and outlive Bind. They may, since it stands for the
    // dialogs of the game itself and not for a local object.
    Dialogs& dialogs = game_.interface.dialogs;
    const auto play = [this] {
      game_.port.ReportStep("loader_play", 9);
      Press("menu_but_play", [this] { MenuPlay(game_); });
    };
    const auto extras = [this] { Press("menu_but_extra", [this] { game_.rooms.GotoRoom("rm_extra"); }); };
    const auto quit = [this] {
      // Saving comes before the question, because IsSaved decides which of the two warnings the
      // player reads.
      game_.app.SaveRecord();
      game_.interface.dialogs.common.Ask(game_.app.IsSaved() ? "quit" : "quitunsaved",
                                         [this] { game_.app.Quit(); });
    };
    AddButtons(game_,
               {
                   {"menu_but_play", "play", play, 38, kOpenDoor},
                   {"menu_but_profile", "left", [&dialogs] { dialogs.profile.Show(); }, 23, kOpenDoor},
                   {"menu_but_options", "right", [&dialogs] { dialogs.options.Show("menu"); }, 23, kOpenDoor},
                   {"menu_but_extra", "left", extras, 23, kOpenDoor},
                   {"menu_but_credits", "right", [this] { GotoCredits(game_); }, 23, ""},
                   {"menu_but_moregames", "left", [this] { ShowOtherGames(); }, 23, kOpenDoor},
                   {"menu_but_quit", "right", quit},
                   {"menu_but_sequel", "slip", [this] { game_.rooms.GotoRoom("rm_sequel"); }},
                   {"menu_but_gear", "", [&dialogs] { dialogs.about.Show(); }},
                   {"menu_but_promovesk", "slip", [this] { game_.port.OpenPage("playmenu"); }, 20, ""},
                   {"menu_but_save50", "slip", [this] { game_.port.OpenPage("save50"); }, 20},
                   {"menu_but_guide", "", [this] { game_.messages.Send(kGuide); }, 23, ""},
               });
    const Config& config = game_.app.config;
    SetAdvertisement("menu_but_promovesk", !config.Text("page_playmenu").empty());
    SetAdvertisement("menu_but_save50", !config.Text("page_save50").empty() && game_.port.inDevices() != 1);
    game_.modules["rm_menu"].back = quit;
    game_.interface.KeepAtEdge("menu_but_gear", 1, kGearX);
    game_.interface.KeepAtEdge("menu_but_guide", 1, kGuideX);
    // The button is there only if somebody already listens when the menu is built. A handler that
    // is added later doesn't bring it up.
    const bool has_guide = game_.messages.HasHandler(kGuide);
    game_.scene["menu_but_guide"].Visible(has_guide).Input(has_guide);

    const bool is_collectors = game_.app.config.Is("collectors");
    for (const char* object : {"menu_buttons_ce", "spr_menu_logo_ce"}) {
      game_.scene[object].Visible(is_collectors).Active(is_collectors).Input(is_collectors);
    }
    game_.scene["txt_menu_but_sequel"].TextId("str_btn_sneakpeak_like").TextParam(0, game_.app.Title());
  }

  void SetAdvertisement(const std::string& button, bool is_there) {
    game_.scene[button].Visible(is_there).Active(is_there).Input(is_there);
  }

  // On a PC the board leads to a shop, any of those that have the game; elsewhere to a wall full of bills.
  void ShowOtherGames() {
    game_.app.platform->Ask("moregames", "pressed", [](bool) {});
    const Config& config = game_.app.config;
    const std::string build = config.Is("freetoplay") ? "f2p_" : "premium_";
    std::vector<std::string> shops;
    for (const char* shop : {"appstore", "google_play", "amazon"}) {
      // For a free-to-play build and the last shop this looks up "page_moregames_f2p_amazon". What
      // is kept lacks "page_", since OpenPage is given names without it, as with the other boards.
      const std::string page = "moregames_" + build + shop;
      if (!config.Text("page_" + page).empty()) shops.push_back(page);
    }
    const bool is_pc = config.Text("platform") == "pc";
    // The choice runs from 0 to the last index, and the test for an empty list has to come first,
    // or that index would be -1. If OpenPage returns false, a PC goes on to the "nogames" dialog,
    // because the room of bills is kept for other platforms.
    if (is_pc && !shops.empty() &&
        game_.port.OpenPage(shops[std::size_t(game_.scene.Random(0, int(shops.size()) - 1))]))
      return;
    if (!is_pc && HasMoreGames(game_)) return game_.rooms.GotoRoom("rm_moregames");
    game_.interface.dialogs.common.Ask("nogames");
  }

  // The board lights up, also where no pointer hovers; then it leads on.
  void Press(const std::string& button, Action then) {
    const std::string light = "spr_" + button + "_focus";
    game_.story.sound.PlayAudio("sfx", "audio/aud_guidance_" + std::to_string(game_.scene.Random(1, 8)));
    game_.scene.Fade(light, 1, kPressSeconds / 2);
    // The light is full after a quarter of a second and stays so until half a second has passed.
    // It then fades while the action is already running, so leaving the room doesn't wait for it.
    game_.port.TapDownTimer(kPressSeconds, [this, light, then = std::move(then)] {
      game_.scene.Fade(light, 0, kPressSeconds / 2);
      then();
    });
  }

  // An eighth of a turn, a rest, and again. It has eight teeth.
  void TurnGear() {
    // After 1.5 seconds the track jumps from an eighth back to zero. With eight teeth both look
    // the same, so the gear seems to turn on and on.
    const float eighth = float(M_PI / 4);
    game_.scene.Animate("spr_menu_but_gear", Property::Rotation,
                        {{0, linear, 0}, {1, linear, eighth}, {1.5, linear, eighth}}, {}, true);
  }

  // When the program starts: does the screen do what it was set to, is there sound, and who is playing?
  void Check() {
    Dialogs& dialogs = game_.interface.dialogs;
    // The steps are written last to first, because each needs the one that follows it. They are
    // captured by value: a dialog may answer long after Check has returned.
    const auto find_player = [this] { game_.TellNotice([this] { Greet(); }); };
    const auto find_sound = [this, &dialogs, find_player] {
      if (game_.app.options.headless || game_.app.audio->HasDevice()) return find_player();
      dialogs.common.Ask("noaudio", find_player);
    };
    // The news holds nothing up; the chain below starts without waiting for an answer to it.
    if (const std::string news = game_.app.platform->News(); !news.empty()) {
      game_.port.Request("dialog", "show", news);
    }
    const std::string refused = game_.app.settings.refused();
    // Settings that were refused are told first, and the sound is looked at once that is answered.
    // With nothing refused the chain begins with the sound.
    refused.empty() ? find_sound() : dialogs.togglescreen.Tell(refused, find_sound);
  }

  // Somebody has to be there. Everybody may have been forgotten since the last time.
  void Greet() { game_.app.Player().empty() ? game_.interface.dialogs.addprofile.Show("new") : TellNews(); }

  // A story that was won and not begun again has opened a door; that is told once.
  void TellNews() {
    if (!game_.app.config.Is("collectors")) return;
    for (const auto& [type, news] : {std::pair{"std", "bonusunlock"}, {"ext", "secretunlock"}}) {
      const Json& story = game_.record.Common(type);
      if (!story.value("gamewin", false) || story.value("gamestart", false)) continue;
      if (game_.record.kx_global.value(news, false)) continue;
      // Noted and saved before the dialog opens, so the news isn't told twice even if the program
      // ends meanwhile. Returning here leaves one piece of news to a visit: if both stories
      // qualify, "secretunlock" waits for the next greeting.
      game_.record.kx_global[news] = true;
      game_.app.SaveRecord();
      return game_.interface.dialogs.common.Ask(news);
    }
  }

  Game& game_;
  bool is_checked_ = false;
  Messages::Subscription player_changed_;
};

}  // namespace

void AddMainMenu(Game& game) {
  const auto room = std::make_shared<MainMenu>(game);
  Module& module = game.modules["rm_menu"];
  // The name is set before the room opens, so the signpost doesn't show the last player for a
  // moment.
  module.pre_open += [room] { room->Refresh(); };
  module.open += [room] { room->Open(); };
  module.pre_close += [&game] { game.port.Request("energy_panel", "hide"); };
  module.close += [room] { room->Close(); };
}
