#pragma once

#include "app/base/events/offer_wall.h"
#include "framework/ui/base_ui.h"
#include "screens/G027_scoreWall.h"

namespace velomir {

// Opens the offers of partners, which the phone shows. What they pay arrives as any other change of the
// balance.
class OffWallUI : public Dialog<OffWallComponent> {
 private:
  void OnBind() override;
};

struct OffWallUICtrl
    : DialogCtrl<OffWallUI, UICtrlMsg_Logic::OffWallUI_Open, UICtrlMsg_Logic::OffWallUI_Close> {};

}  // namespace velomir
