#pragma once

#include <vector>

#include "app/session/reward_requests.h"
#include "framework/ui/base_ui.h"
#include "screens/C506_rewardAni.h"

namespace velomir {

class RewardTransitionUICtrl;

// Seven icons fly to a balance, whose figure counts up. The request's `onDone` runs exactly once: when the
// figure has arrived, and at the latest when the flight is over, however it ends.
class RewardTransitionUI : public Screen<RewardAniCom> {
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
  void StartCounting();
  void ShowAmount(double amount);
  void Finish();

  RewardTransitionUICtrl& ctrl_;  // owns this
  RewardAniData data_;
  Ref<UiText> countText_;
  std::string lead_;  // what stands before the figure, such as "$"
  Ref<Tween> count_;
};

// Each request gets a flight of its own, and they may overlap. Meanwhile the top bar lies above all screens.
class RewardTransitionUICtrl : public BaseUICtrl {
 public:
  static constexpr float countUpDuration = 0.5f;

  void OpenUI(const Payload& args) override;
  void CloseUI(const Payload& args) override;

  bool IsFlying() const;
  // Where the balances are, as the top bar has told last.
  const RewardAnchors& GetAnchors() const { return anchors_; }

  // Another flight that counts on this text stops doing so.
  void TakeText(const UiText& text);
  bool IsCounting(const UiText& text) const;
  void OnFlightOver();

 private:
  void AddListener() override;
  void OnAnchors(const RewardAnchors& anchors) { anchors_ = anchors; }
  RewardTransitionUI& GetIdleView();

  std::vector<Owned<RewardTransitionUI>> views_;
  RewardAnchors anchors_;
};

}  // namespace velomir
