#include "server/handlers.h"

namespace velomir::server {
namespace {

Json Nothing(const Request&) {
  return nullptr;
}

constexpr Work::Kind kTakes = Work::takes, kSets = Work::sets, kAsks = Work::asks,
                     kUnanswered = Work::unanswered;

}  // namespace

Json NotOffered(const Request&) {
  throw Refusal("Not_Offered");
}

const std::unordered_map<std::string, Work> kHandlers = {
    {"C2S_reg_login", {Login}},
    {"C2S_heartbeat", {Heartbeat, kAsks}},
    {"C2S_sign_in", {SignIn}},
    {"C2S_join_preferences", {JoinKeptPreferences, kSets}},
    {"C2S_info", {Info, kAsks}},
    {"C2S_set_personal", {SetPersonal, kSets}},

    {"C2S_preferences", {SavePreferences, kUnanswered}},
    {"C2S_get_preference", {GetPreferences, kAsks}},
    {"C2S_get_counter", {GetCounter, kAsks}},
    {"C2S_add_counter", {AddCounter, kUnanswered}},

    {"C2S_update_credit", {UpdateCredit}},
    {"C2S_update_usd", {NotOffered}},
    {"C2S_update_spec_coin", {UpdateSpecCoin}},

    {"C2S_video_watched", {WatchVideo, kSets}},
    {"C2S_offer_earned", {EarnOffer}},

    {"C2S_daily_check_in", {DailyCheckIn}},
    {"C2S_daily_sign_in", {DailySignIn}},
    {"C2S_ranking_v2", {Ranking, kAsks}},

    {"C2S_common_raffle_extra_info", {RaffleState, kAsks}},
    {"C2S_common_raffle_history", {RaffleHistory, kAsks}},
    {"C2S_common_raffle_pool_buy_ticket", {BuyTickets, kTakes}},
    {"C2S_common_raffle_pool_free_ticket", {FreeTicket}},
    {"C2S_get_common_raffle_reward", {CollectPrize}},

    {"C2S_invited", {EnterInviteCode}},
    {"C2S_invite_wakeup", {WakeUp}},
    {"C2S_invite_wakeup_collect", {CollectCommission}},
    {"C2S_friends_info", {FriendsInfo, kAsks}},
    {"C2S_paypaltrial_reduce_time", {ReduceTrialTime}},

    {"C2S_gift_list", {GiftList, kAsks}},
    {"C2S_gift_country", {GiftCountries, kAsks}},
    {"C2S_redeem", {RedeemGift, kTakes}},
    {"C2S_redeem_cash", {RedeemCash, kTakes}},
    {"C2S_credit2USD", {ExchangeCredits, kTakes}},
    {"C2S_redeem_spec_coin", {RedeemSpecCoin, kTakes}},
    {"C2S_redeem_history", {RedeemHistory, kAsks}},

    {"C2S_verify_token", {VerifyPurchase}},
    {"C2S_consume_IAP_item", {ConsumeItem}},

    {"C2S_adwords", {ReportReferrer, kUnanswered}},
    {"C2S_ad_event", {ReportAdvert, kUnanswered}},
    {"C2S_user_event", {ReportEvents, kUnanswered}},
    {"C2S_user_status", {ReportStatus, kUnanswered}},
    {"C2S_push", {AddReminder}},
    {"C2S_clear_push", {ClearReminders, kUnanswered}},

    {"C2S_lucky_spin", {NotOffered}},
    {"C2S_free_chest", {NotOffered}},
    {"C2S_reward", {NotOffered}},
    {"C2S_app_promo_task", {NotOffered}},
    {"C2S_reward_control", {Nothing, kUnanswered}},
    {"C2S_game_finish", {Nothing, kUnanswered}},
};

}  // namespace velomir::server
