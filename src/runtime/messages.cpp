/*
 * Delivers named messages at once, before Send returns. The table holds weak references while a
 * Subscription owns its handler, so letting go of its last copy unsubscribes without a call.
 * Expired entries linger until the next Send of that message sweeps them out.
 */
#include "runtime/messages.h"

#include <algorithm>

#include "runtime/json.h"

Messages::Subscription Messages::Subscribe(const std::string& message, Handler handler) {
  Subscription subscription;
  subscription.handler_ = std::make_shared<Handler>(std::move(handler));
  handlers_[message].push_back(subscription.handler_);
  return subscription;
}

void Messages::Send(const std::string& message, const Fields& fields) {
  const auto listeners = handlers_.find(message);
  if (listeners == handlers_.end()) return;
  listeners->second.remove_if([](const auto& handler) { return handler.expired(); });
  const std::list<std::weak_ptr<Handler>> now = listeners->second;  // a handler may subscribe others
  for (const std::weak_ptr<Handler>& listener : now) {
    // The lock keeps a handler alive through its own call, even if it drops its Subscription
    // there.
    if (const std::shared_ptr<Handler> handler = listener.lock()) (*handler)(fields);
  }
}

void Messages::Send(const std::string& message) { Send(message, Fields::object()); }

bool Messages::HasHandler(const std::string& message) const {
  const auto listeners = handlers_.find(message);
  return listeners != handlers_.end() && std::any_of(listeners->second.begin(), listeners->second.end(),
                                                     [](const auto& handler) { return !handler.expired(); });
}
