#pragma once

#include "app/protocol/info.h"
#include "framework/core/base_ctrl.h"

namespace velomir {

// Fetches the player's records of gift cards and diamonds, and hands them to whoever shows them.
class BalanceCtrl : public BaseCtrl {
 public:
  void RequestGiftRecords();
  void AddServerListener() override { ListenMessage(&BalanceCtrl::OnInfoReply); }

 private:
  void OnInfoReply(const S2C_info& message);
};

}  // namespace velomir
