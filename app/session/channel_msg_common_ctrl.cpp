#include "app/session/channel_msg_common_ctrl.h"

#include "app/session/info_ctrl.h"
#include "app/session/task_progress_data.h"
#include "framework/core/module_mgr.h"
#include "framework/net/app_global.h"

namespace velomir {

void ChannelMsg_CommonCtrl::AddListener() {
  Listen(ChannelMsg::OnLoginBindToken, &ChannelMsg_CommonCtrl::OnLoginBindToken);
  Listen(ChannelRawMsg::OnAccountKitMobile, &ChannelMsg_CommonCtrl::OnAccountKitMobile);
  Listen(ChannelRawMsg::OnVideoAdRewarded, &ChannelMsg_CommonCtrl::OnVideoAdRewarded);
  Listen(ChannelRawMsg::ShareSuccess, &ChannelMsg_CommonCtrl::OnShareSuccess);
  Listen(CtrlMsg::Login_Succeed, &ChannelMsg_CommonCtrl::UpdateProfile);
  Listen(CtrlMsg::Login_ReloginSucceed, &ChannelMsg_CommonCtrl::UpdateProfile);
}

void ChannelMsg_CommonCtrl::OnLoginBindToken(const FirebaseUserInfo& user) {
  if (!user.isSuccess) return;
  user_ = user;
  UpdateProfile();
}

void ChannelMsg_CommonCtrl::OnAccountKitMobile(std::string mobile) {
  if (mobile.empty()) return;
  mobile_ = std::move(mobile);
  UpdateProfile();
}

void ChannelMsg_CommonCtrl::UpdateProfile() {
  if (!AppGlobal::Get().IsLoginSucceed || (!user_ && mobile_.empty())) return;
  const auto user = std::exchange(user_, {});
  const std::string mobile = std::exchange(mobile_, {});
  Personal& personal = Find<InfoModel>()->GetPersonal();
  const auto take = [](std::string& held, const std::string& news) {
    if (!news.empty()) held = news;
  };
  if (user) {
    take(personal.nick, user->nick);
    take(personal.icon, user->icon);
    take(personal.sex, user->sex);
    take(personal.email, user->email);
    take(personal.firebase_token, user->firebase_token);
  }
  // Only a number that was checked counts, not the one of a sign-in.
  take(personal.mobile, mobile);
  InfoCtrl::Instance()->SendPersonal();
  if (user) Raise(CtrlMsg::BindLoginTokenFinish);
  if (!mobile.empty()) Raise(CtrlMsg::BindMobileFinish);
}

void ChannelMsg_CommonCtrl::OnVideoAdRewarded() {
  TaskProgressData::Instance()->AddCounter("Watch_N_videos", 1);
}

void ChannelMsg_CommonCtrl::OnShareSuccess(bool isSuccess) {
  if (isSuccess) TaskProgressData::Instance()->AddCounter("Have_N_share", 1);
}

}  // namespace velomir
