/*
 * Checks that saved games outlast whatever may happen to their folder: odd names, spoilt files,
 * blocked writes, a second game and a sudden kill. MakeRecord builds records that differ in their
 * number of events, so a test can tell which save it got back. A store holds its folder for
 * itself, so tests that open it again first let the earlier store go, often by ending a block.
 * Many tests rely on the first profile being kept in profile-1.json.
 */
#include "shell/profile_store.h"

#include <sys/wait.h>

#include <fstream>

#include "game_fixture.h"
#include "runtime/files.h"
#include "runtime/json.h"

namespace {

// The record gets the events get_0 to get_(steps - 1) beside what ProfileInit puts there, so more
// steps mean a larger record.
Json MakeRecord(int steps) {
  Record record;
  record.ProfileInit("Ossmere", "1");
  for (int i = 0; i < steps; ++i)
    record.Events("std")["get_" + std::to_string(i)] = {{"done", 1}, {"start", 0}};
  return record.kx_global;
}

// Writes straight over the file. The stream is a temporary, so the text is written out and the
// file closed when the statement ends.
void Overwrite(const std::string& path, const std::string& text) { std::ofstream(path) << text; }

int CountFiles(const std::string& folder, const std::string& part) {
  int count = 0;
  for (const auto& file : std::filesystem::directory_iterator(folder)) {
    // A match adds 1, a miss 0; the part may stand anywhere in the name.
    count += file.path().filename().string().find(part) != std::string::npos;
  }
  return count;
}

}  // namespace

TEST(ProfileStore, KeepsEachProfilesRecord) {
  const TemporaryFolder folder;
  // Slashes, quotes, line breaks and letters beyond ASCII: a name must never become part of a path
  // or break the list.
  const std::vector<std::string> names{"Anna", "../../etc/passwd", "a/b\\c", "Мария 👩‍🎨",
                                       "nul\n\"}"};
  {
    ProfileStore store(folder.path());
    EXPECT_EQ(store.state(), ProfileStore::State::NoProfile);
    EXPECT_FALSE(store.Save(Json::object())) << "there is nobody to save it for";
    for (std::size_t i = 0; i < names.size(); ++i) {
      EXPECT_TRUE(store.Create(names[i]));
      // Saves right after Create, so a new profile has to be the current one.
      EXPECT_TRUE(store.Save(MakeRecord(int(i))));
    }
    EXPECT_FALSE(store.Create("Anna")) << "the name is taken";
    EXPECT_FALSE(store.Create(""));
    // Neither the first nor the last name, so the choice must have been stored to be found again
    // below.
    store.MakeCurrent("a/b\\c");
  }
  ProfileStore store(folder.path());
  EXPECT_EQ(store.Names(), names);
  EXPECT_EQ(store.Current(), "a/b\\c");
  for (std::size_t i = 0; i < names.size(); ++i) {
    store.MakeCurrent(names[i]);
    EXPECT_EQ(*store.Load(Record::IsSound).record, MakeRecord(int(i)));
  }
  store.Delete("Anna");
  store.MakeCurrent("a/b\\c");
  // This name is third in the list, so its record has 2 steps.
  EXPECT_EQ(*store.Load(Record::IsSound).record, MakeRecord(2)) << "the others are untouched";
}

// Whatever is found in place of a record, the player gets the one before, and nothing is overwritten.
TEST(ProfileStore, SetsUnreadableFilesAside) {
  // Some texts are no JSON at all, others are good JSON of the wrong shape, and 1e999 is too large
  // for a double. Each must count as unreadable.
  for (const char* text :
       {"", "{", "[]", "null", "{\"name\":\"Anna\",\"record\":{}}", "{\"record\":{\"progress\":3}}",
        "{\"record\":{\"progress\":{\"std\":[]}}}", "{\"record\":{\"progress\":{\"ext\":null}}}",
        "{\"record\":{\"progress\":{}},\"too_large\":1e999}", "\xFF\xFE\x00"}) {
    SCOPED_TRACE(text);
    const TemporaryFolder folder;
    ProfileStore store(folder.path());
    store.Create("Anna");
    store.Save(MakeRecord(1));
    // Two saves, so that there is a record before the current one: the second is spoilt and the
    // first comes back.
    store.Save(MakeRecord(2));
    Overwrite(folder.path() + "/profile-1.json", text);
    const ProfileStore::Loaded loaded = store.Load(Record::IsSound);
    EXPECT_EQ(*loaded.record, MakeRecord(1));
    EXPECT_TRUE(loaded.restored);
    EXPECT_EQ(CountFiles(folder.path(), "broken"), 1);

    // Settings follow the same rule: the second is spoilt and the first is given.
    store.SaveSettings({{"volume", 1}});
    store.SaveSettings({{"volume", 2}});
    Overwrite(folder.path() + "/settings.json", "{");
    EXPECT_EQ(store.LoadSettings(), Json({{"volume", 1}}));
  }
}

