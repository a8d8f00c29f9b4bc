#include "app/rewards/spin/spin_model.h"

#include <algorithm>

#include "app/base/events/round.h"
#include "app/config/activity_tables.h"
#include "app/config/chance.h"
#include "app/config/constant_tables.h"
#include "app/config/item_tables.h"
#include "app/config/written.h"
#include "app/lobby/dialogs/celebrations.h"
#include "app/session/player_game_data.h"
#include "framework/core/config_mgr.h"
#include "framework/core/prefs_util.h"

namespace velomir {
namespace {

constexpr const char* kPrizeKey = "SpinPrize";
// The first refreshes of a player add the most.
constexpr int kLuckyRefreshes = 3;

bool IsTime(const SpinNewVO& row) {
  return VOModel<PropVO>::Instance()->GetVO(row.propID)->type == PropVO::kRocketTime;
}

void Pay(const SpinNewVO& row, int amount) {
  PlayerGameData& data = *PlayerGameData::Instance();
  switch (VOModel<PropVO>::Instance()->GetVO(row.propID)->type) {
    case PropVO::kCoins:
      data.prefs->coin += amount;
      return;
    case PropVO::kDiamonds:
      return Celebrations::CollectOffered(amount, row, "range");
    case PropVO::kRocketTime:
      // All of it, also when no more could be bought.
      data.prefs->rocketDuration += amount;
      return Raise(GamePlayUIModelMsg::UIEvent_Rocket);
    case PropVO::kWands:
      return data.AddMagic(amount);
    default:
      Log::Error("[SpinModel]The prize {} can't be paid", row.id);
  }
}

}  // namespace

std::string WritePrize(const SpinNewVO& row, int amount) {
  return IsTime(row) ? DateTimeMgr::GetTimeLeftText(amount) : WriteNumber(amount);
}

std::string WritePrizeRange(const SpinNewVO& row) {
  if (IsTime(row)) return WriteNumber(row.showLowLimit / 60) + "–" + WriteDuration(row.showUpLimit);
  return WriteNumber(row.showLowLimit) + "–" + WriteNumber(row.showUpLimit);
}

void SpinModel::OnInit() {
  prize_ = PrefsUtil::ReadObject<SpinPrize>(kPrizeKey);
}

void SpinModel::Keep() const {
  prize_ ? PrefsUtil::WriteObject(kPrizeKey, *prize_) : PrefsUtil::DeleteKey(kPrizeKey);
}

int SpinModel::DrawPrize() {
  const SpinNewVO& row = *DrawRow(VOModel<SpinNewVO>::Instance()->GetList());
  prize_ = SpinPrize{.row = row.id, .baseReward = Random::Range(row.rewardRandom[0], row.rewardRandom[1])};
  prize_->nextExtra = DrawExtra();
  Keep();
  return row.index;
}

const SpinNewVO& SpinModel::GetRow() const {
  return *VOModel<SpinNewVO>::Instance()->GetVO(prize_->row);
}

int SpinModel::GetAmount() const {
  return std::min(GetRow().rewardUpLimit, prize_->baseReward + prize_->extraReward);
}

int SpinModel::GetNextExtra() const {
  return std::min(GetRow().rewardUpLimit - GetAmount(), prize_->nextExtra);
}

bool SpinModel::IsLucky() const {
  return PreferencesMgr::Instance()->spinRefreshTotalCount < kLuckyRefreshes;
}
bool SpinModel::IsTired() const {
  return prize_->refreshCount + 1 >= CommonVOStatic::Get().spinRefreshLimit;
}

int SpinModel::DrawExtra() const {
  std::vector<SpinNewExtraVO> rows = VOModel<SpinNewExtraVO>::Instance()->GetList();
  const int most = rows.back().extraReward;
  if (IsLucky() || IsTired()) return most;
  std::erase_if(rows, [prop = GetRow().propID](const auto& row) { return row.propID != prop; });
  const SpinNewExtraVO* row = DrawRow(rows);
  return row ? row->extraReward : most;
}

void SpinModel::Raise(int extra) {
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  if (IsLucky()) {
    ++prefs.spinRefreshTotalCount;
  } else if (IsTired()) {
    ++prefs.spinRefreshConsumeCount;
  }
  ++prize_->refreshCount;
  prize_->extraReward += extra;
  prize_->nextExtra = DrawExtra();
  Keep();
}

void SpinModel::Collect() {
  const SpinNewVO& row = GetRow();
  const int amount = GetAmount();
  prize_.reset();
  Keep();
  Pay(row, amount);
}

}  // namespace velomir
