#include "app/lobby/rating/rate_us_prefab.h"

#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/lobby/rating/rate_us_ui.h"

namespace velomir {

void RateUsPrefab::OnBind() {
  BaseDialog::OnBind();
  bar_.Show(*Com().list_star);
  bar_.onRated.Add({this, &RateUsPrefab::OnRated});
  Com().btn_ok->SetEnabled(false);
  Com().btn_ok->onClick.Add({this, &RateUsPrefab::OnOkClick});
}

void RateUsPrefab::OnOkClick() {
  Close();
  QmUIToolCtrl::Instance()->OpenPage(RateUsRateNowPrefab::kPath);
}

void RateUsRateNowPrefab::OnBind() {
  BaseDialog::OnBind();
  BindStoreButton(*this, *Com().btn_rateUs);
  BindFeedbackButton(*this, *Com().btn_feedback);
}

void RateUsFeedbackPrefab::OnBind() {
  BaseDialog::OnBind();
  BindFeedbackButton(*this, *Com().btn_feedback);
}

}  // namespace velomir
