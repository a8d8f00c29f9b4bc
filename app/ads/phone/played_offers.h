#pragma once

#include "framework/ui/base_ui.h"
#include "screens/phone.h"

namespace velomir {

// Stands for the offers of a partner: one that is done as soon as the player says so.
class PlayedOffersUI : public Dialog<PlayedOffersCom, UILayerType::System> {
 private:
  void OnBind() override;
  void OnOpen(const Payload& partner) override;
  void OnDoClick();

  int diamonds_ = 0;
};

class PlayedOffersCtrl : public ScreenCtrl<PlayedOffersUI> {
 private:
  void AddListener() override;
  void ShowOffers(const std::string& partner) { OpenUI(partner); }
};

}  // namespace velomir
