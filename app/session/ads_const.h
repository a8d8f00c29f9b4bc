#pragma once

#include <string>

#include "engine/base/global.h"

namespace velomir {

// The places where adverts are offered, as the statistics and the advert networks know them.
struct QMAdConst {
  static constexpr const char* interstitialGameBack = "interstitial_game_back";
  static constexpr const char* interstitialGameEnd = "interstitial_game_end";
  static constexpr const char* videoAd = "INDEX_REWARD";
  static constexpr const char* banner = "banner_bottom";
  static constexpr const char* bannerMedium = "banner_medium";
  static constexpr const char* PP_CARD_EVENT = "PP_CARD";
  static constexpr const char* LUCKY_REWARD = "LUCKY_REWARD";
  static constexpr const char* RANDOM_CHEST_EVENT = "INGAME_RANDOMCHEST";
  static constexpr const char* ITEM_EVENT = "INGAME_ITEM";
  static constexpr const char* TIPS_EVENT = "INGAME_TIPS";
  static constexpr const char* REVIVAL_EVENT = "INGAME_REVIVAL";
  static constexpr const char* VIDEO_CHEST_EVENT = "VIDEO_CHEST";
  static constexpr const char* LUCK_SPIN_EVENT = "LUCKY_SPIN";
  static constexpr const char* DOUBLE_DAILY_EVENT = "DAILY_X2";
  static constexpr const char* RESTART_EVENT = "INGAME_RESTART";
  static constexpr const char* LONG_TERM = "LONG_TERM";
  static constexpr const char* CHECKIN = "CHECKIN";
  static constexpr const char* WAKE_UP = "WAKE_UP";
  static constexpr const char* RAFFLE = "RAFFLE";
  static constexpr const char* DAILY_CHALLENGE = "DAILY_CHALLENGE";
  static constexpr const char* OFFLINE_GIFT = "OFFLINE_GIFT";
  static constexpr const char* GIFYREWARD = "GIFYREWARD";
  static constexpr const char* TREASURE_GIFT = "TREASURE_GIFT";
  static constexpr const char* RECEIVE_PROP = "RECEIVE_PROP";
  static constexpr const char* BANK_LEVEL_UP = "BANK_LEVEL_UP";
  static constexpr const char* PIGGY_BANK = "PIGGY_BANK";
  static constexpr const char* Magic_Wand = "Magic_Wand";
  static constexpr const char* Game_Rocket = "Game_Rocket";
  static constexpr const char* UNDO = "UNDO";
  static constexpr const char* Setting = "Setting";
  static constexpr const char* Themes = "Themes";
  static constexpr const char* Spin_Extra = "Spin_Extra";
  static constexpr const char* DiamondReward = "DiamondReward";
  static constexpr const char* Rocket_DiamondReward = "Rocket_DiamondReward";
  static constexpr const char* Combo_DiamondReward = "Combo_DiamondReward";
  static constexpr const char* Cover_DiamondReward = "Cover_DiamondReward";
  static constexpr const char* BigGiftBagDia = "BigGiftBagDia";
  static constexpr const char* BigGiftBagPP = "BigGiftBagPP";
  static constexpr const char* Task = "Task";
  static constexpr const char* offline = "offline";
  static constexpr const char* PAYPAL_TRIAL = "PAYPAL_TRIAL";
  static constexpr const char* GOOGLE_PLAY_CARD = "GOOGLE_PLAY_CARD";
};

// The kinds of reminders that reach players while they are away. Their texts are in the tables: "Push_" and
// the kind.
struct PushConst {
  static constexpr const char* checkIn_remind = "checkIn_remind";
  static constexpr const char* invite_reward = "invite_reward";
  static constexpr const char* wakeup_remind = "wakeup_remind";
  static constexpr const char* offline_reward = "offline_reward";
  static constexpr const char* daily_challenge = "daily_challenge";
  static constexpr const char* task_reward = "task_reward";
};

// The names under which the host knows the places of adverts.
struct AdsConst {
  static constexpr const char* GameOver_InterstitialAdId = "gameover_fs_close";
  static constexpr const char* GetReward_InterstitialAdId = "Interstitial_fs_task";
  static constexpr const char* ClosePanel_InterstitialAdId = "Interstitial_fs_close";

  std::string Video_AdId = "RewardVideo_fs_mediation";

  static AdsConst& Get() { return Globals::Get<AdsConst>(); }
};

}  // namespace velomir
