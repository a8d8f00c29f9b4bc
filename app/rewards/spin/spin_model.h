#pragma once

#include <optional>
#include <string>

#include "framework/core/base_model.h"

namespace velomir {

struct SpinNewVO;

// An amount of that prize as players read it, and all that it can be: time is "04:03", and "3–6 min".
std::string WritePrize(const SpinNewVO& row, int amount);
std::string WritePrizeRange(const SpinNewVO& row);

// What the wheel has brought and the player hasn't collected yet. Further videos raise it.
struct SpinPrize {
  int row = 0;  // of SpinNew
  int baseReward = 0;
  int extraReward = 0;
  int refreshCount = 0;  // videos that have raised it
  int nextExtra = 0;     // what another one adds
  FIELDS(SpinPrize, row, baseReward, extraReward, refreshCount, nextExtra)
};

// Draws the prizes and keeps the last one on the device until it is collected, whatever happens to the game.
class SpinModel : public BaseModel {
 public:
  // Returns the slot of the new prize, from 0.
  int DrawPrize();
  bool HasPrize() const { return prize_.has_value(); }
  const SpinNewVO& GetRow() const;
  int GetAmount() const;
  // 0 when the prize can't be raised any more.
  int GetNextExtra() const;
  void Raise(int extra);
  void Collect();

 private:
  void OnInit() override;
  bool IsLucky() const;
  bool IsTired() const;
  int DrawExtra() const;
  void Keep() const;

  std::optional<SpinPrize> prize_;
};

}  // namespace velomir
