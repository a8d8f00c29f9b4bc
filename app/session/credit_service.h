#pragma once

#include <memory>
#include <string>
#include <vector>

#include "app/protocol/balance.h"
#include "app/protocol/position.h"
#include "framework/core/module.h"

namespace velomir {

enum class RewardAniType;
struct HeldGain;
struct S2C_info;
struct Basic;
class InfoModel;

// The one place that moves the player's balances: diamonds (credit), dollars and the PayPal coin. They belong
// to the server. Every change counts at once and goes there through the outbox; the answer decides. It names
// the cell of the table that allows it.
class CreditService : public Listening<BaseMgr<CreditService>> {
 public:
  // Whether the server has booked the change.
  using OnAnswer = Callback<bool>;

  void Init() override;

  // What the player can spend: the server's last word and the changes that are on their way to it.
  int GetCredit() const;
  // Diamonds that have come until now, also those that were spent since the game's start: what a while has
  // brought is the difference.
  int GetIncome() const { return GetCredit() + spent_; }
  double GetUSD() const;
  double GetPP() const;

  // What is on its way to the player's eyes: the top bar holds it back for as long as somebody keeps this.
  std::shared_ptr<HeldGain> HoldBack(RewardAniType type, double gain);
  double GetShown(RewardAniType type) const;

  // Diamonds. What is celebrated is earned: the game waits for the answer, and only a yes is celebrated.
  void Grant(int amount, const ConfigPos& cell, OnAnswer onAnswer = {});
  void Earn(int amount, const ConfigPos& cell, OnAnswer onAnswer);
  // Cash, the same. What has led to it may take the place of the cell in `from`.
  void EarnCash(float amount, const ConfigPos& cell, OnAnswer onAnswer, std::string source = "");
  // Spending more than there is does nothing but say so, and is false.
  bool Spend(int price, const ConfigPos& cell, OnAnswer onAnswer = {});

 private:
  Basic& ServerBalances() const;
  float& ServerPP() const;

  template<class Message>
  void SendAndWait(const Message& message, RewardAniType type, OnAnswer onAnswer);

  void OnCreditUpdate(const S2C_update_credit& message);
  void OnSpecCoin(const S2C_update_spec_coin& message);
  void OnUSDUpdate(const S2C_update_usd& message);
  void OnInfoResp(const S2C_info& message);
  void TakeSkin();

  Ref<InfoModel> info_;
  std::vector<std::weak_ptr<HeldGain>> held_;
  int spent_ = 0;
};

}  // namespace velomir
