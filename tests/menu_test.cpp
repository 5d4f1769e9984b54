/*
 * Plays through the menus the way a player would: objects are clicked by name, keys are sent, game
 * time runs on, and then the room, the open dialog, the record or the looping sounds are compared.
 * A press or key ends with a pause, after which a change of chapter that was asked for is carried
 * out, so the next line of a test already meets the new game. Tests about sound swap in a listener
 * after the start. Several tests write into the record first and then enter a room or show a
 * dialog, to see what is made of it.
 */
#include <malloc.h>

#include <algorithm>
#include <set>

#include "bot/bot_pointer.h"
#include "game_fixture.h"
#include "interface/cursors.h"
#include "quiet_audio.h"
#include "runtime/json.h"
#include "shell/menu_ways.h"
#if defined(__SANITIZE_ADDRESS__)
// g++ brings the function, but not the header that declares it.
extern "C" std::size_t __sanitizer_get_current_allocated_bytes();
#endif

namespace {

// The sanitizer puts its own allocator in place of malloc, so mallinfo2 would not see those blocks
// and its counter is asked instead. Otherwise the sum needs both parts: uordblks is what is in use
// on the heap, and hblkhd is what malloc has mapped separately, which is where large blocks such
// as pictures may go.
std::size_t BytesInUse() {
#if defined(__SANITIZE_ADDRESS__)
  return __sanitizer_get_current_allocated_bytes();
#else
  const auto info = mallinfo2();
  return info.uordblks + info.hblkhd;
#endif
}

// Plays nothing and knows what would go on for ever.
class LoopingAudio : public QuietAudio {
 public:
  void Play(AudioOutput, const std::string& path, bool loop, double) override {
    // A sound that plays once ends by itself and is not noted. A loop started twice is held twice,
    // so a doubled start shows up in a comparison.
    if (loop) loops.insert(path);
  }
  // Erasing by value takes out every copy of the path, so one Stop is enough even after two
  // starts.
  void Stop(const std::string& path, double) override { loops.erase(path); }

  std::multiset<std::string> loops;
};

}  // namespace

class MenuTest : public GameTest {
 protected:
  // The fixture is built anew for each test, so a test may change these before it calls Start
  // without touching the next one.
  MenuTest() {
    start = "menu";
    settings["consent"] = "1";
  }
  // The switch comes after the time has passed, so a press that begins a chapter has the new game
  // in place when Step returns. What was taken from game() before may belong to the old one.
  void Step(double seconds) {
    Run(seconds);
    app->SwitchIfAsked();
  }
  void Press(const std::string& name) {
    // A failed ASSERT returns from this helper alone. The calling test goes on with its next line
    // unless it asks HasFatalFailure itself.
    ASSERT_TRUE(game().scene.HasObject(name)) << name;
    BotPointer(game()).BotMouseClick(MiddleOf(game(), name));
    Step(1.6);
  }
  void PressKey(int key) {
    BotPointer(game()).BotSendKey(key);
    Step(1.6);
  }
  // Needs the main menu, and a story that can be gone on with: without one, the play button leads
  // to the choice of a mode and the card pressed here is not offered.
  void GoOn() {  // with the story
    Step(1.6);   // the menu may just have come
    Press("menu_but_play");
    Press("dialog_playchoice_button_std_play");
  }
  std::string Room() { return game().rooms.GetCurrentRoom(); }
  // An empty answer means that the common dialog is not open, so comparing with "" checks that
  // nothing is told.
  std::string Told() {
    return game().interface.dialogs.common.IsShown() ? game().scene["txt_dialog_common"]->text.id : "";
  }
  // The main menu, as somebody sees it who clicks the logos away.
  void BeginInMenu() {
    Start();
    Run(0.1);
    // Each turn looks afresh at what is on the screen: a film is left by Escape, a logo by a
    // click. Five turns are the limit, so an intro that hangs ends in the assertion below and not
    // in an endless loop.
    for (int presses = 0; presses < 5 && Room() != "rm_menu"; ++presses) {
      const bool is_film = !game().interface.dialog_video.GetDialogVideoActive().empty();
      is_film ? PressKey(kEscape) : Press("obj_intro_logo");
    }
    ASSERT_EQ(Room(), "rm_menu");
  }
};

