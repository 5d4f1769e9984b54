/*
 * Checks the local platform's energy, store and account against a clock that the test sets and a
 * services file in a temporary folder. At moves the clock through the configuration; Start drops
 * the platform and builds another on the same file, so what still holds after Start has been
 * through that file. Ask and AskAccount turn callbacks into return values, and what the platform
 * announces gathers in said.
 */
#include "port/platform.h"

#include "game_fixture.h"
#include "runtime/data_file.h"
#include "runtime/files.h"
#include "runtime/log.h"

// The stand-in for a phone's services: what it is told, it keeps.
class LocalPlatformTest : public testing::Test {
 protected:
  void SetUp() override {
    config.Set("freetoplay", "1");
    At(1'000'000);
    Start();
  }
  void At(int second) { config.Set("now", std::to_string(second)); }
  // The old platform must be gone before the new one reads the file. The listener belongs to the
  // platform object, so each new one needs it set again.
  void Start() {
    platform.reset();  // it writes down what it knows
    platform = MakeLocalPlatform(config, {}, file, false);
    platform->says = [this](const std::string& what, const std::string&) { said += what + " "; };
  }
  int Points() { return platform->EnergyBalance()->points; }
  bool Pays(const std::string& cost_class) {
    return platform->CheckEnergy(cost_class, "", "", false) == Platform::Energy::Consents;
  }
  std::string Ask(const std::string& service, const std::string& what) {
    // This stays "none" if the callback has not run by the time the call returns, so a late answer
    // shows up as a wrong one.
    std::string answer = "none";
    platform->Ask(service, what, [&answer](bool yes) { answer = yes ? "yes" : "no"; });
    return answer;
  }
  std::string AskAccount(const std::string& wish, const Platform::Typed& typed) {
    std::string answer = "none";
    platform->AskAccount(wish, typed, [&answer](const std::string& said_now) { answer = said_now; });
    return answer;
  }

  // Members are built in this order and destroyed in reverse: the path needs the folder, and the
  // platform, which writes when it goes, must go while folder, config and said still exist.
  TemporaryFolder folder;
  const std::string file = folder.path() + "/services.json";
  Config config;
  std::string said;
  std::unique_ptr<Platform> platform;
};

