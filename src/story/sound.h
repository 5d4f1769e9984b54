#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

class Game;

// All sound of a chapter. It knows what it has started on each channel ("sfx", "env", "mus", "mus_env",
// "voc"), so that a loop is not started twice and a room's ambience comes back after a video, and it keeps
// the ambient music going round.
class Sound {
 public:
  explicit Sound(Game& game) : game_(game) {}
  ~Sound();  // it falls silent with its chapter

  // `time`, for "mus" only: seconds after which the ambient music comes back.
  void PlayAudio(const std::string& channel, const std::string& path, bool loop = false, double fade = 0,
                 double time = 0);
  void StopAudio(const std::string& channel, const std::string& path, double fade = 0);
  void StopAllEnv(const std::string& keep = "", bool keep_music = false);
  // The ambience of another place takes over; an ambient track may go on.
  void ChangeEnv(const std::string& path, bool keep_music = false);
  void StopAllMus(const std::string& keep = "");
  void StopAllVoc(const std::string& keep = "");
  bool IsPlayEnv(const std::string& path) const { return IsRecorded("env", path); }
  std::vector<std::string> GetCurrentEnv() const { return GetAudio("env"); }
  std::vector<std::string> GetAudio(const std::string& channel) const;
  // Exactly these ambience loops from now on.
  void EnvPlay(const std::vector<std::string>& paths, double fade = 0);

  void PlayMusEnv(int track = 0);         // 0: any that is not locked
  void StopMusEnv(bool goes_on = false);  // goes_on: only this track ends, not the round
  void PauseMusEnv(double seconds);       // and go on with another track
  void TakeUpMusEnv();  // whoever comes back to his story hears it; the modes after it are silent
  // The music that a place has of its own, until it has none: the ambient music makes room for it.
  void SetPlaceMusic(const std::string& path);
  // Somebody sings there: all other music is silent for so long.
  void Hush(double seconds);
  void LockMusEnv(const std::vector<int>& tracks);
  void UnLockMusEnv(const std::vector<int>& tracks);

  // A search or a mini-game, from "homemory1" or "mgartists1", has an ambience of its own and music: that
  // which most of them share, another piece, or none as yet. What already plays runs on.
  static constexpr const char* kSceneMusic = "audio/aud_mg_ho_1_mus";
  void EnterScene(const std::string& name, const std::string& music = kSceneMusic);
  void LeaveScene(const std::string& music = kSceneMusic);

  void VolumeFadingOn();  // the voice above music and ambience
  void VolumeFadingOff();

  // A scene's effect by its bare name, from the chapter's own folder; a path beginning "audio/" as it stands.
  void Effect(const std::string& name);

 private:
  struct Volumes {
    double voice, soundtrack, ambience;
  };

  bool IsRecorded(const std::string& channel, const std::string& path) const;
  void StopAllBut(const std::string& channel, double fade,
                  const std::function<bool(const std::string&)>& stays);
  int DrawTrack() const;
  void SetVolumes(const Volumes& volumes);

  Game& game_;
  std::map<std::string, std::vector<std::string>> playing_;
  std::vector<int> locked_tracks_;
  int last_track_ = 0;  // another one comes next, if there is one
  std::string place_music_;
  std::optional<Volumes> saved_volumes_;
};

void GetObjectSfx(Game& game);     // an item was taken from the scene
void GetInvObjectSfx(Game& game);  // an openable item opens
void GetObjectInvSfx(Game& game);  // a part was taken inside one
