#pragma once

#include "app/protocol/message.h"
#include "app/protocol/player.h"

// Check-in, broadcasts, ranking and the other daily rewards.

namespace velomir {

struct S2C_daily_check_in_data {
  int credit = 0;
  std::optional<BasicDailyCheckIn> daily_check_in;
  FIELDS(S2C_daily_check_in_data, credit, daily_check_in)
};

// `default` by language; only the first is written by the game.
struct BroadcastMsg {
  std::string def;
  OptionalText FR;
  OptionalText BR;
  FIELDS(BroadcastMsg, def, FR, BR)
};
struct C2S_broadcast_data {
  BroadcastMsg msg;
  FIELDS(C2S_broadcast_data, msg)
};
struct S2C_broadcast_data {
  int pri = 0;
  std::optional<BroadcastMsg> msg;
  std::string pg;
  FIELDS(S2C_broadcast_data, pri, msg, pg)
};

struct Rank_V2_Const {
  static constexpr const char* credit = "credit";
  static constexpr const char* max_score = "max_score";
  static constexpr const char* commission = "commission";
};

struct C2S_ranking_v2_data {
  std::string name = Rank_V2_Const::max_score;
  bool personal_only = false;
  FIELDS(C2S_ranking_v2_data, name, personal_only)
};
struct UserInfoData {
  int score = 0;
  int num = 0;  // position
  std::string name;
  int change_num = 0;
  std::string icon;
  int sub_score = 0;
  bool unseen = false;  // by others
  FIELDS(UserInfoData, score, num, name, change_num, icon, sub_score, unseen)
};
struct CurSeason {
  std::string num;
  std::vector<UserInfoData> ranking;
  std::optional<UserInfoData> personal_ranking;
  FIELDS(CurSeason, num, ranking, personal_ranking)
};
struct PreSeason {
  std::string num;
  std::vector<UserInfoData> ranking;
  FIELDS(PreSeason, num, ranking)
};
struct S2C_ranking_v2_data {
  int next_season_time = 0;
  std::optional<CurSeason> cur_season;
  std::optional<PreSeason> pre_season;
  FIELDS(S2C_ranking_v2_data, next_season_time, cur_season, pre_season)
};

// A rewarded video that was watched to its end, as the network proves that showed it.
struct C2S_video_watched_data {
  std::string scene;  // the offer's name in the statistics
  std::string id;     // of this video alone
  std::string proof;
  double amount = 0;  // that was promised, if it isn't what the offer always brings
  FIELDS(C2S_video_watched_data, scene, id, proof, amount)
};
// The server's counts, for the preferences of these names.
struct S2C_video_watched_data {
  int allVideo = 0;
  int todayVideo = 0;
  int allActiveDays = 0;
  int propUseCount1 = 0;
  int googlePlayCardID = 0;
  float totalGooglePlayCardReward = 0;
  FIELDS(S2C_video_watched_data, allVideo, todayVideo, allActiveDays, propUseCount1, googlePlayCardID,
         totalGooglePlayCardReward)
};

// A partner's offer that the player has done, as the partner proves it.
struct C2S_offer_earned_data {
  std::string id;  // of this one alone
  int credit = 0;
  std::string proof;
  FIELDS(C2S_offer_earned_data, id, credit, proof)
};

struct C2S_daily_sign_in_data {
  bool close = false;
  bool extra = false;
  FIELDS(C2S_daily_sign_in_data, close, extra)
};
struct S2C_daily_sign_in_data {
  int credit = 0;
  int days = 0;
  bool extra = false;
  std::optional<DailySignInConf> daily_sign_in;  // today's, if it is still open
  FIELDS(S2C_daily_sign_in_data, credit, days, extra, daily_sign_in)
};

struct C2S_lucky_spin_data {
  int tutorial = 0;
  bool award = true;
  bool super_spin = false;
  FIELDS(C2S_lucky_spin_data, tutorial, award, super_spin)
};
struct S2C_lucky_spin_data {
  int award_index = 0;
  FIELDS(S2C_lucky_spin_data, award_index)
};

struct S2C_free_chest_data {
  std::optional<FreeChest> freechest;
  FIELDS(S2C_free_chest_data, freechest)
};

struct C2S_reward_data {
  std::string name;
  std::string params;
  FIELDS(C2S_reward_data, name, params)
};
struct RewardVideo {
  int left = 0;
  int inc_time = 0;
  FIELDS(RewardVideo, left, inc_time)
};
struct S2C_reward_data {
  std::string name;
  std::vector<int> credits;
  std::optional<RewardVideo> reward_video;
  FIELDS(S2C_reward_data, name, credits, reward_video)
};

struct C2S_reward_control_data {
  int switch_ = 0;
  std::string game;
  FIELDS(C2S_reward_control_data, switch_, game)
};
struct C2S_game_finish_data {
  std::string game;
  int id = 0;
  FIELDS(C2S_game_finish_data, game, id)
};
struct S2C_game_award_times_data {
  std::string game;
  int credit = 0;
  int times = 0;
  FIELDS(S2C_game_award_times_data, game, credit, times)
};

struct C2S_app_promo_task_data {
  std::string name;
  int action = 0;
  FIELDS(C2S_app_promo_task_data, name, action)
};
struct S2C_app_promo_task_data {
  int state = 0;
  std::string name;
  FIELDS(S2C_app_promo_task_data, state, name)
};

struct S2C_paypaltrial_reduce_time_data {
  int status = 0;
  FIELDS(S2C_paypaltrial_reduce_time_data, status)
};

MESSAGE_TO_SERVER(C2S_daily_check_in, EmptyData)
MESSAGE_FROM_SERVER(S2C_daily_check_in, S2C_daily_check_in_data)
MESSAGE_TO_SERVER(C2S_broadcast, C2S_broadcast_data)
MESSAGE_FROM_SERVER(S2C_broadcast, S2C_broadcast_data)
MESSAGE_TO_SERVER(C2S_ranking_v2, C2S_ranking_v2_data)
MESSAGE_FROM_SERVER(S2C_ranking_v2, S2C_ranking_v2_data)
MESSAGE_TO_SERVER(C2S_video_watched, C2S_video_watched_data)
MESSAGE_FROM_SERVER(S2C_video_watched, S2C_video_watched_data)
MESSAGE_TO_SERVER(C2S_offer_earned, C2S_offer_earned_data)
MESSAGE_FROM_SERVER(S2C_offer_earned, EmptyData)
MESSAGE_TO_SERVER(C2S_daily_sign_in, C2S_daily_sign_in_data)
MESSAGE_FROM_SERVER(S2C_daily_sign_in, S2C_daily_sign_in_data)
MESSAGE_TO_SERVER(C2S_lucky_spin, C2S_lucky_spin_data)
MESSAGE_FROM_SERVER(S2C_lucky_spin, S2C_lucky_spin_data)
MESSAGE_TO_SERVER(C2S_free_chest, EmptyData)
MESSAGE_FROM_SERVER(S2C_free_chest, S2C_free_chest_data)
MESSAGE_TO_SERVER(C2S_reward, C2S_reward_data)
MESSAGE_FROM_SERVER(S2C_reward, S2C_reward_data)
MESSAGE_TO_SERVER(C2S_reward_control, C2S_reward_control_data)
MESSAGE_TO_SERVER(C2S_game_finish, C2S_game_finish_data)
MESSAGE_FROM_SERVER(S2C_game_award_times, S2C_game_award_times_data)
MESSAGE_TO_SERVER(C2S_app_promo_task, C2S_app_promo_task_data)
MESSAGE_FROM_SERVER(S2C_app_promo_task, S2C_app_promo_task_data)
MESSAGE_TO_SERVER(C2S_paypaltrial_reduce_time, EmptyData)
MESSAGE_FROM_SERVER(S2C_paypaltrial_reduce_time, S2C_paypaltrial_reduce_time_data)

}  // namespace velomir
