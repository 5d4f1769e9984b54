/*
 * Mixes voices into one stream of 16-bit samples. Play adds a voice, and a sound that is not kept
 * yet is fetched by Load on another thread, which hands it over through Begin. Mix then pulls a
 * block from each voice that is ready and drops those that are over. The voices are shared by all
 * these threads, so they are touched only under mutex_, which Begin, Add and Drop expect their
 * caller to hold.
 */
#include "runtime/mixer.h"

#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <utility>

#include "runtime/log.h"

namespace {

class Recording : public SoundStream {
 public:
  Recording(std::shared_ptr<const Samples> samples, bool loop) : samples_(std::move(samples)), loop_(loop) {}

  std::size_t Read(std::int16_t* samples, std::size_t count) override {
    std::size_t done = 0;
    while (done < count) {
      // A loop starts again at 0. If at_ was 0 already, the recording is empty and even a loop
      // ends, or this would spin forever.
      if (at_ == samples_->size() && (!loop_ || std::exchange(at_, 0) == 0)) break;
      const std::size_t part = std::min(count - done, samples_->size() - at_);
      std::copy_n(samples_->begin() + std::ptrdiff_t(at_), part, samples + done);
      done += part;
      at_ += part;
    }
    // Less than `count` means the end: Add takes it as the sign that the voice is over.
    return done;
  }

 private:
  const std::shared_ptr<const Samples> samples_;
  const bool loop_;
  std::size_t at_ = 0;
};

Samples ReadSoundFile(const std::string& path) {
  Mix_Chunk* const chunk = Mix_LoadWAV(path.c_str());
  if (!chunk) {
    Log(path + ": " + Mix_GetError());
    return {};
  }
  // The cast holds only while the mixer is opened with 16-bit samples, to which Mix_LoadWAV
  // converts. The samples are copied because the chunk is freed below.
  const auto* const samples = reinterpret_cast<const std::int16_t*>(chunk->abuf);
  const Samples read(samples, samples + chunk->alen / sizeof(std::int16_t));
  Mix_FreeChunk(chunk);
  return read;
}

// Whatever begins within it begins together.
constexpr std::size_t kMoment = kSampleRate / 20 * 2;

// What `fade` is for each sample, when it takes so long.
double FadeStep(double seconds) { return 1 / std::max(1.0, seconds * kSampleRate * 2); }

}  // namespace

void SilentAudio::SetVolume(AudioOutput output, double volume) {
  volumes_[std::size_t(output)] = std::clamp(volume, 0.0, 1.0);
}

Mixer::Mixer(std::string assets, std::unique_ptr<SoundMaker> maker)
    : assets_(std::move(assets)), maker_(std::move(maker)) {}

// Destroying a future from std::async waits for its task, and Load needs mutex_ to finish, so the
// lock must be gone before loading_ is cleared. With no voices left, a Load that has not begun its
// work returns early.
Mixer::~Mixer() {
  {
    const std::lock_guard lock(mutex_);
    voices_.clear();  // nobody waits for what is not ready
  }
  loading_.clear();
}

void Mixer::Play(AudioOutput output, const std::string& path, bool loop, double fade_in) {
  const std::lock_guard lock(mutex_);
  // Twice the same music is only louder; so is anything that begins twice at a time.
  const bool is_on = std::any_of(voices_.begin(), voices_.end(), [&](const Voice& voice) {
    // A voice that is still loading has heard 0 and so counts as just begun. One that fades out
    // doesn't count, so a sound can start anew while its old end lingers.
    const bool is_same = output == AudioOutput::Soundtrack || voice.heard < kMoment;
    return voice.path == path && voice.fade_step >= 0 && is_same;
  });
  if (is_on) return;

  // Only finished tasks may go: destroying the future of a running one would hold up the caller.
  std::erase_if(loading_, [](const auto& task) {
    return task.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
  });
  if (!over_.empty()) {
    loading_.push_back(
        std::async(std::launch::async, [over = std::exchange(over_, {})]() mutable { over.clear(); }));
  }
  // This reference is good only until voices_ changes, so the task below gets the number instead.
  Voice& voice = voices_.emplace_back(Voice{++last_number_, output, path});
  if (fade_in > 0) voice.fade = 0, voice.fade_step = FadeStep(fade_in);
  if (const auto kept = kept_.find(path); kept != kept_.end()) {
    Begin(voice, std::make_unique<Recording>(kept->second, loop));
  } else {
    loading_.push_back(std::async(std::launch::async, [this, number = voice.number, output, path, loop] {
      Load(number, output, path, loop);
    }));
  }
}

void Mixer::Stop(const std::string& path, double fade_out) {
  const std::lock_guard lock(mutex_);
  for (Voice& voice : voices_) {
    if (voice.path != path) continue;
    // Stopped music follows another curve, so its fade is converted to keep the loudness: at 0.5
    // the sine gives 0.707, whose cube root is 0.891, and that cubed is 0.707 again. This must
    // come before fade_step turns negative, and only once.
    if (voice.fade_step >= 0 && voice.output == AudioOutput::Soundtrack)
      voice.fade = std::cbrt(LetThrough(voice));
    voice.fade_step = -FadeStep(fade_out);
  }
  // Add never moves the fade of a voice that is paused or not ready, so these would never end by
  // themselves.
  Drop([](const Voice& voice) { return voice.fade_step < 0 && (!voice.sound || voice.is_paused); });
}

