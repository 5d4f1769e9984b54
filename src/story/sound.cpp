/*
 * Starts and stops the chapter's audio by channel name and file path, and writes each start except
 * an effect into playing_. An entry leaves that record through a stop, not when the sound runs
 * out, so loops are held back and others are cut off by what the record says. The ambient music is
 * a round on top of this: PlayMusEnv draws a track, plays it and sets a timer that calls it again.
 * Story music, a place's own music and scenes stop that round, and a second timer or a later call
 * takes it up.
 */
#include "story/sound.h"

#include <algorithm>
#include <numeric>

#include "runtime/log.h"
#include "shell/app.h"
#include "shell/game.h"

namespace {

constexpr const char* kTimers = "cmn_timers";
constexpr const char* kNextTrack = "tmr_mus_env";
constexpr const char* kBackToAmbient = "tmr_audio_musenv";  // after a piece of story music
constexpr const char* kMainTheme = "audio/aud_maintheme_mus";

// Tracks are numbered from 1 to 8; 0 stands for no track.
constexpr int kTracks = 8;
// The next draw comes after this time, whether or not the track has ended.
constexpr double kTrackSeconds = 150;
constexpr double kAmbienceFade = 1, kMusicFade = 0.5, kChangeFade = 2;

// Story music and ambient tracks are recorded apart but share one output, so a change of the
// soundtrack volume reaches both.
std::optional<AudioOutput> OutputOf(const std::string& channel) {
  if (channel == "sfx") return AudioOutput::Effects;
  if (channel == "env") return AudioOutput::Ambience;
  if (channel == "mus" || channel == "mus_env") return AudioOutput::Soundtrack;
  if (channel == "voc") return AudioOutput::Voice;
  return std::nullopt;
}

// Track 3 is recorded as "mus_env/aud_track3_mus_env"; FileOf puts "audio/" before it whenever the
// audio itself is called.
std::string TrackOf(int number) { return "mus_env/aud_track" + std::to_string(number) + "_mus_env"; }

// The ambient tracks have a folder of their own.
std::string FileOf(const std::string& channel, const std::string& path) {
  return channel == "mus_env" ? "audio/" + path : path;
}

}  // namespace

// Volumes and running sounds belong to the app's audio, so they are put back and stopped here.
// StopMusEnv also ends both timers, whose callbacks hold `this`.
Sound::~Sound() {
  VolumeFadingOff();
  StopMusEnv();
  StopAllEnv();
  StopAllMus();
  StopAllVoc();
}

void Sound::PlayAudio(const std::string& channel, const std::string& path, bool loop, double fade,
                      double time) {
  const std::optional<AudioOutput> output = OutputOf(channel);
  if (!output) return Log("there is no sound channel " + channel);
  // This comes before the loop check and empties the record, so a looping piece that is already on
  // begins anew. Who wants it to run on must ask IsRecorded first, as EnterScene does. The main
  // theme alone starts without stopping other music.
  if (channel == "mus" && path != kMainTheme) StopAllMus();
  if (loop && IsRecorded(channel, path)) return;

  if (channel == "mus" && time > 0) PauseMusEnv(time);
  // On "env" the caller's fade is ignored; EnvPlay goes to the audio directly in order to use its
  // own.
  game_.app.audio->Play(*output, FileOf(channel, path), loop, channel == "env" ? kAmbienceFade : fade);
  if (channel != "sfx") playing_[channel].push_back(path);
}

void Sound::StopAudio(const std::string& channel, const std::string& path, double fade) {
  std::erase(playing_[channel], path);
  game_.app.audio->Stop(FileOf(channel, path), fade);
}

// Paths for which `stays` is true are kept. The others are stopped and leave the record in the
// same pass, so the two can't drift apart.
void Sound::StopAllBut(const std::string& channel, double fade,
                       const std::function<bool(const std::string&)>& stays) {
  std::erase_if(playing_[channel], [&](const std::string& path) {
    if (stays(path)) return false;
    game_.app.audio->Stop(FileOf(channel, path), fade);
    return true;
  });
}

