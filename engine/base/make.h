#pragma once

#include <utility>

#include "engine/base/ref.h"

namespace velomir {

// Constructs an object, hands it to its owner and then runs its creation hook, `OnMade`. A constructor can't
// call what a derived class overrides, and a hook may ask for its own instance, so it runs when both are
// there.
//   Make<LoginModel>([&](Owned<LoginModel> model) { models["LoginModel"] = std::move(model); });
template<class T, class Adopt, class... Args>
T& Make(Adopt&& adopt, Args&&... args) {
  Owned<T> object(new T(std::forward<Args>(args)...));
  T& made = *object;
  adopt(std::move(object));
  made.OnMade();
  return made;
}

}  // namespace velomir
