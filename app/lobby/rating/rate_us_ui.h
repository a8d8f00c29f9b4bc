#pragma once

#include "app/base/events/rating.h"
#include "app/lobby/rating/rating_bar.h"
#include "framework/ui/base_ui.h"

namespace velomir {

// Asks how the player likes the game: who likes it is led to the store, who misses something to us.
class RateUsUI : public Dialog<RateUsBinding> {
 private:
  void OnInit() override;
  void OnOpen(const Payload&) override;

  RatingBar bar_;
};

class RateUsUICtrl : public DialogCtrl<RateUsUI, UICtrlMsg::C_OpenRateUsUI, UICtrlMsg::C_CloseRateUsUI> {
 public:
  void OpenUI(const Payload& args) override;
  // The position of the star, −1 before there is one.
  void OnRate(int position);
};

class FullRateUI : public Dialog<FullRateBinding> {
 public:
  static void OpenStorePage();

 private:
  void OnBind() override;
};
struct FullRateUICtrl : DialogCtrl<FullRateUI, UICtrlMsg::C_OpenFullRateUI, UICtrlMsg::C_CloseFullRateUI> {};

class FeedBackUI : public Dialog<FeedBackBinding> {
  void OnBind() override;
};
struct FeedBackUICtrl : DialogCtrl<FeedBackUI, UICtrlMsg::C_OpenFeedBackUI, UICtrlMsg::C_CloseFeedBackUI> {};

}  // namespace velomir
