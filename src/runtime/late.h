#pragma once
#include <atomic>
#include <concepts>
#include <functional>
#include <memory>
#include <mutex>
#include <type_traits>
#include <utility>

#include "runtime/log.h"

// A value that is made when somebody first asks for it, from whatever thread; copies share it. It reads like
// a pointer, and can be null. What can't be made is told in the log, and is empty; so is a value that
// somebody asks for while making it.
template <class T>
class Late {
 public:
  Late() = default;
  template <std::convertible_to<std::shared_ptr<const T>> Known>
  Late(Known value) : state_(value ? std::make_shared<State>(std::move(value)) : nullptr) {}
  // `make` answers a value, or a pointer to one; null for an empty one.
  template <std::invocable Make>
  explicit Late(Make make)
      : state_(std::make_shared<State>(Maker([make = std::move(make)]() -> std::shared_ptr<const T> {
          if constexpr (std::is_convertible_v<decltype(make()), T>) {
            return std::make_shared<const T>(make());
          } else {
            return make();
          }
        }))) {}

  explicit operator bool() const { return state_ != nullptr; }
  const T& operator*() const { return state_->Get(); }
  const T* operator->() const { return &state_->Get(); }
  operator const T&() const { return **this; }
  operator std::shared_ptr<const T>() const {
    return state_ ? std::shared_ptr<const T>(state_, &state_->Get()) : nullptr;
  }

 private:
  using Maker = std::function<std::shared_ptr<const T>()>;
  struct State {
    explicit State(std::shared_ptr<const T> known) : value(std::move(known)), made(value.get()) {}
    explicit State(Maker maker) : make(std::move(maker)) {}

    const T& Get() {
      if (const T* const known = made.load(std::memory_order_acquire)) return *known;
      const std::lock_guard guard(lock);
      if (made) return *made;
      static const T kEmpty{};
      if (!make) return kEmpty;
      Attempt([this, maker = std::exchange(make, nullptr)] { value = maker(); });
      made = value ? value.get() : &kEmpty;
      return *made;
    }

    std::recursive_mutex lock;
    Maker make;
    std::shared_ptr<const T> value;
    std::atomic<const T*> made = nullptr;
  };
  std::shared_ptr<State> state_;
};
