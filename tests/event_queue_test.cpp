#include "shell/event_queue.h"

#include <gtest/gtest.h>

#include <random>

TEST(EventQueue, HandlersWaitForTheirOwner) {
  std::string room = "rm_a", log;
  EventQueue events([&] { return room; });
  const auto note = [&log](const char* what) { return [&log, what] { log += what; }; };
  events.AddSubscriber("e", note("a"), "rm_a");
  events.AddSubscriber("e", note("b"), "rm_b");
  events.AddSubscriber("e", note("!"));
  events.AddSubscriber("e", note("i"), "inv_x");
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
}

// Handlers fire events themselves, for other owners too. However deep that goes, when the outermost call
// returns nothing that could have run is left.
TEST(EventQueue, NestedWalksSkipNobody) {
  for (unsigned seed = 0; seed < 200; ++seed) {
    std::mt19937 random(seed);
    int depth = 0, runs = 0, queued = 0;
    EventQueue events([] { return "rm_0"; });
    const auto name = [&](const char* kind, unsigned count) {
      return kind + std::to_string(random() % count);
    };
    for (int i = 0; i < 12; ++i) {
      const std::string owner = name("rm_", 3);
      events.AddSubscriber(
          name("e", 5),
          [&, owner] {
            ++runs;
            if (++depth < 4) {
              events.AddSubscribersToQueue(name("e", 5));
              events.CallRoomEventHandlers(name("rm_", 3));
            }
            --depth;
          },
          owner);
    }
    for (int i = 0; i < 5; ++i) events.AddSubscribersToQueue("e" + std::to_string(i));
    queued = int(events.queue().size());
    events.CallRoomEventHandlers("rm_0");
    for (const auto& left : events.queue()) EXPECT_NE(left->room, "rm_0") << "seed " << seed;
    EXPECT_GE(runs + int(events.queue().size()), queued);
  }
}
