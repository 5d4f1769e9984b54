/*
 * Checks how the words of a command line become options, and how a Config makes numbers of its
 * texts. Any name can be set, known or not, so the line keeps the names and the Config remembers
 * which were asked for. The two together tell what was misspelled. A wrong word ends in
 * std::invalid_argument.
 */
#include "shell/command_line.h"

#include <gtest/gtest.h>

#include <stdexcept>

TEST(CommandLine, ReadsEveryOption) {
  // Only the first "=" divides name and value, so "title=a=b" gives "a=b".
  const CommandLine line =
      ReadCommandLine({"--headless", "--seed", "42", "level1", "--set", "width=1024", "--set", "title=a=b",
                       "--profiles", "/p", "--screenshot", "a.png"});
  EXPECT_TRUE(line.options.headless);
  EXPECT_EQ(line.options.seed, 42u);
  EXPECT_EQ(line.options.start, "level1");
  EXPECT_EQ(line.options.config.Number("width"), 1024);
  EXPECT_EQ(line.options.config.Text("title"), "a=b");
  EXPECT_EQ(line.options.profiles, "/p");
  EXPECT_EQ(line.screenshot, "a.png");
}

TEST(Config, OnlyTakesNumbersThatCanBeCountedWith) {
  Config config;
  // "12px" begins like a number but is refused as a whole, and 1e999 is too large for a double. In
  // each case the fallback of 1024 is given.
  for (const char* text : {"", "wide", "12px", "nan", "inf", "-inf", "1e999"}) {
    config.Set("width", text);
    EXPECT_EQ(config.Number("width", 1024), 1024) << text;
  }
}

// What was set and never asked for is misspelled.
TEST(Config, KnowsWhatItWasAskedFor) {
  const CommandLine line = ReadCommandLine({"--set", "width=640", "--set", "widht=480"});
  EXPECT_EQ(line.settings, (std::vector<std::string>{"width", "widht"}));
  // Asking is what leaves the mark, even on a const Config. The value itself is of no interest
  // here.
  line.options.config.Number("width");
  EXPECT_TRUE(line.options.config.WasAskedFor("width"));
  EXPECT_FALSE(line.options.config.WasAskedFor("widht"));
}

TEST(CommandLine, TellsWhatIsWrong) {
  const struct {
    std::vector<std::string> words;
    const char* told;  // what the line must speak of
  } cases[] = {
      {{"nowhere"}, "nowhere"},
      {{"level1", "level1"}, "level1"},
      {{""}, "chapter"},
      {{"--fast"}, "--fast"},
      {{"--seed"}, "--seed"},
      {{"--seed", "-1"}, "-1"},
      {{"--seed", "7x"}, "7x"},
      {{"--seed", "99999999999"}, "99999999999"},
      {{"--set", "width"}, "width"},
      {{"--set", "=3"}, "=3"},
      {{"--profiles", ""}, "--profiles"},
  };
  // The seed 99999999999 consists of digits only, but 32 bits end at 4,294,967,295.
  for (const auto& [words, told] : cases) {
    try {
      ReadCommandLine(words);
      ADD_FAILURE() << words.back() << " was taken";
    } catch (const std::invalid_argument& fault) {
      const std::string line = fault.what();
      EXPECT_NE(line.find(told), std::string::npos) << line;
      EXPECT_EQ(line.find('\n'), std::string::npos) << line;
    }
  }
}
