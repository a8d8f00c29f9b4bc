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

  using Cards = std::vector<const PpCardVO*>;

  // Those that the player hasn't had yet, in their order.
  static Cards GetOpenCards();
  static Cards GetRedeemedCards();
  static const PpCardVO* GetNextCard();
  // Whether more cash leads anywhere: to a card that the balance doesn't pay with all others that are left.
  static bool IsCashUseful();
  // What each promise of cash says beside it: where it leads, and what that still takes first.
  struct Outlook {
    std::string text;
    int price = 0;  // of the card that it leads to
  };
  static Outlook GetOutlook();
  // The player has reached all that it takes, and it is offered here.
  static bool IsReady(const PpCardVO& card);
  static std::string GetCountryKey();  // "SE", or "All" for an unknown one
  static float GetPropUseCountRate();  // of that country
  // "2.0" is above "1.10" and the same as "2".
  static bool IsVersionSupported(const std::string& current, const std::string& required);

  // The oldest first.
  const std::vector<SpecCoinRecordData>& GetOrders() const { return orders_; }
  std::vector<WalletOrder> ListOrders() const;  // the newest first, for players

  // The card that the player has asked for, by its id: others may have the same reward. 0 once a page has
  // acted on the answer, or nobody waits for it any more.
  int pendingRedeem = 0;
  // Says what the card still takes, or asks whether some of today's are left: UpdateUI_PpCardInventoryStatus
  // tells.
  void CheckRedeem(const PpCardVO& card);
  void SubmitRedeem(const PpCardVO& card, const std::string& email);

  void RequestRedeemHistory();
  void RefreshEnabledCards();
  // The screens beneath the pages rest while it is off.
  static void SetStageEnabled(bool enabled);

 private:
  void AddListener() override;
  void AddServerListener() override;

  void OpenPage();
  void RememberOrders() const;
  void OnRedeemHistory(const S2C_redeem_history& message);
  void OnGetCounter(const S2C_get_counter& message, int value, int limit);
  void OnRedeemSpecCoin(const S2C_redeem_spec_coin& message, int value, int card);

  std::vector<SpecCoinRecordData> orders_;
};

// Where rewards lead: what cash still takes until it is paid, or that nothing is left that takes diamonds.
// Empty if there is nothing to say.
std::string GetOutlook(bool isCash);

}  // namespace velomir
