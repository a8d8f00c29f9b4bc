#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/config/activity_tables.h"
#include "app/session/promises.h"
#include "framework/core/base_model.h"

namespace velomir {

// An amount of that prize as players read it, and all that it can be: time is "04:03", and "3–6 min".
std::string WritePrize(const SpinNewVO& row, int amount);
std::string WritePrizeRange(const SpinNewVO& row);

// Draws the prizes of the wheel. The last one is kept until it is collected, whatever happens to the game.
class SpinModel : public BaseModel {
 public:
  static constexpr int kSlots = 8;  // of the wheel
  // What lies in them.
  static std::vector<SpinNewVO> GetSlots();

  // Returns the slot of the new prize, from 0; none if nothing can be won.
  std::optional<int> DrawPrize();
  // One that only a newer game can pay waits for it.
  static bool HasPrize();
  static SpinNewVO GetRow() { return FindRow(*Promises::Find(RoundOffer::wheel)); }
  static int GetAmount() { return static_cast<int>(Promises::Find(RoundOffer::wheel)->amount); }
  // What a video adds. None when the prize can't be raised any more.
  static const RewardOffer* GetExtra() { return Promises::Find(RoundOffer::wheelMore); }
  // A video that ends after its prize was collected pays by itself.
  void Raise(const RewardOffer& extra);
  void Collect();

 private:
  static SpinNewVO FindRow(const RewardOffer& prize);
  static void GrantReward(const RewardOffer& prize);
  static void DrawExtra();
};

}  // namespace velomir
