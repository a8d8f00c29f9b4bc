#include "app/cashout/cash/gp_card_ctrl.h"

#include <algorithm>
#include <cmath>

#include "app/base/events/cash.h"
#include "app/base/events/days.h"
#include "app/base/events/start.h"
#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/config/cashout_tables.h"
#include "app/config/constant_tables.h"
#include "app/session/ads_const.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/player_game_data.h"
#include "engine/base/random.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/prefs_util.h"

namespace velomir {
namespace {

constexpr const char* kLastRewardKey = "qmOutputTime";  // by the server's clock
constexpr int kFreeAtFirst = 3;

// What holds at the player's balance.
struct Tier {
  const BaseVO* row;
  float low, high, average, probability, big;
};

template<class Row>
std::optional<Tier> FindTier() {
  const double balance = CreditService::Instance()->GetPP();
  for (const Row& row : BaseVOModel<Row>::Instance()->GetList()) {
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
float RollRewardAmount(const Tier& tier) {
  float low = tier.low, high = tier.high;
  if (low < tier.average && tier.average < high) {
    const bool isBelow = IsLucky((high - tier.average) / (high - low));
    (isBelow ? high : low) = tier.average;
  }
  const float cents = std::floor(Random::Range(low, high) * 100 + Random::Range(0.f, 1.f));
  return std::clamp(cents / 100, tier.low, tier.high);
}

bool CanAddReward(double amount) {
  return GpCardCtrl::CanReward() &&
         CreditService::Instance()->GetPP() + amount < QMGpCardConstVOStatic::Get().maxReward;
}

bool IsBig(const RewardOffer& offer) {
  return offer.scene == QMAdConst::BigGiftBagPP;
}

// Whether or not those that wait already are collected before: none of them gets dearer.
bool IsFreeDrawn() {
  const PreferencesMgr& prefs = *PreferencesMgr::Instance();
  int count = prefs.gpCardRewardCount;
  bool canBeFree = prefs.isFree;
  for (const RewardOffer& offer : Promises::All()) {
    if (!offer.isCash || offer.scene.empty() || offer.source == RoundOffer::none) continue;
    ++count;
    canBeFree = canBeFree && !offer.isFree;
  }
  return count < kFreeAtFirst || (canBeFree && IsLucky(CommonVOStatic::Get().freePaypalRewardRate));
}

bool IsBigDrawn() {
  const CommonVOStatic& common = CommonVOStatic::Get();
  const PreferencesMgr& prefs = *PreferencesMgr::Instance();
  const auto waiting = std::ranges::count_if(prefs.promises, &IsBig);
  return prefs.receivePPCardTime >= common.paypalSpreedNeedRewardTimes &&
         prefs.dayReceiveBigPPCardTime + waiting < common.paypalSpreedLimit &&
         IsLucky(common.paypalSpreedRate);
}

}  // namespace

bool GpCardCtrl::IsCashOffered() {
  return CommonDataHelper::Instance()->IsGiftsSwitchOn() && PPCardCtrl::IsCashUseful();
}

int GpCardCtrl::CountLeftToday() {
  const auto& limits = QMGpCardConstVOStatic::Get();
  const bool isOffered = HasListener(UICtrlMsg_Logic::PPCardUI_Open) && IsCashOffered() &&
                         CreditService::Instance()->GetPP() < limits.maxReward && GetTier();
  if (!isOffered) return 0;
  const auto isPromised = [](const RewardOffer& offer) {
    return offer.isCash && offer.source != RoundOffer::none;
  };
  const auto promised =
      std::ranges::count_if(Promises::All(), isPromised) + PlayerGameData::Instance()->cashCovers;
  const int today = PreferencesMgr::Instance()->gpCardTodayRewardCount;
  return std::max(0, limits.dayLimitRewardCount - today - static_cast<int>(promised));
}

bool GpCardCtrl::TryTriggerReward() {
  const auto pause = DateTimeMgr::GetServerCurrTimestamp() - PrefsUtil::ReadInt(kLastRewardKey);
  const bool isDrawn = CanReward() && static_cast<float>(pause) > QMGpCardConstVOStatic::Get().rewardCD &&
                       IsLucky(GetTier()->probability / 100);
  if (isDrawn) ChannelMgr::Instance()->PreloadRewardVideo(QMAdConst::videoAd);
  return isDrawn;
}

// What was promised is there on any day.
bool GpCardCtrl::Draw(RewardOffer& offer) {
  if (!CommonDataHelper::Instance()->IsGiftsSwitchOn()) return false;
  if (!offer.scene.empty() && offer.amount > 0) return true;
  const auto tier = GetTier();
  const bool isPromised = offer.isCash, isFixed = offer.amount > 0;
  if (!isFixed && (isPromised ? !tier : !CanReward())) return false;
  const bool isBig = !isFixed && tier->big > 0 && (IsBig(offer) || IsBigDrawn());
  const bool isFree = !isBig && IsFreeDrawn();
  const double amount = isFixed ? offer.amount : isBig ? tier->big : RollRewardAmount(*tier);
  if (amount <= 0) return false;
  if (isBig) PreferencesMgr::Instance()->receivePPCardTime = 0;
  offer.scene = isBig ? QMAdConst::BigGiftBagPP : QMAdConst::PP_CARD_EVENT;
  offer.isCash = true;
  offer.amount = amount;
  offer.isFree = isFree;
  if (!isFixed) {
    offer.cell = {*tier->row, "rewardRange"};
    Promises::NoteDraw(offer);
  }
  return true;
}

void GpCardCtrl::StartPause() {
  PrefsUtil::WriteInt(kLastRewardKey, static_cast<int>(DateTimeMgr::GetServerCurrTimestamp()));
}

void GpCardCtrl::FetchReward(const RewardOffer& offer, Callback<bool> onAnswer) {
  // What was promised is paid all the same.
  if (!CanAddReward(offer.amount)) LogUtil::LogWarning("[GpCardCtrl: qm out of reward]");

  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  prefs.gpCardRewardCount += 1;
  const bool isToday = Promises::IsToday(offer.time);
  if (isToday) prefs.gpCardTodayRewardCount += 1;
  if (IsBig(offer)) {
    if (isToday) prefs.dayReceiveBigPPCardTime += 1;
  } else {
    prefs.receivePPCardTime += 1;
    prefs.isFree = !offer.isFree;
    StartPause();
  }

  CreditService::Instance()->EarnCash(static_cast<float>(offer.amount), offer.cell, std::move(onAnswer),
                                      offer.from);
  Raise(UICtrlMsg::UpdateUI_GiftCardFetchSuccessSource, GetSource(offer));
  Raise(UICtrlMsg::UpdateUI_GiftCardUpdateFetchCount);
}

void GpCardCtrl::AddListener() {
  Listen(CtrlMsg::Game_Start, &GpCardCtrl::OnGameStart);
  Listen(CtrlMsg::ServerNewDays, &GpCardCtrl::OnServerNewDays);
}

void GpCardCtrl::OnGameStart() {
  LogUtil::Log("[GpCardCtrl] OnGameStart");
}

void GpCardCtrl::OnServerNewDays() {
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  prefs.gpCardTodayRewardCount = prefs.dayReceiveBigPPCardTime = prefs.dayReceiveBigCoinTime = 0;
}

}  // namespace velomir
