#pragma once

#include "app/base/events/check_in.h"
#include "app/protocol/activity.h"
#include "app/rewards/check_in/gift_day_item.h"
#include "framework/ui/base_ui.h"
#include "framework/ui/countdown.h"
#include "framework/ui/item_rows.h"
#include "screens/CS604_checkIn.h"

namespace velomir {

// The calendar of check-ins, as the server last told it.
class CheckInUI : public Dialog<CheckInComponent> {
 public:
  void Refresh() override;

 private:
  void OnBind() override;
  void RefreshDays();
  void ShowNext();

  ItemRows<GiftDayItem> days_;
  Countdown countdown_;
};

// Takes today's check-in. The server pays it before it is celebrated.
class CheckInUICtrl : public DialogCtrl<CheckInUI, UICtrlMsg::C_OpenCheckInUI, UICtrlMsg::C_CloseCheckInUI> {
 public:
  void OnCheckInClick();

 private:
  void AddListener() override;
  void OnInfoUpdated();
  void SendCheckIn();
  void OnCheckInVideoResult(bool isWatched);
  void OnCheckInReply(const S2C_daily_check_in& reply);
};

}  // namespace velomir
