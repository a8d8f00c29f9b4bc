#include "app/cashout/redeem/wallet_orders.h"

#include <algorithm>

#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/config/text.h"
#include "app/config/written.h"
#include "app/protocol/info.h"
#include "app/session/common_data_helper.h"

namespace velomir {
namespace {

template<class Record>
WalletOrder MakeOrder(RedeemKind tab, const Record& record, std::string name, std::string price) {
  return {.tab = tab,
          .isPayment = tab == RedeemKind::paypal,
          .name = std::move(name),
          .price = std::move(price),
          .time = record.time,
          .status = record.status,
          .status_time = record.status_time,
          .due = record.due,
          .reason = record.reason};
}

}  // namespace

std::vector<WalletOrder> GetWalletOrders(std::optional<RedeemKind> tab) {
  const S2C_info_data& info = CommonDataHelper::Instance()->GetInfoData();
  std::vector<WalletOrder> orders;
  for (const GiftRecordData& gift : info.gifts.value_or(std::vector<GiftRecordData>())) {
    orders.push_back(
        MakeOrder(RedeemKind::gift, gift,
                  GetText("Cash_Gift_Card", WriteMoney(gift.currency, gift.amount), gift.provider),
                  gift.credit > 0 ? GetText("Gift_Diamonds", gift.credit)
                                  : GetText("Offer_Collected", WriteMoney(gift.currency, gift.amount))));
  }
  for (const CashRecordData& cash : info.redeem_cashes.value_or(std::vector<CashRecordData>())) {
    orders.push_back(MakeOrder(RedeemKind::paypal, cash,
                               GetText("Wallet_Payment", WriteMoney(cash.currency, cash.amount)),
                               cash.USD > 0 ? GetMoneyText(cash.USD) : GetText("Wallet_Free_Payment")));
  }
  for (const SpecCoinRecordData& card : PPCardCtrl::Instance()->GetOrders()) {
    orders.push_back(MakeOrder(card));
  }
  if (tab) std::erase_if(orders, [&](const WalletOrder& order) { return order.tab != tab; });
  std::ranges::stable_sort(orders, std::greater(), &WalletOrder::time);
  return orders;
}

}  // namespace velomir
