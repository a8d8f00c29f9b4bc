#pragma once

#include <map>

#include "framework/core/base_model.h"

namespace velomir {

// What the daily challenge that is being played has come to.
class DailyChallengeModel : public BaseModel {
 public:
  static constexpr int kWins = 1;  // the challenge that counts won rounds

  std::map<int, int> challengeProgress;  // by challenge
};

}  // namespace velomir
