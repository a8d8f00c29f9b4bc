#pragma once

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/offline.h"
#include "app/rewards/offline/offline_model.h"
#include "framework/core/timer_mgr.h"
#include "framework/ui/base_ui.h"
#include "screens/G021_offlineGift.h"

namespace velomir {

class OfflineUI : public Dialog<OfflineGiftBinding> {
 private:
  void SetUIInfo(UIInfo& info) override {
    Dialog::SetUIInfo(info);
    info.isDeafAtFirst = true;
  }
  void OnBind() override;
  void Refresh() override;
  void OnVideoClick();
};

// Offers what the time away has earned, for a video. Nothing is lost when the player closes it.
class OfflineUICtrl : public DialogCtrl<OfflineUI, UICtrlMsg_Logic::Ctrl_OfflineUI_Open,
                                        UICtrlMsg_Logic::Ctrl_OfflineUI_Close> {
 public:
  void OpenUI(const Payload& args) override;

 private:
  void AddListener() override;
  void OnFocus();
  void OnReturn();
  void OnLeave();
  void OpenLater();
  void OpenLate();
  void Pay(const RewardOffer& offer);

  Ref<TimerInfo> playing_;
};

}  // namespace velomir
