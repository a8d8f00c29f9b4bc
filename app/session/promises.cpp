#include "app/session/promises.h"

#include <algorithm>

#include "app/session/outbox.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/json_config_parser.h"

namespace velomir {
namespace {

constexpr int kDay = 86400;

void Erase(const std::string& name) {
  std::erase_if(Promises::All(), [&](const RewardOffer& one) { return one.name == name; });
}

}  // namespace

RewardOffer* Promises::Find(const std::string& name) {
  const auto found = std::ranges::find(All(), name, &RewardOffer::name);
  return found == All().end() ? nullptr : &*found;
}

RewardOffer* Promises::Find(RoundOffer source) {
  const auto found = std::find_if(All().rbegin(), All().rend(),
                                  [=](const RewardOffer& offer) { return offer.source == source; });
  return found == All().rend() ? nullptr : &*found;
}

RewardOffer& Promises::Make(RewardOffer offer) {
  if (offer.name.empty()) offer.name = Outbox::MakeName();
  if (RewardOffer* known = Find(offer.name)) return *known;
  NoteDraw(offer);
  return All().emplace_back(std::move(offer));
}

void Promises::NoteDraw(RewardOffer& offer) {
  offer.time = DateTimeMgr::GetServerCurrTimestamp();
  offer.tables = JsonConfigParser::GetVersion();
}

void Promises::Pay(const RewardOffer& offer, const Callback<const RewardOffer&>& pay) {
  const RewardOffer* known = Find(offer.name);
  if (!known) return;  // it was paid
  const RewardOffer paid = *known;
  Erase(paid.name);
  Outbox::Instance()->SendFor(paid, Callback<>::Detached([&] { pay(paid); }));
}

void Promises::Drop(const RewardOffer& offer) {
  RewardOffer* known = Find(offer.name);
  if (!known || known->source == RoundOffer::milestone) return;  // that was earned
  known->source = RoundOffer::none;
  if (!known->videoTime) Erase(std::string(known->name));
}

void Promises::DropOld() {
  const std::int64_t now = DateTimeMgr::GetServerCurrTimestamp();
  std::erase_if(All(), [=](const RewardOffer& offer) {
    return offer.source == RoundOffer::none && offer.videoTime && now - offer.videoTime > kDay;
  });
}

bool Promises::IsToday(std::int64_t time) {
  return time >= DateTimeMgr::GetServerNextDay() - kDay;
}

}  // namespace velomir
