#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "app/protocol/invitation.h"
#include "engine/base/fields.h"

// What the server knows of a player. Times are Unix seconds.

namespace velomir {

struct BasicDailyCheckIn {
  int day = 0;
  int next_time = 0;  // 0 when the next check-in may be taken
  FIELDS(BasicDailyCheckIn, day, next_time)
};

struct DailySignInConf {
  std::vector<int> credits;
  int days = 0;
  std::vector<int> extra_days;
  std::vector<int> extra_gots;
  FIELDS(DailySignInConf, credits, days, extra_days, extra_gots)
};

struct SPEC_COIN_Basic {
  float PP = 0;  // dollars
  FIELDS(SPEC_COIN_Basic, PP)
};

// Something that the player bought.
struct IAP_Item {
  std::string platform;
  std::string id;  // "vip", or "iap_…" for what is used up
  std::string name;
  int count = 0;
  int expire_time = 0;
  FIELDS(IAP_Item, platform, id, name, count, expire_time)
};

struct GameCount {
  int left = 0;
  int inc_time = 0;
  int left_add = 0;
  FIELDS(GameCount, left, inc_time, left_add)
};

struct FreeChest {
  int time = 0;
  int credit = 0;
  FIELDS(FreeChest, time, credit)
};

struct AppPromoTaskState {
  std::string name;
  int state = 0;  // 0 not accepted, 1 started, 2 finished
  FIELDS(AppPromoTaskState, name, state)
};

struct Basic {
  std::optional<BasicDailyCheckIn> daily_check_in;
  int credit = 0;
  double USD = 0;
  std::optional<SPEC_COIN_Basic> SPEC_COIN;
  double IDP = 0;             // percent of the chances for an interstitial advert that are used
  bool gifts_switch = false;  // there are cash and gift cards for this player
  int gifts_age = 0;          // from which age on, while the player has yet to tell theirs
  std::vector<IAP_Item> IAP_items;
  std::optional<GameCount> lucky_spin;
  std::optional<GameCount> reward_video;
  std::optional<FreeChest> freechest;
  std::vector<AppPromoTaskState> app_promo_tasks;
  FIELDS(Basic, daily_check_in, credit, USD, SPEC_COIN, IDP, gifts_switch, gifts_age, IAP_items, lucky_spin,
         reward_video, freechest, app_promo_tasks)
};

struct Personal {
  std::string mobile;
  int invited = 0;  // 1 once the player has entered an inviter's code
  std::string firebase_token;
  int redeem_cnt = 0;
  std::string sex;
  std::string nick;
  std::string name;  // that others read: the nick, or one that the server gives
  std::string redeem_email;
  std::string email;
  std::string icon;
  int signed_in = 0;         // 1 once an outside account leads to this player
  int free_active_days = 0;  // that no order of diamonds or dollars has taken
  FIELDS(Personal, mobile, invited, firebase_token, redeem_cnt, sex, nick, name, redeem_email, email, icon,
         signed_in, free_active_days)
};

struct PayPalTrialInfo {
  bool is_got = false;
  int last_ad_time = 0;
  int today_watchad_cnt = 0;
  int valid_online_time = 0;
  int last_beat_time = 0;
  FIELDS(PayPalTrialInfo, is_got, last_ad_time, today_watchad_cnt, valid_online_time, last_beat_time)
};

struct GiftRecordData {
  std::string id;
  int time = 0;
  int status = 0;  // 0 in process, 1 sent, 3 paid, -2 refused
  std::string country;
  std::string provider;
  std::string type;
  std::string currency;
  double amount = 0;
  int credit = 0;
  std::string reason;   // of a refusal
  int status_time = 0;  // since when it stands so; 0 since the order
  int due = 0;          // by then it is sent or refused
  FIELDS(GiftRecordData, id, time, status, country, provider, type, currency, amount, credit, reason,
         status_time, due)
};

struct CashRecordData {
  int time = 0;
  int status = 0;
  int diamond = 0;
  double USD = 0;
  double amount = 0;  // in `currency`
  std::string country;
  std::string currency;
  std::string reason;
  int status_time = 0;
  int due = 0;
  FIELDS(CashRecordData, time, status, diamond, USD, amount, country, currency, reason, status_time, due)
};

struct CreditRecordData {
  int id = 0;
  int time = 0;
  std::string from;
  int change = 0;
  int amount = 0;
  FIELDS(CreditRecordData, id, time, from, change, amount)
};

// What one invited friend brought in.
struct WakeUpCommission {
  std::string uid;
  std::string nick;
  std::string icon;
  int commission = 0;
  std::map<std::string, int> pending_commission;
  int days = 0;  // with videos, up to the third: from then on the friend counts
  FIELDS(WakeUpCommission, uid, nick, icon, commission, pending_commission, days)
};

// An answer holds only the sections that were asked for. `basic` and `personal` are shared with the models
// that keep them.
struct S2C_info_data {
  std::optional<Invite> invite;
  std::optional<InviteWakeup> invite_wakeup;
  std::shared_ptr<Basic> basic;
  std::shared_ptr<Personal> personal;
  std::optional<PayPalTrialInfo> paypal_trial;
  std::optional<std::vector<GiftRecordData>> gifts;
  std::optional<std::vector<CashRecordData>> redeem_cashes;
  std::optional<std::vector<WakeUpCommission>> rank_commision;
  std::optional<std::vector<CreditRecordData>> credits;
  FIELDS(S2C_info_data, invite, invite_wakeup, basic, personal, paypal_trial, gifts, redeem_cashes,
         rank_commision, credits)
};

}  // namespace velomir
