#include "app/cashout/cards/pp_card_redeem_success_tip_prefab.h"

#include "app/cashout/cards/order_text.h"

namespace velomir {

void PpCardRedeemSuccessTipPrefab::OnBind() {
  BaseDialog::OnBind();
  Com().btn_ok->onClick.Add({this, &BaseUI::Close});
}

void PpCardRedeemSuccessTipPrefab::OnOpen(const Payload& args) {
  using Step = OrderTrackCom::Step;
  const SpecCoinRecordData& order = *args.Get<SpecCoinRecordData>();
  Com().text_name->SetText(GetOrderName(order));
  Com().text_status->SetText(GetOrderStatus(order));
  Com().track->step->Select(order.status == OrderStatus::sent   ? Step::second
                            : order.status == OrderStatus::paid ? Step::third
                                                                : Step::first);
}

}  // namespace velomir
