/*
 * Runs orders on background threads and hands the results back on the thread that calls Deliver.
 * An order waits in one list, is worked on outside the lock and then lies in a second list until
 * it is delivered. Apart from that, WorkTogether splits a single job among helpers that live only
 * as long as the call.
 */
#include "runtime/studio.h"

#include <SDL.h>

#ifdef __GLIBC__
#include <malloc.h>
#endif

#include <algorithm>
#include <utility>

#include "runtime/image.h"
#include "runtime/log.h"

namespace {

// A count for each thread, because painters halve their own in Work: with 8 cores there are 4
// painters, each with up to 4 hands.
thread_local std::size_t most_hands = std::thread::hardware_concurrency();  // that work together

// Paintings take much room while they are made. The system gets it back, for the game is slow to need it
// again.
void GiveBackMemory() {
#ifdef __GLIBC__
  malloc_trim(0);
#endif
}

}  // namespace

void WorkTogether(std::size_t hands, const std::function<void()>& work) {
  std::vector<std::jthread> helpers;  // it waits for them in the end
  // Starts at 1 because the caller is a hand too.
  for (std::size_t i = 1; i < std::min(hands, most_hands); ++i) {
    helpers.emplace_back([&work] { Attempt(work); });
  }
  work();
}

std::size_t HandsFor(const Image& image) {
  constexpr int kSmall = 300 * 300;
  return image.width * image.height > kSmall ? std::thread::hardware_concurrency() : 1;
}

Studio::~Studio() {
  {
    const std::lock_guard lock(mutex_);
    is_closing_ = true;
  }
  // The painters are joined as painters_ is destroyed. It is declared last and so goes first,
  // while the mutex and the lists they use still exist.
  news_.notify_all();
}

void Studio::Take(Order order) {
  {
    const std::lock_guard lock(mutex_);
    waiting_.push_back(std::move(order));
  }
  news_.notify_one();
  if (!painters_.empty()) return;
  const unsigned count = std::max(1u, std::thread::hardware_concurrency() / 2);
  for (unsigned i = 0; i < count; ++i) painters_.emplace_back([this] { Work(); });
}

void Studio::Cancel() {
  const std::lock_guard lock(mutex_);
  waiting_.clear();
  finished_.clear();
  ++round_;
}

void Studio::Deliver() {
  std::vector<Order> finished;
  {
    const std::lock_guard lock(mutex_);
    // Taken out under the lock but delivered without it, so that a delivery may itself give a new
    // order.
    finished.swap(finished_);
  }
  for (const Order& order : finished) order.deliver();
}

bool Studio::IsIdle() {
  const std::lock_guard lock(mutex_);
  return waiting_.empty() && finished_.empty() && at_work_ == 0;
}

void Studio::Work() {
  SDL_SetThreadPriority(SDL_THREAD_PRIORITY_LOW);
  most_hands = std::max<std::size_t>(1, most_hands / 2);
  std::unique_lock lock(mutex_);
  while (true) {
    news_.wait(lock, [this] { return is_closing_ || !waiting_.empty(); });
    if (is_closing_) return;
    Order order = std::move(waiting_.front());
    waiting_.pop_front();
    ++at_work_;
    const int round = round_;
    lock.unlock();
    Attempt(order.work);
    lock.lock();
    --at_work_;
    // After a Cancel the rounds differ, and the finished order is dropped.
    if (round == round_) finished_.push_back(std::move(order));
    if (at_work_ > 0 || !waiting_.empty()) continue;
    lock.unlock();
    GiveBackMemory();
    lock.lock();
  }
}