TEST_F(MenuTest, TheFirstStartTellsWhatIsMissingAndAsksForANameAndAMode) {
  begins_in_attic = false;
  settings = {{"consent", ""}, {"ask_name", "1"}, {"fullscreen", "1"}};
  Start();
  // The screen refuses just the one setting, fullscreen. That is what brings up the togglescreen
  // dialog after the film.
  app->settings.SetScreen([](const std::string& name, double) { return name != "fullscreen"; });
  app->options.headless = false;  // so that somebody misses the sound
  Run(1);
  PressKey(kEscape);  // there is no way round it
  ASSERT_TRUE(game().interface.dialogs.gdpr.IsTop());
  Press("dialog_gdpr_button_center");
  Press("dialog_privacy_button_center");
  Press("dialog_gdpr_button_right");
  Step(60);  // two logos and the film
  ASSERT_EQ(Room(), "rm_menu");
  ASSERT_TRUE(game().interface.dialogs.togglescreen.IsTop());
  // The questions over the menu come one after another, each when the one before it is closed:
  // first the screen, then the missing sound, then the name. Pressing them in another order would
  // miss its object.
  Press("dialog_togglescreen_button_center");
  EXPECT_EQ(Told(), "str_dialog_common_noaudio");
  PressKey(kEscape);
  ASSERT_TRUE(game().interface.dialogs.addprofile.IsTop());
  Press("dialog_addprofile_button_center");
  EXPECT_TRUE(game().interface.window_stack.IsEmpty());
  Press("menu_but_play");
  ASSERT_TRUE(game().interface.dialogs.gamemode.IsTop());
  Press("dialog_gamemode_button_center");
  EXPECT_EQ(game().chapter.name, "level1");
  EXPECT_EQ(Room(), "rm_attic1");
  app->Close();

  // The second start no longer asks for a name or for fullscreen and finds the profile made above.
  // No window stands over the menu, and GoOn can take up the story at once.
  settings = {{"consent", "1"}};
  BeginInMenu();
  EXPECT_TRUE(game().interface.window_stack.IsEmpty());
  GoOn();
  EXPECT_EQ(game().chapter.name, "level1");
}

