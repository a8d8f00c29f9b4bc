#pragma once

#include "app/base/events/rating.h"
#include "app/lobby/rating/rating_bar.h"
#include "framework/ui/base_ui.h"

namespace velomir {

// Asks how the player likes the game. Every answer leads to the same choice.
class RateUsUI : public Dialog<RateUsCom> {
 private:
  void OnInit() override { bar_.onRated.Add({this, &RateUsUI::OnRated}); }
  void OnOpen(const Payload&) override;
  void OnRated();

  RatingBar bar_;
};
struct RateUsUICtrl : DialogCtrl<RateUsUI, UICtrlMsg::C_OpenRateUsUI, UICtrlMsg::C_CloseRateUsUI> {};

// The choice: rate in the store, or write to us.
class FullRateUI : public Dialog<FullRateCom> {
  void OnBind() override;
};
struct FullRateUICtrl : DialogCtrl<FullRateUI, UICtrlMsg::C_OpenFullRateUI, UICtrlMsg::C_CloseFullRateUI> {};

class FeedBackUI : public Dialog<FeedBackCom> {
  void OnBind() override;
};
struct FeedBackUICtrl : DialogCtrl<FeedBackUI, UICtrlMsg::C_OpenFeedBackUI, UICtrlMsg::C_CloseFeedBackUI> {};

// Both choices close the dialog that offers them.
void BindStoreButton(BaseUI& dialog, UiObject& button);
void BindFeedbackButton(BaseUI& dialog, UiObject& button);

}  // namespace velomir
