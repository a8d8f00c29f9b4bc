#pragma once

#include "framework/ui/base_ui.h"
#include "screens/CS609_basicInfo.h"

namespace velomir {

// The top bar: diamonds, cash, best score and the way to the settings. It tells the flights of rewards where
// the balances are, and leaves these to them meanwhile.
class BasicInfoUI : public Screen<BasicInfoBinding> {
 private:
  void SetUIInfo(UIInfo& info) override;
  void AddListener() override;
  void OnBind() override;

  void Refresh() override;
  void ShowLevel();
  void ShowBalances();
  void RaiseRewardAnchors();
  bool IsTimeToRedeem() const;

  void OnDiamondClick();
  void OnCashClick();
  void OnRedeemTitleClick();
  void OnLevelClick();
};

class BasicInfoUICtrl : public ScreenCtrl<BasicInfoUI> {
 private:
  void AddListener() override;
};

}  // namespace velomir
