#pragma once

namespace velomir {

// Whether the player has agreed to be counted. Until then no statistics, advertising id or push token leaves
// the phone. The phone remembers it, so that it holds from the first moment of the next start.
class Consent {
 public:
  static bool IsGiven();
  static void Set(bool isGiven);
};

}  // namespace velomir
