#pragma once
#include <functional>
#include <list>
#include <map>
#include <memory>
#include <nlohmann/json.hpp>
#include <string>

// Named messages between modules that don't know each other. A message has been handled when Send returns.
class Messages {
 public:
  using Fields = nlohmann::json;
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
  void Send(const std::string& message, const Fields& fields = Fields::object());
  bool HasHandler(const std::string& message) const;

 private:
  std::map<std::string, std::list<std::weak_ptr<Handler>>> handlers_;
};