TEST_F(MenuTest, AHundredWaysLeaveNothingBehind) {
  Start();
  auto made = std::make_unique<LoopingAudio>();
  // The app owns the listener from the next line on. The reference stays good as long as nobody
  // puts another audio in its place.
  LoopingAudio& audio = *made;
  app->audio = std::move(made);
  Run(0.1);
  Press("obj_intro_logo");
  // Marks the story as begun, so that the play button offers the card which GoOn presses, instead
  // of asking for a mode as on a first start.
  game().record.Common("std")["gamestart"] = true;

  // Presses Escape until the options are open, four times at the most. If they still are not, the
  // press that follows fails on its missing button.
  const auto options = [this] {  // something else may close first
    for (int i = 0; i < 4 && !game().interface.dialogs.options.IsShown(); ++i) PressKey(kEscape);
  };
  const auto leave_game = [&] {
    options();
    Press("dialog_options_button_left");
  };
  const auto credits_in_game = [&] {
    options();
    Press("dialog_options_button_credits");
  };
  GoOn();  // the first visit has more to say than the others
  Run(40);
  leave_game();
  ASSERT_EQ(Room(), "rm_menu");

  // What can be done in a room, with the room as the key. A room may stand here several times, and
  // one of its entries is drawn. Whatever room an entry leads to needs an entry of its own, or the
  // walk stops at the assertion that the range is not empty.
  const std::multimap<std::string, std::function<void()>> ways{
      {"rm_menu", [this] { GoOn(); }},
      {"rm_menu", [this] { Press("menu_but_extra"); }},
      {"rm_menu", [this] { Press("menu_but_credits"); }},
      {"rm_extra", [this] { Press("obj_extra_button_menu"); }},
      {"rm_extra", [this] { Press("obj_extra_button_collectibles"); }},
      {"rm_extra", [this] { Press("obj_extra_button_achievments"); }},
      {"rm_extra",
       [this] {
         // Opens the record player, starts a piece and closes it again, so this way ends in the
         // room where it began. A piece that went on playing would be found among the loops.
         Press("obj_extra_button_music");
         Press("obj_extra_music_track_3");
         PressKey(kEscape);
       }},
      {"rm_collectibles", [this] { Press("obj_collectibles_btn_exit"); }},
      {"rm_extra", [this] { Press("obj_extra_button_screensavers"); }},
      {"rm_screensavers", [this] { Press("obj_screensavers_btn_exit"); }},
      {"rm_achievements", [this] { Press("obj_achievements_btn_exit"); }},
      {"rm_credits", [this] { Press("obj_credits_btn_exit"); }},
      {"rm_attic1", leave_game},
      {"rm_attic1", credits_in_game},
  };
  // What is counted once a place has come to rest. The loops are kept by name, so a failure shows
  // which sound was left on.
  struct Rest {
    std::size_t objects, running, tasks;
    std::multiset<std::string> loops;
    bool operator==(const Rest&) const = default;
  };
  std::map<std::string, Rest> first;
  std::map<std::string, std::size_t> bytes;
  // The seed is fixed, so a failing round can be walked again with the same library.
  std::mt19937 random(5);
  for (int i = 0; i < 140; ++i) {
    const std::string place = game().chapter.name + " " + Room();
    SCOPED_TRACE(std::to_string(i) + " " + place);
    const auto [begin, end] = ways.equal_range(Room());
    ASSERT_NE(begin, end);
    // With the five entries of rm_extra, for example, the draw is from 0 to 4 and next steps that
    // far from the first of them.
    const auto count = int(std::distance(begin, end));
    std::next(begin, std::uniform_int_distribution<int>(0, count - 1)(random))->second();
    // Between 0 and 4 seconds pass, so the walk does not meet the fades and sounds at the same
    // moment each time.
    Step(std::uniform_int_distribution<int>(0, 40)(random) * 0.1);
    // Their number depends on the moment, so nothing is compared here. The next round leaves the
    // room by its exit button.
    if (Room() == "rm_credits") continue;  // the names go on

    // Opening and closing them on each visit makes the first count include them too. Otherwise a
    // later visit that opened them would seem to have left objects behind.
    if (Room() == "rm_attic1") {  // the options are built when they are opened for the first time
      options();
      PressKey(kEscape);
    }
    game().scene.Advance(60);  // sounds and captions fade, and the hint recharges
    // Read again after the move, since `place` is where the round began. The chapter belongs to
    // the key because rooms are compared with themselves in the same chapter.
    const std::string here = game().chapter.name + " " + Room();
    const Rest now{game().scene.CountObjects(), game().scene.Running().size(), game().tasks().Count(),
                   audio.loops};
    // emplace keeps what is already there. On a first visit `known` is therefore `now` itself and
    // the comparisons hold trivially; on later visits it is the first count, so a slow growth adds
    // up until it is seen.
    const auto [known, is_new] = first.emplace(here, now);
    EXPECT_EQ(now.objects, known->second.objects) << here;
    EXPECT_EQ(now.running, known->second.running) << here;
    EXPECT_EQ(now.tasks, known->second.tasks) << here;
    EXPECT_EQ(now.loops, known->second.loops) << here;
    // The first rounds fill what is meant to be kept: pictures, letters, the player's record.
    if (i >= 40) {
      // The allowance is for the whole rest of the walk and not for one round: `before` stays the
      // first measurement of this place from round 40 on. A small leak that repeats thus adds up
      // against it.
      constexpr std::size_t kSlack = 200'000;
      const auto [before, is_first] = bytes.emplace(here, BytesInUse());
      EXPECT_LT(BytesInUse(), before->second + kSlack) << here;
    }
  }
  // Guards the test itself: a walk that went to and fro between two places would compare too
  // little.
  EXPECT_GE(first.size(), 3u);
}

TEST_F(MenuTest, AVolumeIsHeardWhileItIsMoved) {
  BeginInMenu();
  auto made = std::make_unique<LoopingAudio>();
  const LoopingAudio& audio = *made;
  const std::unique_ptr<Audio> before = std::exchange(app->audio, std::move(made));  // has the volumes
  game().interface.dialogs.options.Show("menu");
  Run(0.5);
  BotPointer bot(game());
  // The drag ends in two ways: the first time the button is released, the second time Escape
  // closes the dialog while it is still held. The sample has to fall silent in both.
  for (const bool is_closed : {false, true}) {  // in the middle of it
    // Looked up again in each pass, because the first one has moved the handle.
    const Point place = game().scene.ToLayout(*game().scene.Find("dialog_options_mus_scroll"));
    bot.BotMouseDown(place);
    // The press alone is silent; it is the movement that starts the sample. Three moves then have
    // to leave one loop and not three, which the multiset would show.
    EXPECT_EQ(audio.loops.count("levels/common/ad_temp_mus"), 0u);
    for (const float x : {20.0f, 40.0f, 30.0f}) bot.BotMouseMove(place + Point{x, 0});
    EXPECT_EQ(audio.loops.count("levels/common/ad_temp_mus"), 1u);
    if (is_closed) bot.BotSendKey(kEscape);
    if (!is_closed) game().scene.PointerRelease();
    EXPECT_EQ(audio.loops.count("levels/common/ad_temp_mus"), 0u);
  }
}

