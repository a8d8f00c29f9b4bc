#pragma once

#include <string>
#include <vector>

#include "app/cashout/cards/order_text.h"
#include "app/protocol/profile.h"
#include "app/protocol/redeem.h"
#include "framework/core/base_ctrl.h"

namespace velomir {

// The player's cash cards and their orders, as the server last told them. It decides about all of them.
class PPCardCtrl : public BaseCtrl {
 public:
  static Ref<PPCardCtrl> Instance();

  // Those that the player hasn't had yet, in their order.
  static std::vector<const PpCardVO*> GetOpenCards();
  static const PpCardVO* GetNextCard();
  // "2.0" is above "1.10" and the same as "2".
  static bool IsVersionSupported(const std::string& current, const std::string& required);

  // The oldest first.
  const std::vector<SpecCoinRecordData>& GetOrders() const { return orders_; }
  std::vector<WalletOrder> ListOrders() const;  // the newest first, for players

  // The reward of the card that the player has asked for; 0 once a page has acted on the answer, or nobody
  // waits for it any more.
  int pendingReward = 0;
  // Asks whether some of today's cards are left: UpdateUI_PpCardInventoryStatus tells.
  void CheckRedeem(const PpCardVO& card);
  void SubmitRedeem(const PpCardVO& card, const std::string& email);

 private:
  void AddListener() override;
  void AddServerListener() override;

  void OpenPage();
  void RequestRedeemHistory();
  void OnRedeemHistory(const S2C_redeem_history& message);
  void OnGetCounter(const S2C_get_counter& message, int value, int limit);
  void OnRedeemSpecCoin(const S2C_redeem_spec_coin& message, int value, int card);

  std::vector<SpecCoinRecordData> orders_;
};

}  // namespace velomir
