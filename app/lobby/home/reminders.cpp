#include "app/lobby/home/reminders.h"

#include "app/base/events/check_in.h"
#include "app/base/events/invite.h"
#include "app/base/events/offline.h"
#include "app/config/activity_tables.h"
#include "app/config/text.h"
#include "app/session/channel_mgr.h"
#include "app/session/common_data_helper.h"
#include "app/session/info_model.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/platform/consent.h"

namespace velomir {

// At noon. Nobody is called back for a screen that doesn't open yet, nor without having agreed to it.
void Reminders::SchedulePushReminders() {
  LogUtil::Log("失去焦点，添加推送");
  if (!Consent::IsGiven()) return;
  const auto remind = [](const char* type, auto screen, int day, int hour, int minute) {
    if (!HasListener(screen)) return;
    ChannelMgr::Instance()->SendPush(type, GetText(std::string("Push_") + type), "Solitaire", day, hour,
                                     minute);
  };
  const DateTime now = DateTimeMgr::GetServerCurrDateTime();
  const int noon = now.hour > 11 ? 1 : 0;
  // The next full hour at which the time away pays.
  const bool isSoon = now.minute * 60 + now.second + CommonDataHelper::kShortestTimeAway >= 3600;
  const InfoModel& info = *Find<InfoModel>();
  const BasicDailyCheckIn checkIn = info.GetBasic().daily_check_in.value_or(BasicDailyCheckIn{});
  const bool isTaken = checkIn.next_time > 0;  // today's
  if (checkIn.day + isTaken < BaseVOModel<CheckInVO>::Instance()->GetCount()) {
    // The server's next day begins at any hour of the player's.
    int open = noon;
    while (DateTimeMgr::GetTimeStamp({now.year, now.month, now.day + open, 12, 5}) < checkIn.next_time)
      ++open;
    remind("checkIn_remind", UICtrlMsg::C_OpenCheckInUI, open, 12, 5);
  }
  remind("offline_reward", UICtrlMsg_Logic::Ctrl_OfflineUI_Open, 0, now.hour + (isSoon ? 2 : 1), 0);
  remind("invite_reward", UICtrlMsg::C_OpenInviteUI, noon, 12, 10);
  const auto& friends = info.Info.invite_wakeup;
  if (friends && friends->summary && friends->summary->pending > 0) {
    remind("wakeup_remind", UICtrlMsg::C_OpenWakeUpUI, noon, 12, 20);
  }
}

void Reminders::ClearPushReminders() {
  LogUtil::Log("成为焦点，清除推送");
  ChannelMgr::Instance()->ClearPush({"checkIn_remind", "invite_reward", "wakeup_remind", "offline_reward",
                                     "daily_challenge", "task_reward"});
}

}  // namespace velomir
