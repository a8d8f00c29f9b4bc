#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "engine/base/callback.h"

namespace velomir {

// The phone around the game: sign-in, adverts, purchases, sharing, push, store page, vibration and facts
// about the device. A phone's own side is reached by the names of its methods, so this is one call; the game
// uses the typed operations of its channel instead. Main thread only.
class Host : public Tracked {
 public:
  using Value = std::variant<std::monostate, bool, std::int32_t, std::int64_t, double, std::string>;
  using Values = std::vector<Value>;

  // The desktop's own until a platform brings another one.
  static Host& Current();
  static void Use(Owned<Host> host);

  // None when this host has no such method. Requests that take a while return at once and are answered later.
  virtual std::optional<Value> Call(const std::string& method, const Values& arguments) = 0;

  // What the phone tells the game: the name of what happened and a text.
  Callback<const std::string&, const std::string&> onAnswer;

 protected:
  // From any thread; the game hears it in the next frame.
  static void Answer(std::string name, std::string text = "");
};

}  // namespace velomir
