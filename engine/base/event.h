#pragma once

#include <algorithm>
#include <vector>

#include "engine/base/callback.h"
#include "engine/base/guard.h"

namespace velomir {

// The listeners of one thing that happens, called in the order in which they were added:
//   button.onClick.Add({this, &Shop::OnBuy});
// A change of the list during a call counts from the next call on, and a listener that fails costs only
// itself.
template<class... Args>
class Event {
 public:
  using Listener = Callback<Args...>;

  void Add(Listener listener) { listeners_.push_back(std::move(listener)); }
  // Removes the first that is equal.
  void Remove(const Listener& listener) {
    const auto found = std::find(listeners_.begin(), listeners_.end(), listener);
    if (found != listeners_.end()) listeners_.erase(found);
  }
  void Clear() { listeners_.clear(); }
  bool IsEmpty() const { return listeners_.empty(); }

  void operator()(const Args&... args) {
    std::erase_if(listeners_, [](const Listener& listener) { return !listener; });
    const auto listeners = listeners_;
    for (const Listener& listener : listeners) Guarded("Event", [&] { listener(args...); });
  }

 private:
  std::vector<Listener> listeners_;
};

}  // namespace velomir
