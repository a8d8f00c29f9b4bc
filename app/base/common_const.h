#pragma once

#include "engine/base/math.h"

namespace velomir {

// Which screens this build has. A feature that is off neither listens nor opens.
struct CommonUIConfig {
  static constexpr bool ActivityUI = true;
  static constexpr bool BasicInfoUI = true;
  static constexpr bool BroadcastUI = true;
  static constexpr bool CheckInUI = true;
  static constexpr bool CongratulationUI = true;
  static constexpr bool InviteUI = true;
  static constexpr bool LoadingUI = true;
  static constexpr bool RaffleUI = true;
  static constexpr bool GameLoadingUI = true;
  static constexpr bool LoginUI = true;
  static constexpr bool ReconnectUI = true;
  static constexpr bool UpdataUI = true;
  static constexpr bool WaterMaskUI = true;
  static constexpr bool FeedBackUI = true;
  static constexpr bool RateUsUI = true;
  static constexpr bool RedeemUI = true;
  static constexpr bool RewardAniUI = true;
  static constexpr bool TaskAchievementUI = true;
  static constexpr bool TipsUI = true;
  static constexpr bool WakeUpUI = true;
  // Also takes a `first_redeem_usd` above 0 in assets/operation.json: what the trial pays.
  static constexpr bool PayPalTrialUI = false;
  // Also takes rows in assets/tables/GpCard.csv: one more than there are cards to collect.
  static constexpr bool GooglePlayCardUI = false;
};

// Names that many screens share, and states that others wait for.
struct CommonConst {
  static constexpr const char* defaultHead = "icon_defaultHead";
  static constexpr const char* defaultCountry = "nation_default";
  static constexpr const char* defaultCountry_prefix = "nation_";
  static constexpr const char* default_X = "×";
  static constexpr const char* default_add = "+";

  // For a new start inside the program.
  static void Reset();

  // Whether broadcasts may be shown; switched on, it tells those that wait.
  static bool OpenBroadcastFunc();
  static void SetOpenBroadcastFunc(bool isOpen);
  // Whether the update screen is up; its end lets the reconnect screen open again.
  static bool UpdataStatus();
  static void SetUpdataStatus(bool isUp);
  // Whether rewards are flying to a balance; their end lets the top bar refresh.
  static bool RewardAniStatus();
  static void SetRewardAniStatus(bool isFlying);

  static bool& RewardUIIsNeedMask();
  // Whether the raffle is new today: from the day's beginning until the player has looked.
  static bool& RaffleRedPiont();
};

// Colours that code names.
struct ColorConst {
  static constexpr Color AllWhite = Color::Rgb(0xFFFFFF);
  static constexpr Color HalfWhite = Color::Rgb(0xFFFFFF, 128 / 255.f);
  static constexpr Color AllBlack = Color::Rgb(0x000000);
  static constexpr Color Red = Color::Rgb(0xFF4348);
  static constexpr Color Green = Color::Rgb(0x7DFC46);
  static constexpr Color Blue = Color::Rgb(0x27BBE5);
};

}  // namespace velomir
