#pragma once

#include "app/session/doors.h"
#include "app/session/player_game_data.h"
#include "framework/ui/base_ui.h"
#include "screens/G002_main.h"

namespace velomir {

// The map of everything around the card table, which waits beneath it as it was left. It offers what works
// for this player.
class MainUI : public Screen<MainComponent> {
 public:
  static Gain FindGain();

 private:
  void SetUIInfo(UIInfo& info) override;
  void OnBind() override;
  void AddListener() override;
  void OnOpen(const Payload&) override;
  void OnClose() override;

  void Refresh() override;
  void OnGiftSwitch(bool isOn);
  // How much of its time is left, 1 to 0; less once it is collected.
  void ShowCashOffer(float left);

  void OnModeClick(GameMode mode);
  void StartRound(GameMode mode);
};

}  // namespace velomir
