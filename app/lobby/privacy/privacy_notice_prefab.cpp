#include "app/lobby/privacy/privacy_notice_prefab.h"

#include "app/base/settings.h"
#include "app/config/text.h"
#include "app/session/preferences_mgr.h"
#include "framework/core/app.h"
#include "framework/platform/channel.h"

namespace velomir {

void PrivacyNoticePrefab::OnBind() {
  BaseDialog::OnBind();
  PrivacyNoticeCom& com = Com();
  com.cont_state->Select(PreferencesMgr::Instance()->isAgreePrivacy ? PrivacyNoticeCom::State::agreed
                                                                    : PrivacyNoticeCom::State::asked);
  com.btn_policy->onClick.Add({this, &PrivacyNoticePrefab::OnPrivacyPolicyClick});
  com.btn_left->onClick.Add({this, &BaseUI::Close});
  com.btn_right->onClick.Add({this, [this] { Answer(true); }});
  com.btn_withdraw->onClick.Add({this, &PrivacyNoticePrefab::OnWithdraw});
  com.btn_ok->onClick.Add({this, &BaseUI::Close});
}

UiObject* PrivacyNoticePrefab::GetCloseButton() const {
  return Com().btn_left->IsShown() ? Com().btn_left.Get() : Com().btn_ok.Get();
}

void PrivacyNoticePrefab::OnPrivacyPolicyClick() {
  Channel::Current().openWebPage(Settings::Read().privacyPage);
}

void PrivacyNoticePrefab::OnWithdraw() {
  Answer(false);
  App::ShowTipsUI(GetText("Privacy_Withdrawn"));
}

void PrivacyNoticePrefab::Answer(bool isAgreed) {
  PreferencesMgr::Instance()->isAgreePrivacy = isAgreed;
  Close();
}

}  // namespace velomir
