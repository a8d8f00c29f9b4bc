#include "app/game/props/diamond_output.h"

#include <algorithm>

#include "app/config/constant_tables.h"
#include "app/config/round_tables.h"
#include "app/session/ads_const.h"
#include "app/session/credit_service.h"
#include "app/session/statistic_const.h"
#include "engine/base/random.h"
#include "framework/core/config_mgr.h"

namespace velomir {
namespace {

struct Source {
  RoundOffer offer;
  const char* scene;
  std::vector<int> DiamondOutputVO::*range;
};
// By DiamondRewardType.
const Source kSources[] = {
    {RoundOffer::giftBox, QMAdConst::Rocket_DiamondReward, &DiamondOutputVO::rocketReward},
    {RoundOffer::combo, QMAdConst::Combo_DiamondReward, &DiamondOutputVO::comboReward},
    {RoundOffer::card, QMAdConst::Cover_DiamondReward, &DiamondOutputVO::diamondCoverReward}};

bool IsBigDrawn() {
  const PreferencesMgr& prefs = *PreferencesMgr::Instance();
  const CommonVOStatic& common = CommonVOStatic::Get();
  const auto waiting = std::ranges::count(prefs.promises, QMAdConst::BigGiftBagDia, &RewardOffer::scene);
  return prefs.receiveCoinTime >= common.diamondSpreedNeedRewardTimes &&
         prefs.dayReceiveBigCoinTime + waiting < common.diamondSpreedLimit &&
         Random::Range(0.f, 1.f) <= common.diamondSpreedRate;
}

bool IsBig(const RewardOffer& offer) {
  return offer.scene == QMAdConst::BigGiftBagDia && offer.source != RoundOffer::none;
}

// From a range of the row at the player's balance; both ends can come.
RewardOffer& Draw(RewardOffer& offer, const char* scene, std::vector<int> DiamondOutputVO::*range) {
  const DiamondOutputVO& row = FindOutputRow();
  offer.scene = scene;
  offer.amount = Random::Range((row.*range).front(), (row.*range).back() + 1);
  offer.row = row.id;
  const bool isBig = offer.scene == QMAdConst::BigGiftBagDia;
  offer.cell = isBig ? ConfigPos(row, "spreeReward")
                     : ConfigPos(*BaseVOModel<AppCommonVO>::Instance()->GetVO(AppCommonVO::kRewardRange),
                                 "staticValue");
  offer.watched = isBig ? "" : StatisticConst::prop_rocket_ad_btn_click_success;
  Promises::NoteDraw(offer);
  return offer;
}

}  // namespace

const DiamondOutputVO& FindOutputRow() {
  const auto& rows = BaseVOModel<DiamondOutputVO>::Instance()->GetList();
  const auto credit = static_cast<float>(CreditService::Instance()->GetCredit());
  const auto row = std::ranges::find_if(rows, [&](const auto& row) { return row.diamondInterval >= credit; });
  return row == rows.end() ? rows.back() : *row;
}

RewardOffer& DrawDiamondOffer(DiamondRewardType type) {
  const auto kind = static_cast<std::size_t>(type);
  const bool isKnown = kind < std::size(kSources);
  if (!isKnown) LogUtil::LogError("自定义错误 ctrl.type = {}", kind);
  const RoundOffer source = kSources[isKnown ? kind : 0].offer;
  RewardOffer* waiting = Promises::Find(source);
  return DrawDiamondOffer(waiting ? *waiting : Promises::Make({.source = source}));
}

RewardOffer& DrawDiamondOffer(RewardOffer& offer) {
  if (!offer.scene.empty()) return offer;
  const Source& source = *std::ranges::find(kSources, offer.source, &Source::offer);
  if (!IsBigDrawn()) return Draw(offer, source.scene, source.range);
  PreferencesMgr::Instance()->receiveCoinTime = 0;
  return Draw(offer, QMAdConst::BigGiftBagDia, &DiamondOutputVO::spreeReward);
}

RewardOffer& DrawBigDiamonds() {
  const auto waiting = std::ranges::find_if(Promises::All(), IsBig);
  if (waiting != Promises::All().end()) return *waiting;
  return Draw(Promises::Make({.source = RoundOffer::card}), QMAdConst::BigGiftBagDia,
              &DiamondOutputVO::spreeReward);
}

}  // namespace velomir
