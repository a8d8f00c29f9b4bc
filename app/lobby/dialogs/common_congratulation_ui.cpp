#include "app/lobby/dialogs/common_congratulation_ui.h"

#include "app/base/common_item_url_mgr.h"
#include "app/base/events/dialogs.h"
#include "app/config/text.h"
#include "app/session/channel_mgr.h"

namespace velomir {

void CommonCongratulationUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::Top;
}

void CommonCongratulationUI::OnBind() {
  Com().btn_get->onClick.Add({this, &CommonCongratulationUI::OnCollectClick});
}

void CommonCongratulationUI::OnOpen(const Payload& args) {
  info_ = args.Or(CongratulationInfo{});
  FillRewardIcon();
  FillContentText();
  Com().tra_open->Play();
}

void CommonCongratulationUI::FillRewardIcon() {
  Com().gld_reward->SetUrl(CommonItemUrlMgr::GetCommonItemURL(info_.iconKey));
  LogUtil::Log("偶偶偶={},,{}", info_.iconKey, info_.textFormat);
}

void CommonCongratulationUI::FillContentText() {
  const std::string text = FillText(info_.textFormat, {WriteNumber(info_.amount)});
  LogUtil::Log("偶偶偶={} bytes", text.size());
  Com().text_content->SetText(text);
}

void CommonCongratulationUI::OnCollectClick() {
  Com().btn_get->SetEnabled(false);
  info_.onClose ? Collect() : Raise(UICtrlMsg::CongratulationUI_Close);
}

void CommonCongratulationUI::Collect() {
  const Callback<> collect = std::exchange(info_.onClose, {});
  collect();
}

void CommonCongratulationUICtrl::AddListener() {
  Listen(UICtrlMsg::CongratulationUI_Open, &CommonCongratulationUICtrl::Congratulate);
  Listen(UICtrlMsg::CongratulationUI_Close, &CommonCongratulationUICtrl::CloseUI);
}

void CommonCongratulationUICtrl::CloseUI(const Payload& args) {
  if (IsOpen()) ChannelMgr::Instance()->TryPlayInterstitial();
  QueuedScreenCtrl::CloseUI(args);
}

}  // namespace velomir
