/*
 * Holds each setting twice: values_ is what is in force, saved_ what Save writes. The constructor
 * fills both from the store, the defaults and the configuration, and Set changes both through
 * Apply, which clamps the value and asks the screen first. SetScreen comes later and hands the
 * screen all values collected so far.
 */
#include "shell/settings.h"

#include <algorithm>

#include "runtime/json.h"

namespace {

const std::map<std::string, AudioOutput> kVolumes{{"sfx", AudioOutput::Effects},
                                                  {"env", AudioOutput::Ambience},
                                                  {"mus", AudioOutput::Soundtrack},
                                                  {"voc", AudioOutput::Voice}};

const struct {
  const char* name;
  double least, most, usual;
} kSettings[] = {{"sfx", 0, 1, 1},        {"env", 0, 1, 1},          {"mus", 0, 1, 1},
                 {"voc", 0, 1, 1},        {"gamma", 0.5, 1.5, 1},    {"fullscreen", 0, 1, 0},
                 {"widescreen", 0, 1, 1}, {"cursor", 0, 1, 0},       {"perfmode", 0, 1, 0},
                 {"consent", 0, 1, 0},    {"notifications", 0, 1, 0}};

}  // namespace

Settings::Settings(ProfileStore& store, Audio& audio, const Config& config) : store_(store), audio_(audio) {
  const Json saved = store.LoadSettings();
  const bool is_slow = config.Text("platform") == "android";  // until the player says otherwise
  for (const auto& [name, least, most, by_default] : kSettings) {
    const auto found = saved.find(name);
    const double usual = is_slow && std::string("perfmode") == name ? 1 : by_default;
    // A value that is missing or no number gives the default; a saved gamma of 3 becomes 1.5.
    saved_[name] =
        std::clamp(found != saved.end() && found->is_number() ? found->get<double>() : usual, least, most);
    // Only values_ takes the configured value. No screen is set yet, so nothing can be refused.
    Apply(name, config.Number(name, saved_[name]));
  }
}

bool Settings::Set(const std::string& name, double value) {
  if (!Apply(name, value)) return false;
  // This is the clamped value, not the one passed in.
  saved_[name] = values_[name];
  return true;
}

bool Settings::Apply(const std::string& name, double value) {
  for (const auto& setting : kSettings) {
    if (setting.name == name) value = std::clamp(value, setting.least, setting.most);
  }
  // Asked before any change, so that a refusal leaves volume and value alone.
  if (screen_ && !screen_(name, value)) return false;
  if (const auto volume = kVolumes.find(name); volume != kVolumes.end()) {
    audio_.SetVolume(volume->second, value);
  }
  values_[name] = value;
  return true;
}

void Settings::SetScreen(Screen screen) {
  screen_ = std::move(screen);
  for (auto& [name, value] : values_) {
    if (screen_(name, value) || value == 0) continue;
    // A saved value that differs from the one in force, because the configuration overrode it, is
    // kept.
    if (saved_[name] == value) saved_[name] = 0;
    value = 0;
    refused_ = name;
  }
}

void Settings::Save() const { store_.SaveSettings(saved_); }
