#pragma once

#include <map>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/global.h"
#include "engine/base/payload.h"

namespace velomir {

// Objects that are used again instead of made anew, the last one given back first. Who holds one owns it, so
// none can be given back twice.
template<class T>
class ObjectPool {
 public:
  using Action = void (*)(T&);

  explicit ObjectPool(Action onGet = nullptr, Action onRelease = nullptr)
      : actionOnGet_(onGet), actionOnRelease_(onRelease) {}

  std::unique_ptr<T> Get() {
    std::unique_ptr<T> element;
    if (stack_.empty()) {
      element = std::make_unique<T>();
      ++countAll_;
    } else {
      element = std::move(stack_.back());
      stack_.pop_back();
    }
    if (actionOnGet_) actionOnGet_(*element);
    return element;
  }
  void Release(std::unique_ptr<T> element) {
    if (!element) return;
    if (actionOnRelease_) actionOnRelease_(*element);
    stack_.push_back(std::move(element));
  }
  void Clear() { stack_.clear(); }

  int CountAll() const { return countAll_; }  // ever made
  int CountInactive() const { return static_cast<int>(stack_.size()); }
  int CountActive() const { return CountAll() - CountInactive(); }

 private:
  Action actionOnGet_, actionOnRelease_;
  std::vector<std::unique_ptr<T>> stack_;
  int countAll_ = 0;
};

// Empty containers that keep the memory of their last use. One pool a type, main thread only.
template<class Container>
class ContainerPool {
 public:
  static std::unique_ptr<Container> Get() { return Pool().Get(); }
  static void Release(std::unique_ptr<Container> container) { Pool().Release(std::move(container)); }

 private:
  struct EmptyingPool : ObjectPool<Container> {
    EmptyingPool() : ObjectPool<Container>(nullptr, [](Container& container) { container.clear(); }) {}
  };
  static ObjectPool<Container>& Pool() { return Globals::Get<EmptyingPool>(); }
};

template<class T>
using ListPool = ContainerPool<std::vector<T>>;
template<class Key, class Value>
using DictionaryPool = ContainerPool<std::map<Key, Value>>;
using ArrayListPool = ListPool<Payload>;  // of anything

// Hears when its last user has gone.
class RefCounter {
 public:
  virtual ~RefCounter() = default;
  int RefCount() const { return count_; }
  void Retain() { ++count_; }
  void Release() {
    if (--count_ == 0) OnNullRef();
  }

 protected:
  virtual void OnNullRef() {}

 private:
  int count_ = 0;
};

}  // namespace velomir
