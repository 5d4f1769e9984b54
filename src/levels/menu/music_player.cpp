/*
 * Plays, pauses and saves pieces of music and sets their volume. Presses change the chosen track
 * and whether it plays, and the drawing follows from these two: one step clears the marks of all
 * sleeves, another marks the chosen one, and a third pair moves the record, the arm and the bead.
 * A track has to be selected before it is played or shown, since those steps read the current one.
 * The signs change a little after the sound, through a timer that closing the screen stops.
 */
#include <algorithm>
#include <cmath>
#include <filesystem>

#include "levels/menu/extra_screen.h"
#include "levels/menu/menu.h"
#include "levels/menu/take_home.h"
#include "runtime/sound_file.h"
#include "shell/app.h"
#include "shell/game.h"
#include "sounds/sounds.h"

namespace {

// Tracks are numbered from 1 everywhere else, in object names too, so this array is read at track
// - 1. The lengths drive only the arm and the bead; one that differs from its recording would let
// them drift away from the music.
const struct {
  std::string name;
  double seconds;  // until it begins again
} kTracks[] = {{"main_theme", 65.418},
               {"hidden_object_theme", 53.624},
               {"mystical", 67.361},
               {"detective_calm", 55.942},
               {"fight_against_evil", 58.250}};
constexpr int kTrackCount = 5;

const std::string kFolder = "levels/menu/rm_extra/", kRecord = "spr_extra_music_record",
                  kArm = "spr_extra_music_arm", kLookTimer = "tmr_extra_anim";
constexpr double kFlashSeconds = 0.4, kTurnSeconds = 1.8;
// Angles in radians, like the full turn of 2 * M_PI that the record makes. The arm rests outside
// the record at -0.05 and travels from 0.14 to 0.7 during a piece.
constexpr float kRest = -0.05f, kRim = 0.14f, kLabel = 0.7f;  // where the arm lies
constexpr Point kGrooveStart{-150, 23}, kGrooveEnd{186, 23};
constexpr double kVolumeStep = 0.1;
constexpr Tint kRedInk{0.55f, 0.14f, 0.16f}, kDim{0.45f, 0.42f, 0.4f};

std::string Sleeve(int track) { return "obj_extra_music_track_" + std::to_string(track); }
std::string Sign(int track) { return "spr_extra_music_track_" + std::to_string(track); }
std::string Notes(int track) { return "anm_extra_music_track_" + std::to_string(track); }
std::string Bead(int track) { return Sign(track) + "_slider"; }
std::string Music(int track) { return kFolder + "content/aud_" + kTracks[track - 1].name + "_mus"; }

// Write a piece of music into a file of that name and the kind that it has. False when that can't be done.
bool SaveMusic(const std::string& recording, const std::string& music, const std::string& path) {
  std::error_code fault;
  if (std::filesystem::exists(recording)) {
    constexpr auto replace = std::filesystem::copy_options::overwrite_existing;
    // With an error code passed in, a copy that fails comes back as false instead of an exception.
    // A file already at that path is replaced.
    return std::filesystem::copy_file(recording, path, replace, fault);
  }
  // What MakeSounds returns lasts until the end of this statement, and so through the whole of
  // SaveSound. Taken apart, the statement would need a variable to keep it.
  return SaveSound(*MakeSounds()->Play(AudioOutput::Soundtrack, music, false), path);
}

// Five pieces from the game, on a record player.
class MusicPlayer : public ExtraScreen {
 public:
  explicit MusicPlayer(Game& game) : ExtraScreen(game, "music") {
    const auto button = [this](const std::string& kind, const Action& press) {
      const std::string object = "obj_extra_button_" + kind;
      // Name and action are copied, as they are used long after the constructor's lambda has gone.
      // The flash comes first, so the game is already locked while the action runs.
      const auto flash_and_press = [this, object, press] {
        Flash(object);
        press();
      };
      return FrontButton{object, "knob", flash_and_press, 23, ""};
    };
    AddButtons(game, {button("play_track", [this] { is_playing_ ? Pause() : Play(); }),
                      button("next_track", [this] { Turn(1); }),
                      button("prev_track", [this] { Turn(-1); }),
                      button("volume_up", [this] { ChangeVolume(kVolumeStep); }),
                      button("volume_down", [this] { ChangeVolume(-kVolumeStep); }),
                      {"obj_extra_button_savemusic", "exit", [this] { Save(); }}});
    for (const char* step : {"next_track", "prev_track", "volume_up", "volume_down"}) {
      game.interface.CountPresses("obj_extra_button_" + std::string(step));
    }
    // The sleeves come before the three calls below, which look up signs, notes and beads by name.
    for (int track = 1; track <= kTrackCount; ++track) AddSleeve(track);
    game.scene["obj_extra_music_cabinet"].OnPress([] {});
    Select(1);
    ShowState();
    PutDown();
  }

