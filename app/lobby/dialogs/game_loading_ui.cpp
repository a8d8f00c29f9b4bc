#include "app/lobby/dialogs/game_loading_ui.h"

#include <algorithm>
#include <cmath>

#include "app/base/events/dialogs.h"
#include "engine/time/time.h"
#include "engine/time/tween.h"
#include "framework/core/timer_mgr.h"

namespace velomir {

void GameLoadingUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::System;
  info.isNeedUIAnimation = false;
  info.isTickUpdate = info.isWait = true;
}

void GameLoadingUI::OnOpen(const Payload& wait) {
  Com().img_loading->SetVisible(false);
  uiMask->Fade(0)->Complete();  // it keeps touches away, but a short wait can't be seen
  TimerUtil::GamePlaySimpleTimer()->AddTimer(0.5f, {this, &GameLoadingUI::RevealLoading});
  Wait(wait);
}

void GameLoadingUI::RevealLoading() {
  Com().img_loading->SetVisible(true);
  Com().tra_loading->Play();
  // Softly, and the darkness most of all: the answer may come at any moment.
  uiMask->Fade(1, 1);
  const auto appear = [this](float alpha) { Com().img_loading->SetAlpha(alpha); };
  Tween::To(&Com(), 0.f, 1.f, 0.1f, appear)->SetEase(Ease::Linear)->SetRealTime();
  appear(0);
}

// Whoever waits already only gets another time.
void GameLoadingUI::Wait(const Payload& wait) {
  const auto asked = wait.Or(WaitTimeActionClass{.waitTime = 5});
  std::erase_if(waits_, [&](const Waiting& one) { return one.action == asked.action; });
  waits_.push_back({asked.action, asked.waitTime > 0 ? Time::Get().now + asked.waitTime : INFINITY});
}

void GameLoadingUI::End(const Callback<>& action) {
  std::erase_if(waits_, [&](const Waiting& one) { return one.action == action; });
  if (waits_.empty()) Close();
}

void GameLoadingUI::Update() {
  const auto late = std::ranges::find_if(
      waits_, [](double end) { return end <= Time::Get().now; }, &Waiting::end);
  if (late == waits_.end()) return;
  const Callback<> action = late->action;
  End(action);
  action();
}

void GameLoadingUI::OnClose() {
  waits_.clear();
  TimerUtil::GamePlaySimpleTimer()->RemoveTimer({this, &GameLoadingUI::RevealLoading});
}

void GameLoadingUICtrl::AddListener() {
  Listen(UICtrlMsg::GameLoadingUI_Open, &GameLoadingUICtrl::OpenUI);
  Listen(UICtrlMsg::GameLoadingUI_Close, &GameLoadingUICtrl::CloseUI);
  Listen(AppMsg::UI_DisplayWaitTimeUI, &GameLoadingUICtrl::OpenUI);
  Listen(AppMsg::UI_DisplayWaitUI, &GameLoadingUICtrl::OpenWithoutEnd);
  Listen(AppMsg::UI_HideWaitUI, &GameLoadingUICtrl::CloseUI);
}

void GameLoadingUICtrl::OpenUI(const Payload& wait) {
  if (IsOpen()) return ui->Wait(wait);
  LogUtil::Log("ouou = open ");
  ScreenCtrl::OpenUI(wait);
}

void GameLoadingUICtrl::CloseUI(const Payload& action) {
  if (action.IsNone()) return ScreenCtrl::CloseUI({});
  if (IsOpen()) ui->End(action.Or(Callback<>()));
}

void MaskUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::System;
  info.isNeedUIAnimation = info.isNeedUIMask = false;
}

}  // namespace velomir
