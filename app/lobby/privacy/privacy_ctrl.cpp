#include "app/lobby/privacy/privacy_ctrl.h"

#include "app/base/events/login.h"
#include "app/base/events/settings.h"
#include "app/base/events/start.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/lobby/privacy/privacy_notice_prefab.h"
#include "app/session/channel_mgr.h"
#include "app/session/info_ctrl.h"
#include "app/session/statistic_ctrl.h"
#include "framework/platform/consent.h"

namespace velomir {

void PrivacyCtrl::AddListener() {
  Listen(CtrlMsg::Preferences_Inited, &PrivacyCtrl::OnPreferencesInited);
  ListenPreference("isAgreePrivacy", &PrivacyCtrl::OnAnswer);
  Listen(CtrlMsg::OpenPrivacyNotice, &PrivacyCtrl::OpenNotice);
}

// Another player may have this phone now.
void PrivacyCtrl::OnPreferencesInited() {
  Consent::Set(PreferencesMgr::Instance()->isAgreePrivacy);
}

void PrivacyCtrl::OnAnswer(const ChangeValue<bool>& isAgreed) {
  Consent::Set(isAgreed.newValue);
  InfoCtrl::Instance()->SendFirebaseToken();  // none takes back the one that the server knows
  if (!isAgreed.newValue) return;
  ChannelMgr::Instance()->SendAdwords();
  StatisticCtrl::ReportGiftsSwitch();
}

void PrivacyCtrl::OpenNotice() {
  PreferencesMgr::Instance()->isPopPrivacy = true;
  QmUIToolCtrl::Instance()->OpenPage(PrivacyNoticePrefab::kPath,
                                     Callback<>(this, [] { Raise(CtrlMsg::NextGameStartProcess); }));
}

}  // namespace velomir
