#pragma once
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

struct Image;

// Run `work` in as many threads at once. It has to share itself out among them.
void WorkTogether(std::size_t hands, const std::function<void()>& work);
// How many it takes to fill a picture.
std::size_t HandsFor(const Image& image);

// Painters at work while the game goes on. They give way to it, and whoever gives the work fetches it when it
// suits him.
class Studio {
 public:
  Studio() = default;
  ~Studio();  // what nobody has begun yet is left undone
  Studio(const Studio&) = delete;
  Studio& operator=(const Studio&) = delete;

  // Work for another thread; `deliver` runs on the caller's own, within Deliver().
  struct Order {
    std::function<void()> work, deliver;
  };
  void Take(Order order);
  // Forget the orders that nobody has begun, and deliver nothing of the others.
  void Cancel();
  // Hand over what is finished.
  void Deliver();
  bool IsIdle();

 private:
  void Work();

  std::mutex mutex_;
  std::condition_variable news_;
  std::deque<Order> waiting_;
  std::vector<Order> finished_;
  int at_work_ = 0;
  int round_ = 0;  // counts the cancellations
  bool is_closing_ = false;
  std::vector<std::jthread> painters_;
};
