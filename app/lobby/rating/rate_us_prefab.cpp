#include "app/lobby/rating/rate_us_prefab.h"

#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/lobby/rating/rate_us_ui.h"

namespace velomir {

void RateUsPrefab::OnBind() {
  BaseDialog::OnBind();
  bar_.Show(*Com().list_star);
  Com().btn_ok->onClick.Add({this, &RateUsPrefab::OnOkClick});
}

void RateUsPrefab::OnOkClick() {
  Close();
  QmUIToolCtrl::Instance()->OpenPage(bar_.GetRating() > 3 ? RateUsRateNowPrefab::kPath
                                                          : RateUsFeedbackPrefab::kPath);
}

void RateUsRateNowPrefab::OnBind() {
  BaseDialog::OnBind();
  Com().btn_rateUs->onClick.Add({this, &RateUsRateNowPrefab::OnOkClick});
}

void RateUsRateNowPrefab::OnOkClick() {
  FullRateUI::OpenStorePage();
  Close();
}

void RateUsFeedbackPrefab::OnBind() {
  BaseDialog::OnBind();
  Com().btn_ok->onClick.Add({this, &RateUsFeedbackPrefab::Close});
}

}  // namespace velomir
