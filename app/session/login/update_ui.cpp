#include "app/session/login/update_ui.h"

#include "app/base/common_const.h"
#include "app/base/events/login.h"
#include "engine/base/json.h"
#include "framework/core/module_mgr.h"
#include "framework/platform/channel.h"

namespace velomir {

void UpdataUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::System;
}

void UpdataUI::OnBind() {
  Com().com_buttomStatus->btn_update->onClick.Add({this, [] { Find<UpdataUICtrl>()->GoToUpdate(); }});
  Com().com_buttomStatus->btn_cancel->onClick.Add({this, [this] { baseUICtrl->CloseUI({}); }});
  Com().btn_close->onClick.Add({this, [this] { baseUICtrl->CloseUI({}); }});
}

void UpdataUI::Show(int kind, const velomir::Update& update) {
  Com().cont_kind->Select(kind);
  Com().com_buttomStatus->cont_showStatus->Select(kind);
  // The text table is read after the login, which this may hold up.
  Com().text_version->SetText(update.ver.empty() ? "A new version is there" : "Version " + update.ver);
  if (!update.log.empty()) Com().text_news->SetText(update.log);
}

void UpdataUICtrl::AddListener() {
  Listen(UICtrlMsg::UpdateUI_ShowNeed, &UpdataUICtrl::ShowNeedUpdate);
  Listen(UICtrlMsg::UpdateUI_ShowMust, &UpdataUICtrl::ShowMustUpdate);
  Listen(UICtrlMsg::C_OpenUpdataUI, &UpdataUICtrl::OpenUI);
  Listen(UICtrlMsg::C_CloseUpdateUI, &UpdataUICtrl::CloseUI);
  Listen(CtrlMsg::Login_Succeed, &UpdataUICtrl::OnLogin);
  Listen(CtrlMsg::Login_ReloginSucceed, &UpdataUICtrl::OnLogin);
}

void UpdataUICtrl::ShowNeedUpdate(const UpdatePromptRequest& request) {
  request_ = request;
  CommonConst::SetUpdataStatus(true);
  OpenUI(UpdataUI::Kind::offered);
}

void UpdataUICtrl::ShowMustUpdate(const Update& update) {
  request_ = {update, {}};
  CommonConst::SetUpdataStatus(true);
  OpenUI(UpdataUI::Kind::must);
}

void UpdataUICtrl::OpenUI(const Payload& kind) {
  ScreenCtrl::OpenUI(kind);
  ui->Show(kind.Or(UpdataUI::Kind::must), request_.update);
}

void UpdataUICtrl::CloseUI(const Payload& args) {
  if (!IsOpen()) return;
  const Callback<> next = std::exchange(request_.onContinue, {});
  next();
  ScreenCtrl::CloseUI(args);
  CommonConst::SetUpdataStatus(false);
}

// The server has taken the update back.
void UpdataUICtrl::OnLogin() {
  if (!request_.onContinue) CloseUI({});
}

void UpdataUICtrl::GoToUpdate() {
  Channel::Current().updateApp(SerializeUtil::ToJson(request_.update));
}

}  // namespace velomir