// Music can also run on the "env" channel: with keep_music, a path ending in "mus" stays while one
// ending in "_env" goes.
void Sound::StopAllEnv(const std::string& keep, bool keep_music) {
  StopAllBut("env", kAmbienceFade,
             [&](const std::string& path) { return path == keep || (keep_music && path.ends_with("mus")); });
}
// If the path is already on, the stop spares it and PlayAudio returns early, so it runs on without
// a break.
void Sound::ChangeEnv(const std::string& path, bool keep_music) {
  StopAllEnv(path, keep_music);
  PlayAudio("env", path, true);
}
void Sound::StopAllMus(const std::string& keep) {
  StopAllBut("mus", kMusicFade, [&](const std::string& path) { return path == keep; });
}
void Sound::StopAllVoc(const std::string& keep) {
  StopAllBut("voc", kMusicFade, [&](const std::string& path) { return path == keep; });
}

std::vector<std::string> Sound::GetAudio(const std::string& channel) const {
  const auto found = playing_.find(channel);
  return found == playing_.end() ? std::vector<std::string>() : found->second;
}

bool Sound::IsRecorded(const std::string& channel, const std::string& path) const {
  const auto found = playing_.find(channel);
  return found != playing_.end() &&
         std::find(found->second.begin(), found->second.end(), path) != found->second.end();
}

void Sound::EnvPlay(const std::vector<std::string>& paths, double fade) {
  StopAllBut("env", kChangeFade, [&](const std::string& path) {
    return std::find(paths.begin(), paths.end(), path) != paths.end();
  });
  for (const std::string& path : paths) {
    // The record grows within this loop, so a path listed twice still starts once.
    if (IsPlayEnv(path)) continue;
    game_.app.audio->Play(AudioOutput::Ambience, path, true, fade);
    playing_["env"].push_back(path);
  }
}

// --- The ambient music

void Sound::PlayMusEnv(int track) {
  // While the place's own music is on, nothing is drawn and no timer is set; SetPlaceMusic begins
  // the round again afterwards.
  if (!game_.app.audio->HasDevice() || IsRecorded("mus", place_music_)) return;
  if (track == 0) track = DrawTrack();
  // The round's timer is left alone, but a pending return from a pause is dropped, or it would
  // soon change the track again.
  StopMusEnv(true);
  // A track asked for by number plays even if it is locked, since locks count only in DrawTrack.
  if (track != 0) PlayAudio("mus_env", TrackOf(last_track_ = track));
  game_.scene.SetTimer(
      kNextTrack, kTrackSeconds, [this] { PlayMusEnv(); }, kTimers);
}

// 0 when every track is locked: the round stays silent until its next turn.
int Sound::DrawTrack() const {
  std::vector<int> free(kTracks);
  std::iota(free.begin(), free.end(), 1);
  std::erase_if(free, [this](int track) {
    return std::find(locked_tracks_.begin(), locked_tracks_.end(), track) != locked_tracks_.end();
  });
  // With 7 and 8 free and 7 played last, 8 is drawn; if 7 alone is free, it is played again.
  if (free.size() > 1) std::erase(free, last_track_);
  return free.empty() ? 0 : free[std::size_t(game_.scene.Random(0, int(free.size()) - 1))];
}

void Sound::StopMusEnv(bool goes_on) {
  if (!goes_on) game_.scene.StopTimer(kNextTrack);
  StopAllBut("mus_env", kChangeFade, [](const std::string&) { return false; });
  game_.scene.StopTimer(kBackToAmbient);
}

// The stop must come first, because StopMusEnv also ends the timer that is set here.
void Sound::PauseMusEnv(double seconds) {
  StopMusEnv();
  game_.scene.SetTimer(
      kBackToAmbient, seconds, [this] { PlayMusEnv(); }, kTimers);
}

void Sound::TakeUpMusEnv() {
  if (!game_.IsMenu() && !game_.chapter.records && place_music_.empty()) PlayMusEnv();
}

void Sound::SetPlaceMusic(const std::string& path) {
  const std::string before = std::exchange(place_music_, path);
  const bool was_on = IsRecorded("mus", before);
  // The same path given again starts anew if something, such as Hush, has stopped it meanwhile.
  if (path == before && was_on) return;
  if (was_on) StopAudio("mus", before, kMusicFade);
  if (!path.empty()) {
    StopMusEnv();
    PlayAudio("mus", path, true);
  } else if (was_on) {
    // place_music_ is empty by now, so the check at the top of PlayMusEnv lets this through.
    PlayMusEnv();
  }
}

