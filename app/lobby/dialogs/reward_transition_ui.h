#pragma once

#include <vector>

#include "app/session/reward_requests.h"
#include "framework/ui/base_ui.h"
#include "screens/C506_rewardAni.h"

namespace velomir {

class RewardTransitionUICtrl;

// Seven icons fly to a balance, whose figure counts up. The request's `onDone` runs exactly once: when the
// figure has arrived, and at the latest when the flight is over, however it ends.
class RewardTransitionUI : public Screen<RewardAniComponent> {
 public:
  explicit RewardTransitionUI(RewardTransitionUICtrl& ctrl) : ctrl_(ctrl) {}

  void Fly(const RewardAniData& data);
  // Leaves the figure to another flight.
  void StopCounting();
  bool IsCounting(const UiText& text) const { return count_ && countText_ == &text; }

 private:
  void SetUIInfo(UIInfo& info) override;
  void OnOpen(const Payload& args) override;
  void OnClose() override;

  void AimIcons();
  void OnIconLand();
  void OnStartMove();
  void SetCountText(double amount);
  void OnCounted();
  void OnCountFinish();

  RewardTransitionUICtrl& ctrl_;  // owns this
  RewardAniData data_;
  Ref<UiText> countText_;
  std::string lead_;  // what stands before the figure, such as "$"
  Ref<Tween> count_;
};

// Each request gets a flight of its own, and they may overlap. Meanwhile the top bar lies above all
// screens, or the balance of the page that has it itself.
class RewardTransitionUICtrl : public BaseUICtrl {
 public:
  void OpenUI(const Payload& args) override;
  void CloseUI(const Payload& args) override;

  bool IsFlying() const;
  // Where a balance is: in the top bar, or on the page that lies over it.
  struct Landing {
    Vec2 point;
    Ref<UiText> text;
  };
  Landing GetLanding(RewardAniType type) const;

  // Another flight that counts on this text stops doing so.
  void TakeText(const UiText& text);
  bool IsCounting(const UiText& text) const;
  void OnFlightOver();

 private:
  void AddListener() override;
  void OnSetRewardConst(const RewardAnchors& anchors);
  RewardTransitionUI& GetIdleView();
  void LiftBalance(const UiText* text);
  void OnScreenOpen(const Ref<BaseUI>& screen);
  Tween* Light(float share);
  void Dim(float delay = 0);
  void LowerBalance();

  std::vector<Owned<RewardTransitionUI>> views_;
  std::vector<RewardAnchors> anchors_;  // of all that show balances, the one in front last
  Ref<UiObject> lifted_;                // the top bar, or a balance out of its page
  Ref<Tween> next_;                     // it gets lighter or darker, or goes back
  float light_ = 0;                     // how far it is out of the darkness beneath the dialogs
};

}  // namespace velomir
