#pragma once

#include <string>
#include <vector>

#include "app/protocol/balance.h"
#include "framework/core/base_vo.h"
#include "framework/core/module.h"

namespace velomir {

struct S2C_except;
struct S2C_info;
struct Basic;
class InfoModel;

// The one place that moves the player's balances: diamonds (credit), dollars and the PayPal coin. They belong
// to the server. Every change counts at once, stays on the device until the server has answered it, and is
// sent again after a lost connection; the answer decides. The name that each carries lets the server book it
// once only.
class CreditService : public Listening<BaseMgr<CreditService>> {
 public:
  // Whether the server has booked the change.
  using OnAnswer = Callback<bool>;

  void Init() override;
  void StartUp() override;

  // What the player can spend: the server's last word and the changes that are on their way to it.
  int GetCredit() const;
  double GetUSD() const;
  double GetPP() const;
  // Whether the server has answered everything.
  bool IsSettled() const { return changes_.empty() && !mustAskBalances_; }

  // Changes a balance and reports it with the table's cell that allows it. False when the balance doesn't
  // cover it; nothing happens then.
  bool SaveCredit(int change, const BaseVO& row, const std::string& column, OnAnswer onAnswer = {});
  bool SavePPSpecCoin(float change, const BaseVO& row, const std::string& column, OnAnswer onAnswer = {});

 private:
  struct Change {
    std::string op;
    bool isPP = false;  // else diamonds
    double amount = 0;
    AnyJson conf_pos;
    std::string from;
    int skin = 0;  // the one that is paid for: the player's when the server agrees
    FIELDS(Change, op, isPP, amount, conf_pos, from, skin)

    int storedWith = 0;  // the change of the stored values that holds it
    bool isSent = false;
    OnAnswer onAnswer;
  };

  Basic& ServerBalances() const;
  float& ServerPP() const;
  double GetPending(bool isPP) const;
  void Add(bool isPP, double amount, const BaseVO& row, const std::string& column, OnAnswer onAnswer);
  void OnLogin();
  void OnFrameEnd();
  void Keep();
  void SendChanges();
  bool Send(const Change& change);
  void OnDisconnect();
  void OnExcept(const S2C_except&);
  void SendAgain();

  void OnCredit(const S2C_update_credit& message);
  void OnSpecCoin(const S2C_update_spec_coin& message);
  void OnUSD(const S2C_update_usd& message);
  void OnInfo(const S2C_info& message);
  // An answer that came before tells an old balance.
  bool IsRepeated(const BaseS2CJsonProto& message) const;
  // Ends the change that the server has answered.
  void Answer(const BaseS2CJsonProto& message);
  void TakeSkin(int skin);
  void AskBalances();

  Ref<InfoModel> info_;
  std::vector<Change> changes_;  // in the order in which they happened
  bool isChanged_ = false;       // since it was stored
  // After a refusal, and after answers to what was sent twice: those tell balances of the first time.
  bool mustAskBalances_ = false;
};

}  // namespace velomir
