#include "app/ads/purchases/store_offer.h"

#include <map>

#include "app/config/text.h"
#include "engine/base/json.h"
#include "framework/platform/channel.h"

namespace velomir {
namespace {

const std::map<std::string, const char*> kIntervals = {
    {"P1W", "Every_Week"},     {"P4W", "Every_4_Weeks"},  {"P1M", "Every_Month"},
    {"P3M", "Every_3_Months"}, {"P6M", "Every_6_Months"}, {"P1Y", "Every_Year"},
};

}  // namespace

std::optional<StoreOffer> StoreOffer::Read() {
  StoreOffer offer;
  if (!FromJsonText(Channel::Current().subscriptionOffer(kSubscription), offer)) return {};
  if (offer.price.empty() || offer.currency.empty() || !kIntervals.contains(offer.period)) return {};
  return offer;
}

std::string StoreOffer::GetInterval() const {
  return GetText(kIntervals.at(period));
}

}  // namespace velomir
