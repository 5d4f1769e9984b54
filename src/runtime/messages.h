#pragma once
#include <functional>
#include <list>
#include <map>
#include <memory>
#include <string>

#include "runtime/json_fwd.h"

// Named messages between modules that don't know each other. A message has been handled when Send returns.
class Messages {
 public:
  using Fields = Json;
  using Handler = std::function<void(const Fields&)>;

  // Keeps a handler subscribed for as long as it lives.
  class Subscription {
   public:
    Subscription() = default;

   private:
    friend class Messages;
    std::shared_ptr<Handler> handler_;
  };

  [[nodiscard]] Subscription Subscribe(const std::string& message, Handler handler);
  void Send(const std::string& message, const Fields& fields);
  void Send(const std::string& message);  // without fields
  bool HasHandler(const std::string& message) const;

 private:
  std::map<std::string, std::list<std::weak_ptr<Handler>>> handlers_;
};
