/*
 * Turns the words after the program's name into a CommandLine. ReadCommandLine walks them once,
 * stores plain values itself and hands those that need checking to ReadSeed, ReadStart and
 * ReadSetting. Chapter names are looked up here already, so an unknown one is answered with the
 * names that exist.
 */
#include "shell/command_line.h"

#include <charconv>
#include <stdexcept>

#include "shell/chapter.h"

static std::uint32_t ReadSeed(const std::string& word) {
  std::uint32_t seed = 0;
  const auto [end, fault] = std::from_chars(word.data(), word.data() + word.size(), seed);
  // from_chars stops at the first character that is no digit: "12x" leaves end short of the word's
  // end and is refused. "4294967296" doesn't fit 32 bits and comes back as a fault.
  if (fault != std::errc() || end != word.data() + word.size()) {
    throw std::invalid_argument("--seed wants a whole number, not \"" + word + "\"");
  }
  return seed;
}

static std::string ReadStart(const std::string& word) {
  if (FindChapter(word)) return word;
  std::string names;
  for (const std::string& name : ChapterNames()) names += " " + name;
  throw std::invalid_argument("there is no chapter \"" + word + "\"; there is:" + names);
}

static void ReadSetting(const std::string& word, CommandLine& line) {
  // The first '=' splits the word, so "a=b=c" sets a to "b=c", and "a=" sets it to an empty text.
  const std::size_t equals = word.find('=');
  if (equals == std::string::npos || equals == 0) {
    throw std::invalid_argument("--set wants KEY=VALUE, not \"" + word + "\"");
  }
  const std::string key = word.substr(0, equals);
  const bool is_for_developers = key.starts_with("visit.") || key.starts_with("bot.");
  if (is_for_developers && !OSSMERE_DEVELOPER) {
    throw std::invalid_argument("only developer builds know " + key + " (cmake -DDEVELOPER=ON)");
  }
  line.options.config.Set(key, word.substr(equals + 1));
  // A key that is set twice is listed twice, while config keeps the last value.
  line.settings.push_back(key);
}

CommandLine ReadCommandLine(const std::vector<std::string>& words) {
  CommandLine line;
  bool has_start = false;
  for (std::size_t i = 0; i < words.size(); ++i) {
    const std::string& word = words[i];
    // Moves i on to the value, so that the loop doesn't read it as a word of its own; word still
    // refers to the option.
    const auto value = [&]() -> const std::string& {
      if (i + 1 == words.size() || words[i + 1].empty()) throw std::invalid_argument(word + " wants a value");
      return words[++i];
    };
    if (word == "--headless") {
      line.options.headless = true;
    } else if (word == "--seed") {
      line.options.seed = ReadSeed(value());
    } else if (word == "--set") {
      ReadSetting(value(), line);
    } else if (word == "--profiles") {
      line.options.profiles = value();
    } else if (word == "--screenshot") {
      line.screenshot = value();
    } else if (word.starts_with("-")) {
      throw std::invalid_argument("there is no option " + word +
                                  "; known are --headless, --seed, --set, --profiles and --screenshot");
    } else if (has_start) {
      throw std::invalid_argument("one chapter is enough: \"" + word + "\" is too much");
    } else {
      line.options.start = ReadStart(word);
      has_start = true;
    }
  }
  return line;
}
