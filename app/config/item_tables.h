#pragma once

#include <string>

#include "app/config/row.h"

// Props, skins, daily challenges and income while away.

namespace velomir {

// What the wheel can bring.
struct PropVO : BaseVO {
  static constexpr bool needsRows = true;
  enum Type { kCoins = 1, kDiamonds = 2, kRocketTime = 4, kWands = 5 };
  std::string name;
  int type = 0;
  std::string resName;
  std::string icon;
  TABLE(Prop, name, type, resName, icon)
};

// `id` is 10000 for a card back, 20000 for faces, 30000 for a background, plus the skin's number from 1.
struct ThemeConfigVO : BaseVO {
  static constexpr int kSold = 2, kTimed = 3;  // of `themeType`

  std::string name;
  std::string effect;
  int themeType = 0;   // 1 free, 2 sold, 3 on trial
  int themePrice = 0;  // credits, written as a negative change of the balance
  int effectValue = 0;
  int validTime = 0;  // minutes of a trial
  TABLE(ThemeConfig, name, effect, themeType, themePrice, effectValue, validTime)
};

enum class SkinCategory { back = 1, front = 2, background = 3 };

constexpr SkinCategory GetSkinCategory(int skin) {
  const auto category = static_cast<SkinCategory>(skin / 10000);
  const bool isOfCards = category == SkinCategory::back || category == SkinCategory::front;
  return isOfCards ? category : SkinCategory::background;
}
// The pictures that belong to it are numbered by it.
constexpr int GetSkinLevel(int skin) {
  return skin % 10000 > 0 ? skin % 10000 : 1;
}

// A newer game may have skins of which there are no pictures here. The first of their kind is drawn instead.
bool HasPictures(int skin);
int GetDrawnLevel(int skin);
std::string GetBackgroundPicture(int skin);

struct DefaultSkin {
  static constexpr int back = 10001;
  static constexpr int front = 20001;
  static constexpr int background = 30001;
};

// The pool from which each date draws its challenge; ids from 1.
struct DailyChallengeVO : BaseVO {
  static constexpr bool needsRows = true;
  int param = 0;
  int coefficient = 0;  // row of DailyChallengeCoefficient, 0 for any
  TABLE(DailyChallenge, param, coefficient)
};

struct DailyChallengeCoefficientVO : BaseVO {
  static constexpr bool needsRows = true;
  int rewardType = 0;
  int reward = 0;
  int agoReward = 0;  // won after its date
  int video = 0;
  TABLE(DailyChallengeCoefficient, rewardType, reward, agoReward, video)
};

// The first row whose `stage` is above the hours away holds, else the last.
struct OfflineIncomeVO : BaseVO {
  static constexpr bool needsRows = true;
  float fixedIncome = 0;   // coins a second
  int stage = 0;           // hours
  int incomeMultiple = 0;  // percent
  TABLE(OfflineIncome, fixedIncome, stage, incomeMultiple)
};

struct PropConsumeVO : BaseVO {
  int rocket = 0;
  int spin = 0;
  int extraReward = 0;
  int magicStick = 0;
  int offlineIncome = 0;
  TABLE(PropConsume, rocket, spin, extraReward, magicStick, offlineIncome)
};

}  // namespace velomir
