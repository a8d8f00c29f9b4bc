#include "app/support/screen_test.h"

#include <nlohmann/json.hpp>

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/dialogs.h"
#include "app/session/channel_mgr.h"
#include "app/session/credit_service.h"
#include "app/session/outbox.h"
#include "app/session/qm_global_ctrl.h"
#include "app/session/reward_requests.h"
#include "app/session/spending.h"
#include "app/session/user_session_ctrl.h"
#include "app/support/load_tables.h"
#include "engine/frame/engine.h"
#include "framework/core/dispatcher_mgr.h"
#include "framework/core/global_mgr.h"
#include "framework/core/timer_mgr.h"
#include "framework/net/app_global.h"
#include "framework/net/ws_net_mgr.h"
#include "framework/platform/channel.h"
#include "screens/all.h"

namespace velomir {

ScreenTest::ScreenTest(Owned<DesktopHost> host) : phone(*host), prefs(*PreferencesMgr::Instance()) {
  phone.Play("adverts=ready");
  Host::Use(std::move(host));
  AppProjectInfo_Frame::Get().SDKApiPrefix = "velomir";
  Channel::Init();
  Consent::Set(true);
  LoadTables();
  BindAllItems();
  for (IMgr* manager :
       std::initializer_list<IMgr*>{DispatcherMgr::Instance(), TimerMgr::Instance(), UIMgr::Instance()}) {
    GlobalMgr::Instance()->AddMgr(manager);
  }
  GlobalMgr::Instance()->StartUp();
  Add<LoginModel>();
  Add<InfoModel>();
  Add<QmGlobalCtrl>();
  Add<UserSessionCtrl>();
  ChannelMgr::Instance()->Init();
  ChannelMgr::Instance()->StartUp();
  Outbox::Instance()->Init();
  Spending::Instance()->Init();
  CreditService::Instance()->Init();
  PaidVideos::Instance()->Init();
  AppGlobal::Get().IsGameStart = true;
}

ScreenTest::~ScreenTest() {
  UIMgr::Instance()->DisposeAllUI();
  Globals::Clear();
}

void ScreenTest::Pass(float seconds) {
  for (float left = seconds; left > 0.001f; left -= 0.05f) Engine::Get().Step(std::min(left, 0.05f));
}

void ScreenTest::WatchCelebrations() {
  const auto see = [this](const Payload& shown) {
    const RewardAniData& flight = *shown.Get<RewardAniData>();
    celebrated = flight.toValue - flight.fromValue;
    flight.onDone();
  };
  UICtrlDispatcher::Instance()->AddListener(UICtrlMsg::C_OpenRewardTrasitionUI.number, {this, see});
}

void ScreenTest::Receive(std::shared_ptr<BaseS2CJsonProto> message, const std::string& data,
                         const std::string& error) {
  const auto waiting = Outbox::Instance()->GetWaiting("C2S" + message->type.substr(3));
  Json json = {{"type", message->type}, {"data", ParseJson(data)}, {"err", error}};
  if (!waiting.empty()) json["op"] = waiting.front()->op;
  message->FromJson(std::make_shared<const Json>(std::move(json)));
  WSNetMgr::Instance()->ClientSimulationSendServerMsg(std::move(message));
  Pass(0.1f);
}

}  // namespace velomir
