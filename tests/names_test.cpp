/*
 * Checks how object names are split and how tables and values are written to the log.
 */
#include "shell/names.h"

#include <gtest/gtest.h>

#include "runtime/json.h"
#include "runtime/log.h"

TEST(Names, SplitAtTheFirstUnderscore) {
  EXPECT_EQ(GetObjectPrefix("spr_attic1_dollhouse1"), "spr");
  EXPECT_EQ(GetObjectName("spr_attic1_dollhouse1"), "attic1_dollhouse1");
  // All three must be empty, or their sum would not be.
  EXPECT_EQ(GetObjectPrefix("plain") + GetObjectName("plain") + GetObjectName("zz_"), "");
}

TEST(Names, TablesAndValuesAreLogged) {
  EXPECT_EQ(TableToString({{"a", "x"}}), "\na = 'x'\n");
  EXPECT_EQ(TableToString(5), "");
  std::string log;
  SetLogListener([&](const std::string& line) { log = line; });
  LogTrace({"abc"});
  EXPECT_EQ(log, "abc");
  LogTrace({"abc", 5});
  EXPECT_EQ(log, "abc; 5; ");
  // The listener refers to a local string and must not outlive it.
  SetLogListener({});

  testing::internal::CaptureStderr();
  Log("abc");
  const std::string line = testing::internal::GetCapturedStderr();
  // The date fills 10 characters and a space follows, so a search from 11 finds the space behind
  // the time.
  EXPECT_EQ(line.substr(line.find(' ', 11)), " abc\n") << "date and time come first";
  EXPECT_EQ(line[4], '-');
}
