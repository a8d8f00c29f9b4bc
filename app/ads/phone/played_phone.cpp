#include "app/ads/phone/played_phone.h"

#include "app/base/settings.h"
#include "framework/core/timer_mgr.h"

namespace velomir {
namespace {

constexpr float kVideoTime = 5;  // seconds

void SetAboveEverything(UIInfo& info) {
  info.layerType = UILayerType::System;
  info.isNeedUIAnimation = info.isNeedUIMask = false;
}

}  // namespace

void PlayedVideoUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  SetAboveEverything(info);
}

void PlayedVideoUI::OnBind() {
  Com().btn_close->onClick.Add({this, &PlayedVideoUI::OnCloseClick});
  Com().btn_fail->onClick.Add({this, &PlayedVideoUI::OnFailClick});
}

void PlayedVideoUI::OnOpen(const Payload&) {
  Com().bar->SetValue(0);
  Com().bar->TweenValue(100, kVideoTime);
  TimerUtil::GlobalSimpleTimer()->AddTimer(kVideoTime, {this, &PlayedVideoUI::OnWatched});
}

void PlayedVideoUI::End(const char* course) {
  TimerUtil::GlobalSimpleTimer()->RemoveTimer({this, &PlayedVideoUI::OnWatched});
  if (auto* host = dynamic_cast<DesktopHost*>(&Host::Current())) host->EndVideo(course);
}

void ToastUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  SetAboveEverything(info);
  info.isClosetWorldRaycast = false;
}

void ToastUI::Show(const std::string& text) {
  if (!IsOpen()) Open();
  Com().text_toast->SetText(text);
  Com().show->Play({this, &ToastUI::Close});
}

void PlayedPhoneCtrl::AddListener() {
  // It has paid by then.
  Listen(ChannelRawMsg::OnVideoAdClosed, &PlayedPhoneCtrl::CloseUI);
  Listen(ChannelRawMsg::OnVideoAdFaiToLoaded, &PlayedPhoneCtrl::CloseUI);
  auto* host = dynamic_cast<DesktopHost*>(&Host::Current());
  if (!host) return;
  host->signInKey = Settings::Read().signInKey;
  host->onShowVideo = {this, &PlayedPhoneCtrl::OnShowVideo};
  host->onToast = {this, &PlayedPhoneCtrl::OnToast};
}

void PlayedPhoneCtrl::OnToast(const std::string& text) {
  if (!toast_) Make<ToastUI>([this](Owned<ToastUI> made) { toast_ = std::move(made); });
  toast_->Show(text);
}

void PlayedPhoneCtrl::OnDispose() {
  toast_.reset();
  ScreenCtrl::OnDispose();
}

}  // namespace velomir
