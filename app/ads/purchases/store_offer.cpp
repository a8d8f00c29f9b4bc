#include "app/ads/purchases/store_offer.h"

#include <map>

#include "app/config/text.h"
#include "engine/base/json.h"
#include "framework/platform/channel.h"

namespace velomir {
namespace {

const std::map<std::string, const char*> kPeriods = {
    {"P1W", "Period_Week"},     {"P4W", "Period_4_Weeks"},  {"P1M", "Period_Month"},
    {"P3M", "Period_3_Months"}, {"P6M", "Period_6_Months"}, {"P1Y", "Period_Year"},
};

}  // namespace

std::optional<StoreOffer> StoreOffer::Read() {
  StoreOffer offer;
  if (!SerializeUtil::ToObject(Channel::Current().subscriptionOffer(kSubscription), offer)) return {};
  if (offer.price.empty() || !kPeriods.contains(offer.period)) return {};
  return offer;
}

std::string StoreOffer::GetPeriod() const {
  return GetText(kPeriods.at(period));
}

}  // namespace velomir
