#include "app/cashout/trial/pay_pal_card_model.h"

#include "app/cashout/trial/pay_pal_trial_model.h"
#include "framework/core/config_mgr.h"
#include "framework/core/module_mgr.h"

namespace velomir {

std::vector<RedeemVO> PayPalCardModel::GetRedeemList() const {
  std::vector<RedeemVO> list = BaseVOModel<RedeemVO>::Instance()->GetList();
  const auto trial = Find<PayPalTrialModel>();
  if (!trial->CanRedeem()) return list;
  RedeemVO card;
  card.id = kTrialId;
  card.amount = trial->GetConf().first_redeem_usd;
  card.unit = "$";
  list.insert(list.begin(), card);
  return list;
}

}  // namespace velomir
