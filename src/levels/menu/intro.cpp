/*
 * Runs everything before the menu as one long coroutine, Open, which pauses at each wait of its
 * script until a timer or a press carries it on. It waits for the platform, gets consent, shows
 * the logos, loads where a server is needed and plays the film, and each stage ends before the
 * next begins. A press is noted in is_pressed_, which the logos and the film share, so it is
 * cleared between them. Close calls the script off when the room is left.
 */
#include "interface/scene_view.h"
#include "levels/menu/menu.h"
#include "runtime/json.h"
#include "runtime/log.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr const char* kLogo = "obj_intro_logo";
constexpr const char* kFilm = "obj_intro_video";
constexpr const char* kMusic = "audio/level1/mus/aud_vid_preintro_mus";
constexpr const char* kMusicBox = "audio/aud_play_with_sound";
constexpr double kLogoFadeSeconds = 0.8, kIntroPressSeconds = 0.15;
constexpr double kFilmSeconds = 27, kFilmFadeSeconds = 0.6;

// The seconds count between the two fades, so "ts" takes 0.8 + 2 + 0.8 = 3.6 seconds in all if
// nobody presses.
const struct Logo {
  const char* name;
  double seconds;
} kLogos[] = {{"ts", 2}, {"sound", 5}};

// When each picture of the film can be seen.
const struct Still {
  const char* object;
  // Seconds since the film began, with both fades of half a second inside. The first text starts
  // to show at 1, is full at 1.5, begins to fade at 6.3 and is gone at 6.8. A span shorter than
  // one second would put the keys of its track out of order.
  double from, to;
  bool is_collectors = false;
} kStills[] = {
    {"spr_intro_film_lake", 0, 7.5},
    {"txt_intro_film_1", 1, 6.8},
    {"spr_intro_film_depth", 6.5, 16.5},
    {"txt_intro_film_2", 7.2, 11.5},
    {"txt_intro_film_3", 11.5, 16},
    {"spr_intro_film_town", 15.5, kFilmSeconds},
    {"spr_intro_film_town_houses", 17.5, kFilmSeconds},
    {"txt_intro_film_4", 17, 21},
    {"txt_intro_film_title", 21, 26.6},
    {"spr_intro_ce", 22.5, 25.5, true},
};

// "https://test.ossmere.example" is the server "test".
std::string ServerKind(const std::string& host) {
  if (host == "default") return "E_DEV";
  // In the example above "://" is found at 5, so the name begins at 8; the next dot is at 12,
  // which leaves the four letters "test". Without a scheme it begins at 0, and without a dot it
  // runs to the end.
  const std::size_t scheme = host.find("://"), begin = scheme == std::string::npos ? 0 : scheme + 3;
  return host.substr(begin, host.find('.', begin) - begin);
}

// What happens before the main menu: the question for consent, once; two logos; a short film. A press takes a
// logo away, and whoever has a game here already is taken to the menu by it, unless a server is asked first.
class Intro {
 public:
  explicit Intro(Game& game) : game_(game), script_(game.scene, "intro") {
    LoadFrontRoom(game, "rm_intro");
    game.scene[kFilm].Detach();
    game.scene[kLogo].Opacity(0).OnPress([this] {
      is_pressed_ = true;
      script_.GoOn();
    });
    heartbeat_ = game.messages.Subscribe("Platform_heartbeat", [this](const auto&) { BeginAnew(); });
  }
  Tasks& tasks() { return script_.tasks(); }

  Task Open() {
    const Platform& platform = *game_.app.platform;
    game_.Lock(false);
    game_.port.Report("StartIntro");
    AskForNotifications();
    while (!platform.MayStart()) co_await script_.Wait(1);
    if (!game_.app.settings.Is("consent")) {
      game_.port.ReportStep("loader_gdpr_show", 1);
      co_await Consent();
      game_.port.ReportStep("loader_gdpr_ok", 2);
    }
    // Presses made while the platform or the consent was waited for must not count against the
    // first logo.
    is_pressed_ = false;
    for (const Logo& logo : kLogos) {
      co_await Show(logo);
      // The exchange uses the press up, so that it takes away one logo and not the next one too.
      // If the player may not hurry, the loop simply goes on.
      if (std::exchange(is_pressed_, false) && MayHurry()) {
        game_.rooms.GotoRoom("rm_menu");
        co_return;
      }
    }
    if (game_.app.config.Is("freetoplay") && !is_checked_) {
      co_await Load();
      // A user id of "-1" counts as no connection. Then the film isn't reached: the dialog leads
      // back into this room, which starts all the checks again. Once the check has succeeded, a
      // later visit skips the loading until BeginAnew clears the flag.
      is_checked_ = platform.UserId() != "-1";
      if (!is_checked_) {
        game_.interface.dialogs.common.Ask("connectfail", [this] { game_.rooms.GotoRoom("rm_intro"); });
        co_return;
      }
    }
    co_await PlayFilm();
    game_.rooms.GotoRoom("rm_menu");
  }

