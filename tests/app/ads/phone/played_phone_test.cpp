#include "app/ads/phone/played_phone.h"

#include <gmock/gmock.h>

#include "engine/frame/engine.h"
#include "engine/input/pointer_system.h"
#include "framework/core/app.h"
#include "framework/core/module_mgr.h"
#include "framework/core/timer_mgr.h"
#include "framework/platform/channel.h"
#include "framework/ui/ui_mgr.h"
#include "screens/all.h"

namespace velomir {
namespace {

using testing::ElementsAre;

struct PlayedPhoneTest : testing::Test, Tracked {
  std::vector<ChannelRawMsg> events;

  PlayedPhoneTest() {
    AppProjectInfo_Frame::Get().SDKApiPrefix = "velomir";
    Channel::Init();
    BindAllItems();
    TimerMgr::Instance()->Init();
    UIMgr::Instance()->Init();
    ModuleMgr::Instance()->Add<PlayedPhoneCtrl>();
    for (const auto event : {ChannelRawMsg::OnVideoAdOpen, ChannelRawMsg::OnVideoAdRewarded,
                             ChannelRawMsg::OnVideoAdClosed, ChannelRawMsg::OnVideoAdFaiToLoaded}) {
      ChannelDispatcher::Instance()->AddListener(
          static_cast<std::uint32_t>(event),
          {this, [this, event](const Payload&) { events.push_back(event); }});
    }
  }
  static void Run(float seconds) {
    for (float time = 0; time < seconds; time += 0.1f) Engine::Get().Step(0.1f);
  }
  static PlayedVideoCom* Video() {
    BaseUI* ui = UIMgr::Instance()->GetDynamicUI("PlayedVideoUI");
    return ui ? dynamic_cast<PlayedVideoCom*>(ui->baseUI.Get()) : nullptr;
  }
  static void Tap(const UiObject& part) {
    const Vec2 place = part.ToDisplay(part.GetSize() * 0.5f);
    PointerSystem::Get().Press(0, place);
    PointerSystem::Get().Release(0, place);
  }
};

TEST_F(PlayedPhoneTest, PaysOnlyForAVideoThatWasWatchedToItsEnd) {
  using enum ChannelRawMsg;
  Channel::Current().showVideoAd("Shop", 0);
  Run(4);
  EXPECT_THAT(events, ElementsAre(OnVideoAdOpen));
  Run(2);
  EXPECT_THAT(std::exchange(events, {}), ElementsAre(OnVideoAdOpen, OnVideoAdRewarded, OnVideoAdClosed));
  EXPECT_EQ(Video(), nullptr);

  Channel::Current().showVideoAd("Shop", 0);
  Run(1);
  Tap(*Video()->btn_close);
  Run(6);
  EXPECT_THAT(std::exchange(events, {}), ElementsAre(OnVideoAdOpen, OnVideoAdClosed));

  Channel::Current().showVideoAd("Shop", 0);
  Run(1);
  Tap(*Video()->btn_fail);
  Run(6);
  EXPECT_THAT(events, ElementsAre(OnVideoAdOpen, OnVideoAdFaiToLoaded));
}

TEST_F(PlayedPhoneTest, ShowsAToastForAMoment) {
  Channel::Current().toast("Saved");
  Run(1);
  Channel::Current().toast("Saved again");
  Run(2);
  EXPECT_TRUE(UIMgr::Instance()->IsExistUI("ToastUI"));
  Run(1.5f);
  EXPECT_FALSE(UIMgr::Instance()->IsExistUI("ToastUI"));
}

}  // namespace
}  // namespace velomir
