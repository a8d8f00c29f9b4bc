#pragma once

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/spin.h"
#include "engine/time/tween.h"
#include "framework/ui/base_ui.h"
#include "screens/G025_getMore.h"

namespace velomir {

// Shows what the wheel has brought. While a video can raise it, it says by how much.
class SpinExtraUI : public Dialog<SpinExtraComponent, UILayerType::Highest> {
 public:
  void PlayCountUp(int from);

 private:
  // It comes into the middle of play when its video is proved late.
  void SetUIInfo(UIInfo& info) override {
    Dialog::SetUIInfo(info);
    info.isDeafAtFirst = true;
  }
  void OnBind() override;
  void OnOpen(const Payload& args) override;
  void Refresh() override;
  UiObject* GetCloseButton() const override;
  void ShowAmount();
  void Collect();
  void OnWatchAdClick();

  Ref<Tween> count_;
};

// Closing the screen collects the prize.
class SpinExtraUICtrl
    : public DialogCtrl<SpinExtraUI, UICtrlMsg_Logic::SpinExtraUI_Open, UICtrlMsg_Logic::SpinExtraUI_Close> {
 public:
  void OpenUI(const Payload& args) override;
  void CloseUI(const Payload& args) override;

 private:
  void AddListener() override;
  void PayExtra(const RewardOffer& extra);
};

}  // namespace velomir
