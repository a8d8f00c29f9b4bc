#include "app/protocol/registry.h"

#include "app/protocol/activity.h"
#include "app/protocol/balance.h"
#include "app/protocol/device.h"
#include "app/protocol/info.h"
#include "app/protocol/invitation.h"
#include "app/protocol/login.h"
#include "app/protocol/profile.h"
#include "app/protocol/raffle.h"
#include "app/protocol/redeem.h"
#include "framework/net/ws_net_mgr.h"

namespace velomir {
namespace {

template<class Type, class... Messages>
std::span<const Type> List() {
  static const Type list[] = {
      {Messages::wireName, []() -> decltype(Type().make()) { return std::make_shared<Messages>(); }}...};
  return list;
}

}  // namespace

std::span<const C2SProtoType> MessagesToServer() {
  return List<C2SProtoType, C2S_reg_login, C2S_heartbeat, C2S_info, C2S_update_credit, C2S_update_usd,
              C2S_update_spec_coin, C2S_credit2USD, C2S_preferences, C2S_join_preferences, C2S_get_preference,
              C2S_get_counter, C2S_add_counter, C2S_set_personal, C2S_user_event, C2S_user_status,
              C2S_daily_check_in, C2S_broadcast, C2S_ranking_v2, C2S_daily_sign_in,
              C2S_paypaltrial_reduce_time, C2S_common_raffle_extra_info, C2S_common_raffle_history,
              C2S_common_raffle_pool_buy_ticket, C2S_common_raffle_pool_free_ticket,
              C2S_get_common_raffle_reward, C2S_invited, C2S_invite_wakeup, C2S_invite_wakeup_collect,
              C2S_friends_info, C2S_gift_list, C2S_gift_country, C2S_redeem, C2S_redeem_cash,
              C2S_redeem_spec_coin, C2S_redeem_history, C2S_adwords, C2S_ad_event, C2S_push, C2S_clear_push,
              C2S_verify_token, C2S_consume_IAP_item, C2S_sign_in, C2S_video_watched, C2S_offer_earned>();
}

std::span<const S2CProtoType> MessagesFromServer() {
  return List<S2CProtoType, S2C_reg_login, S2C_unlogined, S2C_except, S2C_heartbeat, S2C_info,
              S2C_update_credit, S2C_update_usd, S2C_update_spec_coin, S2C_credit2USD, S2C_join_preferences,
              S2C_get_preference, S2C_get_counter, S2C_set_personal, S2C_daily_check_in, S2C_broadcast,
              S2C_ranking_v2, S2C_daily_sign_in, S2C_paypaltrial_reduce_time, S2C_common_raffle_extra_info,
              S2C_common_raffle_history, S2C_common_raffle_pool_buy_ticket,
              S2C_common_raffle_pool_free_ticket, S2C_get_common_raffle_reward, S2C_invited,
              S2C_invite_wakeup, S2C_invite_wakeup_collect, S2C_friends_info, S2C_gift_list, S2C_gift_country,
              S2C_redeem, S2C_redeem_cash, S2C_redeem_spec_coin, S2C_redeem_history, S2C_push,
              S2C_verify_token, S2C_consume_IAP_item, S2C_sign_in, S2C_video_watched, S2C_offer_earned>();
}

void WSNetMgrRegister::AutoRegisterProtoType() {
  WSNetMgr::Instance()->RegisterC2SProtoType(MessagesToServer());
  WSNetMgr::Instance()->RegisterS2CProtoType(MessagesFromServer());
}

}  // namespace velomir
