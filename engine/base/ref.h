#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <stdexcept>
#include <type_traits>
#include <utility>
#include <vector>

namespace velomir {

// The base of everything that a Ref can point at. Main thread only.
class Tracked {
 public:
  Tracked() { ++count_; }
  Tracked(const Tracked&) : Tracked() {}
  Tracked& operator=(const Tracked&) { return *this; }
  virtual ~Tracked() {
    Retire();
    --count_;
  }
  // How many there are, in the whole program: something is left behind when it grows.
  static int GetCount() { return count_; }

  // From now on every Ref to this object reads as none. Owners call it before the destructor starts, so
  // that nobody meets a half destroyed object; Owned does so by itself.
  void Retire();
  // Runs once, when Refs to this object have just become none.
  void WhenRetired(std::function<void()> action);

 private:
  template<class T>
  friend class Ref;

  // Outlives the object for as long as a Ref remembers it.
  struct Life {
    bool isAlive = true;
    int users = 0;
    std::vector<std::function<void()>> farewells;
  };
  Life& GetLife();

  static inline std::atomic<int> count_ = 0;
  Life* life_ = nullptr;
  bool retired_ = false;
};

struct Discard {
  void operator()(Tracked* object) const {
    object->Retire();
    delete object;
  }
};

// How a tree owns its children.
template<class T>
using Owned = std::unique_ptr<T, Discard>;

struct DeadReference : std::logic_error {
  using std::logic_error::logic_error;
};

[[noreturn]] void ThrowDeadReference(const std::type_info& type);

// A checked handle. It reads as none once its object is being destroyed; using one that is none throws.
template<class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object) { Hold(object); }
  Ref(const Ref& other) : object_(other.object_), life_(other.life_) { Count(1); }
  Ref(Ref&& other) noexcept
      : object_(std::exchange(other.object_, nullptr)), life_(std::exchange(other.life_, nullptr)) {}
  template<class U>
  requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : Ref(other.Get()) {}
  template<class U>
  requires std::is_convertible_v<U*, T*> Ref(const Owned<U>& owner) : Ref(owner.get()) {}
  Ref& operator=(Ref other) noexcept {
    std::swap(object_, other.object_);
    std::swap(life_, other.life_);
    return *this;
  }
  ~Ref() { Count(-1); }

  T* Get() const { return life_ && life_->isAlive ? object_ : nullptr; }
  T* operator->() const { return &**this; }
  T& operator*() const {
    T* object = Get();
    if (!object) ThrowDeadReference(typeid(T));
    return *object;
  }
  explicit operator bool() const { return Get() != nullptr; }

  // True for a handle that pointed at something that is gone now.
  bool IsDead() const { return life_ && !life_->isAlive; }

  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
  friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

 private:
  void Hold(T* object) {
    if (!object) return;
    auto& tracked = const_cast<Tracked&>(static_cast<const Tracked&>(*object));
    object_ = object;
    life_ = &tracked.GetLife();
    Count(1);
  }
  void Count(int change) {
    if (!life_) return;
    life_->users += change;
    if (life_->users == 0 && !life_->isAlive) delete life_;
  }

  T* object_ = nullptr;
  Tracked::Life* life_ = nullptr;
};

inline Tracked::Life& Tracked::GetLife() {
  // What somebody remembers of an object that is ending already is dead from the start.
  if (retired_) return *new Life{.isAlive = false};
  if (!life_) life_ = new Life;
  return *life_;
}

inline void Tracked::WhenRetired(std::function<void()> action) {
  if (retired_) return action();
  GetLife().farewells.push_back(std::move(action));
}

inline void Tracked::Retire() {
  retired_ = true;
  Life* const life = std::exchange(life_, nullptr);
  if (!life) return;
  life->isAlive = false;
  const auto farewells = std::move(life->farewells);
  if (life->users == 0) delete life;
  for (const auto& farewell : farewells) farewell();
}

}  // namespace velomir