// The game tries every other second.
TEST(ProfileStore, TellsTheLogOnceThatNothingCanBeWritten) {
  const TemporaryFolder folder;
  ProfileStore store(folder.path());
  store.Create("Anna");
  // A save goes to this name first, so a folder in its place makes each save fail.
  const std::string in_the_way = folder.path() + "/profile-1.json.new";
  int lines = 0;
  SetLogListener([&lines](const std::string&) { ++lines; });
  for (int round = 1; round <= 2; ++round) {
    std::filesystem::create_directory(in_the_way);
    for (int i = 0; i < 5; ++i) EXPECT_FALSE(store.Save(MakeRecord(i)));
    // Five failures make one line. The save that succeeds at the end of a round makes the next
    // failure worth a line again, so the count equals the round.
    EXPECT_EQ(lines, round);
    std::filesystem::remove(in_the_way);
    EXPECT_TRUE(store.Save(MakeRecord(round)));
  }
  SetLogListener({});
}

TEST(ProfileStore, MakesABrokenListAgain) {
  const TemporaryFolder folder;
  {
    ProfileStore store(folder.path());
    for (const char* name : {"Anna", "Corey"}) {
      store.Create(name);
      store.Save(MakeRecord(3));
    }
  }
  const std::string annas = folder.path() + "/profile-1.json";
  // An hour ahead of Corey's file, whichever was written first, so the newest record tells who
  // played last.
  std::filesystem::last_write_time(annas, std::filesystem::last_write_time(annas) + std::chrono::hours(1));
  int broken = 0;
  // The first list has a name that is no text; in the second two profiles claim the same file. The
  // names must then come from the records themselves.
  for (const char* list :
       {"{\"profiles\": [{\"name\": 4}]}",
        "{\"profiles\": [{\"name\": \"Anna\", \"file\": 1}, {\"name\": \"Corey\", \"file\": 1}]}"}) {
    SCOPED_TRACE(list);
    Overwrite(folder.path() + "/profiles.json", list);
    ProfileStore store(folder.path());
    EXPECT_EQ(store.state(), ProfileStore::State::Damaged);
    EXPECT_EQ(store.Names(), (std::vector<std::string>{"Anna", "Corey"}));
    EXPECT_EQ(store.Current(), "Anna") << "she played last";
    EXPECT_TRUE(store.Load(Record::IsSound).record);
    // Each spoilt list is set aside under a name of its own, so the count goes up by one each
    // round.
    EXPECT_EQ(CountFiles(folder.path(), "broken"), ++broken);
  }
}

TEST(ProfileStore, ForgetsWhoIsDeleted) {
  const TemporaryFolder folder;
  const auto files_with = [&folder](const std::string& word) {
    int count = 0;
    for (const auto& file : std::filesystem::directory_iterator(folder.path())) {
      count += ReadWholeFile(file.path().string())->find(word) != std::string::npos;
    }
    return count;
  };
  ProfileStore store(folder.path());
  for (const char* name : {"Anna", "Corey"}) {
    store.Create(name);
    // Two saves each, so that the older copy of a record exists too and has to be forgotten as
    // well.
    for (int steps = 1; steps < 3; ++steps) store.Save(MakeRecord(steps));
  }
  // Files set aside earlier also name her and have to go with her.
  Overwrite(folder.path() + "/profiles.json.broken-1", "Anna");
  Overwrite(folder.path() + "/profile-1.json.broken-1", "Anna");
  store.Delete("Anna");
  EXPECT_EQ(files_with("Anna"), 0);
  EXPECT_GT(files_with("Corey"), 1);

  // Clearing all takes saved files that no list mentions, but leaves what does not look like the
  // game's own.
  Overwrite(folder.path() + "/profile-10.json.old", "Corey, whom no list knows");
  Overwrite(folder.path() + "/profile.txt", "Not the game's own");
  store.DeleteAll();
  EXPECT_EQ(store.Names(), std::vector<std::string>());
  EXPECT_EQ(CountFiles(folder.path(), ".json"), 0);
  EXPECT_EQ(files_with("own"), 1);
}

TEST(ProfileStore, HasItsPlaceAlsoWhereNothingTellsTheUsersHome) {
  const char* const home = std::getenv("HOME");
  // Copied, because setenv may make the pointer from getenv useless.
  const std::string before = home ? home : "";
  for (const char* told : {"", "/somewhere"}) {
    setenv("HOME", told, 1);
    const std::string folder = UserFolder("NOT_SET", ".saves");
    EXPECT_EQ(folder.front(), '/') << "not wherever the game was started";
    // Any text starts with an empty one, so for the empty home only the check before this one
    // counts.
    EXPECT_TRUE(folder.starts_with(told)) << folder;
  }
  setenv("HOME", before.c_str(), 1);
}

