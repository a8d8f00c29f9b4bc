#pragma once

#include "app/protocol/message.h"
#include "app/protocol/player.h"

// What the phone around the game reports: adverts, notifications, purchases.

namespace velomir {

struct C2S_adwords_data {
  std::string referrer;
  FIELDS(C2S_adwords_data, referrer)
};

struct C2S_ad_event_data {
  std::string sdk;
  std::string type;
  std::string id;
  std::string name;
  std::string event;
  double revenue = 0;
  FIELDS(C2S_ad_event_data, sdk, type, id, name, event, revenue)
};

// Times are Unix seconds. Without an interval the notification comes once.
struct C2S_push_data {
  std::string type;
  std::string content;
  OptionalText title;
  int start = 0;
  int end = 0;
  int interval = 0;
  FIELDS(C2S_push_data, type, content, title, start, end, interval)
};
struct C2S_clear_push_data {
  std::vector<std::string> types;
  FIELDS(C2S_clear_push_data, types)
};

struct C2S_verify_token_data {
  std::string orderId;
  std::string packageName;
  std::string productId;
  std::string purchaseToken;
  FIELDS(C2S_verify_token_data, orderId, packageName, productId, purchaseToken)
};
struct S2C_verify_token_data {
  int status = 0;  // 0: verified
  std::optional<IAP_Item> IAP_Item_;
  FIELDS(S2C_verify_token_data, status, IAP_Item_)
};

struct C2S_consume_IAP_item_data {
  std::string productId;
  int count = 0;
  FIELDS(C2S_consume_IAP_item_data, productId, count)
};
struct S2C_consume_IAP_item_data {
  std::string productId;
  int count = 0;
  int status = 0;
  FIELDS(S2C_consume_IAP_item_data, productId, count, status)
};

MESSAGE_TO_SERVER(C2S_adwords, C2S_adwords_data)
MESSAGE_TO_SERVER(C2S_ad_event, C2S_ad_event_data)
MESSAGE_TO_SERVER(C2S_push, C2S_push_data)
MESSAGE_FROM_SERVER(S2C_push, AnyJson)
MESSAGE_TO_SERVER(C2S_clear_push, C2S_clear_push_data)
MESSAGE_TO_SERVER(C2S_verify_token, C2S_verify_token_data)
MESSAGE_FROM_SERVER(S2C_verify_token, S2C_verify_token_data)
MESSAGE_TO_SERVER(C2S_consume_IAP_item, C2S_consume_IAP_item_data)
MESSAGE_FROM_SERVER(S2C_consume_IAP_item, S2C_consume_IAP_item_data)

}  // namespace velomir
