#include "app/lobby/dialogs/common_congratulation_ui.h"

#include "app/base/common_item_url_mgr.h"
#include "app/base/events/dialogs.h"
#include "app/session/common_data_helper.h"
#include "engine/base/log.h"
#include "framework/core/unit_convert_util.h"

namespace velomir {

void CommonCongratulationUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::Top;
}

void CommonCongratulationUI::OnBind() {
  Com().btn_get->onClick.Add({this, &CommonCongratulationUI::OnClaim});
}

void CommonCongratulationUI::OnOpen(const Payload& args) {
  const auto request = args.Or(CongratulationInfo{});
  onConfirm_ = request.onClose;
  Com().gld_reward->SetUrl(CommonItemUrlMgr::GetCommonItemURL(request.iconKey));
  Log::Info("偶偶偶={},,{}", request.iconKey, request.textFormat);
  std::string text = request.textFormat;
  if (const auto gap = text.find("{0}"); gap != text.npos) {
    text.replace(gap, 3, UnitConvertUtil::GroupDigits(request.amount));
  }
  Log::Info("偶偶偶={}", text);
  Com().text_content->SetText(text);
  Com().tra_open->Play();
}

void CommonCongratulationUI::OnClaim() {
  Com().btn_get->SetEnabled(false);
  onConfirm_ ? Confirm() : Raise(UICtrlMsg::CongratulationUI_Close);
}

void CommonCongratulationUI::Confirm() {
  const Callback<> confirm = std::exchange(onConfirm_, {});
  confirm();
}

void CommonCongratulationUICtrl::AddListener() {
  Listen(UICtrlMsg::CongratulationUI_Open, &CommonCongratulationUICtrl::Congratulate);
  Listen(UICtrlMsg::CongratulationUI_Close, &CommonCongratulationUICtrl::CloseUI);
}

void CommonCongratulationUICtrl::CloseUI(const Payload& args) {
  if (IsOpen()) CommonDataHelper::Instance()->TryPlayInterstitial();
  QueuedScreenCtrl::CloseUI(args);
}

}  // namespace velomir
