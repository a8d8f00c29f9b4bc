#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/fields.h"

// The operation configuration: what the server sets without a new table document. The client keeps a copy.

namespace velomir {

struct DailyCheckInAward {
  int credit = 0;
  FIELDS(DailyCheckInAward, credit)
};

struct ConfDailyCheckIn {
  int days = 0;
  std::vector<DailyCheckInAward> awards;
  FIELDS(ConfDailyCheckIn, days, awards)
};

// Addresses to which the invite code is appended.
struct ShareLinks {
  std::string facebook;
  std::string gplus;
  std::string instagram;
  std::string youtube;
  std::string more;
  std::string whatsapp;
  FIELDS(ShareLinks, facebook, gplus, instagram, youtube, more, whatsapp)
};

struct RedeemCash {
  std::string country;
  std::string currency;
  std::string currency_code;
  double diamond_rate = 0;  // credits for one dollar
  double USD_rate = 0;      // of `currency` for one dollar
  double min_amount = 0;
  double max_amount = 0;
  FIELDS(RedeemCash, country, currency, currency_code, diamond_rate, USD_rate, min_amount, max_amount)
};

struct ConfigInvite {
  int credit = 0;  // for the player who invited
  double USD = 0;
  int invited_credit = 0;  // for the one who was invited
  FIELDS(ConfigInvite, credit, USD, invited_credit)
};

struct TaskCenter {
  std::vector<std::string> orders;
  FIELDS(TaskCenter, orders)
};

struct ConfClient {
  std::optional<TaskCenter> task_center;
  int interstitial_time_interval = 0;  // seconds
  AnyJson ad_limit;
  FIELDS(ConfClient, task_center, interstitial_time_interval, ad_limit)
};

struct RaffleReward {
  int number = 0;
  int type = 0;  // 1 coins, 2 diamonds, 3 dollars
  int value = 0;
  float probability = 0;
  FIELDS(RaffleReward, number, type, value, probability)
};

struct RaffleTicket {
  int price = 0;  // credits
  int tickets = 0;
  FIELDS(RaffleTicket, price, tickets)
};

struct Modules {
  bool enable_funs = true;
  FIELDS(Modules, enable_funs)
};

struct PayPalTrialConf {
  int ads_cooldown_time = 0;  // seconds
  int ads_daily_limit = 0;
  float ads_cooling_time_threshold = 0;  // hours
  float ads_reduce_time = 0;             // hours
  int first_redeem_usd = 0;              // 0 switches the trial off
  int require_friends_count = 0;
  float require_online_time = 0;  // hours
  FIELDS(PayPalTrialConf, ads_cooldown_time, ads_daily_limit, ads_cooling_time_threshold, ads_reduce_time,
         first_redeem_usd, require_friends_count, require_online_time)
};

struct SpinAward {
  std::string type;
  int amount = 0;
  FIELDS(SpinAward, type, amount)
};

struct LuckySpin {
  int max = 0;
  std::vector<SpinAward> awards;
  FIELDS(LuckySpin, max, awards)
};

struct MaxCount {
  int max = 0;
  FIELDS(MaxCount, max)
};

struct AppPromoTaskConfig {
  std::string name;
  std::string icon;
  std::string title;
  std::string content;
  int reward = 0;
  std::string pg;
  std::string type;
  std::string keyword;
  std::string url;
  FIELDS(AppPromoTaskConfig, name, icon, title, content, reward, pg, type, keyword, url)
};

struct Conf {
  int day_begins = 0;  // the hour in UTC
  std::optional<ConfDailyCheckIn> daily_check_in;
  std::optional<ShareLinks> share_links;
  std::optional<RedeemCash> redeem_cash;
  std::optional<ConfigInvite> invite;
  AnyJson ads;
  std::optional<ConfClient> client;
  std::vector<RaffleReward> reward;
  std::vector<RaffleTicket> shop;
  int daily_free = 0;
  float sale_rate = 0;
  float sale_max = 0;
  int ad_cnt = 0;
  int ad_wait_time = 0;  // minutes
  std::optional<Modules> modules_conf;
  std::optional<PayPalTrialConf> paypal_trial;
  std::optional<LuckySpin> lucky_spin;
  std::optional<MaxCount> reward_video;
  std::vector<AppPromoTaskConfig> app_promo_tasks;
  FIELDS(Conf, day_begins, daily_check_in, share_links, redeem_cash, invite, ads, client, reward, shop,
         daily_free, sale_rate, sale_max, ad_cnt, ad_wait_time, modules_conf, paypal_trial, lucky_spin,
         reward_video, app_promo_tasks)
};

}  // namespace velomir