void Mixer::PauseAll(bool paused) {
  const std::lock_guard lock(mutex_);
  for (Voice& voice : voices_) voice.is_paused = paused;
}

void Mixer::Pause(AudioOutput output, bool paused) {
  const std::lock_guard lock(mutex_);
  for (Voice& voice : voices_) {
    if (voice.output == output) voice.is_paused = paused;
  }
}

void Mixer::SetVolume(AudioOutput output, double volume) {
  const std::lock_guard lock(mutex_);
  SilentAudio::SetVolume(output, volume);
}

void Mixer::Load(int number, AudioOutput output, const std::string& path, bool loop) {
  const auto find = [this, number] {
    return std::find_if(voices_.begin(), voices_.end(),
                        [number](const Voice& voice) { return voice.number == number; });
  };
  std::unique_lock lock(mutex_);
  if (find() == voices_.end()) return;
  // Make is slow and takes mutex_ itself, so it must run unlocked. The voice may be dropped
  // meanwhile, hence the second search.
  lock.unlock();
  std::unique_ptr<SoundStream> sound = Make(output, path, loop);
  lock.lock();
  if (const auto voice = find(); voice != voices_.end()) Begin(*voice, std::move(sound));
  lock.unlock();  // before a sound that nobody waits for is taken apart
}

std::unique_ptr<SoundStream> Mixer::Make(AudioOutput output, const std::string& path, bool loop) {
  constexpr std::size_t kShort = 10 * kSampleRate * 2;
  const std::string file = assets_ + "/" + path + ".ogg";
  const bool is_recorded = std::filesystem::exists(file);
  if (!is_recorded) {
    // A stream is not kept. Without one, the maker is asked for all the samples at once.
    if (std::unique_ptr<SoundStream> music = maker_->Play(output, path, loop)) return music;
  }
  const auto samples =
      std::make_shared<const Samples>(is_recorded ? ReadSoundFile(file) : maker_->Make(output, path));
  if (samples->size() < kShort) {  // it will come again
    const std::lock_guard lock(mutex_);
    kept_[path] = samples;
  }
  return std::make_unique<Recording>(samples, loop);
}

// At once as loud as it should be, if it doesn't fade in: what is struck begins with its loudest moment.
void Mixer::Begin(Voice& voice, std::unique_ptr<SoundStream> sound) const {
  voice.sound = std::move(sound);
  // With a fade-in, `fade` is 0 here and the voice begins silent. A paused one starts from 0 and
  // glides up when it resumes.
  voice.loudness = voice.is_paused ? 0 : Loudness(voice);
}

// Music that is stopped makes room at once for what follows, and only its end lingers.
double Mixer::LetThrough(const Voice& voice) {
  const bool makes_room = voice.fade_step < 0 && voice.output == AudioOutput::Soundtrack;
  return makes_room ? voice.fade * voice.fade * voice.fade : std::sin(voice.fade * M_PI / 2);
}

double Mixer::Loudness(const Voice& voice) const { return LetThrough(voice) * Volume(voice.output); }

void Mixer::Drop(const std::function<bool(const Voice&)>& is_over) {
  const auto stays = [&](const Voice& voice) { return !is_over(voice); };
  const auto end = std::stable_partition(voices_.begin(), voices_.end(), stays);
  // Mix may run on the device's thread, so sounds are only set aside here; the next Play has them
  // destroyed elsewhere.
  for (auto voice = end; voice != voices_.end(); ++voice) over_.push_back(std::move(voice->sound));
  voices_.erase(end, voices_.end());
}

void Mixer::Mix(std::int16_t* samples, std::size_t count) {
  const std::lock_guard lock(mutex_);
  sum_.assign(count, 0);
  part_.resize(count);
  for (Voice& voice : voices_) Add(voice);
  Drop([](const Voice& voice) { return voice.is_over; });
  for (std::size_t i = 0; i < count; ++i) {
    // Voices add up beyond 16 bits: two at 30000 make 60000, which becomes 32767 instead of
    // wrapping round.
    samples[i] = std::int16_t(std::clamp(sum_[i], -32768.0f, 32767.0f));
  }
}

// Its loudness glides to what it should be: a step would click.
void Mixer::Add(Voice& voice) {
  if (!voice.sound || (voice.is_paused && voice.loudness == 0)) return;
  const std::size_t count = sum_.size(), given = voice.sound->Read(part_.data(), count);
  voice.heard += given;
  if (!voice.is_paused) voice.fade = std::clamp(voice.fade + voice.fade_step * double(count), 0.0, 1.0);
  const double goal = voice.is_paused ? 0 : Loudness(voice);
  float loudness = float(voice.loudness);
  const float step = float((goal - voice.loudness) / double(count));
  // The step is added before use, so a full block ends right at the goal: from 0.2 to 0.6 in four
  // samples goes 0.3, 0.4, 0.5, 0.6.
  for (std::size_t i = 0; i < given; ++i) sum_[i] += float(part_[i]) * (loudness += step);
  voice.loudness = goal;
  voice.is_over = given < count || (voice.fade_step < 0 && voice.fade == 0);
}
