#include "app/rewards/spin/spin_extra_ui.h"

#include <cmath>

#include "app/ads/videos/paid_videos.h"
#include "app/config/activity_tables.h"
#include "app/config/item_tables.h"
#include "app/config/text.h"
#include "app/rewards/spin/spin_model.h"
#include "app/session/ads_const.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/doors.h"
#include "app/session/reward_requests.h"
#include "app/session/statistic_const.h"
#include "framework/core/module_mgr.h"

namespace velomir {
namespace {

constexpr float kCountTime = RewardAniConst::countUpDuration / 2;

}  // namespace

// Its buttons go through the controller, which pays.
void SpinExtraUI::OnBind() {
  Com().btn_close->onClick.Add({this, &SpinExtraUI::Collect});
  Com().btn_collect->onClick.Add({this, &SpinExtraUI::Collect});
  Com().btn_watchAD->onClick.Add({this, &SpinExtraUI::OnWatchAdClick});
}

void SpinExtraUI::OnOpen(const Payload&) {
  const SpinNewVO row = SpinModel::GetRow();
  Com().offer->SetPicture(row.icon);
  Com().text_youCanOnlyGet->SetText(GetText("Spin_Most", WritePrize(row, row.rewardUpLimit)));
  if (row.propID == PropVO::kDiamonds) ShowDiamondOutlook(*Com().text_youCanOnlyGet);
}

// Another phone may have collected the prize, or raised it.
void SpinExtraUI::Refresh() {
  if (!SpinModel::HasPrize()) return CloseAtOnce();
  if (!count_) ShowAmount();
}

UiObject* SpinExtraUI::GetCloseButton() const {
  if (Com().btn_close->IsShown()) return Com().btn_close.Get();
  return Com().btn_collect.Get();
}

void SpinExtraUI::ShowAmount() {
  const SpinNewVO row = SpinModel::GetRow();
  const std::string amount = WritePrize(row, SpinModel::GetAmount());
  Com().offer->amount->SetText(amount);
  Com().offer->sentence->SetText(GetText(fmt::format("Won_Prize_{}", row.propID), amount));
  const RewardOffer* extra = SpinModel::GetExtra();
  Com().cont_state->Select(extra ? SpinExtraComponent::State::more : SpinExtraComponent::State::most);
  if (extra)
    Com().btn_watchAD->SetText(GetText("Spin_Add", WritePrize(row, static_cast<int>(extra->amount))));
}

void SpinExtraUI::PlayCountUp(int from) {
  ShowAmount();
  const auto show = [&text = *Com().offer->amount, row = SpinModel::GetRow()](float amount) {
    text.SetText(WritePrize(row, static_cast<int>(std::lround(amount))));
  };
  show(static_cast<float>(from));
  count_ = Tween::To(Com().offer->amount.Get(), static_cast<float>(from),
                     static_cast<float>(SpinModel::GetAmount()), kCountTime, show);
}

void SpinExtraUI::Collect() {
  Raise(UICtrlMsg_Logic::SpinExtraUI_Close);
}

void SpinExtraUI::OnWatchAdClick() {
  ChannelMgr::Instance()->SendEvent(StatisticConst::spin_extra_ad_btn_click);
  if (const RewardOffer* extra = SpinModel::GetExtra()) PaidVideos::Instance()->Watch(*extra);
}

void SpinExtraUICtrl::AddListener() {
  DialogCtrl::AddListener();
  Doors::Add(UICtrlMsg_Logic::SpinExtraUI_Open, {&SpinModel::HasPrize});
  PaidVideos::Instance()->SetReward(QMAdConst::Spin_Extra, {this, &SpinExtraUICtrl::PayExtra});
}

void SpinExtraUICtrl::OpenUI(const Payload& args) {
  if (SpinModel::HasPrize()) DialogCtrl::OpenUI(args);
}

void SpinExtraUICtrl::CloseUI(const Payload& args) {
  DialogCtrl::CloseUI(args);
  if (SpinModel::HasPrize()) Find<SpinModel>()->Collect();
}

void SpinExtraUICtrl::PayExtra(const RewardOffer& extra) {
  const int before = SpinModel::HasPrize() ? SpinModel::GetAmount() : 0;
  Find<SpinModel>()->Raise(extra);
  if (!IsOpen() || !SpinModel::HasPrize()) return;
  SpinModel::GetExtra() ? ui->PlayCountUp(before) : CloseUI({});  // it can't be raised any more
}

}  // namespace velomir
