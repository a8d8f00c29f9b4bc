#include "app/lobby/rating/rate_us_ui.h"

#include "app/session/preferences_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/platform/channel.h"

namespace velomir {
namespace {

constexpr int kLitAtFirst = 4;
constexpr int kFirstGoodStar = 3;  // its position

}  // namespace

void RateUsUI::OnInit() {
  bar_.onStarClick.Add({Find<RateUsUICtrl>().Get(), &RateUsUICtrl::OnRate});
}

void RateUsUI::OnOpen(const Payload&) {
  bar_.Show(*Com().list_star);
  bar_.SetRating(kLitAtFirst);
}

void RateUsUICtrl::OpenUI(const Payload& args) {
  DialogCtrl::OpenUI(args);
  OnRate(-1);
}

void RateUsUICtrl::OnRate(int position) {
  LogUtil::Log("您评价了  {}  星", position);
  if (position < 0) return;
  Raise(position >= kFirstGoodStar ? UICtrlMsg::C_OpenFullRateUI : UICtrlMsg::C_OpenFeedBackUI);
  CloseUI({});
}

void FullRateUI::OnBind() {
  Dialog::OnBind();
  Com().btn_rateUs->onClick.Add({this, [] { OpenStorePage(); }});
}

// Who has been there isn't asked any more.
void FullRateUI::OpenStorePage() {
  Channel::Current().openAppInGooglePlay();
  PreferencesMgr::Instance()->hasRateUs = true;
}

void FeedBackUI::OnBind() {
  Dialog::OnBind();
  Com().btn_feedback->onClick.Add({this, [] { Channel::Current().feedback(""); }});
}

}  // namespace velomir