TEST(ProfileStore, IsHadByOneGameAtATime) {
  const TemporaryFolder folder;
  {
    ProfileStore first(folder.path());
    first.Create("Anna");
    first.Save(MakeRecord(42));
    // The second store is turned away while the first lives: it sees no names and writes and
    // deletes nothing, as the last lines of the test prove.
    ProfileStore second(folder.path());
    EXPECT_EQ(second.state(), ProfileStore::State::InUse);
    EXPECT_EQ(second.Names(), std::vector<std::string>());
    EXPECT_FALSE(second.Create("Corey"));
    EXPECT_FALSE(second.SaveSettings({{"volume", 1}}));
    second.DeleteAll();
    // Letting go frees the folder although the first store still exists. The store made in the
    // next check is a temporary and frees it again at once.
    first.LetGo();
    EXPECT_EQ(ProfileStore(folder.path()).state(), ProfileStore::State::Ready)
        << "its window may still be there";
  }
  ProfileStore later(folder.path());
  EXPECT_EQ(later.Names(), std::vector<std::string>{"Anna"});
  EXPECT_EQ(*later.Load(Record::IsSound).record, MakeRecord(42));
}

// A game that was ended is gone only a moment later, but its player may begin again at once.
TEST(ProfileStore, WaitsForTheOneBefore) {
  const TemporaryFolder folder;
  ProfileStore first(folder.path());
  std::thread ends([&first] {
    std::this_thread::sleep_for(std::chrono::milliseconds(200));
    first.LetGo();
  });
  // The folder is taken when this constructor starts and is freed about 200 milliseconds later, so
  // it has to wait and not give up at once.
  const ProfileStore next(folder.path(), 60);
  ends.join();
  EXPECT_NE(next.state(), ProfileStore::State::InUse);
}

// Killed at any moment of saving, the game comes back with the old record or the new one.
TEST(ProfileStore, SurvivesBeingKilled) {
  // The block closes the first store, so that the child process can have the folder.
  const TemporaryFolder folder;
  {
    ProfileStore store(folder.path());
    store.Create("Anna");
    store.Save(MakeRecord(0));
  }
  std::size_t last = 0;
  for (int round = 0; round < 25; ++round) {
    const pid_t child = fork();
    if (child == 0) {
      ProfileStore store(folder.path());
      // Saves without end, each record one step larger, beginning after the last one known.
      for (int steps = int(last) + 1;; ++steps) store.Save(MakeRecord(steps));
    }
    // From 3 milliseconds in the first round to 3000 + 24 * 731 = 20544 microseconds in the last,
    // so the kill falls on different moments of saving.
    usleep(useconds_t(3000 + round * 731));
    kill(child, SIGKILL);
    // The child must be wholly gone before the folder is opened, or it might still be held.
    waitpid(child, nullptr, 0);
    ProfileStore store(folder.path());
    const ProfileStore::Loaded loaded = store.Load(Record::IsSound);
    // A kill may not even cost the current file: neither the older copy nor a set-aside file may
    // be needed.
    ASSERT_TRUE(loaded.record && !loaded.restored && !loaded.set_aside) << "round " << round;
    // One entry is there before any step, so the steps are one fewer than the entries.
    const std::size_t steps = loaded.record->at("progress").at("std").size() - 1;
    // Equal is allowed, since the child may be killed before its first save is done.
    EXPECT_GE(steps, last) << "it never falls behind";
    last = steps;
  }
}

TEST(ProfileStore, TellsWhenItCannotWrite) {
  const TemporaryFolder folder;
  ProfileStore store(folder.path());
  store.Create("Anna");
  store.Save(MakeRecord(1));
  std::filesystem::create_directory(folder.path() + "/profile-1.json.new");  // in the way of every write
  EXPECT_FALSE(store.Save(MakeRecord(2)));
  EXPECT_EQ(*store.Load(Record::IsSound).record, MakeRecord(1));

  // Corey is added while the list can still be written; only after that is it blocked.
  store.Create("Corey");
  store.MakeCurrent("Anna");
  std::filesystem::create_directory(folder.path() + "/profiles.json.new");
  EXPECT_FALSE(store.Create("Mira"));
  // A deletion that cannot be noted in the list must not happen at all: current profile and names
  // stay as they were.
  EXPECT_FALSE(store.Delete("Anna"));
  EXPECT_EQ(store.Current(), "Anna") << "nobody else's game may be overwritten with hers";
  EXPECT_EQ(store.Names(), (std::vector<std::string>{"Anna", "Corey"}));

  // A name of 300 characters is longer than usual file systems allow, so this folder cannot be
  // made.
  ProfileStore nowhere(folder.path() + "/" + std::string(300, 'x'));
  EXPECT_FALSE(nowhere.Create("Anna"));
}
