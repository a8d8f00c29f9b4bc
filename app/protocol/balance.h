#pragma once

#include "app/protocol/message.h"

// Changes of credits, dollars and the special coin. `conf_pos` names the table cell that allows a change, as
// [table, row position, column]; `from` is the same joined with "_".

namespace velomir {

struct C2S_update_credit_data {
  int change = 0;
  std::string from;
  AnyJson conf_pos;
  FIELDS(C2S_update_credit_data, change, from, conf_pos)
};
struct S2C_update_credit_data {
  int credit = 0;
  FIELDS(S2C_update_credit_data, credit)
};

struct C2S_update_usd_data {
  float change = 0;
  std::string from;
  AnyJson conf_pos;
  AnyJson day_limit_conf_pos;
  AnyJson total_limit_conf_pos;
  FIELDS(C2S_update_usd_data, change, from, conf_pos, day_limit_conf_pos, total_limit_conf_pos)
};
struct S2C_update_usd_data {
  double usd = 0;
  FIELDS(S2C_update_usd_data, usd)
};

struct C2S_update_spec_coin_data {
  std::string type = "PP";
  float change = 0;
  std::string from;
  OptionalText detail;
  AnyJson conf_pos;
  FIELDS(C2S_update_spec_coin_data, type, change, from, detail, conf_pos)
};
struct S2C_update_spec_coin_data {
  std::string type;
  float change = 0;
  float spec_coin = 0;  // the new balance
  bool switch_open = false;
  FIELDS(S2C_update_spec_coin_data, type, change, spec_coin, switch_open)
};

struct C2S_credit2USD_data {
  int credit = 0;
  double USD = 0;  // that the player was shown
  FIELDS(C2S_credit2USD_data, credit, USD)
};
struct S2C_credit2USD_data {
  double USD = 0;
  FIELDS(S2C_credit2USD_data, USD)
};

MESSAGE_TO_SERVER(C2S_update_credit, C2S_update_credit_data)
MESSAGE_FROM_SERVER(S2C_update_credit, S2C_update_credit_data)
MESSAGE_TO_SERVER(C2S_update_usd, C2S_update_usd_data)
MESSAGE_FROM_SERVER(S2C_update_usd, S2C_update_usd_data)
MESSAGE_TO_SERVER(C2S_update_spec_coin, C2S_update_spec_coin_data)
MESSAGE_FROM_SERVER(S2C_update_spec_coin, S2C_update_spec_coin_data)
MESSAGE_TO_SERVER(C2S_credit2USD, C2S_credit2USD_data)
MESSAGE_FROM_SERVER(S2C_credit2USD, S2C_credit2USD_data)

}  // namespace velomir