 private:
  void Opened() override {
    game_.story.sound.StopAllEnv();
    // A step of zero leaves the setting alone and only draws the bar and the two buttons from it.
    ChangeVolume(0);  // the options may have done so
  }
  // Everything is put back to silence, but the chosen track stays, so the same one is marked at
  // the next opening. The timer is stopped before the state is shown, or a late call would follow
  // after closing. Volume steps only set the value; it is saved here, once for all of them.
  void Closed() override {
    game_.story.sound.StopAllMus();
    game_.story.sound.ChangeEnv("audio/aud_rm_extra_env");
    game_.scene.StopTimer(kLookTimer);
    is_playing_ = false;
    ShowState();
    PutDown();
    game_.app.settings.Save();
  }

  void AddSleeve(int track) {
    constexpr float kStep = 88;
    Scene& scene = game_.scene;
    const std::string sleeve = Sleeve(track), text = "str_extra_music_" + std::to_string(track);
    // Sleeves hang 88 apart below their common parent: the first at 0, the fifth at 352.
    scene.Make(sleeve, Kind::Plain, "obj_extra_music_tracks").Position({0, float(track - 1) * kStep});
    AddButtons(game_, {{sleeve, "sleeve", [this, track] { Choose(track); }, 23, ""}});
    Write(sleeve, text, {-126, -17}, 23, 0x3A2416);
    Write(sleeve, text + "_from", {-126, 6}, 17, 0x8A4A2A);
    scene.Make(Sign(track), Kind::Plain, sleeve).Position({-160, -7}).Input(false).Colour(kRedInk);
    scene.Make(Bead(track), Kind::Plain, sleeve).Picture(kFolder + "spr_extra_bead").Input(false);
    scene.Make(Notes(track), Kind::Clip, sleeve).Picture(kFolder + "spr_extra_notes").Position({166, -10});
    scene[Notes(track)].Input(false).Get()->play = {.seconds = 1.2, .motion = "sway"};
  }

  void Write(const std::string& sleeve, const std::string& id, Point place, float letters, unsigned colour) {
    TextLook& look =
        game_.scene.Make("txt_" + id, Kind::Text, sleeve).Position(place).Input(false).Get()->text;
    look.id = id;
    look.centred = false;
    look.size = letters;
    look.colour = colour;
  }

  // A press on the sleeve that plays pauses it. On another sleeve, or on the same one while it is
  // silent, it starts that track.
  void Choose(int track) {
    if (track == current_ && is_playing_) return Pause();
    Select(track);
    Play();
  }

  void Turn(int step) {
    // Goes round at both ends. From track 1 a step of -1 gives (0 - 1 + 5) % 5 + 1 = 5, and from
    // track 5 a step of 1 gives 10 % 5 + 1 = 1. Without the added count the first would be
    // negative, as % keeps the sign.
    Select((current_ - 1 + step + kTrackCount) % kTrackCount + 1);
    // While paused, turning only moves the mark; no music starts.
    if (is_playing_) Play();
  }

  // Clears all sleeves, not just the chosen one, because ShowState later touches only the current
  // track. Otherwise the sleeve left behind would keep its pause sign and its notes. Only the
  // chosen sign is opaque.
  void Select(int track) {
    current_ = track;
    for (int i = 1; i <= kTrackCount; ++i) {
      game_.scene[Sign(i)].Picture(kFolder + "spr_extra_play").Opacity(i == track);
      game_.scene[Notes(i)].Visible(false).Active(false);
    }
  }

  void Play() {
    // Without a sound device nothing changes: no sign, no turning record, and is_playing_ keeps
    // its value.
    if (!game_.app.audio->HasDevice()) return;
    game_.story.sound.PlayAudio("mus", Music(current_), true);
    is_playing_ = true;
    ShowStateSoon();
    PutOn();
  }

  void Pause() {
    game_.story.sound.PlayAudio("sfx", "audio/aud_click_menu");
    game_.story.sound.StopAllMus();
    is_playing_ = false;
    ShowStateSoon();
    PutDown();
  }

  // The hand needs a moment.
  void ShowStateSoon() {
    // The state is read when the timer fires, not when it is set, so after quick changes the
    // latest one is shown. The delay is as long as the flash of a button.
    game_.scene.SetTimer(kLookTimer, kFlashSeconds, [this] { ShowState(); });
  }

