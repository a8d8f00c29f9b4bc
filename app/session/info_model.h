#pragma once

#include "app/protocol/info.h"
#include "framework/core/base_model.h"

namespace velomir {

// What the server knows of the player: balances, profile, invitations, histories. `basic` and `personal` are
// always there; the other blocks come when they have been asked for. What the player can spend is told by the
// CreditService.
class InfoModel : public BaseModel {
 public:
  S2C_info_data Info;

  InfoModel() {
    Info.basic = std::make_shared<Basic>();
    Info.personal = std::make_shared<Personal>();
  }
  Basic& GetBasic() const { return *Info.basic; }
  Personal& GetPersonal() const { return *Info.personal; }
};

}  // namespace velomir
