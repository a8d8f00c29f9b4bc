#pragma once

#include <cstring>
#include <functional>
#include <memory>
#include <type_traits>

#include "engine/base/payload.h"
#include "engine/base/ref.h"

namespace velomir {

// A function bound to an object. It never calls a dead object. Two made from the same object and method are
// equal, so a listener can be removed by making it again:
//   button.onClick.Add({this, &Shop::OnBuy});
// A method may leave the arguments out. One that listens to an event may name the type it expects in place
// of the Payload; it isn't called when the event carries something else.
template<class... Args>
class Callback {
 public:
  Callback() = default;
  Callback(std::nullptr_t) {}

  template<class T, class Owner, class... Params>
  requires std::is_base_of_v<Owner, T> Callback(T* object, void (Owner::*method)(Params...))
      : owner_(object), object_(static_cast<Owner*>(object)) {
    using Method = void (Owner::*)(Params...);
    static_assert(sizeof(Method) <= sizeof(method_));
    std::memcpy(method_, &method, sizeof(Method));
    call_ = [](const Callback& self, Args... args) {
      Method method;
      std::memcpy(&method, self.method_, sizeof(Method));
      Owner* owner = static_cast<Owner*>(self.object_);
      auto bound = [&](Params... params) { (owner->*method)(std::forward<Params>(params)...); };
      Call<Params...>(bound, std::forward<Args>(args)...);
    };
  }

  // A function without an object. Two of the same function are equal.
  Callback(void (*function)(Args...)) {
    std::memcpy(method_, &function, sizeof(function));
    call_ = [](const Callback& self, Args... args) {
      void (*function)(Args...);
      std::memcpy(&function, self.method_, sizeof(function));
      function(std::forward<Args>(args)...);
    };
  }

  // A function object bound to an owner, for small handlers. Equal only to its own copies.
  template<class T, class Function>
  requires(std::is_base_of_v<Tracked, T> &&
           (std::is_invocable_v<Function&, Args...> || std::is_invocable_v<Function&>))
      Callback(T* owner, Function function)
      : Callback(Detached(std::move(function))) {
    owner_ = Ref<const Tracked>(owner);
    object_ = const_cast<void*>(static_cast<const void*>(owner));
  }

  // Bound to nobody: for functions that hold values only, never a pointer to something that can end.
  template<class Function>
  static Callback Detached(Function function) {
    Callback result;
    if constexpr (std::is_invocable_v<Function&, Args...>) {
      result.function_ = std::make_shared<std::function<void(Args...)>>(std::move(function));
    } else {
      result.function_ = std::make_shared<std::function<void(Args...)>>(
          [function = std::move(function)](Args...) mutable { function(); });
    }
    result.call_ = [](const Callback& self, Args... args) {
      const auto keep = self.function_;
      (*keep)(std::forward<Args>(args)...);
    };
    return result;
  }

  void operator()(Args... args) const {
    if (*this) call_(*this, std::forward<Args>(args)...);
  }

  // False for an empty callback and for one whose object is gone.
  explicit operator bool() const { return call_ && !owner_.IsDead(); }

  friend bool operator==(const Callback& a, const Callback& b) {
    return a.call_ == b.call_ && a.object_ == b.object_ && a.function_ == b.function_ &&
           a.owner_.IsDead() == b.owner_.IsDead() &&
           std::memcmp(a.method_, b.method_, sizeof(a.method_)) == 0;
  }

 private:
  template<class... Params, class Bound>
  static void Call(Bound& bound, Args... args) {
    if constexpr (std::is_invocable_v<Bound&, Args...>) {
      bound(std::forward<Args>(args)...);
    } else if constexpr (sizeof...(Params) == 0) {
      bound();
    } else {
      static_assert((std::is_same_v<std::decay_t<Args>, Payload> && ...) && sizeof...(Params) == 1,
                    "the method doesn't fit the callback");
      CallWithValue<std::decay_t<Params>...>(bound, args...);
    }
  }
  template<class Value, class Bound>
  static void CallWithValue(Bound& bound, const Payload& payload) {
    if (const auto value = payload.Get<Value>()) bound(*value);
  }

  Ref<const Tracked> owner_;
  void* object_ = nullptr;
  alignas(8) char method_[16] = {};
  std::shared_ptr<std::function<void(Args...)>> function_;
  void (*call_)(const Callback&, Args...) = nullptr;
};

}  // namespace velomir
