#pragma once

#include "app/protocol/message.h"

// Gift cards and payments.

namespace velomir {

struct C2S_gift_list_data {
  std::string country;
  FIELDS(C2S_gift_list_data, country)
};
struct Gifts {
  int id = 0;
  std::string currency;
  std::string type;
  int credit = 0;  // price
  double amount = 0;
  int expire = 0;
  std::string provider;
  int active_days = 0;  // that an order takes
  FIELDS(Gifts, id, currency, type, credit, amount, expire, provider, active_days)
};
struct DiamondTypeCardData {
  std::string provider;
  std::vector<Gifts> gifts;
  FIELDS(DiamondTypeCardData, provider, gifts)
};
struct S2C_gift_list_data {
  std::string country;
  std::vector<DiamondTypeCardData> gift_list;
  FIELDS(S2C_gift_list_data, country, gift_list)
};
struct S2C_gift_country_data {
  std::vector<std::string> countries;
  FIELDS(S2C_gift_country_data, countries)
};

struct C2S_redeem_data {
  int id = 0;
  std::string redeem_email;
  OptionalText mobile;
  FIELDS(C2S_redeem_data, id, redeem_email, mobile)
};

struct C2S_redeem_cash_data {
  double amount = 0;
  std::string redeem_email;
  OptionalText mobile;
  bool USD = true;
  std::string country;
  bool paypal_trial = false;
  FIELDS(C2S_redeem_cash_data, amount, redeem_email, mobile, USD, country, paypal_trial)
};

struct C2S_redeem_spec_coin_data {
  float amount = 0;
  std::string redeem_email;
  OptionalText mobile;
  std::string type = "PP";
  std::string redeem_type;  // "AWS" for a gift card, else "PP"
  std::string country = "US";
  int item_id = 0;
  FIELDS(C2S_redeem_spec_coin_data, amount, redeem_email, mobile, type, redeem_type, country, item_id)
};

struct C2S_redeem_history_data {
  std::string type = "PP";
  FIELDS(C2S_redeem_history_data, type)
};
struct SpecCoinRecordData {
  int time = 0;
  int status = 0;  // OrderStatus (app/cashout/cards/order_text.h)
  float coins = 0;
  double amount = 0;
  std::string country;
  std::string currency;
  std::string redeem_type;
  std::string provider;  // "PayPal", or the shop of a gift card
  int item_id = 0;
  std::string reason;   // of a refusal
  int status_time = 0;  // since when it stands so; 0 since the order
  int due = 0;          // by then it is sent or refused
  FIELDS(SpecCoinRecordData, time, status, coins, amount, country, currency, redeem_type, provider, item_id,
         reason, status_time, due)
  bool IsPayment() const { return redeem_type == "PP"; }
};
struct S2C_redeem_history_data {
  std::string type;
  std::vector<SpecCoinRecordData> records;
  FIELDS(S2C_redeem_history_data, type, records)
};

MESSAGE_TO_SERVER(C2S_gift_list, C2S_gift_list_data)
MESSAGE_FROM_SERVER(S2C_gift_list, S2C_gift_list_data)
MESSAGE_TO_SERVER(C2S_gift_country, EmptyData)
MESSAGE_FROM_SERVER(S2C_gift_country, S2C_gift_country_data)
MESSAGE_TO_SERVER(C2S_redeem, C2S_redeem_data)
MESSAGE_FROM_SERVER(S2C_redeem, EmptyData)
MESSAGE_TO_SERVER(C2S_redeem_cash, C2S_redeem_cash_data)
MESSAGE_FROM_SERVER(S2C_redeem_cash, EmptyData)
MESSAGE_TO_SERVER(C2S_redeem_spec_coin, C2S_redeem_spec_coin_data)
MESSAGE_FROM_SERVER(S2C_redeem_spec_coin, EmptyData)
MESSAGE_TO_SERVER(C2S_redeem_history, C2S_redeem_history_data)
MESSAGE_FROM_SERVER(S2C_redeem_history, S2C_redeem_history_data)

}  // namespace velomir
