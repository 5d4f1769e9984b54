#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

// Who reacts to what. Scenes register handlers for events and name the owner in whose presence a handler may
// run: a scene, an openable item, or "instant" for anywhere. A fired event's handlers wait in one queue until
// their owner is there; loading a chapter rebuilds every scene by firing what was done before.
class EventQueue {
 public:
  using Handler = std::function<void()>;
  struct Subscriber {
    std::string room;  // the owner
    Handler func;
    std::string name;  // the event
  };

  // `current_room` tells the scene on screen.
  explicit EventQueue(std::function<std::string()> current_room) : current_room_(std::move(current_room)) {}

  void AddSubscriber(const std::string& event, Handler func, const std::string& owner = "instant");
  void AddSubscribersToQueue(const std::string& event);
  // The same, but a handler that waits already is not queued again. For refreshes that give the same result
  // however often they run.
  void QueueOnce(const std::string& event);
  // Run whatever waits for this owner or for nobody, in the order of the queue. Handlers may fire events
  // themselves.
  void CallRoomEventHandlers(std::string owner);
  void CallEventHandler(const std::string& event);
  void CallEventHandler(const std::string& event, const std::string& owner);

  const std::vector<std::shared_ptr<const Subscriber>>& queue() const { return queue_; }

 private:
  std::function<std::string()> current_room_;
  std::map<std::string, std::vector<std::shared_ptr<const Subscriber>>> subscribers_;
  std::vector<std::shared_ptr<const Subscriber>> queue_;
};
