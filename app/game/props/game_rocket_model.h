#pragma once

#include "framework/core/base_model.h"

namespace velomir {

// Decides what is in a gift box that the player has caught on the table: diamonds, or now and then cash.
class GameRocketModel : public BaseModel {
 private:
  void AddListener() override;
  void OnBalloonClick();
};

}  // namespace velomir
