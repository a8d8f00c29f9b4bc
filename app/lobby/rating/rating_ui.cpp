#include "app/lobby/rating/rating_ui.h"

#include "app/base/events/rating.h"
#include "framework/platform/channel.h"

namespace velomir {

void FullRateUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::Top;
}

void FullRateUI::OnOpen(const Payload&) {
  Com().btn_rateUs->onClick.Add({this, &FullRateUI::OpenStorePage});
  Com().btn_close->onClick.Add({this, &FullRateUI::Close});
}

void FullRateUI::OpenStorePage() {
  Channel::Current().openAppInGooglePlay();
}

void FullRateUICtrl::AddListener() {
  Listen(UICtrlMsg::C_OpenFullRateUI, &FullRateUICtrl::OpenUI);
  Listen(UICtrlMsg::C_CloseFullRateUI, &FullRateUICtrl::CloseUI);
}

void FeedBackUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::Top;
}

void FeedBackUI::OnOpen(const Payload&) {
  Com().btn_feedback->onClick.Add({this, &FeedBackUI::SendFeedback});
  Com().btn_close->onClick.Add({this, &FeedBackUI::Close});
}

void FeedBackUI::SendFeedback() {
  Channel::Current().feedback("");
}

void FeedBackUICtrl::AddListener() {
  Listen(UICtrlMsg::C_OpenFeedBackUI, &FeedBackUICtrl::OpenUI);
  Listen(UICtrlMsg::C_CloseFeedBackUI, &FeedBackUICtrl::CloseUI);
}

}  // namespace velomir
