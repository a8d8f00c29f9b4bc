#include "app/lobby/dialogs/reward_transition_ui.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/base/common_const.h"
#include "app/base/common_item_url_mgr.h"
#include "app/base/events/balances.h"
#include "app/base/events/dialogs.h"
#include "app/config/written.h"
#include "engine/ui/button.h"
#include "framework/core/unit_convert_util.h"
#include "framework/media/audio_mgr.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {
namespace {

constexpr int kIcons = 7;
constexpr float kBump = 1.12f;

bool IsIn(const UiObject* part, const UiObject& screen) {
  while (part && part != &screen) part = part->GetParent();
  return part;
}

std::string AmountText(RewardAniType type, double amount) {
  switch (type) {
    case RewardAniType::cash:
      return WriteCents(amount);
    case RewardAniType::diamond:
      return WriteNumber(amount);
    default:
      return UnitConvertUtil::ConvertFloatUnitStr(amount, 2);
  }
}

}  // namespace

void RewardTransitionUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::System;
  info.isNeedUIAnimation = info.isClosetWorldRaycast = false;
  info.uiMaskCustomColor = {0, 0, 0, 0};  // nothing can be touched, and everything be seen
}

void RewardTransitionUI::Fly(const RewardAniData& data) {
  data_ = data;
  uiInfo.isNeedUIMask = CommonConst::RewardUIIsNeedMask();
  Open();
  if (!IsOpen()) OnCountFinish();
}

void RewardTransitionUI::OnOpen(const Payload&) {
  const auto [point, text] = ctrl_.GetLanding(data_.aniType);
  if (data_.flyTarget == Vec2{}) data_.flyTarget = point;
  countText_ = data_.countText;
  if (!countText_ && data_.aniType != RewardAniType::coin) countText_ = text;  // nobody shows coins
  if (countText_) {
    const std::string& text = countText_->GetText();
    lead_ = text.substr(0, std::min(text.find_first_of("0123456789"), text.size()));
    if (!ctrl_.IsCounting(*countText_)) SetCountText(data_.fromValue);
  }
  if (data_.topObject) UIMgr::Instance()->SetGObjectLayer(UILayerType::System, {data_.topObject.Get()});
  AimIcons();
  Com().gain->SetVisible(data_.isNews);
  const double gain = data_.toValue - data_.fromValue;
  Com().text_gain->SetText("+" +
                           (data_.aniType == RewardAniType::cash ? WriteMoney(gain) : WriteNumber(gain)));
  UiTransition& flight = *Com().tra_rewardAni;
  flight.SetHook("startMove", {this, &RewardTransitionUI::OnStartMove});
  flight.SetHook("EndAni", {this, &RewardTransitionUI::Close});
  flight.Play();
}

void RewardTransitionUI::AimIcons() {
  const std::string picture = CommonItemUrlMgr::GetCommonItemURL(
      data_.aniType == RewardAniType::cash ? RewardAniConst::cashIconKey : RewardAniConst::diamondIconKey);
  for (int i = 1; i <= kIcons; ++i) {
    const std::string number = std::to_string(i);
    dynamic_cast<UiLoader&>(*Com().FindPart("gld_reward" + number)).SetUrl(picture);
    Com().tra_rewardAni->SetValue("endMove" + number, data_.flyTarget);
    Com().tra_rewardAni->SetHook("endMove" + number, {this, &RewardTransitionUI::OnIconLand});
  }
}

void RewardTransitionUI::OnIconLand() {
  AudioMgr::Instance()->PlayDynamicEffect(data_.soundName.empty() ? RewardAniConst::defaultSoundName
                                                                  : data_.soundName);
  if (!countText_) return;
  // In the top bar the whole pill jumps.
  UiObject* jumping = countText_.Get();
  if (!data_.countText) jumping = countText_->GetParent();
  Tween::To(jumping, kBump, 1.f, 0.2f, [jumping](float scale) { jumping->SetScale(scale); });
}

void RewardTransitionUI::OnStartMove() {
  if (!countText_) return;
  ctrl_.TakeText(*countText_);
  count_ = Tween::To(this, 0.f, 1.f, RewardAniConst::countUpDuration, [this](float progress) {
             SetCountText(data_.fromValue + (data_.toValue - data_.fromValue) * progress);
           })->OnComplete({this, &RewardTransitionUI::OnCounted});
}

// The top bar goes back beneath in the frame in which a congratulation leaves, not as one more change.
void RewardTransitionUI::OnCounted() {
  OnCountFinish();
  Close();
}

void RewardTransitionUI::SetCountText(double amount) {
  if (countText_) countText_->SetText(lead_ + AmountText(data_.aniType, amount));
}

void RewardTransitionUI::StopCounting() {
  if (count_) count_->Kill();
  OnCountFinish();
}

void RewardTransitionUI::OnCountFinish() {
  count_ = nullptr;
  const Callback<> done = std::exchange(data_.onDone, {});
  done();
}

void RewardTransitionUI::OnClose() {
  if (data_.topObject) UIMgr::Instance()->ResetGObjectLayer({data_.topObject.Get()});
  StopCounting();
  ctrl_.OnFlightOver();
}