TEST_F(LocalPlatformTest, EnergyIsSpentComesBackAndIsKept) {
  EXPECT_EQ(Points(), 50);
  // The six payments up to the next balance check cost 47 points together, which leaves 3 of 50.
  for (int i = 0; i < 4; ++i) EXPECT_TRUE(Pays("skip"));
  EXPECT_TRUE(Pays("openho"));
  EXPECT_TRUE(Pays("use"));
  EXPECT_EQ(Points(), 3);
  EXPECT_FALSE(Pays("hint"));
  EXPECT_EQ(Points(), 3) << "a refusal costs nothing";
  EXPECT_EQ(said, "energy energy energy energy energy energy ");
  // The first platform is still alive here, so the 3 points must have been written when they were
  // spent, not when it is destroyed.
  const auto next = MakeLocalPlatform(config, {}, file, false);
  EXPECT_EQ(next->EnergyBalance()->points, 3) << "a game that is killed gives nothing back";

  // Two whole waits of 300 seconds and 60 seconds of a third: 3 + 2 = 5 points, and 300 - 60 = 240
  // seconds to the next.
  At(1'000'000 + 2 * 300 + 60);
  Start();
  EXPECT_EQ(Points(), 5);
  EXPECT_EQ(platform->EnergyBalance()->next_seconds, 240);
  EXPECT_TRUE(Pays("get"));
  EXPECT_EQ(platform->EnergyBalance()->next_seconds, 240) << "spending doesn't put the next point off";
  // This is earlier than every time used so far. The points stay at 4 and the wait begins anew at
  // its full 300 seconds.
  At(900'000);
  EXPECT_EQ(Points(), 4) << "nor does a clock that was set back bring or take any";
  EXPECT_EQ(platform->EnergyBalance()->next_seconds, 300);
  // Waiting fills the balance up to 50 and no further, however long it lasts.
  At(9'000'000);
  EXPECT_EQ(Points(), 50);
}

TEST_F(LocalPlatformTest, TheStoreCreditsWhatItSells) {
  EXPECT_EQ(Ask("store", "free"), "yes");
  // The gift adds 20 on top of a full 50, so the limit binds only what comes back with time.
  EXPECT_EQ(Points(), 70);
  EXPECT_EQ(Ask("store", "free"), "no") << "one gift at a time";
  EXPECT_EQ(Ask("store", "nothing"), "no");
  EXPECT_EQ(platform->Purchases(), 0);
  said.clear();
  EXPECT_EQ(Ask("store", "lot_5"), "yes");
  EXPECT_EQ(said, "energy ");
  Start();
  // 70 + 210 from the lot, read back from the file. The gift was no purchase, so the count is 1.
  EXPECT_EQ(Points(), 280);
  EXPECT_EQ(platform->Purchases(), 1);
  At(1'000'000 + 4 * 3600);
  EXPECT_EQ(platform->EnergyBalance()->gift_seconds, 0);

  // The platform writes as it is destroyed, so it has to go first or it would write over the
  // spoilt file.
  platform.reset();
  ReplaceFile(file, R"({"energy": {"points": "many"}})");
  Start();
  EXPECT_EQ(Points(), 50) << "a file that can't be read is set aside";
}

TEST_F(LocalPlatformTest, TheAccountSaysWhatIsWrong) {
  std::string log;
  SetLogListener([&log](const std::string& line) { log += line; });
  // The rows run in order on one platform and build on each other: the first sign-in makes anna's
  // address known, so the later mail_used and the last recover depend on it. Giving an account the
  // address it already has is accepted.
  const struct {
    const char* wish;
    Platform::Typed typed;
    const char* answer;
  } cases[] = {{"mail", {{"mail", "anna@lake.example"}}, "error"},  // nobody is signed in
               {"signin", {{"mail", "anna"}, {"password", "Clockwork"}}, "error"},
               {"signin", {{"mail", "anna@lake.example"}, {"password", ""}}, "error"},
               {"recover", {{"mail", "anna@lake.example"}}, "mail_notfound"},
               {"signin", {{"mail", "anna@lake.example"}, {"password", "Clockwork"}}, "complete"},
               {"signin_google", {}, "complete"},
               {"mail", {{"mail", "anna@lake.example"}}, "mail_used"},
               {"mail", {{"mail", "anna@lake"}}, "mail_wrong"},
               {"mail", {{"mail", "a b@lake.example"}}, "mail_wrong"},
               {"mail", {{"mail", "mother@lake.example"}}, "complete"},
               {"mail", {{"mail", "mother@lake.example"}}, "complete"},
               {"password", {{"password", "Clockwork"}}, "complete"},
               {"birthday", {{"birthday", "1999-02-28"}}, "complete"},
               {"sex", {{"sex", "female"}}, "complete"},
               {"recover", {{"mail", "anna@lake.example"}}, "complete"}};
  for (const auto& test : cases) EXPECT_EQ(AskAccount(test.wish, test.typed), test.answer) << test.wish;
  Start();
  const std::optional<Platform::Account> account = platform->SignedIn();
  ASSERT_TRUE(account);
  EXPECT_EQ(account->mail + account->birthday + account->sex, "mother@lake.example1999-02-28female");
  // Both places where a typed password could be left are searched: the services file and
  // everything logged since the listener was set.
  for (const std::string& kept : {ReadWholeFile(file).value(), log}) {
    EXPECT_EQ(kept.find("Clockwork"), std::string::npos) << "a password is nobody's business";
  }

  Ask("consent", "forget");
  EXPECT_FALSE(platform->SignedIn());
  // Every file in the folder is searched, not only the services file, so a copy left beside it
  // would be found too.
  for (const std::string& left : FilesBelow(folder.path(), "")) {
    EXPECT_EQ(ReadWholeFile(left)->find("lake"), std::string::npos) << left;
  }
  // The listener writes into a local string and must not outlive it.
  SetLogListener({});
}
