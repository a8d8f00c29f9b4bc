#include "app/session/prop_limit_ctrl.h"

#include "app/base/events/days.h"
#include "app/session/preferences_mgr.h"
#include "app/session/qm_global_ctrl.h"
#include "framework/core/module_mgr.h"

namespace velomir {

Ref<PropLimitCtrl> PropLimitCtrl::Instance() {
  return Find<PropLimitCtrl>();
}

void PropLimitCtrl::AddListener() {
  Listen(CtrlMsg::ServerNewDays, &PropLimitCtrl::OnServerNewDays);
}

void PropLimitCtrl::OnServerNewDays() {
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  prefs.todayVideo = prefs.interstitialLimit = 0;
}

void PropLimitCtrl::CountPropUse() {
  if (!QmGlobalCtrl::Instance()->PropSwitch) return;
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  prefs.propUseCount1 += 1;
  prefs.propUseCountInDaily += 1;
}

}  // namespace velomir
