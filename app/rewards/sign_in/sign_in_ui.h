#pragma once

#include "app/protocol/activity.h"
#include "app/rewards/check_in/gift_day_item.h"
#include "framework/ui/base_ui.h"
#include "framework/ui/countdown.h"
#include "framework/ui/item_rows.h"
#include "screens/QM302_dailySignIn.h"

namespace velomir {

// The seven rewards for days in the game, and whose turn it is.
class SignInUI : public Dialog<SignInComponent> {
 public:
  void Refresh() override;
  void TellImpression();  // that today's is cash
  static GiftDay FindToday();

 private:
  void OnBind() override;
  void OnOpen(const Payload&) override { TellImpression(); }

  ItemRows<GiftDayItem> days_;
  Owned<GiftDayItem> lastDay_;
  Countdown countdown_;
};

// Greets the player with today's reward, on some days with twice as much for a video. The server pays it
// before it is celebrated.
class SignInUICtrl : public ScreenCtrl<SignInUI> {
 public:
  void Claim(bool isDouble);

 private:
  void OnInit() override;
  void AddListener() override;
  void AddServerListener() override { ListenMessage(&SignInUICtrl::OnSignInReply); }
  void RefreshUI();
  void OnGiftSwitchChange();
  void OnNewDay();
  void OnSignInReply(const S2C_daily_sign_in&);
  void OnClaimed(const S2C_daily_sign_in& reply, GiftDay today);
};

}  // namespace velomir
