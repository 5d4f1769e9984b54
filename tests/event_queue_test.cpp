/*
 * Checks that a fired event queues its handlers and that each of them runs only in a walk for its
 * owner. The first test follows a few handlers by hand through a log. The second fires events at
 * random, from within handlers too, and keeps a simple list of its own beside the queue to
 * foretell which handler must run next.
 */
#include "shell/event_queue.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>

TEST(EventQueue, HandlersWaitForTheirOwner) {
  std::string room = "rm_a", log;
  EventQueue events([&] { return room; });
  const auto note = [&log](const char* what) { return [&log, what] { log += what; }; };
  events.AddSubscriber("e", note("a"), "rm_a");
  events.AddSubscriber("e", note("b"), "rm_b");
  events.AddSubscriber("e", note("!"));
  events.AddSubscriber("e", note("i"), "inv_x");
  // Queues all four handlers but runs only that of the current room and the one without an owner;
  // "b" and "i" wait.
  events.CallEventHandler("e");
  EXPECT_EQ(log, "a!");
  events.CallEventHandler("e");
  EXPECT_EQ(log, "a!a!");
  events.CallRoomEventHandlers("rm_b");
  EXPECT_EQ(log, "a!a!bb") << "once for each time it was fired";
  events.CallRoomEventHandlers("inv_x");
  EXPECT_EQ(log, "a!a!bbii");
  EXPECT_TRUE(events.queue().empty());
  events.QueueOnce("e");
  events.QueueOnce("e");
  EXPECT_EQ(events.queue().size(), 4u);
  events.CallRoomEventHandlers("rm_a");
  events.QueueOnce("e");
  EXPECT_EQ(events.queue().size(), 4u) << "those that ran are queued again, those that wait are not";
}

// Handlers fire events themselves, for other owners too. However deep that goes, every walk runs the handlers
// of its owner in the order in which they were queued, and leaves none behind.
TEST(EventQueue, NestedWalksSkipNobody) {
  struct Waiting {
    int handler;
    std::string owner;
  };
  for (unsigned seed = 0; seed < 200; ++seed) {
    SCOPED_TRACE(seed);
    std::mt19937 random(seed);
    const auto draw = [&](const char* kind, unsigned count) {
      return kind + std::to_string(random() % count);
    };
    EventQueue events([] { return ""; });
    std::map<std::string, std::vector<Waiting>> handlers;
    std::vector<Waiting> waiting;
    std::vector<std::string> walks;  // their owners, the innermost last
    int fired = 0;

    // The handler that must run now: the earliest waiting one that belongs to the innermost walk
    // or is "instant".
    const auto next = [&] {
      return std::find_if(waiting.begin(), waiting.end(), [&](const Waiting& entry) {
        return entry.owner == walks.back() || entry.owner == "instant";
      });
    };
    // The list and the walk must be up to date before CallEventHandler, because the handlers run
    // inside that call and check themselves against both. The walk is popped only after the last
    // check, which still needs its owner.
    const auto fire = [&](const std::string& event, const std::string& owner) {
      ++fired;
      waiting.insert(waiting.end(), handlers[event].begin(), handlers[event].end());
      walks.push_back(owner);
      events.CallEventHandler(event, owner);
      EXPECT_EQ(next(), waiting.end()) << "somebody was left behind";
      walks.pop_back();
    };
    for (int i = 0; i < 12; ++i) {
      const std::string event = draw("e", 5), owner = i % 4 == 0 ? "instant" : draw("rm_", 3);
      handlers[event].push_back({i, owner});
      const auto run = [&, i] {
        const auto expected = next();
        ASSERT_NE(expected, waiting.end());
        ASSERT_EQ(expected->handler, i);
        // Has to go before the handler fires anything, or the nested walk would expect this same
        // handler again.
        waiting.erase(expected);
        // Without a limit handlers could set each other off for ever; from the 60th event on they
        // fire no more.
        if (fired < 60) fire(draw("e", 5), draw("rm_", 3));
      };
      events.AddSubscriber(event, run, owner);
    }
    for (int i = 0; i < 20; ++i) fire(draw("e", 5), draw("rm_", 3));
    // What waits for owners whose walk never came must be left in both.
    EXPECT_EQ(events.queue().size(), waiting.size());
  }
}
