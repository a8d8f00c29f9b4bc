#pragma once

#include "framework/ui/base_ui.h"
#include "screens/G013_settlement.h"

namespace velomir {

// The figures of a won round. Its button deals the next one.
class GameSettleUI : public Screen<SettlementBinding> {
 private:
  void SetUIInfo(UIInfo& info) override;
  void OnBind() override;
  void OnOpen(const Payload& args) override;
  void OnNextGame();
};

class GameSettleUICtrl : public ScreenCtrl<GameSettleUI> {
 private:
  void AddListener() override;
};

}  // namespace velomir
