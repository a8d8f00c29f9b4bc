#pragma once

#include "framework/ui/base_ui.h"
#include "screens/G019_tryAgain.h"

namespace velomir {

// Comes up when a round can't be won any more: go back to the table, or deal a new one.
class GameRetryUI : public Screen<GameRetryCom> {
 private:
  void SetUIInfo(UIInfo& info) override;
  void OnBind() override;
  void OnBack();
  void OnNewTurn();
};

class GameRetryUICtrl : public ScreenCtrl<GameRetryUI> {
 private:
  void AddListener() override;
};

}  // namespace velomir