TEST_F(MenuTest, DoorsSayWhyTheyAreShut) {
  BeginInMenu();
  game().rooms.GotoRoom("rm_extra");
  Step(1.6);
  const std::pair<std::string, std::string> cases[] = {{"playextra", "unlockextra"},
                                                       {"secretroom", "unlocksecret"},
                                                       {"archive", "unlockreplay"},
                                                       {"expedition", "unlockexpedition"}};
  for (const auto& [button, told] : cases) {
    SCOPED_TRACE(button);
    Press("obj_extra_button_" + button);
    EXPECT_EQ(Told(), "str_dialog_common_" + told);
    PressKey(kEscape);
    // A door that stays shut must not have changed to the record of the mode behind it.
    EXPECT_EQ(game().record.current_type(), "std");
  }
  PressKey(kEscape);
  EXPECT_EQ(Room(), "rm_menu");
}

TEST_F(MenuTest, DiariesOfTheModesLeadThereAndBack) {
  BeginInMenu();
  game().record.kx_global["secretunlock"] = true;  // it has been told
  for (const auto& [button, room] :
       {std::pair{"expedition", "rm_expeditionroom"}, {"archive", "rm_replayroom"}}) {
    game().record.Common("ext")["gamewin"] = true;
    game().rooms.GotoRoom("rm_extra");
    Step(1.6);
    Press("obj_extra_button_" + std::string(button));
    Step(1.6);
    EXPECT_EQ(Room(), room);
    Press("obj_album_exit");
    Step(1.6);
    EXPECT_EQ(Room(), "rm_menu");
  }
}

TEST_F(MenuTest, GalleriesShowWhatWasCollectedAndLeadBack) {
  BeginInMenu();
  Json& record = game().record.kx_global;
  record["collect"]["get_collect_1_2"]["done"] = 1;
  record["screensavers"]["get_screensaver_2_4"]["done"] = 1;
  record["achievements"]["ho_one_min"]["done"] = 1;
  // Being visible is not enough: a thing that is still fading, or is drawn faintly, does not count
  // as shown. The name has to exist in the scene.
  const auto is_shown = [this](const std::string& name) {
    const Object& object = *game().scene.Find(name);
    return object.visible && object.opacity == 1;
  };
  Press("menu_but_extra");
  Press("obj_extra_button_collectibles");
  EXPECT_TRUE(is_shown("obj_collectibles_collect_1_2"));
  EXPECT_FALSE(is_shown("obj_collectibles_collect_1_1"));
  // The point lies 90 to the left of the piece's own origin and 40 below it, so the pointer is
  // tried away from the middle.
  const Point corner{-90, 40};  // of its compartment
  const Point at = game().scene.ToLayout(*game().scene.Find("obj_collectibles_collect_1_2"), corner);
  for (const GameMode mode : {GameMode::Hardcore, GameMode::Casual}) {
    // The pointer is taken away before the mode is changed, so that the next move comes upon the
    // piece anew and the cursor is chosen under the new mode. Casual is last, and the click below
    // is made in it.
    game().scene.PointerMove({512, 40});
    record["gamemode"] = int(mode);
    game().scene.PointerMove(at);
    EXPECT_EQ(game().scene.cursor(), mode == GameMode::Casual ? CURSOR_LOUPE : CURSOR_DEFAULT);
  }
  BotPointer(game()).BotMouseClick(at);
  Step(1.6);
  PressKey(kEscape);
  EXPECT_EQ(Room(), "rm_collectibles") << "it has to be put back first";
  // Pressing the enlarged piece puts it back, and its compartment shows it again. After that
  // Escape leads out to rm_extra, where the next button is.
  Press("obj_collectibles_big");
  EXPECT_TRUE(is_shown("obj_collectibles_collect_1_2"));

  PressKey(kEscape);
  Press("obj_extra_button_screensavers");
  EXPECT_TRUE(is_shown("obj_screensavers_collect_2_4"));
  EXPECT_FALSE(is_shown("obj_screensavers_collect_2_5"));
  Press("obj_screensavers_btn_arrow_1");
  EXPECT_FALSE(game().scene["obj_screensavers_button_setscreensaver"]->input) << "not before all are found";
  Press("obj_screensavers_btn_arrow_2");
  // Sends the copied picture into the test's own folder instead of the user's documents. The
  // variable holds for the whole process, so a later test that copies something sets it again for
  // its own folder.
  setenv("XDG_DOCUMENTS_DIR", (folder.path() + "/documents").c_str(), 1);
  Press("obj_screensavers_button_setscreensaver");
  Press("dialog_common_button_left");
  EXPECT_EQ(Told(), "str_dialog_common_copied");
  EXPECT_TRUE(std::filesystem::exists(folder.path() + "/documents/Ossmere 1.png"));
  PressKey(kEscape);

  // Goes straight from one gallery to another, without rm_extra between them. That makes the last
  // expectation worth something: the way back must not be the room one came from.
  GotoGallery(game(), "achievements");  // from the plaque of something that was earned just now
  Step(3);
  EXPECT_TRUE(is_shown("spr_achievements_ho_one_min"));
  EXPECT_FALSE(is_shown("spr_achievements_mg_one_min"));
  // An achievement that has not been earned can still be pressed and tells what it asks for.
  Press("obj_achievements_mg_one_min");
  EXPECT_EQ(game().scene["txt_achievements_window"]->text.id, "str_achievements_description_mg_one_min");
  PressKey(kEscape);
  EXPECT_EQ(Room(), "rm_extra") << "one gallery never leads back to another";
}

