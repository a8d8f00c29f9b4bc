#include "app/rewards/spin/spin_ui.h"

#include <algorithm>
#include <cmath>

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/round.h"
#include "app/base/events/start.h"
#include "app/config/chance.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/rewards/spin/spin_model.h"
#include "app/session/ads_const.h"
#include "app/session/channel_mgr.h"
#include "app/session/doors.h"
#include "app/session/player_game_data.h"
#include "app/session/statistic_const.h"
#include "app/session/task_progress_data.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/media/audio_mgr.h"

namespace velomir {
namespace {

constexpr float kFullTurn = 360;
constexpr float kTurns = 10;

}  // namespace

void SpinChanceItem::Refresh() {
  const SpinNewVO& row = *data.Get<SpinNewVO>();
  component->SetPicture(row.icon);
  component->SetText(WritePrizeRange(row));
  component->chance->SetText(
      WritePercent(GetWeight(row) / static_cast<double>(SumWeights(SpinModel::GetSlots()))));
}

void SpinUI::OnBind() {
  Dialog::OnBind();
  Com().btn_free->onClick.Add({this, &SpinUI::OnFreeClick});
}

void SpinUI::AddListener() {
  Listen(GamePlayUIModelMsg::UIEvent_Spin_Cold, &SpinUI::Refresh);
}

void SpinUI::OnOpen(const Payload&) {
  isSpinning_ = false;
  FillWheel();
}

void SpinUI::FillWheel() {
  const SpinWheelComponent& wheel = *Com().com_spin;
  const Ref<SpinItemBinding> slots[] = {wheel.item_0, wheel.item_1, wheel.item_2, wheel.item_3,
                                        wheel.item_4, wheel.item_5, wheel.item_6, wheel.item_7};
  const std::vector<SpinNewVO> rows = SpinModel::GetSlots();
  for (std::size_t i = 0; i < std::size(slots); ++i) {
    slots[i]->SetVisible(i < rows.size());
    if (i >= rows.size()) continue;
    slots[i]->SetText(WritePrizeRange(rows[i]));
    slots[i]->SetPicture(rows[i].icon);
  }
  chances_.Show(*Com().list_chances, rows);
}

void SpinUI::Refresh() {
  if (isSpinning_) return;
  const PreferencesMgr& prefs = *PreferencesMgr::Instance();
  const int most = CommonVOStatic::Get().spinCountLimit;
  const bool isPaused = prefs.spinColdStamp > 0;
  const auto left = std::max<std::int64_t>(0, DateTimeMgr::GetServerCurrTimeInterval(prefs.spinColdStamp));
  Com().spinCDTip->Select(isPaused ? SpinComponent::SpinCDTip::paused : SpinComponent::SpinCDTip::ready);
  // New tables may have lowered the limit; one more is there all the same.
  Com().text_spinCD->SetText(isPaused ? GetText("Spin_Pause", DateTimeMgr::GetTimeLeftText(left))
                                      : GetText("Spin_Left", std::max(1, most - prefs.spinCount), most));
  Com().btn_free->SetEnabled(!isPaused && SumWeights(SpinModel::GetSlots()) > 0);
  Com().btn_close->SetEnabled(true);
}

void SpinUI::OnFreeClick() {
  ChannelMgr::Instance()->SendEvent(StatisticConst::spin_ad_btn_click);
  PaidVideos::Instance()->Watch(
      {.scene = QMAdConst::LUCK_SPIN_EVENT, .watched = StatisticConst::spin_ad_btn_click_success});
}

void SpinUI::RotateWheel(int slot) {
  isSpinning_ = true;
  Com().btn_free->SetEnabled(false);
  Com().btn_close->SetEnabled(false);
  AudioMgr::Instance()->PlayDynamicEffect("SpinAudio");
  const SpinWheelComponent& wheel = *Com().com_spin;
  const float start = std::ceil(wheel.turning->GetRotation() / kFullTurn) * kFullTurn;
  constexpr float kStep = kFullTurn / SpinModel::kSlots;
  wheel.spin->SetValue("end", start + kTurns * kFullTurn - kStep * static_cast<float>(slot));
  wheel.spin->Play({this, &SpinUI::OnWheelStopped});
}

void SpinUI::OnWheelStopped() {
  isSpinning_ = false;
  AudioMgr::Instance()->PlayDynamicEffect("RewardAudio");
  Refresh();
  Raise(UICtrlMsg_Logic::SpinExtraUI_Open);
}

void SpinUICtrl::AddListener() {
  DialogCtrl::AddListener();
  // Each turn takes a video, and brings nothing that is the player's already.
  Doors::Add(UICtrlMsg_Logic::Ctrl_SpinOpen,
             {.findGain = [] { return SpinModel::HasPrize() ? Gain::free : Gain::none; }});
  Listen(CtrlMsg::OpenSpin, &SpinUICtrl::OpenUI);
  PaidVideos::Instance()->SetReward(QMAdConst::LUCK_SPIN_EVENT, {this, &SpinUICtrl::PaySpin});
}

// A prize that was won when the game ended comes first.
void SpinUICtrl::OpenUI(const Payload& args) {
  DialogCtrl::OpenUI(args);
  if (SpinModel::HasPrize()) Raise(UICtrlMsg_Logic::SpinExtraUI_Open);
}

void SpinUICtrl::PaySpin() {
  SpinModel& model = *Find<SpinModel>();
  if (model.HasPrize()) model.Collect();
  const auto slot = model.DrawPrize();
  if (!slot) return;  // the wheel stands still
  TaskProgressData::Instance()->AddCounterAndNotify("play_N_Free_Lucky_Spin", 1);
  IsOpen() ? ui->RotateWheel(*slot) : Raise(UICtrlMsg_Logic::SpinExtraUI_Open);
  PlayerGameData::Instance()->CountSpin();
}

}  // namespace velomir