void Sound::Hush(double seconds) {
  if (GetAudio("mus").empty() && GetAudio("mus_env").empty()) return;  // it is, and stays so
  // The place's music stops too, but place_music_ keeps its name.
  StopAllMus();
  PauseMusEnv(seconds);
}

// A locked track that is playing isn't cut off; the lock tells at the next draw.
void Sound::LockMusEnv(const std::vector<int>& tracks) {
  locked_tracks_.insert(locked_tracks_.end(), tracks.begin(), tracks.end());
}

// A track that was locked twice needs two of these.
void Sound::UnLockMusEnv(const std::vector<int>& tracks) {
  for (const int track : tracks) {
    const auto found = std::find(locked_tracks_.begin(), locked_tracks_.end(), track);
    if (found != locked_tracks_.end()) locked_tracks_.erase(found);
  }
}

// --- Searches and mini-games

void Sound::EnterScene(const std::string& name, const std::string& music) {
  const std::string ambience = "audio/" + game_.chapter.Home() + "/env/aud_" + name + "_env";
  // LeaveScene doesn't bring the ambient music back; that takes another call, such as
  // TakeUpMusEnv.
  StopMusEnv();
  ChangeEnv(ambience, true);
  StopAllMus(music);
  if (!music.empty() && !IsRecorded("mus", music)) PlayAudio("mus", music, true, 1);
}

void Sound::LeaveScene(const std::string& music) { StopAudio("mus", music, kMusicFade); }

// --- Volumes

void Sound::VolumeFadingOn() {
  constexpr double kAudible = 0.15;
  const Audio& audio = *game_.app.audio;
  const Volumes now{audio.Volume(AudioOutput::Voice), audio.Volume(AudioOutput::Soundtrack),
                    audio.Volume(AudioOutput::Ambience)};
  // Saved even when nothing is lowered below. Each call saves anew, so VolumeFadingOff belongs
  // between two of them, or the lowered volumes would be taken for the old ones.
  saved_volumes_ = now;
  if (now.soundtrack <= kAudible || now.voice <= kAudible) return;

  // The new volumes are fixed values, not shares of the old. Voice 1, soundtrack 0.8 and ambience
  // 0.5 give 0.7, 0.2 and 0.5: the music is close to the voice, the ambience is not and stays.
  const bool music_is_close = now.voice - now.soundtrack < 0.3;
  const bool ambience_is_close = now.voice - now.ambience < (music_is_close ? 0.3 : 0.9);
  SetVolumes(
      {music_is_close ? 0.7 : 0.8, music_is_close ? 0.2 : 0.3, ambience_is_close ? 0.6 : now.ambience});
}

void Sound::VolumeFadingOff() {
  // Without saved volumes this does nothing, so it may be called at any time.
  if (saved_volumes_) SetVolumes(*saved_volumes_);
  saved_volumes_.reset();
}

void Sound::SetVolumes(const Volumes& volumes) {
  Audio& audio = *game_.app.audio;
  audio.SetVolume(AudioOutput::Voice, volumes.voice);
  audio.SetVolume(AudioOutput::Soundtrack, volumes.soundtrack);
  audio.SetVolume(AudioOutput::Ambience, volumes.ambience);
}

// An empty name, or one with a slash that doesn't begin with "audio/", plays nothing.
void Sound::Effect(const std::string& name) {
  if (name.starts_with("audio/")) {
    PlayAudio("sfx", name);
  } else if (!name.empty() && name.find('/') == std::string::npos) {
    PlayAudio("sfx", "audio/" + game_.chapter.Home() + "/sfx/" + name);
  }
}

void GetObjectSfx(Game& game) { game.story.sound.PlayAudio("sfx", "audio/aud_get_inv_sfx"); }
void GetInvObjectSfx(Game& game) { game.story.sound.PlayAudio("sfx", "audio/aud_take_inventory"); }
void GetObjectInvSfx(Game& game) { game.story.sound.PlayAudio("sfx", "audio/aud_inv_take_object"); }
