#include "server/handlers.h"

namespace velomir::server {
namespace {

Json Nothing(const Request&) {
  return nullptr;
}

constexpr Work::Kind reading = Work::reading, unanswered = Work::unanswered;

}  // namespace

Json NotOffered(const Request&) {
  throw Refusal("This isn't offered at the moment.");
}

const std::unordered_map<std::string, Work> handlers = {
    {"C2S_reg_login", {Login}},
    {"C2S_heartbeat", {Heartbeat, reading}},
    {"C2S_sign_in", {SignIn}},
    {"C2S_info", {Info, reading}},
    {"C2S_set_personal", {SetPersonal, reading}},

    {"C2S_preferences", {SavePreferences, unanswered}},
    {"C2S_get_preference", {GetPreferences, reading}},
    {"C2S_get_counter", {GetCounter, reading}},
    {"C2S_add_counter", {AddCounter, unanswered}},

    {"C2S_update_credit", {UpdateCredit}},
    {"C2S_update_usd", {UpdateUsd}},
    {"C2S_update_spec_coin", {UpdateSpecCoin}},

    {"C2S_video_watched", {WatchVideo}},
    {"C2S_offer_earned", {EarnOffer}},

    {"C2S_daily_check_in", {DailyCheckIn}},
    {"C2S_daily_sign_in", {DailySignIn}},
    {"C2S_ranking_v2", {Ranking, reading}},

    {"C2S_common_raffle_extra_info", {RaffleState, reading}},
    {"C2S_common_raffle_history", {RaffleHistory, reading}},
    {"C2S_common_raffle_pool_buy_ticket", {BuyTickets}},
    {"C2S_common_raffle_pool_free_ticket", {FreeTicket}},
    {"C2S_get_common_raffle_reward", {CollectPrize}},

    {"C2S_invited", {EnterInviteCode}},
    {"C2S_invite_wakeup", {WakeUp}},
    {"C2S_invite_wakeup_collect", {CollectCommission}},
    {"C2S_friends_info", {FriendsInfo, reading}},
    {"C2S_paypaltrial_reduce_time", {ReduceTrialTime}},

    {"C2S_gift_list", {GiftList, reading}},
    {"C2S_gift_country", {GiftCountries, reading}},
    {"C2S_redeem", {RedeemGift}},
    {"C2S_redeem_cash", {RedeemCash}},
    {"C2S_credit2USD", {ExchangeCredits}},
    {"C2S_redeem_spec_coin", {RedeemSpecCoin}},
    {"C2S_redeem_history", {RedeemHistory, reading}},

    {"C2S_verify_token", {VerifyPurchase}},
    {"C2S_consume_IAP_item", {ConsumeItem}},

    {"C2S_adwords", {ReportReferrer, unanswered}},
    {"C2S_ad_event", {ReportAdvert, unanswered}},
    {"C2S_user_event", {ReportEvents, unanswered}},
    {"C2S_user_status", {ReportStatus, unanswered}},
    {"C2S_push", {AddReminder}},
    {"C2S_clear_push", {ClearReminders, unanswered}},

    {"C2S_lucky_spin", {NotOffered}},
    {"C2S_free_chest", {NotOffered}},
    {"C2S_reward", {NotOffered}},
    {"C2S_app_promo_task", {NotOffered}},
    {"C2S_reward_control", {Nothing, unanswered}},
    {"C2S_game_finish", {Nothing, unanswered}},
};

}  // namespace velomir::server
