#pragma once

#include <string>

#include "app/cashout/redeem_offer.h"
#include "app/session/spending.h"
#include "engine/base/callback.h"
#include "framework/net/json_proto.h"
#include "screens/common.h"

namespace velomir {

// What the forms of all orders do: they show what is ordered and what it takes, read the address that is
// typed twice, and say beside the button when the order comes and, after a try, what became of it.
class OrderForm : public Tracked {
 public:
  struct Parts {
    Ref<OrderHeadCom> head;
    Ref<InputFieldCom> email, again;
    Ref<AnswerCom> answer;
    Ref<UiButton> order;
  };
  void Show(const Parts& parts, const RedeemOffer& offer);
  void Refresh();

  const RedeemOffer& GetOffer() const { return offer_; }
  // That of the player's account, unless they have typed one.
  void SuggestEmail();
  // Empty when something is wrong with it, which is shown.
  std::string ReadEmail();
  bool CanOrder();  // shows why not
  void ShowRefusal(const std::string& reason);
  void ShowDelay();

 private:
  void ShowTerms();
  void ShowPromise();
  void ShowAnswer(int state, const std::string& text);

  Parts parts_;
  RedeemOffer offer_;
  bool isAnswered_ = false;  // by the server, or it is late
};

// What the player confirms before an order is sent to that address.
Spending::Price GetOrderPrice(const RedeemOffer& offer, const std::string& email);

// Sends it then, on the terms that the player has seen. The reply comes as from Outbox::Ask.
template<class Message, class Owner, class... Rest>
void PlaceOrder(const RedeemOffer& offer, Message message, Owner* owner, const Rest&... rest) {
  message.terms = DescribeTerms(offer);
  Spending::Instance()->Spend(GetOrderPrice(offer, message.data.redeem_email), message, owner, rest...);
}

// A new start of the game brings the terms that hold now, when an order was refused because they have
// changed.
void OfferNewTerms(const BaseS2CJsonProto& refusal);

}  // namespace velomir
