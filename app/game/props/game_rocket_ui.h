#pragma once

#include <optional>

#include "app/ads/videos/paid_videos.h"
#include "app/base/events/props.h"
#include "app/config/round_tables.h"
#include "framework/ui/base_ui.h"
#include "screens/G020_awards.h"

namespace velomir {

// Offers triple points for some minutes, for a video.
class GameRocketUI : public Dialog<AwardsCom> {
 private:
  void OnBind() override;
  void OnOpen(const Payload& args) override;
  void OnFreeClick();

  int seconds_ = 0;
};

class GameRocketUICtrl
    : public DialogCtrl<GameRocketUI, UICtrlMsg_Logic::Ctrl_RocketOpen, UICtrlMsg_Logic::Ctrl_RocketClose> {
 public:
  // With a row of the table Balloon. It draws one by itself if there is none, and who turns that down gets no
  // better one next time.
  void OpenUI(const Payload& args) override;

 private:
  void AddListener() override;
  void PayTime(const RewardOffer& offer);

  std::optional<BalloonVO> offered_;
};

}  // namespace velomir
