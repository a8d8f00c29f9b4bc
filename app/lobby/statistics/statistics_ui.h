#pragma once

#include "app/base/events/settings.h"
#include "framework/ui/base_ui.h"
#include "screens/G010_statistics.h"

namespace velomir {

// The player's record, in two tabs: rounds that turn one card, and those that turn three.
class StatisticsUI : public Dialog<StatisticsBinding> {
 private:
  void OnBind() override;
  void Refresh() override;
};

struct StatisticsUICtrl
    : DialogCtrl<StatisticsUI, UICtrlMsg_Logic::Ctrl_StatisticsOpen, UICtrlMsg_Logic::Ctrl_StatisticsClose> {
};

}  // namespace velomir
