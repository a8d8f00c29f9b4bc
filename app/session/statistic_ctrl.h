#pragma once

#include <string>

#include "framework/core/base_ctrl.h"
#include "framework/core/preferences_dispatcher.h"

namespace velomir {

// Tells the statistics whether this player has cash and gift cards, what they do on the way there, and what
// coins they spend.
class StatisticCtrl : public BaseCtrl {
 public:
  // A step of the way to the player's cash, by its name in StatisticConst: Paypal_homepage,
  // PayPal_impression, PayPal_click, PayPal_reward_success.
  static void LogPayPalEvent(const std::string& name);
  // Whenever a player comes to the table, or chooses a kind of round.
  static void ReportGame();
  // Once the game has started.
  static void ReportGiftsSwitch();

 private:
  void AddListener() override;
  void OnGiftsSwitchChange() { ReportGiftsSwitch(); }
  void OnCoinChanged(const ChangeValue<double>& change);
};

}  // namespace velomir
