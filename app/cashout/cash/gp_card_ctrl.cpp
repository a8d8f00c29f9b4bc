#include "app/cashout/cash/gp_card_ctrl.h"

#include <algorithm>
#include <cmath>

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/cash.h"
#include "app/base/events/days.h"
#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/config/cashout_tables.h"
#include "app/config/constant_tables.h"
#include "app/session/ads_const.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "engine/base/random.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/prefs_util.h"

namespace velomir {
namespace {

constexpr const char* kLastRewardKey = "qmOutputTime";  // by the server's clock
constexpr int kFreeAtFirst = 3;
constexpr int kRowOfFixedAmounts = 3;

// What holds at the player's balance.
struct Tier {
  const BaseVO* row;
  float low, high, average, probability, big;
};

template<class Row>
std::optional<Tier> FindTier() {
  const double balance = CreditService::Instance()->GetPP();
  for (const Row& row : VOModel<Row>::Instance()->GetList()) {
    if (row.level < balance || row.rewardRange.size() != 2) continue;
    return Tier{&row,           row.rewardRange[0], row.rewardRange[1], row.rewardAverage, row.probability,
                row.spreeReward};
  }
  return std::nullopt;
}

std::optional<Tier> GetTier() {
  return PreferencesMgr::Instance()->isHaveRedeem ? FindTier<GpCardRedeemVO>() : FindTier<GpCardVO>();
}

bool IsLucky(float chance) {
  return chance > 0 && Random::Range(0.f, 1.f) <= chance;
}

// Whole cents, whose mean is the table's average.
float DrawAmount(const Tier& tier) {
  float low = tier.low, high = tier.high;
  if (low < tier.average && tier.average < high) {
    const bool isBelow = IsLucky((high - tier.average) / (high - low));
    (isBelow ? high : low) = tier.average;
  }
  const float cents = std::floor(Random::Range(low, high) * 100 + Random::Range(0.f, 1.f));
  return std::clamp(cents / 100, tier.low, tier.high);
}

bool IsFreeDrawn() {
  const PreferencesMgr& prefs = *PreferencesMgr::Instance();
  if (prefs.gpCardRewardCount < kFreeAtFirst) return true;
  return prefs.isFree && IsLucky(CommonVOStatic::Get().freePaypalRewardRate);
}

bool IsBigDrawn() {
  const CommonVOStatic& common = CommonVOStatic::Get();
  const PreferencesMgr& prefs = *PreferencesMgr::Instance();
  return prefs.receivePPCardTime >= common.paypalSpreedNeedRewardTimes &&
         prefs.dayReceiveBigPPCardTime < common.paypalSpreedLimit && IsLucky(common.paypalSpreedRate);
}

bool IsBig(const RewardOffer& offer) {
  return offer.scene == QMAdConst::BigGiftBagPP;
}

}  // namespace

// Cash is for cards: players who have had them all could do nothing with more.
int GpCardCtrl::CountLeftToday() {
  const auto& limits = QMGpCardConstVOStatic::Get();
  const bool isOffered = HasListener(UICtrlMsg_Logic::PPCardUI_Open) &&
                         CommonDataHelper::Instance()->IsGiftsSwitchOn() && PPCardCtrl::GetNextCard() &&
                         CreditService::Instance()->GetPP() < limits.maxReward && GetTier();
  const int today = PreferencesMgr::Instance()->gpCardTodayRewardCount;
  return isOffered ? std::max(0, limits.dayLimitRewardCount - today) : 0;
}

bool GpCardCtrl::CanReward(int promised) {
  return PaidVideos::IsReady() && CountLeftToday() - promised > CommonVOStatic::Get().paypalCoverCount;
}

bool GpCardCtrl::IsRewardDrawn() {
  const auto pause = DateTimeMgr::GetServerCurrTimestamp() - PrefsUtil::ReadInt(kLastRewardKey);
  if (!CanReward() || static_cast<float>(pause) <= QMGpCardConstVOStatic::Get().rewardCD) return false;
  return IsLucky(GetTier()->probability / 100);
}

std::optional<RewardOffer> GpCardCtrl::MakeOffer(const CashRequest& request) {
  if (!CommonDataHelper::Instance()->IsGiftsSwitchOn()) return std::nullopt;
  const auto make = [](const char* scene, float amount, bool isFree, int row = 0) {
    return RewardOffer{.scene = scene, .isCash = true, .amount = amount, .row = row, .isFree = isFree};
  };
  if (request.amount > 0) return make(QMAdConst::PP_CARD_EVENT, request.amount, IsFreeDrawn(), request.row);
  if (request.isPromised ? CountLeftToday() == 0 : !CanReward()) return std::nullopt;
  const Tier tier = *GetTier();
  if (tier.big > 0 && IsBigDrawn()) {
    PreferencesMgr::Instance()->receivePPCardTime = 0;
    return make(QMAdConst::BigGiftBagPP, tier.big, false);
  }
  const float amount = DrawAmount(tier);
  if (amount <= 0) return std::nullopt;
  return make(QMAdConst::PP_CARD_EVENT, amount, IsFreeDrawn());
}

RewardOffer GpCardCtrl::Reprice(RewardOffer offer) {
  if (!IsBig(offer)) offer.isFree = IsFreeDrawn();
  return offer;
}

void GpCardCtrl::Grant(const RewardOffer& offer, Callback<bool> onAnswer) {
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  prefs.gpCardRewardCount += 1;
  if (!IsBig(offer) && !offer.row) prefs.gpCardTodayRewardCount += 1;
  if (IsBig(offer)) {
    prefs.dayReceiveBigPPCardTime += 1;
  } else {
    prefs.receivePPCardTime += 1;
    prefs.isFree = !offer.isFree;
  }
  PrefsUtil::WriteInt(kLastRewardKey, static_cast<int>(DateTimeMgr::GetServerCurrTimestamp()));

  const auto tier = GetTier();
  const bool isDrawn = !offer.row && tier;
  const BaseVO& row = isDrawn ? *tier->row : *VOModel<QMGpCardConstVO>::Instance()->GetVO(kRowOfFixedAmounts);
  CreditService::Instance()->EarnCash(static_cast<float>(offer.amount), row,
                                      isDrawn ? "rewardRange" : "staticValue", std::move(onAnswer));
  if (offer.row) Raise(UICtrlMsg::UpdateUI_GiftCardFetchSuccessSource);
  Raise(UICtrlMsg::UpdateUI_GiftCardUpdateFetchCount);
}

void GpCardCtrl::AddListener() {
  Listen(CtrlMsg::ServerNewDays, &GpCardCtrl::OnServerNewDays);
}

void GpCardCtrl::OnServerNewDays() {
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  prefs.gpCardTodayRewardCount = prefs.dayReceiveBigPPCardTime = prefs.dayReceiveBigCoinTime = 0;
}

}  // namespace velomir
