#include "shell/names.h"

#include <gtest/gtest.h>

#include "runtime/log.h"
#include "runtime/utf8.h"

TEST(Names, SplitAtTheFirstUnderscore) {
  EXPECT_EQ(GetObjectPrefix("spr_attic1_dollhouse1"), "spr");
  EXPECT_EQ(GetObjectName("spr_attic1_dollhouse1"), "attic1_dollhouse1");
  EXPECT_EQ(GetObjectPrefix("plain") + GetObjectName("plain") + GetObjectName("zz_"), "");
  EXPECT_EQ(StringDivide("a__b_"), (std::vector<std::string>{"a", "", "b", ""}));
  EXPECT_TRUE(StringDivide("").empty());
}

TEST(Names, TablesAndValuesAreLogged) {
  EXPECT_EQ(TableToString({{"a", "x"}}), "\na = 'x'\n");
  EXPECT_EQ(TableToString(5), "");
  std::string log;
  SetLogListener([&](const std::string& line) { log = line; });
  LogTrace({"abc"});
  EXPECT_EQ(log.substr(19), " abc");
  LogTrace({"abc", 5});
  EXPECT_EQ(log.substr(19), " abc; 5; ");
  SetLogListener({});
}

TEST(Characters, AreCountedAsAReaderCounts) {
  struct Case {
    const char* text;
    std::size_t count;
    const char* first;
  };
  for (const Case& text :
       {Case{"Anna", 4, "A"}, Case{"Жанна", 5, "Ж"}, Case{"👩‍🎨 x", 3, "👩‍🎨"},
        Case{"e\u0301a", 2, "e\u0301"}, Case{"🇬🇧🇫🇷", 2, "🇬🇧"}, Case{"👍🏽", 1, "👍🏽"},
        Case{"\xFF\xC3", 2, "\xFF"}, Case{"", 0, ""}}) {
    EXPECT_EQ(CountCharacters(text.text), text.count) << text.text;
    EXPECT_EQ(FirstCharacters(text.text, 1), text.first) << text.text;
  }
}