TEST_F(MenuTest, TheRecordPlayerPlaysOnePieceAtATime) {
  BeginInMenu();
  auto made = std::make_unique<LoopingAudio>();
  const LoopingAudio& audio = *made;
  const std::unique_ptr<Audio> before = std::exchange(app->audio, std::move(made));  // has the volumes
  // The sound of the room itself. It is silent while the record player is open, even when no piece
  // plays, and is heard again once the player is closed.
  const std::string room = "audio/aud_rm_extra_env";
  const auto music = [](const std::string& name) {
    return "levels/menu/rm_extra/content/aud_" + name + "_mus";
  };
  Press("menu_but_extra");
  Press("obj_extra_button_music");
  // The steps build on each other. Going back from the first piece chooses the last without
  // starting it, play starts it, and next goes round to the first. Pressing track 4 a second time
  // stops it, while pressing track 3 plays that one.
  const struct {
    const char* button;
    std::multiset<std::string> heard;
  } steps[] = {
      {"obj_extra_button_prev_track", {}},  // from the first to the last
      {"obj_extra_button_play_track", {music("fight_against_evil")}},
      {"obj_extra_button_next_track", {music("main_theme")}},
      {"obj_extra_music_track_4", {music("detective_calm")}},
      {"obj_extra_music_track_4", {}},
      {"obj_extra_music_track_3", {music("mystical")}},
      {"obj_extra_music_button_close", {room}},
  };
  for (const auto& step : steps) {
    Press(step.button);
    // The whole set is compared, so a former piece that still plays fails here just as a missing
    // one does.
    EXPECT_EQ(audio.loops, step.heard) << step.button;
  }

  Press("obj_extra_button_music");
  // Twelve steps of 0.1 would make 1.2, but the volume stops at 0. One press up then gives 0.1 at
  // once, so the presses beyond the end have not been saved up.
  for (int i = 0; i < 12; ++i) Press("obj_extra_button_volume_down");
  EXPECT_NEAR(app->settings.Get("mus"), 0, 1e-9);
  Press("obj_extra_button_volume_up");
  EXPECT_NEAR(app->settings.Get("mus"), 0.1, 1e-9);
  PressKey(kEscape);
  EXPECT_EQ(Room(), "rm_extra") << "the record player closes first";
  PressKey(kEscape);
  EXPECT_EQ(Room(), "rm_menu");
}

TEST_F(MenuTest, WallpapersAreLookedAtAndTakenHome) {
  BeginInMenu();
  Press("menu_but_extra");
  Press("obj_extra_button_wallpapers");
  const std::string left = "spr_extra_button_wallpaper_arrow_left",
                    right = "spr_extra_button_wallpaper_arrow_right";
  EXPECT_FALSE(game().scene[left]->input);
  // Four presses lead from page 1 to page 5, where the arrow to the right is switched off, as the
  // left one was on page 1.
  for (int page = 1; page < 5; ++page) Press(right);
  EXPECT_FALSE(game().scene[right]->input) << "the last hangs there";
  Press("obj_extra_wallpaper_page_5");
  EXPECT_FALSE(game().interface.window_stack.IsEmpty()) << "it has come near";
  PressKey(kEscape);

  setenv("XDG_DOCUMENTS_DIR", (folder.path() + "/documents").c_str(), 1);
  Press("obj_extra_button_setwallpaper");
  Press("dialog_common_button_left");
  EXPECT_EQ(Told(), "str_dialog_common_copied");
  EXPECT_TRUE(std::filesystem::exists(folder.path() + "/documents/Ossmere - The Eleanor.png"));
  PressKey(kEscape);
  PressKey(kEscape);
  // Nothing is expected afterwards. What counts is the assertion inside Press that the button is
  // there after the two Escapes.
  Press("obj_extra_button_wallpapers");
}

