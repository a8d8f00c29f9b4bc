#pragma once

#include <algorithm>
#include <utility>
#include <vector>

namespace velomir {

struct DelayItem {
  virtual ~DelayItem() = default;
  bool IsDestroyed = false;
};

// A list that is safe to walk: what is added or removed meanwhile counts from the next apply on.
template<class T>
class DelayList : public std::vector<T> {
 public:
  void DelayAdd(T item) { delayAddList_.push_back(std::move(item)); }
  void DelayRemove(T item) {
    item->IsDestroyed = true;
    removeDirty_ = true;
  }
  // At once: the first one that is the same as the item at that place.
  void DelayRemoveAt(int index) { this->erase(std::find(this->begin(), this->end(), this->at(index))); }
  void ApplyDelayCommand() {
    if (std::exchange(removeDirty_, false))
      std::erase_if(*this, [](const T& item) { return item->IsDestroyed; });
    this->insert(this->end(), delayAddList_.begin(), delayAddList_.end());
    delayAddList_.clear();
  }

 private:
  std::vector<T> delayAddList_;
  bool removeDirty_ = false;
};

}  // namespace velomir
