#pragma once

#include "app/protocol/message.h"
#include "app/protocol/player.h"

namespace velomir {

// Sections of the player's information, asked for by name.
struct InfoFieldConst {
  static constexpr const char* Field_basic = "basic";
  static constexpr const char* Field_credits = "credits";
  static constexpr const char* Field_msgs = "msgs";
  static constexpr const char* Field_gifts = "gifts";
  static constexpr const char* Field_personal = "personal";
  static constexpr const char* Field_invite = "invite";
  static constexpr const char* Field_share_tasks = "share_tasks";
  static constexpr const char* Field_invite_wakeup = "invite_wakeup";
  static constexpr const char* Field_redeem_cashes = "redeem_cashes";
  static constexpr const char* Field_rank_commision = "rank_commision";
  static constexpr const char* Field_daily_task_scratcher = "Field_daily_task_scratcher";
  static constexpr const char* Field_paypal_trial = "paypal_trial";
};

struct C2S_info_data {
  std::vector<std::string> fields;
  FIELDS(C2S_info_data, fields)
};

MESSAGE_TO_SERVER(C2S_info, C2S_info_data)
MESSAGE_FROM_SERVER(S2C_info, S2C_info_data)

}  // namespace velomir
