#pragma once

#include <string>
#include <vector>

#include "framework/core/module.h"
#include "framework/net/json_proto.h"

namespace velomir {

struct S2C_except;
struct S2C_info;
class UiButton;

// Requests of value on their way to the server: changes of balances, orders, check-ins, tickets, prizes. Each
// gets a name, stays on the device until it is answered, is sent again after a lost connection or a new
// start, and is worked once. It counts for the day on which it was made, however late it arrives. Its answer
// reaches all who listen to that message once, even when it comes twice.
class Outbox : public Listening<BaseMgr<Outbox>> {
 public:
  using OnAnswer = Callback<const BaseS2CJsonProto&>;
  struct Request {
    std::string op, type;
    AnyJson data;
    std::int64_t time = 0;  // when it was made, on the server's clock
    std::string tables;     // the version that the game had then
    std::string terms;      // of an order
    bool isSpending = false;
    FIELDS(Request, op, type, data, time, tables, terms, isSpending)

    int storedWith = 0;  // the change of the stored values that holds it
    bool isSent = false;
    bool isAsked = false;  // a player waits for it
    OnAnswer onAnswer;
    Callback<> onKept;
  };

  void Init() override;
  void StartUp() override;
  void Dispose() override;

  // What a player asks for: the game waits for the answer. Nothing happens while one of that kind is on its
  // way, so a button may be tapped twice. Why it was refused is said in a tip, unless the method takes it:
  //   Outbox::Instance()->Ask(order, this, &RedeemCtrl::OnRedeem);  // void OnRedeem(const S2C_redeem& reply)
  // What the method has to know of the question, such as the price, follows it, and comes with the answer.
  template<class Message, class Owner, class Reply, class... About>
  bool Ask(const Message& message, Owner* owner, void (Owner::*method)(const Reply&, About...),
           const std::type_identity_t<About>&... about) {
    static_assert(std::string_view(Reply::wireName).substr(3) ==
                  std::string_view(Message::wireName).substr(3));
    return AddAsked(message, {owner, [=](const BaseS2CJsonProto& reply) {
                                (owner->*method)(static_cast<const Reply&>(reply), about...);
                              }});
  }
  // What happens by itself, any number at a time. `onKept` runs once the device can't forget the request any
  // more, nor what the player's record says about it: whoever else remembers it may forget it then.
  void Send(const BaseC2SJsonProto& message, OnAnswer onAnswer = {}, Callback<> onKept = {});
  // The same, and the game waits for the answer.
  void SendAndWait(const BaseC2SJsonProto& message, OnAnswer onAnswer);

  // What takes something from the player goes through here. One intent is one deed: from the tap until the
  // player has seen the outcome nothing else is spent, and the buttons that would do it rest.
  //   outbox.Spend({.diamonds = price, .question = "Buy it for 800 diamonds?", .yes = "Buy"},
  //                {this, &Shop::SendOrder});  // which asks, as above
  struct Price {
    double diamonds = 0;   // more than a usual day brings is asked about first
    bool isFinal = false;  // and so is what nobody can take back
    std::string question, yes;
    std::string title;  // of the question
  };
  void Spend(const Price& price, Callback<> send);
  // The same for what has been given already, such as a video: never dropped, and nothing is asked.
  void CarryOut(const Callback<>& send);
  template<class Message, class Owner, class Reply, class... About>
  void CarryOut(const Message& message, Owner* owner, void (Owner::*method)(const Reply&, About...),
                const std::type_identity_t<About>&... about) {
    CarryOut({owner, [=, this] { Ask(message, owner, method, about...); }});
  }
  // A button that spends, or shows a video for something that the server gives.
  void AddSpender(UiButton& button);

  // Why the server refuses what it is just answering; empty if it doesn't. Who takes it shows it.
  std::string TakeRefusal() { return std::exchange(refusal_, {}); }

  // In the order in which they came, without those that are being answered.
  std::vector<const Request*> GetWaiting(std::string_view type) const;
  // The one whose answer is being delivered; none for other messages.
  const Request* GetAnswered() const { return answered_.op.empty() ? nullptr : &answered_; }
  // Whether the server has answered everything, and the balances are its last word.
  bool IsSettled() const { return requests_.empty() && !mustAskBalances_; }
  // Puts them among the stored values, for whoever saves these before the frame's end.
  void Keep();

 private:
  bool IsSpent() const;
  void SetSpending(bool isSpending);
  void ShowOutcome();
  void OnTapAtRest();
  void EndOutcome();
  void EndSpending();

  bool AddAsked(const BaseC2SJsonProto& message, OnAnswer onAnswer);
  void ShowWait();
  bool IsAsked(std::string_view type) const;
  void OnLogin();
  void OnDisconnect();
  void OnExcept(const S2C_except&);
  void SendAgain();
  void OnInfo(const S2C_info& message);
  void OnFrameEnd();
  void TellKept();
  void SendWaiting();
  void OnBrokenConnection();
  void OnLongWait();

  bool Admit(const BaseS2CJsonProto& answer);
  void Finish(const BaseS2CJsonProto& answer);
  void AskBalances();

  std::vector<Request> requests_;
  Request answered_;
  std::string refusal_;
  bool isChanged_ = false;  // since it was stored
  bool isWaitShown_ = false;
  // After a refusal, and after answers to what was sent twice: those tell balances of the first time.
  bool mustAskBalances_ = false;

  std::vector<Ref<UiButton>> spenders_;
  bool isSpending_ = false;
  bool isTappedAtRest_ = false;
};

}  // namespace velomir