TEST_F(MenuTest, PicturesInTheGuestBookComeNearAndGoRound) {
  BeginInMenu();
  Press("menu_but_sequel");
  EXPECT_EQ(Room(), "rm_sequel");
  // Lists the pictures that stand at full size. Two at once would give "12", for example, so
  // comparing with a single number also shows that the others are back. The scale is compared
  // exactly, which works because Step lets the movement finish.
  const auto near = [this] {
    std::string list;
    for (const std::string number : {"1", "2", "3"}) {
      if (game().scene["spr_sequel_screen_" + number]->scale.x == 1) list += number;
    }
    return list;
  };
  // With three pictures, next goes from 3 round to 1, and previous from 1 back to 3 and then to 2.
  // Pressing the near picture itself puts it away.
  const std::pair<const char*, const char*> steps[] = {{"spr_sequel_screen_3", "3"},
                                                       {"obj_sequel_btn_next", "1"},
                                                       {"obj_sequel_btn_previous", "3"},
                                                       {"obj_sequel_btn_previous", "2"},
                                                       {"spr_sequel_screen_2", ""}};
  for (const auto& [pressed, shown] : steps) {
    Press(pressed);
    EXPECT_EQ(near(), shown) << pressed;
  }
  Press("spr_sequel_screen_1");
  PressKey(kEscape);
  EXPECT_EQ(near(), "");
  EXPECT_EQ(game().scene["spr_sequel_screen_1"]->position->y, 640);

  Press("obj_sequel_btn_rate");
  EXPECT_EQ(Told(), "str_dialog_common_norating");
  PressKey(kEscape);
  EXPECT_EQ(Room(), "rm_menu");
}

TEST_F(MenuTest, ASecondGameOnlySaysThatThereIsOne) {
  BeginInMenu();
  // The first app has to live on to the end of the test, since it is what keeps the profiles in
  // use. It is moved out of `app` so that the second can take its place there.
  const auto first = std::exchange(app, nullptr);
  start = "level1";
  app = std::make_unique<App>(Headless(folder.path()));
  Run(1);
  EXPECT_EQ(Told(), "str_dialog_common_alreadyopen");
  Press("dialog_common_button_center");
  EXPECT_TRUE(app->has_quit());
  app->Close();
  // The second app is closed by now, so a store that still finds the folder in use can blame the
  // first.
  EXPECT_EQ(ProfileStore(folder.path()).state(), ProfileStore::State::InUse) << "by the first";
}

TEST_F(MenuTest, OtherGamesHangThereOnceTheyHaveAPage) {
  settings["moregames_7_win_ce"] = "https://example.org/7";
  settings["moregames_8_mac_ce"] = "https://example.org/8";
  BeginInMenu();
  Press("menu_but_moregames");
  EXPECT_EQ(Room(), "rm_moregames");
  EXPECT_TRUE(game().scene.HasObject("btn_moregames_buttons_vk7"));
  EXPECT_FALSE(game().scene.HasObject("btn_moregames_buttons_vk8")) << "it is for Macs only";
  Press("btn_moregames_buttons_vk7");
  EXPECT_EQ(Room(), "rm_moregames");
  Press("btn_moregames_buttons_exit");
  EXPECT_EQ(Room(), "rm_menu");
}

TEST_F(MenuTest, AWonStoryIsAnnouncedOnceAndCanBePlayedAgain) {
  BeginInMenu();
  Json& story = game().record.Common("std");
  story["gamewin"] = true;
  story["gamestart"] = false;
  // Something for the new story to clear: the win has to outlast the fresh start, and this event
  // must not.
  game().record.Events("std")["get_keyg1"] = {{"done", 1}, {"start", 1}};
  // The same way is taken twice. The first time the bonus is announced, the second time nothing
  // may be told, and so there is nothing to close.
  for (const char* told : {"str_dialog_common_bonusunlock", ""}) {
    Press("menu_but_credits");
    Press("obj_credits_btn_exit");
    EXPECT_EQ(Told(), told);
    if (!*told) continue;
    PressKey(kEscape);
    EXPECT_EQ(Told(), told) << "a press in its first moment was meant for something else";
    PressKey(kEscape);
  }
  Press("menu_but_play");
  ASSERT_TRUE(game().interface.dialogs.playchoice.IsTop());
  Press("dialog_playchoice_button_std_play");
  EXPECT_EQ(Told(), "str_dialog_common_finishstd");
  Press("dialog_common_button_left");
  Press("dialog_gamemode_button_center");
  EXPECT_EQ(game().chapter.name, "level1");
  EXPECT_TRUE(game().record.Common("std").value("gamewin", false));
  EXPECT_FALSE(game().progress.IsEventDone("get_keyg1"));
}

