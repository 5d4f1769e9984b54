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
  const bool waits =
      std::any_of(queue_.begin(), queue_.end(), [&](const auto& entry) { return entry->name == event; });
  if (!waits) AddSubscribersToQueue(event);
}

void EventQueue::CallRoomEventHandlers(const std::string& owner) {
  std::size_t position = 0;
  walks_.push_back(&position);
  while (position < queue_.size()) {
    const std::shared_ptr<const Subscriber> next = queue_[position];
    if (next->room != owner && next->room != "instant") {
      ++position;
      continue;
    }
    // A handler may fire events itself; walks further out must not skip what moves into the gap.
    queue_.erase(queue_.begin() + std::ptrdiff_t(position));
    for (std::size_t* const walk : walks_) {
      if (walk != &position && *walk > position) --*walk;
    }
    last_called_event_ = next->name;
    next->func();
  }
  walks_.pop_back();
}

void EventQueue::CallEventHandler(const std::string& event) { CallEventHandler(event, current_room_()); }

void EventQueue::CallEventHandler(const std::string& event, const std::string& owner) {
  AddSubscribersToQueue(event);
  CallRoomEventHandlers(owner);
}