  void Close() {
    script_.Stop();
    // The fade is stopped before the opacity is set, or it would go on and overwrite the zero. The
    // next visit counts on a logo that can't be seen.
    game_.scene.StopTrack(kLogo, Property::Opacity);
    game_.scene[kLogo].Opacity(0);
    game_.story.sound.StopAudio("sfx", kMusicBox, kLogoFadeSeconds);
  }

 private:
  bool MayHurry() const { return !game_.app.Player().empty() && !game_.app.config.Is("freetoplay"); }

  // The server has gone: from the main menu, everything starts with the checks again. Whoever is playing is
  // left in peace.
  void BeginAnew() {
    Log("the server doesn't answer any more");
    is_checked_ = false;
    if (game_.rooms.GetCurrentRoom() == "rm_menu") game_.rooms.GotoRoom("rm_intro");
  }

  // May the game call the player back one day? The platform asks that once.
  void AskForNotifications() {
    if (game_.app.settings.Is("notifications")) return;
    game_.app.platform->Ask("notifications", "permission", [](bool) {});
    // Noted and saved without waiting for the answer, so the question isn't repeated whatever the
    // player says.
    game_.app.settings.Set("notifications", 1);
    game_.app.settings.Save();
  }

  Scene::Awaiter Consent() {
    // The rest of the coroutine is handed to the dialog and not to the script. A press on the logo
    // finds no pending step in GoOn, so it can't get past the question.
    return {[this](Action then) { game_.interface.dialogs.gdpr.Ask(std::move(then)); }};
  }

  // One picture of the logo group.
  void SetPicture(const std::string& shown) {
    for (const char* picture : {"ts", "sound", "loading"}) {
      const bool is_on = picture == shown;
      game_.scene["spr_intro_logo_" + std::string(picture)].Visible(is_on).Active(is_on);
    }
  }

  Task Show(Logo logo) {
    SetPicture(logo.name);
    const bool has_sound = std::string(logo.name) == "sound";
    if (has_sound) {
      game_.story.sound.PlayAudio("sfx", kMusicBox);
      for (const char* part :
           {"anm_intro_sound_dancer", "anm_intro_sound_note_1", "anm_intro_sound_note_2"}) {
        game_.scene.Play(part, {}, true);
      }
    }
    game_.scene[kLogo].Opacity(0);
    game_.scene.Fade(kLogo, 1, kLogoFadeSeconds);
    // One wait covers the fade in and the time at full strength. A press ends it early, and the
    // logo then goes in 0.15 seconds instead of 0.8.
    co_await script_.Wait(kLogoFadeSeconds + logo.seconds);
    const double seconds = is_pressed_ ? kIntroPressSeconds : kLogoFadeSeconds;
    game_.scene.Fade(kLogo, 0, seconds);
    co_await script_.Wait(seconds);
    if (has_sound) game_.story.sound.StopAudio("sfx", kMusicBox, kLogoFadeSeconds);
  }

  // Free-to-play builds ask their server first.
  Task Load() {
    constexpr double kMessageSeconds = 3;
    game_.port.ReportStep("loader_loading_start", 3);
    SetPicture("loading");
    TellVersions();
    game_.scene.Fade(kLogo, 1, kLogoFadeSeconds);
    // The messages go round 1, 2, 3, 1, since 3 % 3 + 1 is 1 again. The platform is asked before
    // each of them, so one that has loaded already shows none. A press only brings the next
    // message sooner.
    for (int message = 1; !game_.app.platform->IsLoaded(); message = message % 3 + 1) {
      game_.scene["txt_intro_loading"].TextId("str_loading_" + std::to_string(message));
      co_await script_.Wait(kMessageSeconds);
    }
    game_.port.ReportStep("loader_loading_done", 4);
    game_.scene.Fade(kLogo, 0, kLogoFadeSeconds);
    co_await script_.Wait(kLogoFadeSeconds);
  }

  void TellVersions() {
    const Config& config = game_.app.config;
    const std::string host = config.Text("server.host"), kind = ServerKind(host);
    game_.scene["txt_intro_info"]
        .TextId(kind.empty() ? "str_intro_info" : "str_intro_info_server")
        .TextParam(0, OSSMERE_VERSION)
        .TextParam(1, game_.app.platform->UserId())
        .TextParam(2, kind);
    // The text on screen is set each time, the log line just once. The order of the test matters:
    // with more than one chapter begun, is_told_ isn't touched.
    if (game_.app.chapters_begun() > 1 || std::exchange(is_told_, true)) return;  // once in a run
    Log("[Info] client: " OSSMERE_VERSION " | content: " OSSMERE_VERSION " | host_content: " +
        config.Text("content.contentHost") + " | server: " + config.Text("server.version") +
        " | host_server: " + (config.Is("developer") ? host : "") + " | ");
  }