TEST_F(MenuTest, TheStorysCardShowsWhereItWasLeft) {
  BeginInMenu();
  // A story without a room, or one left in the credits, has no place to show and falls back to the
  // first room of level1. A hidden-object scene is recognized by one of its pieces.
  for (const auto& [left_in, shown] : std::map<std::string, std::string>{
           {"", "rm_attic1"},
           {"rm_credits", "rm_attic1"},
           {"ho_homusic1", "ho_homusic1_obj_homusic1_objects_spr_homusic1_obj_1"}}) {
    game().record.Common("std")["currentroom"] = left_in;
    game().interface.dialogs.playchoice.Show();
    EXPECT_TRUE(game().scene.HasObject("spr_dialog_playchoice_std_room_view_" + shown)) << left_in;
  }

  // Counts the whole scene, so the two numbers can be compared only because nothing but the event
  // is changed between them.
  const auto count_what_is_shown = [this] {
    game().interface.dialogs.playchoice.Show();
    return game().scene.CountObjects();
  };
  game().record.Common("std").update({{"chapter", "level2"}, {"currentroom", "rm_townsquare2"}});
  const std::size_t before = count_what_is_shown();
  EXPECT_EQ(game().scene["txt_dialog_playchoice_std"]->text.id, "str_dialog_playchoice_level2");
  game().record.Events("std")["use_nailpuller2"] = {{"done", 1}, {"start", 1}};
  EXPECT_LT(count_what_is_shown(), before) << "the cart's planks are off";
}

TEST_F(MenuTest, AStoryLeftInAnUnknownChapterStillHasItsCard) {
  BeginInMenu();
  // No chapter is called level9, so neither the chapter nor the empty room leads to a picture, and
  // the card shows rm_menu instead.
  game().record.Common("std").update({{"gamestart", true}, {"chapter", "level9"}, {"currentroom", ""}});
  game().interface.dialogs.playchoice.Show();
  EXPECT_TRUE(game().scene.HasObject("spr_dialog_playchoice_std_room_view_rm_menu"));
}

TEST_F(MenuTest, TheCreditsNameEverybodyAndWriteDownTheWin) {
  BeginInMenu();
  game().record.Events("std")["win_mgchanges3"] = {{"done", 1}, {"start", 1}};
  Press("menu_but_credits");
  std::set<std::string> names;
  // The names are gathered while they pass, and the set takes each one once. 40000 steps of 0.05
  // are 2000 seconds of game time, the limit in case some never come. Who adds a name to the
  // credits has to raise both numbers.
  for (int i = 0; i < 40000 && names.size() < 92; ++i) {
    game().scene.Advance(0.05);
    for (const std::string& line : game().scene.ChildrenOf("obj_credits_names")) names.insert(line);
  }
  EXPECT_EQ(names.size(), 92u);
  EXPECT_TRUE(game().record.Common("std").value("gamewin", false));
  Press("btn_credits_close");
  EXPECT_EQ(Room(), "rm_menu");
}

TEST_F(MenuTest, LongTextsAreScrolledAndStopAtTheirEnds) {
  BeginInMenu();
  Dialogs& dialogs = game().interface.dialogs;
  for (const char* text : {"terms", "policy"}) {
    dialogs.privacy.Show(text);
    Run(0.5);
    Scene& scene = game().scene;
    BotPointer bot(game());
    // Presses the middle of the object, moves straight up or down, lets go and returns where the
    // text now stands. 0 is its top, and it becomes more negative the further one has read. A way
    // of 0 is a plain press.
    const auto drag = [&](const char* what, float way) {
      const Point from = MiddleOf(game(), what);
      bot.BotMouseDown(from);
      bot.BotMouseMove({from.x, from.y + way});
      scene.PointerRelease();
      return scene["obj_dialog_privacy"]->position->y;
    };
    EXPECT_EQ(drag("obj_dialog_privacy_drag", 50), 0) << "it begins at the top";
    EXPECT_EQ(drag("obj_dialog_privacy_drag", -50), -50);
    const float foot = drag("obj_dialog_privacy_drag", -9000);
    EXPECT_LT(foot, -100);
    const float middle = drag("obj_dialog_privacy_scroll", 0);
    EXPECT_NEAR(middle, foot / 2, 20) << "a press beside the thumb takes it there";
    EXPECT_LT(drag("spr_dialog_privacy_scroll_button", 10), middle) << "it moves the text the other way";
    EXPECT_EQ(drag("spr_dialog_privacy_scroll_button", -9000), 0);
    // Two notches down and three up: the third is one too many, and the text still stops at 0.
    game().messages.Send("Application_Wheel", {{"up", -2}});
    EXPECT_LT(scene["obj_dialog_privacy"]->position->y, -50);
    game().messages.Send("Application_Wheel", {{"up", 3}});
    EXPECT_EQ(scene["obj_dialog_privacy"]->position->y, 0);
    // The next pass shows another text in the same dialog, and its first expectation is that it
    // begins at the top again.
    dialogs.privacy.Close();
    Run(0.5);
  }
}

