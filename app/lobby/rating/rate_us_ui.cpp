#include "app/lobby/rating/rate_us_ui.h"

#include "app/session/preferences_mgr.h"
#include "framework/platform/channel.h"

namespace velomir {

void RateUsUI::OnOpen(const Payload&) {
  bar_.SetRating(0);
  bar_.Show(*Com().list_star);
}

void RateUsUI::OnRated() {
  Log::Info("您评价了  {}  星", bar_.GetRating());
  Raise(UICtrlMsg::C_OpenFullRateUI);
  Close();
}

void FullRateUI::OnBind() {
  Dialog::OnBind();
  BindStoreButton(*this, *Com().btn_rateUs);
  BindFeedbackButton(*this, *Com().btn_feedback);
}

void FeedBackUI::OnBind() {
  Dialog::OnBind();
  BindFeedbackButton(*this, *Com().btn_feedback);
}

void BindStoreButton(BaseUI& dialog, UiObject& button) {
  button.onClick.Add({&dialog, [&dialog] {
                        Channel::Current().openAppInGooglePlay();
                        PreferencesMgr::Instance()->hasRateUs = true;
                        dialog.Close();
                      }});
}

void BindFeedbackButton(BaseUI& dialog, UiObject& button) {
  button.onClick.Add({&dialog, [&dialog] {
                        Channel::Current().feedback("");
                        dialog.Close();
                      }});
}

}  // namespace velomir
