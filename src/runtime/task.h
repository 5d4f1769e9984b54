#pragma once
#include <coroutine>
#include <exception>
#include <memory>
#include <set>
#include <utility>

// The running coroutines of one owner. They die with it, wherever they wait.
class Tasks {
 public:
  Tasks() = default;
  Tasks(const Tasks&) = delete;
  Tasks& operator=(const Tasks&) = delete;
  ~Tasks() { Clear(); }

  void Clear() {
    while (!running_.empty()) std::coroutine_handle<>::from_address(*running_.begin()).destroy();
  }
  std::size_t Count() const { return running_.size(); }

 private:
  friend class Task;
  std::set<void*> running_;
};

// A long action: play, wait, go on. It starts at once and runs on by itself; another task can await it.
//
//   Task OpenDoors(Game& game) {
//     co_await game.Play("anm_doors_open");
//     game.Lock(false);
//   }
//
// Its first argument (or the object whose member it is) must have `tasks()`: that is who owns it. Never make
// a task of a lambda that captures: the captures die before the task ends.
class Task {
  struct State {
    bool done = false;
    std::coroutine_handle<> waiting;
  };

 public:
  class promise_type {
   public:
    template <class Owner, class... Rest>
    explicit promise_type(Owner& owner, Rest&&...) : tasks_(owner.tasks()) {
      tasks_.running_.insert(Handle().address());
    }
    ~promise_type() { tasks_.running_.erase(Handle().address()); }

    Task get_return_object() { return Task(state_); }
    std::suspend_never initial_suspend() noexcept { return {}; }
    auto final_suspend() noexcept {
      struct Finish {
        bool await_ready() noexcept { return false; }
        void await_suspend(std::coroutine_handle<promise_type> self) noexcept {
          const std::shared_ptr<State> state = self.promise().state_;
          state->done = true;
          self.destroy();
          if (state->waiting) state->waiting.resume();
        }
        void await_resume() noexcept {}
      };
      return Finish{};
    }
    void return_void() {}
    void unhandled_exception() { std::terminate(); }

   private:
    std::coroutine_handle<promise_type> Handle() {
      return std::coroutine_handle<promise_type>::from_promise(*this);
    }
    Tasks& tasks_;
    std::shared_ptr<State> state_ = std::make_shared<State>();
  };

  bool await_ready() const { return state_->done; }
  void await_suspend(std::coroutine_handle<> waiting) { state_->waiting = waiting; }
  void await_resume() const {}

 private:
  explicit Task(std::shared_ptr<State> state) : state_(std::move(state)) {}
  std::shared_ptr<State> state_;
};
