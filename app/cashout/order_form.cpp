#include "app/cashout/order_form.h"

#include "app/cashout/redeem_util.h"
#include "app/config/text.h"
#include "app/session/common_data_helper.h"
#include "framework/core/app.h"
#include "framework/core/global_mgr.h"
#include "framework/core/string_util.h"

namespace velomir {
namespace {

std::string Read(const InputFieldCom& field) {
  return std::string(StringExtend::Trim(field.input->GetText()));
}

// No key takes the mistake away.
void ShowMistake(InputFieldCom& field, const char* key) {
  field.mistake->SetText(key ? GetText(key) : "");
  field.state->Select(key ? InputFieldCom::State::wrong : InputFieldCom::State::plain);
}

}  // namespace

void OrderForm::Show(const Parts& parts, const RedeemOffer& offer) {
  parts_ = parts;
  offer_ = offer;
  parts_.head->SetVisible(!offer_.provider.empty());
  parts_.head->SetPicture(GetPicture(offer_));
  parts_.head->SetText(GetName(offer_));
  parts_.head->amount->SetText(GetValue(offer_));
  ShowTerms();
  parts_.email->SetText(offer_.isPayment ? GetText("Email_Payment", offer_.provider)
                                         : GetText("Email_Gift_Card"));
  // What is typed into the first may make the second right.
  const auto clearSecond = [this] { ShowMistake(*parts_.again, nullptr); };
  parts_.email->input->onChange.Add(
      {this, [=, this] { ShowMistake(*parts_.email, nullptr), clearSecond(); }});
  parts_.again->input->onChange.Add({this, clearSecond});
  parts_.order->SetText(GetText("Cash_Order", GetValue(offer_)));
  Spending::Instance()->AddSpender(*parts_.order);
  SuggestEmail();
  CanOrder();
}

void OrderForm::Refresh() {
  ShowTerms();
  if (!isAnswered_) CanOrder();
}

void OrderForm::ShowTerms() {
  parts_.head->terms->SetText(GetTerms(offer_));
}

void OrderForm::SuggestEmail() {
  const std::string& email = CommonDataHelper::Instance()->GetPersonal().email;
  if (email.empty() || !parts_.email->input->GetText().empty()) return;
  for (const auto& field : {parts_.email, parts_.again}) field->input->SetText(email);
}

std::string OrderForm::ReadEmail() {
  const std::string email = Read(*parts_.email);
  const char* mistake = email.empty()                ? "Email_Missing"
                        : RedeemUtil::IsEmail(email) ? nullptr
                                                     : "Email_Wrong";
  const bool isSame = email == Read(*parts_.again);
  ShowMistake(*parts_.email, mistake);
  ShowMistake(*parts_.again, mistake || isSame ? nullptr : "Email_Differs");
  return !mistake && isSame ? email : "";
}

bool OrderForm::CanOrder() {
  const std::string obstacle = FindObstacle(offer_);
  isAnswered_ = false;
  obstacle.empty() ? ShowPromise() : ShowAnswer(AnswerCom::State::refused, obstacle);
  return obstacle.empty();
}

void OrderForm::ShowPromise() {
  ShowAnswer(AnswerCom::State::terms,
             GetText(offer_.isPayment ? "Cash_Time" : "Gift_Card_Time", offer_.days));
}

void OrderForm::ShowRefusal(const std::string& reason) {
  isAnswered_ = true;
  ShowAnswer(AnswerCom::State::refused, reason);
}

void OrderForm::ShowDelay() {
  isAnswered_ = true;
  ShowAnswer(AnswerCom::State::terms, GetText("Order_Delayed"));
}

void OrderForm::ShowAnswer(int state, const std::string& text) {
  parts_.answer->state->Select(state);
  parts_.answer->SetText(text);
}

Spending::Price GetOrderPrice(const RedeemOffer& offer, const std::string& email) {
  const std::string value = GetValue(offer);
  return {
      .name = GetText("Name_Order",
                      GetText(offer.isPayment ? "Cash_Payment" : "Cash_Gift_Card", value, offer.provider)),
      .isFinal = true,
      .question = GetText(offer.isPayment ? "Payment_Sure" : "Gift_Card_Sure", value, offer.provider, email),
      .yes = GetText("Cash_Order", value),
      .title = GetText("Order_Sure")};
}

void OfferNewTerms(const BaseS2CJsonProto& refusal) {
  if (!refusal.HasData("new_terms")) return;
  App::ShowAffirmUI({.contentInfo = refusal.err + " " + GetText("Terms_Sure"),
                     .affirmInfo = GetText("Terms_Show"),
                     .cancelInfo = GetText("Spend_Not"),
                     .affirmFunc = {GameMgr::Instance(), &GameMgr::RestartGame},
                     .title = GetText("Terms_Changed")});
}

}  // namespace velomir
