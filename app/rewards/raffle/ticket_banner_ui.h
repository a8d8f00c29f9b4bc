#pragma once

#include <vector>

#include "framework/core/base_ctrl.h"
#include "framework/ui/base_ui.h"
#include "screens/C504_raffle.h"

namespace velomir {

// Tells how many tickets came in, and goes away by itself.
class TicketBannerUI : public Screen<TicketBannerComponent> {
 private:
  void SetUIInfo(UIInfo& info) override;
  void OnOpen(const Payload& count) override;
};

// Each gain gets a banner of its own, also while another one is there.
class TicketBannerUICtrl : public BaseUICtrl {
 public:
  void OpenUI(const Payload& count) override;
  void CloseUI(const Payload& banner) override;

 private:
  void AddListener() override;
  void OnDispose() override;

  std::vector<Owned<TicketBannerUI>> openBanners_;
};

}  // namespace velomir
