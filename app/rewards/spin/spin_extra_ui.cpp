#include "app/rewards/spin/spin_extra_ui.h"

#include <cmath>

#include "app/ads/videos/paid_videos.h"
#include "app/config/activity_tables.h"
#include "app/config/text.h"
#include "app/rewards/spin/spin_model.h"
#include "app/session/ads_const.h"
#include "app/session/channel_mgr.h"
#include "app/session/doors.h"
#include "app/session/statistic_const.h"
#include "framework/core/module_mgr.h"

namespace velomir {
namespace {

constexpr float kCountTime = 0.25f;

}  // namespace

// Its buttons go through the controller, which pays.
void SpinExtraUI::SetUIInfo(UIInfo& info) {
  Dialog::SetUIInfo(info);
  info.isNeedUIAnimation = false;
}

void SpinExtraUI::OnBind() {
  Com().btn_close->onClick.Add({this, &SpinExtraUI::Collect});
  Com().btn_collect->onClick.Add({this, &SpinExtraUI::Collect});
  Com().btn_watchAD->onClick.Add({this, &SpinExtraUI::OnWatchClick});
}

void SpinExtraUI::OnOpen(const Payload&) {
  const SpinNewVO& row = Find<SpinModel>()->GetRow();
  Com().offer->SetPicture(row.icon);
  Com().offer->sentence->SetText(GetText(fmt::format("Spin_Prize_{}", row.propID)));
  Com().text_most->SetText(GetText("Spin_Most", WritePrize(row, row.rewardUpLimit)));
  ShowAmount();
}

void SpinExtraUI::ShowAmount() {
  const SpinModel& model = *Find<SpinModel>();
  const int extra = model.GetNextExtra();
  Com().offer->amount->SetText(WritePrize(model.GetRow(), model.GetAmount()));
  Com().btn_watchAD->SetText(GetText("Spin_Add", WritePrize(model.GetRow(), extra)));
  Com().cont_state->Select(extra > 0 ? GetMoreCom::State::more : GetMoreCom::State::most);
}

void SpinExtraUI::CountUp(int from) {
  ShowAmount();
  UiText& text = *Com().offer->amount;
  const SpinModel& model = *Find<SpinModel>();
  Tween::To(&text, static_cast<float>(from), static_cast<float>(model.GetAmount()), kCountTime,
            [&text, row = model.GetRow()](float amount) {
              text.SetText(WritePrize(row, static_cast<int>(std::lround(amount))));
            });
}

void SpinExtraUI::Collect() {
  Raise(UICtrlMsg_Logic::SpinExtraUI_Close);
}

void SpinExtraUI::OnWatchClick() {
  ChannelMgr::Instance()->SendEvent(StatisticConst::spin_extra_ad_btn_click);
  PaidVideos::Instance()->Watch({.scene = QMAdConst::Spin_Extra,
                                 .amount = double(Find<SpinModel>()->GetNextExtra()),
                                 .watched = StatisticConst::spin_extra_ad_btn_click_success});
}

void SpinExtraUICtrl::AddListener() {
  DialogCtrl::AddListener();
  Doors::Add(UICtrlMsg_Logic::SpinExtraUI_Open, {[] { return Find<SpinModel>()->HasPrize(); }});
  PaidVideos::Instance()->SetReward(QMAdConst::Spin_Extra, {this, &SpinExtraUICtrl::PayExtra});
}

void SpinExtraUICtrl::OpenUI(const Payload& args) {
  if (Find<SpinModel>()->HasPrize()) DialogCtrl::OpenUI(args);
}

void SpinExtraUICtrl::CloseUI(const Payload& args) {
  DialogCtrl::CloseUI(args);
  if (SpinModel& model = *Find<SpinModel>(); model.HasPrize()) model.Collect();
}

void SpinExtraUICtrl::PayExtra(const RewardOffer& extra) {
  SpinModel& model = *Find<SpinModel>();
  if (!model.HasPrize()) return;
  const int before = model.GetAmount();
  model.Raise(static_cast<int>(extra.amount));
  if (IsOpen()) ui->CountUp(before);
}

}  // namespace velomir
