/*
 * Keeps handlers by event and lets fired ones wait in one queue until their owner is present.
 * Firing appends pointers to the event's subscribers; CallRoomEventHandlers then takes out and
 * runs those that may run now, and leaves the rest.
 */
#include "shell/event_queue.h"

#include <algorithm>

void EventQueue::AddSubscriber(const std::string& event, Handler func, const std::string& owner) {
  subscribers_[event].push_back(
      std::make_shared<const Subscriber>(Subscriber{owner, std::move(func), event}));
}

void EventQueue::AddSubscribersToQueue(const std::string& event) {
  const auto found = subscribers_.find(event);
  if (found != subscribers_.end()) queue_.insert(queue_.end(), found->second.begin(), found->second.end());
}

void EventQueue::QueueOnce(const std::string& event) {
  const auto found = subscribers_.find(event);
  if (found == subscribers_.end()) return;
  for (const auto& subscriber : found->second) {
    // Compares pointers, so two handlers of one event are both queued.
    if (std::find(queue_.begin(), queue_.end(), subscriber) == queue_.end()) queue_.push_back(subscriber);
  }
}

// Looks from the front each time: a handler that fires events changes the queue under this walk.
void EventQueue::CallRoomEventHandlers(std::string owner) {
  const auto may_run = [&owner](const auto& entry) {
    return entry->room == owner || entry->room == "instant";
  };
  for (;;) {
    const auto next = std::find_if(queue_.begin(), queue_.end(), may_run);
    if (next == queue_.end()) return;
    const std::shared_ptr<const Subscriber> subscriber = *next;
    // Taken out before it runs, so a nested call can't run it again. A handler that queues itself
    // for this owner keeps the loop from ending.
    queue_.erase(next);
    subscriber->func();
  }
}

void EventQueue::CallEventHandler(const std::string& event) { CallEventHandler(event, current_room_()); }

void EventQueue::CallEventHandler(const std::string& event, const std::string& owner) {
  // The new ones go behind what waits already, so older handlers for this owner run first.
  AddSubscribersToQueue(event);
  CallRoomEventHandlers(owner);
}
