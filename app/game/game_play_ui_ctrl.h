#pragma once

#include "framework/core/base_ctrl.h"

namespace velomir {

// Opens the card table when the game starts.
class GamePlayUICtrl : public BaseUICtrl {
 public:
  void AddListener() override;
  void OpenUI(const Payload& args) override;
  void CloseUI(const Payload&) override {}

 private:
  void OnGameStart();
  void OnGameSuccess();
};

}  // namespace velomir
