#include "app/cashout/redeem/redeem_tabs.h"

#include <algorithm>
#include <cmath>

#include "app/base/common_item_url_mgr.h"
#include "app/base/events/redeem.h"
#include "app/cashout/redeem/gift_card_model.h"
#include "app/cashout/redeem/redeem_ctrl.h"
#include "app/cashout/trial/pay_pal_card_model.h"
#include "app/config/text.h"
#include "app/session/common_data_helper.h"
#include "app/session/outbox.h"
#include "app/session/spending.h"
#include "framework/core/app.h"
#include "framework/core/module_mgr.h"

namespace velomir {
namespace {

std::string GetDiamonds() {
  return WriteNumber(CommonDataHelper::Instance()->GetCredit());
}

// What both lists tell besides their rows. `dollar` is one in the currency of the country.
template<class Tab>
void ShowConditions(Tab& tab, const std::string& country, const std::string& dollar) {
  tab.gld_flag->SetUrl(CommonItemUrlMgr::GetNationFlagURL(country));
  tab.text_country->SetText(country);
  tab.text_days->SetText(
      GetText("Redeem_Own_Days", CommonDataHelper::Instance()->GetPersonal().free_active_days));
  tab.text_rule->SetText(GetDollarTerms(dollar));
}

float GetPercent(double have, double need) {
  return need > 0 ? static_cast<float>(std::min(have / need, 1.) * 100) : 100;
}

// How much there is of the price: "150,000/200,000", "$1.50/$2".
std::string GetPriceShare(const RedeemOffer& offer) {
  return GetSum(offer, std::min(GetBalance(offer), offer.price)) + "/" + GetSum(offer, offer.price);
}

}  // namespace

void RedeemItem::AddListeners() {
  component->btn_card->onClick.Add({this, &RedeemItem::Open});
  component->onClick.Add({this, &RedeemItem::Open});
}

void RedeemItem::Open() {
  Raise(UICtrlMsg::C_OpenCashLoginUI, data);
}

void RedeemItem::Refresh() {
  const RedeemOffer& offer = *data.Get<RedeemOffer>();
  component->img_provider->SetUrl(GetPicture(offer));
  const bool isReady = FindObstacle(offer).empty();
  component->text_cashNumber->SetText(GetValue(offer));
  component->text_provider->SetText(GetName(offer));
  component->img_price->SetUrl(offer.isPayment ? "icon/cash" : "icon/gem");
  component->cont_showStatus->Select(isReady ? CashCardBinding::ShowStatus::ready
                                             : CashCardBinding::ShowStatus::missing);
  component->text_price->SetText(isReady ? GetPrice(offer) : GetPriceShare(offer));
  component->bar_price->SetValue(GetPercent(GetBalance(offer), offer.price));
  const int days = std::min(CommonDataHelper::Instance()->GetPersonal().free_active_days, offer.activeDays);
  component->text_days->SetText(isReady ? GetText("Offer_Days", offer.activeDays)
                                        : GetText("Offer_Days", WriteProgress(days, offer.activeDays)));
  component->bar_days->SetValue(GetPercent(days, offer.activeDays));
}

void GiftRedeemTab::Refresh() {
  const GiftCardModel& model = *Find<GiftCardModel>();
  const std::string country = model.GetCountry();
  component->text_diamond->SetText(GetDiamonds());
  const bool isOwn = country == CommonDataHelper::Instance()->GetRedeemCountry();
  ShowConditions(*component, country, isOwn ? GetMoneyText(1) : WriteMoney(1));
  const auto* cards = model.GetGiftCards(country);
  using List = GiftRedeemComponent::List;
  component->cont_list->Select(!cards ? List::waiting : cards->empty() ? List::none : List::some);
  rows_.Show(*component->list_giftRedeem, cards ? *cards : std::vector<RedeemOffer>());
}

void PayPalRedeemTab::Refresh() {
  const CommonDataHelper& player = *CommonDataHelper::Instance();
  component->text_cash->SetText(GetMoneyText(CreditService::Instance()->GetUSD()));
  ShowConditions(*component, player.GetRedeemCountry(), GetMoneyText(1));
  std::vector<RedeemOffer> payments;
  for (const RedeemVO& row : Find<PayPalCardModel>()->GetRedeemList()) payments.push_back(MakeOffer(row));
  rows_.Show(*component->list_payPalRedeem, payments);
}

void CashRedeemTab::AddListeners() {
  component->btn_redeem->onClick.Add({this, &CashRedeemTab::OnRedeemClick});
  Spending::Instance()->AddSpender(*component->btn_redeem);
  ShowTerms();
}

void CashRedeemTab::ShowTerms() {
  component->answer->state->Select(AnswerCom::State::terms);
  component->answer->SetText(GetDollarTerms(GetMoneyText(1)));
}

void CashRedeemTab::OnRedeemClick() {
  ShowTerms();  // the outcome of the last one isn't that of this one
  CommonDataHelper::Instance()->CanExchangeCredit() ? Raise(CtrlMsg::RedeemCash)
                                                    : App::ShowTipsUI(GetText("Not_Enough_Diamonds"));
}

void CashRedeemTab::ShowAnswer(double dollars) {
  using State = AnswerCom::State;
  const std::string refusal = Outbox::Instance()->TakeRefusal();
  component->answer->state->Select(dollars > 0 ? State::done : State::refused);
  component->answer->SetText(
      dollars > 0 ? GetText("Exchange_Done", GetMoneyText(dollars), GetActiveDaysFor(dollars)) : refusal);
}

void CashRedeemTab::Refresh() {
  const CommonDataHelper& player = *CommonDataHelper::Instance();
  const auto missing = std::llround(player.GetExchangeCredit() - player.GetCredit());
  component->text_diamond->SetText(GetDiamonds());
  component->text_diamondConsume->SetText(WriteNumber(player.GetExchangeCredit()));
  component->text_obtainCash->SetText(GetMoneyText(player.GetExchangeUnits()));
  component->fact_cash->value->SetText(GetMoneyText(CreditService::Instance()->GetUSD()));
  component->text_missing->SetText(GetText("Exchange_Missing", missing));
  component->cont_diamonds->Select(player.CanExchangeCredit() ? CashRedeemCom::Diamonds::enough
                                                              : CashRedeemCom::Diamonds::missing);
}

}  // namespace velomir