TEST_F(MenuTest, ThePlatformsMessagesWaitForTheirTurn) {
  settings["offline"] = "1";
  settings["freetoplay"] = "1";  // which needs its services
  BeginInMenu();
  SystemMessage& system = game().interface.dialogs.system;
  const auto title = [this] { return game().scene["txt_dialog_system_title"]->text.id; };
  // Both are told while the network's own message comes first. The known one waits and appears as
  // soon as that is answered; the unknown one is dropped, for its title turns up nowhere in what
  // follows.
  system.Tell("contentsaveerror");
  system.Tell("nonsense");
  Run(0.5);
  EXPECT_EQ(title(), "str_dialog_system_netexit_title");
  Press("dialog_system_button_right");  // try again, while the other one is told
  EXPECT_EQ(title(), "str_dialog_system_contentsaveerror_title");
  Press("dialog_system_button_left");
  game().messages.Send("Application_Key", {{"key", kEnter}});
  EXPECT_TRUE(system.IsShown()) << "nothing can be pressed while the network is looked for";
  Step(6);
  Press("dialog_system_button_left");
  EXPECT_EQ(title(), "str_dialog_system_serverexit_title");
  // The network is back, so the same button that failed before now leads to the good news.
  app->config.Set("offline", "0");
  Press("dialog_system_button_right");
  Step(2);
  EXPECT_EQ(title(), "str_dialog_system_connectrestored_title");
  Press("dialog_system_button_center");
  EXPECT_TRUE(game().interface.window_stack.IsEmpty());

  game().port.Request("dialog", "show", "privacy");  // it may want any other dialog as well
  EXPECT_TRUE(game().interface.dialogs.privacy.IsTop());
  EXPECT_EQ(game().scene["txt_dialog_privacy_title"]->text.id, "str_policy_title");
}

// Only the main menu needs the server; whoever is playing is left in peace.
TEST_F(MenuTest, AfterAFailedHeartbeatTheGameConnectsAnew) {
  settings["freetoplay"] = "1";
  BeginInMenu();
  Press("menu_but_extra");
  // An empty answer stands for a heartbeat that failed. In rm_extra it changes nothing; in rm_menu
  // the same answer sends the game back to the intro.
  app->platform->says("heartbeat", "");
  Step(2);
  EXPECT_EQ(Room(), "rm_extra");
  game().rooms.GotoRoom("rm_menu");
  Step(2);
  // Holds the loading open, so that the intro can still be seen after 60 seconds. Once it is set
  // to 0, the logos run out and the menu returns.
  app->config.Set("loading", "1");
  app->platform->says("heartbeat", "");
  Step(60);
  EXPECT_EQ(Room(), "rm_intro");
  EXPECT_TRUE(game().scene["spr_intro_logo_loading"]->visible);
  app->config.Set("loading", "0");
  Step(45);
  EXPECT_EQ(Room(), "rm_menu");
}

TEST_F(MenuTest, WhoIsForgottenIsAskedAgain) {
  settings["consent"] = "";
  Start();
  // Consent is given in the running app and not in the fixture's settings. It goes with the
  // profile, so the question has to come up again at the end.
  app->settings.Set("consent", 1);
  game().rooms.GotoRoom("rm_menu");
  Step(2);
  Press("menu_but_gear");
  Press("dialog_about_button_personaldata");
  Press("dialog_system_button_left");
  EXPECT_EQ(game().scene["txt_dialog_system"]->text.params[0], "Player");
  Press("dialog_system_button_center");
  Press("dialog_about_button_personaldata");
  Press("dialog_system_button_right");
  // The button only opens the question. The profile is gone after the answer, and the game is back
  // in the intro as on a first start.
  EXPECT_EQ(app->profiles.Names().size(), 1u) << "not without asking";
  Press("dialog_common_button_left");
  EXPECT_EQ(app->profiles.Names().size(), 0u);
  EXPECT_EQ(Room(), "rm_intro");
  ASSERT_TRUE(game().interface.dialogs.gdpr.IsTop());
  Press("dialog_gdpr_button_right");
  Step(60);
  EXPECT_TRUE(game().interface.dialogs.addprofile.IsTop());
}