void RewardTransitionUICtrl::AddListener() {
  Listen(UICtrlMsg::C_OpenRewardTrasitionUI, &RewardTransitionUICtrl::OpenUI);
  Listen(UICtrlMsg::C_CloseRewardTrasitionUI, &RewardTransitionUICtrl::CloseUI);
  Listen(CtrlMsg::SetRewardConst, &RewardTransitionUICtrl::OnSetRewardConst);
  Listen(AppMsg::UIEvent_UIOpen, &RewardTransitionUICtrl::OnScreenOpen);
}

void RewardTransitionUICtrl::OnSetRewardConst(const RewardAnchors& anchors) {
  std::erase_if(anchors_, [](const RewardAnchors& one) { return !one.secondText && !one.thirdText; });
  const auto known = std::ranges::find_if(anchors_, [&](const RewardAnchors& one) {
    return one.secondText == anchors.secondText && one.thirdText == anchors.thirdText;
  });
  known == anchors_.end() ? anchors_.push_back(anchors) : void(*known = anchors);
}

RewardTransitionUICtrl::Landing RewardTransitionUICtrl::GetLanding(RewardAniType type) const {
  for (auto one = anchors_.rbegin(); one != anchors_.rend(); ++one) {
    const Landing landing = type == RewardAniType::cash ? Landing{one->thirdPoint, one->thirdText}
                                                        : Landing{one->secondPoint, one->secondText};
    if (landing.text) return landing;
  }
  return {};
}

void RewardTransitionUICtrl::OpenUI(const Payload& args) {
  const auto* data = args.Get<RewardAniData>();
  if (!data) return;
  if (!data->topObject) LiftBalance(GetLanding(data->aniType).text.Get());
  CommonConst::SetRewardAniStatus(true);
  GetIdleView().Fly(*data);
}

// Out of the darkness beneath a dialog, softly.
void RewardTransitionUICtrl::LiftBalance(const UiText* text) {
  if (!text) return;
  const BaseUI* bar = UIMgr::Instance()->GetDynamicUI("BasicInfoUI");
  UiObject* const balance =
      bar && IsIn(text, *bar->baseUI) ? bar->baseUI.Get() : dynamic_cast<UiButton*>(text->GetParent());
  if (!balance) return;
  if (lifted_ != balance) {
    LowerBalance();
    lifted_ = balance;
    UIMgr::Instance()->SetGObjectLayer(UILayerType::Animation, {balance});
  }
  Light(1);
}

Tween* RewardTransitionUICtrl::Light(float share) {
  if (next_) next_->Kill();
  const auto light = [this](float now) {
    light_ = now;
    if (lifted_) lifted_->SetLight(Lerp(UIMgr::Instance()->GetLight(), 1, now));
  };
  light(light_);
  next_ = Tween::To(this, light_, share, UIMask::kFadeTime, light)->SetRealTime();
  return next_.Get();
}

// Ends the one flight that it names; what was to follow that follows.
void RewardTransitionUICtrl::CloseUI(const Payload& flight) {
  if (!flight.Is<Ref<RewardTransitionUI>>()) return;
  if (const Ref<RewardTransitionUI> view = *flight.Get<Ref<RewardTransitionUI>>()) view->Close();
}

RewardTransitionUI& RewardTransitionUICtrl::GetIdleView() {
  for (const auto& view : views_) {
    if (!view->IsOpen()) return *view;
  }
  Make<RewardTransitionUI>([this](Owned<RewardTransitionUI> made) { views_.push_back(std::move(made)); },
                           *this);
  return *views_.back();
}

bool RewardTransitionUICtrl::IsFlying() const {
  return std::any_of(views_.begin(), views_.end(), [](const auto& view) { return view->IsOpen(); });
}

bool RewardTransitionUICtrl::IsCounting(const UiText& text) const {
  return std::any_of(views_.begin(), views_.end(), [&](const auto& view) { return view->IsCounting(text); });
}

void RewardTransitionUICtrl::TakeText(const UiText& text) {
  for (const auto& view : views_) {
    if (view->IsCounting(text)) return view->StopCounting();
  }
}

void RewardTransitionUICtrl::OnFlightOver() {
  if (IsFlying()) return;
  CommonConst::SetRewardAniStatus(false);
  if (!lifted_) return;
  // The last darkness goes with its dialog. The balance waits above it instead of blinking.
  const BaseUI* front = UIMgr::Instance()->GetFrontDialog();
  Dim(front && front->uiMask ? 0 : UIMgr::kAnimationTime + UIMask::kFadeTime);
}

void RewardTransitionUICtrl::OnScreenOpen(const Ref<BaseUI>& screen) {
  if (!lifted_ || !screen) return;
  if (screen->uiInfo.IsPage()) return LowerBalance();  // or it would cover the page's title
  if (!IsFlying() && screen->uiMask) Dim();
}

// It gets as dark as what lies beneath the dialogs, and goes back there.
void RewardTransitionUICtrl::Dim(float delay) {
  Light(0)->SetDelay(delay)->OnComplete({this, &RewardTransitionUICtrl::LowerBalance});
}

void RewardTransitionUICtrl::LowerBalance() {
  if (next_) next_->Kill();
  light_ = 0;
  if (!lifted_) return;
  UIMgr::Instance()->ResetGObjectLayer({lifted_.Get()});
  lifted_->SetLight(1);
  lifted_ = nullptr;
}

}  // namespace velomir