  Task PlayFilm() {
    game_.port.ReportStep("tutor_intro_play", 7);
    StartFilm();
    game_.story.sound.PlayAudio("sfx", kMusic);
    // A press during the loading is still noted here, and would make a film that was seen to its
    // end count as skipped.
    is_pressed_ = false;
    const auto skip = [this] {
      is_pressed_ = true;
      script_.GoOn();
    };
    game_.interface.dialog_video.Show(kFilm, skip, 0);
    // This ends after 27 seconds or when skip calls GoOn; only is_pressed_ tells the two apart.
    co_await script_.Wait(kFilmSeconds);

    const bool is_skipped = is_pressed_;
    if (is_skipped) game_.story.sound.StopAudio("sfx", kMusic, 0.5);
    game_.interface.dialog_video.Hide();
    if (is_skipped) game_.port.ReportStep("tutor_intro_skip", 8);
    game_.port.Report("EndIntro", {{"skip", is_skipped ? "yes" : "no"}});
    co_await script_.Wait(kFilmFadeSeconds);
    // The film stays active for 0.6 seconds after Hide, so that its pictures don't vanish before
    // the dialog has gone.
    game_.scene[kFilm].Active(false);
  }

  void StartFilm() {
    Scene& scene = game_.scene;
    constexpr double kFade = 0.5;
    scene[kFilm].Active(true);
    const SceneView lake{"menu/rm_menu"}, town{"menu/rm_menu", {"spr_menu_town"}};
    for (const auto& [picture, view] :
         {std::pair{"lake_view", &lake}, {"town_view", &lake}, {"town_houses", &town}}) {
      ShowView(game_.app, scene, "spr_intro_film_" + std::string(picture), *view,
               {kWidestLayout, kDesignSize.y});
    }
    // The track is one second longer than the film. The film is switched off at 27 + 0.6 = 27.6
    // seconds, before the keys at 28 are reached, so the picture doesn't start again in sight. At
    // 27 seconds its scale is about 1.48.
    scene.Animate("spr_intro_film_lake", Property::Scale,
                  {{0, linear, Point{1, 1}}, {kFilmSeconds + 1, linear, Point{1.5f, 1.5f}}}, {}, true);
    for (const Still& still : kStills) {
      const bool is_there = !still.is_collectors || game_.app.config.Is("collectors");
      scene[still.object].Visible(is_there);
      scene.Animate(still.object, Property::Opacity,
                    {{0, linear, 0},
                     {still.from, linear, 0},
                     {still.from + kFade, linear, 1},
                     {still.to - kFade, linear, 1},
                     {still.to, linear, 0},
                     {kFilmSeconds + 1, linear, 0}},
                    {}, true);
    }
    // What was forgotten goes down, and comes to rest on the clay.
    const std::vector<std::string> things = scene.ChildrenOf("obj_intro_film_things");
    for (std::size_t i = 0; i < things.size(); ++i) {
      const float x = scene[things[i]]->position->x, turn = i % 2 == 0 ? 0.5f : -0.6f;
      // Each thing starts 0.6 seconds after the one before and sinks for 6. The third, with i = 2,
      // leaves at 6.7, arrives at 12.7 and rests at a height of 236 + 32 = 268. The fourth rests
      // at 236 again, as the heights repeat after three.
      const double begin = 5.5 + 0.6 * double(i), end = begin + 6;
      const Point rest{x + 40, 236 + 16 * float(i % 3)};
      scene.Animate(things[i], Property::Position,
                    {{0, linear, Point{x, -480}},
                     {begin, linear, Point{x, -480}},
                     {end, linear, rest},
                     {kFilmSeconds + 1, linear, rest}},
                    {}, true);
      scene.Animate(things[i], Property::Rotation,
                    {{0, linear, -turn}, {end, linear, turn}, {kFilmSeconds + 1, linear, turn}}, {}, true);
    }
  }

  Game& game_;
  RoomScript script_;
  Messages::Subscription heartbeat_;
  bool is_pressed_ = false;
  bool is_checked_ = false;  // an online game has reached its server
  bool is_told_ = false;
};

}  // namespace

void AddIntro(Game& game) {
  // The hooks share the room and so keep it alive; its own handlers hold a bare pointer to it.
  const auto room = std::make_shared<Intro>(game);
  Module& module = game.modules["rm_intro"];
  module.is_dark = true;
  module.open += [room] { room->Open(); };
  module.close += [room] { room->Close(); };
  // The back key does nothing here, so it can't pass over the consent or the server check.
  module.back = [] {};
}
