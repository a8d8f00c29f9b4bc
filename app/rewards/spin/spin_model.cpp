#include "app/rewards/spin/spin_model.h"

#include <algorithm>

#include "app/base/events/dialogs.h"
#include "app/base/events/round.h"
#include "app/config/chance.h"
#include "app/config/constant_tables.h"
#include "app/config/item_tables.h"
#include "app/config/written.h"
#include "app/lobby/dialogs/celebrations.h"
#include "app/session/ads_const.h"
#include "app/session/player_game_data.h"
#include "app/session/reward_requests.h"
#include "app/session/statistic_const.h"
#include "framework/core/config_mgr.h"

namespace velomir {
namespace {

// The first refreshes of a player add the most.
constexpr int kLuckyRefreshes = 3;

// 0 for one that newer tables no longer have.
int GetType(int prop) {
  const PropVO* row = BaseVOModel<PropVO>::Instance()->GetVO(prop);
  return row ? row->type : 0;
}

bool IsTime(const SpinNewVO& row) {
  return GetType(row.propID) == PropVO::kRocketTime;
}

bool IsLucky() {
  return PreferencesMgr::Instance()->spinRefreshTotalCount < kLuckyRefreshes;
}
bool IsTired(const RewardOffer& prize) {
  return prize.raised + 1 >= CommonVOStatic::Get().spinRefreshLimit;
}

int DrawMore(const RewardOffer& prize) {
  std::vector<SpinNewExtraVO> rows = BaseVOModel<SpinNewExtraVO>::Instance()->GetList();
  const int most = rows.back().extraReward;
  if (IsLucky() || IsTired(prize)) return most;
  std::erase_if(rows, [&](const auto& row) { return row.propID != prize.prop; });
  const SpinNewExtraVO* row = DrawRow(rows);
  return row ? row->extraReward : most;
}

void Congratulate(CongratulateKind kind, int amount) {
  Raise(UICtrlMsg_Logic::Ctrl_CongratulateUI_Open, CongratulateRequest{.kind = kind, .amount = amount});
}

}  // namespace

std::string WritePrize(const SpinNewVO& row, int amount) {
  return IsTime(row) ? DateTimeMgr::GetTimeLeftText(amount) : WriteNumber(amount);
}

std::string WritePrizeRange(const SpinNewVO& row) {
  if (IsTime(row)) return WriteNumber(row.showLowLimit / 60) + "–" + WriteDuration(row.showUpLimit);
  return WriteNumber(row.showLowLimit) + "–" + WriteNumber(row.showUpLimit);
}

std::vector<SpinNewVO> SpinModel::GetSlots() {
  std::vector<SpinNewVO> rows = BaseVOModel<SpinNewVO>::Instance()->GetList();
  rows.resize(std::min<std::size_t>(rows.size(), kSlots));
  return rows;
}

std::optional<int> SpinModel::DrawPrize() {
  const std::vector<SpinNewVO> slots = GetSlots();
  const SpinNewVO* row = DrawRow(slots);
  if (!row) return {};
  LogUtil::Log("找到id:{},idx:{}", row->id, row->index);
  Promises::Make({.scene = QMAdConst::LUCK_SPIN_EVENT,
                  .amount = double(Random::Range(row->rewardRandom[0], row->rewardRandom[1])),
                  .row = row->index,
                  .cell = {*row, "range"},
                  .source = RoundOffer::wheel,
                  .prop = row->propID});
  DrawExtra();
  return row->index;
}

bool SpinModel::HasPrize() {
  constexpr int kKnown[] = {PropVO::kCoins, PropVO::kDiamonds, PropVO::kRocketTime, PropVO::kWands};
  const RewardOffer* prize = Promises::Find(RoundOffer::wheel);
  return prize && std::ranges::count(kKnown, GetType(prize->prop));
}

// Tables may have been replaced since. What was won stays what it is.
SpinNewVO SpinModel::FindRow(const RewardOffer& prize) {
  const auto& rows = BaseVOModel<SpinNewVO>::Instance()->GetList();
  const SpinNewVO* row = BaseVOModel<SpinNewVO>::Instance()->GetVOByIndex(prize.row);
  if (row && row->propID == prize.prop) return *row;
  const auto like = std::ranges::find(rows, prize.prop, &SpinNewVO::propID);
  SpinNewVO gone = like == rows.end() ? SpinNewVO() : *like;
  gone.index = prize.row;
  gone.propID = prize.prop;
  gone.rewardUpLimit = static_cast<int>(prize.amount);
  return gone;
}

void SpinModel::DrawExtra() {
  const RewardOffer& prize = *Promises::Find(RoundOffer::wheel);
  const int extra = std::min(GetRow().rewardUpLimit - GetAmount(), DrawMore(prize));
  if (extra <= 0) return;
  Promises::Make({.scene = QMAdConst::Spin_Extra,
                  .amount = double(extra),
                  .row = prize.row,
                  .cell = {GetRow(), "range"},
                  .watched = StatisticConst::spin_extra_ad_btn_click_success,
                  .source = RoundOffer::wheelMore,
                  .prop = prize.prop});
}

void SpinModel::Raise(const RewardOffer& extra) {
  RewardOffer* prize = Promises::Find(RoundOffer::wheel);
  // Another phone may have collected it meanwhile.
  if (!prize || extra.source != RoundOffer::wheelMore) return GrantReward(extra);
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  if (IsLucky()) {
    ++prefs.spinRefreshTotalCount;
  } else if (IsTired(*prize)) {
    ++prefs.spinRefreshConsumeCount;
  }
  ++prize->raised;
  prize->amount += extra.amount;
  // Newer tables may allow more.
  prize->cell = extra.cell;
  prize->tables = extra.tables;
  DrawExtra();
}

void SpinModel::Collect() {
  if (const RewardOffer* extra = GetExtra()) Promises::Drop(*extra);
  Promises::Pay(*Promises::Find(RoundOffer::wheel), {this, &SpinModel::GrantReward});
}

void SpinModel::GrantReward(const RewardOffer& prize) {
  PlayerGameData& data = *PlayerGameData::Instance();
  const int amount = static_cast<int>(prize.amount);
  switch (GetType(prize.prop)) {
    case PropVO::kCoins:
      data.prefs->coin += amount;
      return Congratulate(CongratulateKind::coin, amount);
    case PropVO::kDiamonds:
      return Celebrations::PresentCreditGain(amount, prize.cell);
    case PropVO::kRocketTime:
      // All of it, also when no more could be bought.
      data.prefs->rocketDuration += amount;
      velomir::Raise(GamePlayUIModelMsg::UIEvent_Rocket);
      return Congratulate(CongratulateKind::rocket, amount);
    case PropVO::kWands:
      data.AddMagic(amount);
      return Congratulate(CongratulateKind::magic, amount);
    default:
      LogUtil::LogError("[SpinModel]The prize {} can't be paid", prize.row);
  }
}

}  // namespace velomir