  void ShowState() {
    Scene& scene = game_.scene;
    const std::string sign = kFolder + (is_playing_ ? "spr_extra_pause" : "spr_extra_play");
    scene["spr_extra_button_play_track"].Picture(sign);
    scene[Sign(current_)].Picture(sign);
    scene[Notes(current_)].Visible(is_playing_).Active(is_playing_);
    if (is_playing_) scene.Play(Notes(current_), {}, true);
  }

  // --- The record turns, its arm goes inwards, and the bead of its sleeve shows how far it is.

  void PutOn() {
    const double seconds = kTracks[current_ - 1].seconds;
    HideBeads();
    // The bead travels 336 units in the length of the piece. For the first track, halfway is
    // 32.709 seconds, with the bead at x = 18 and the arm at 0.42. Both start from their first
    // position each time, also after a pause.
    game_.scene[Bead(current_)].Opacity(1);
    game_.scene.Animate(Bead(current_), Property::Position,
                        {{0, linear, kGrooveStart}, {seconds, linear, kGrooveEnd}}, {}, true);
    game_.scene.Animate(kArm, Property::Rotation, {{0, linear, kRim}, {seconds, linear, kLabel}}, {}, true);
    // Going from one track to another leaves the record turning. Starting its animation again
    // would throw it back to angle 0 with a visible jerk.
    if (game_.scene.IsAnimated(kRecord, Property::Rotation)) return;
    game_.scene.Animate(kRecord, Property::Rotation,
                        {{0, linear, 0}, {kTurnSeconds, linear, float(2 * M_PI)}}, {}, true);
  }

  void PutDown() {
    HideBeads();
    game_.scene.StopTrack(kRecord, Property::Rotation);
    // The swing starts from the angle the arm has now, so it goes back without a jump from the
    // middle of a piece as well as from rest.
    game_.scene.Animate(kArm, Property::Rotation,
                        {{0, smooth, game_.scene[kArm]->rotation}, {kFlashSeconds, smooth, kRest}});
  }

  void HideBeads() {
    for (int i = 1; i <= kTrackCount; ++i) {
      // The movement is stopped before the position is set, or it would carry the bead on from
      // there. PutOn relies on this too when the track changes while playing.
      game_.scene.StopTrack(Bead(i), Property::Position);
      game_.scene[Bead(i)].Position(kGrooveStart).Opacity(0);
    }
  }

  // Adds the step to the music volume, held between 0 and 1, and draws the result. At either end
  // the button that would lead further is dimmed and takes no input.
  void ChangeVolume(double step) {
    constexpr float kWidth = 190, kHeight = 24;
    Settings& settings = game_.app.settings;
    if (step != 0) settings.Set("mus", std::clamp(settings.Get("mus") + step, 0.0, 1.0));
    const double volume = settings.Get("mus");
    for (const auto& [way, is_free] : {std::pair{"up", volume < 1}, {"down", volume > 0}}) {
      const std::string button = "obj_extra_button_volume_" + std::string(way);
      game_.scene[button].Input(is_free).Colour(is_free ? Tint{} : kDim);
    }
    // The lit bar is cut from the right, with its left edge fixed. At half volume the rectangle
    // begins at -95 and is 95 wide; at zero it has no width.
    game_.scene["spr_extra_volume_lit"].Clip(
        Rect{-kWidth / 2, -kHeight / 2, kWidth * float(volume), kHeight});
  }

  // One press at a time; it is seen in the light of the button. Quicker ones wait for their turn.
  void Flash(const std::string& button) {
    game_.Lock(true);
    game_.scene.Animate(button, Property::Opacity,
                        {{0, linear, 1}, {kFlashSeconds / 2, linear, 0.5}, {kFlashSeconds, linear, 1}},
                        [this] {
                          // The lock goes first, since an early press answered on the next line
                          // may pass through Flash and lock the game again.
                          game_.Lock(false);
                          game_.interface.AnswerEarlyPress();
                        });
  }

  void Save() {
    const std::string music = Music(current_), recording = game_.app.assets + "/" + music + ".ogg";
    // The ending offered must match what SaveMusic will write, so both ask the same question: a
    // recording in the assets is copied as it is, and otherwise the sound is written anew.
    const std::string kind = std::filesystem::exists(recording) ? ".ogg" : ".wav";
    const std::string title = game_.app.strings["str_extra_music_" + std::to_string(current_)];
    TakeHome(game_, "savemusic", "Ossmere - " + title + kind,
             [recording, music](const std::string& path) { return SaveMusic(recording, music, path); });
  }

  int current_ = 1;
  bool is_playing_ = false;
};

}  // namespace

std::shared_ptr<ExtraScreen> MakeMusicPlayer(Game& game) { return std::make_shared<MusicPlayer>(game); }
