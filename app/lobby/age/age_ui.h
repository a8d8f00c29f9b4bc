#pragma once

#include "app/protocol/profile.h"
#include "framework/ui/base_ui.h"
#include "screens/CS603_gameWindows.h"

namespace velomir {

// Asks for the month of the player's birth. Goes on with the Callback<> that it was opened with when the
// player is old enough for cash and gift cards.
class AgeUI : public Dialog<AgeCom> {
 private:
  void OnBind() override;
  void OnOpen(const Payload& goOn) override;
  void Confirm();
  void Send();
  void OnReply(const S2C_set_personal& reply);

  Callback<> goOn_;
  int age_ = 0;
  std::string birth_;
};

class AgeUICtrl : public ScreenCtrl<AgeUI> {
 private:
  void AddListener() override;
};

}  // namespace velomir
