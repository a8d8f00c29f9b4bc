#pragma once

#include <string>
#include <vector>

#include "framework/core/module.h"
#include "framework/net/json_proto.h"

namespace velomir {

struct RewardOffer;
struct S2C_info;
class BaseUI;

// Requests of value on their way to the server: changes of balances, orders, check-ins, tickets, prizes. Each
// gets a name, stays on the device until it is answered, is sent again after a lost connection or a new
// start, and is worked once. What gives something counts for the day on which it was made, however late it
// arrives; what takes something lapses if the player has started the game anew since. Its answer reaches all
// who listen to that message once, even when it comes twice.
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
    std::string name;      // of what takes something, as players read it
    bool isFinal = false;  // they hear in any case what came of it
    FIELDS(Request, op, type, data, time, tables, terms, isSpending, name, isFinal)

    bool isQuestion = false;
    long frame = -1;     // in which it was made; -1 if the game has started since
    int storedWith = 0;  // the change of the stored values that holds it
    bool isSent = false;
    bool isAsked = false;    // a player waits for it
    bool isAwaited = false;  // and the whole game with them
    OnAnswer onAnswer;
    Callback<> onKept;

    template<class Message>
    decltype(Message::data) Read() const {
      decltype(Message::data) result;
      SerializeUtil::ToObject(data.text, result);
      return result;
    }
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
    return AddAsked(message, false, Deliver<Message>(owner, method, about...));
  }
  // The same for what changes nothing, or nothing more when it is asked again. It is never kept: once the
  // game waits no longer it is over. So the game waits for as long as the connection may still bring the
  // answer.
  template<class Message, class Owner, class Reply, class... About>
  void Inquire(const Message& message, Owner* owner, void (Owner::*method)(const Reply&, About...),
               const std::type_identity_t<About>&... about) {
    AddAsked(message, true, Deliver<Message>(owner, method, about...));
  }
  // What happens by itself, any number at a time. `onKept` runs once the device can't forget the request any
  // more, nor what the player's record says about it: whoever else remembers it may forget it then.
  void Send(const BaseC2SJsonProto& message, OnAnswer onAnswer = {}, Callback<> onKept = {});
  // The same, and the game waits for the answer.
  void SendAndWait(const BaseC2SJsonProto& message, OnAnswer onAnswer);
  // What `pay` sends counts for the moment and the tables of that promise, and bears its name: two phones pay
  // it once.
  void SendFor(const RewardOffer& promise, const Callback<>& pay);
  // For one request of value: no other has it.
  static std::string MakeName();

  // Why the server refuses what it is just answering; empty if it doesn't. Who takes it tells the player what
  // came of the request. If nobody does, a tip tells what matters.
  std::string TakeRefusal();
  // False while an answer is being delivered to what was asked before this page opened: it is no business of
  // the page.
  bool IsFor(const BaseUI& page) const;

  // In the order in which they came, without those that are being answered.
  std::vector<const Request*> GetWaiting(std::string_view type) const;
  template<class Message>
  std::vector<decltype(Message::data)> GetWaiting() const {
    std::vector<decltype(Message::data)> waiting;
    for (const Request* request : GetWaiting(Message::wireName)) waiting.push_back(request->Read<Message>());
    return waiting;
  }
  bool Has(const std::string& op) const;  // the one of this name
  // The one whose answer is being delivered; none for other messages.
  const Request* GetAnswered() const { return answered_.op.empty() ? nullptr : &answered_; }
  // Whether the server has answered everything, and the balances are its last word.
  bool IsSettled() const { return requests_.empty() && !mustAskBalances_; }

  // For the guard of what is spent (spending.h): what `send` sends is watched until the player has seen the
  // outcome, also after a new start. False if that is nothing.
  bool SendSpending(const Callback<>& send, const std::string& name, bool isFinal);
  bool IsSpending() const;  // such a request is on its way
  bool IsLate() const { return IsSpending() && !IsAwaiting(); }
  void TellLate();
  Callback<> onSpent;  // one was answered
  // Puts them among the stored values, for whoever saves these before the frame's end.
  void Keep();
  void SendWaiting();  // what the disk has

 private:
  template<class Message, class Owner, class Reply, class... About>
  static OnAnswer Deliver(Owner* owner, void (Owner::*method)(const Reply&, About...),
                          const std::type_identity_t<About>&... about) {
    static_assert(std::string_view(Reply::wireName).substr(3) ==
                  std::string_view(Message::wireName).substr(3));
    return {owner, [=](const BaseS2CJsonProto& reply) {
              (owner->*method)(static_cast<const Reply&>(reply), about...);
            }};
  }
  bool AddAsked(const BaseC2SJsonProto& message, bool isQuestion, OnAnswer onAnswer);
  void Await(Request& request);
  bool IsAwaiting() const;
  bool IsAsked(std::string_view type) const;
  void TellOutcome(const std::string& refusal);
  void OnLogin();
  void TakeKept();
  void OnInfo(const S2C_info& message);
  void OnFrameEnd();
  void TellKept();
  void OnDisconnect();
  void StopWaiting();
  void OnLongWait();

  bool Admit(const BaseS2CJsonProto& answer);
  void Finish(const BaseS2CJsonProto& answer);
  void AskBalances();

  std::vector<Request> requests_;
  Request paying_;  // what requests for a promise begin with
  Request answered_;
  std::string refusal_;
  bool isTold_ = false;        // what came of it
  bool isChanged_ = false;     // since it was stored
  bool hasTakenKept_ = false;  // what an earlier start has left
  // After a refusal, and after answers to what was sent twice: those tell balances of the first time.
  bool mustAskBalances_ = false;
};

}  // namespace velomir
