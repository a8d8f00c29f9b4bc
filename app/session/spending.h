#pragma once

#include <string>
#include <vector>

#include "app/session/outbox.h"

namespace velomir {

class UiButton;

// What takes something from the player goes through here, and from here into the outbox. One intent is one
// deed: from the tap until the player has seen the outcome nothing else is spent, and the buttons that would
// do it rest.
class Spending : public Listening<BaseMgr<Spending>> {
 public:
  void Init() override;

  //   Spending::Instance()->Spend({.name = "order of a chair", .diamonds = price,
  //                                .question = "Buy it for 800 diamonds?", .yes = "Buy"},
  //                               order, this, &Shop::OnOrdered);  // as Outbox::Ask takes them
  struct Price {
    std::string name;      // for "Your … didn't reach us", and all else that is said of it later
    double diamonds = 0;   // more than a usual day brings is asked about first
    bool isFinal = false;  // and so is what nobody can take back; what came of that is told in any case
    std::string question, yes;
    std::string title;  // of the question
  };
  template<class Message, class Owner, class... Rest>
  void Spend(const Price& price, const Message& message, Owner* owner, const Rest&... rest) {
    Spend(price, {owner, [=] { Outbox::Instance()->Ask(message, owner, rest...); }});
  }
  void Spend(const Price& price, Callback<> send);  // which uses the outbox
  // The same for what has been given already, such as a video: never dropped, and nothing is asked.
  template<class Message, class Owner, class... Rest>
  void CarryOut(const Message& message, Owner* owner, const Rest&... rest) {
    CarryOut({owner, [=] { Outbox::Instance()->Ask(message, owner, rest...); }});
  }
  void CarryOut(const Callback<>& send);
  // A button that spends, or shows a video for something that the server gives.
  void AddSpender(UiButton& button);

 private:
  void Send(const Callback<>& send, const std::string& name, bool isFinal);
  void SetSpending(bool isSpending);
  void OnLogin();
  void ShowOutcome();
  void OnTapAtRest();
  void EndOutcome();
  void End();

  std::vector<Ref<UiButton>> spenders_;
  bool isSpending_ = false;
  bool isTappedAtRest_ = false;
};

}  // namespace velomir
