#include <fmt/format.h>

#include "app/base/events/balances.h"
#include "app/cashout/redeem/gp_card_congratulation_ui.h"
#include "app/cashout/redeem/gp_card_exchange_ui.h"
#include "app/cashout/redeem/redeem_ctrl.h"
#include "app/cashout/redeem/redeem_login_ui.h"
#include "app/config/cashout_tables.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/lobby/dialogs/affirm_ui.h"
#include "app/session/outbox.h"
#include "app/support/screen_test.h"
#include "framework/core/base64.h"
#include "framework/core/cipher.h"
#include "framework/core/config_mgr.h"
#include "framework/core/json_config_parser.h"

namespace velomir {
namespace {

// So many rows in the table "GpCard" make one card less.
void SetRows(const char* rows) {
  JsonConfigParser::Load(
      Base64EncodeUtil::Base64Encode(AESEncryptUtil::Encrypt(fmt::format(R"({{"GpCard": {}}})", rows))));
  BaseVOModel<GpCardVO>::Instance()->Init();
}

TEST_F(ScreenTest, AVideoPaysForAGooglePlayCard) {
  SetRows(R"([{"id": 1}, {"id": 2}])");
  Add<RedeemCtrl>();
  Add<RedeemLoginUICtrl>();
  Add<GPCardExchangeUICtrl>();
  Add<GPCardCongratulationUICtrl>();
  Add<AffirmUICtrl>();
  const auto watch = [&](const GPCardCongratulationParam& param = {}) {
    Raise(UICtrlMsg::GPCardCongratulationUI_Open, param);
    if (!IsOpen("GPCardCongratulationUI")) return false;
    Click(*Shown<GPCardCongratulationComponent>("GPCardCongratulationUI").btn_video);
    Pass(2);
    return true;
  };
  EXPECT_FALSE(watch()) << "there are no gifts for this player";
  Find<InfoModel>()->GetBasic().gifts_switch = true;
  Raise(UICtrlMsg::GPCardExchangeUI_Open);
  auto& page = Shown<GPCardExchangeComponent>("GPCardExchangeUI");
  EXPECT_EQ(page.text_terms->GetText(), GetText("Not_Collected"));
  EXPECT_TRUE(watch({.useCustomReward = true, .customReward = 0.5f}));
  EXPECT_EQ(page.offer->amount->GetText(), "$0.50");
  PreferencesMgr::Instance()->totalGooglePlayCardReward = 0;
  EXPECT_TRUE(watch());
  EXPECT_FALSE(IsOpen("GPCardCongratulationUI"));
  EXPECT_EQ(page.offer->amount->GetText(), "$2");
  EXPECT_FALSE(watch()) << "that was the last card";
  EXPECT_FALSE(page.btn_exchange->IsEnabled()) << "it takes active days, too";
  Find<InfoModel>()->GetPersonal().free_active_days = 60;
  Raise(CtrlMsg::Info_Updated);
  Click(*page.btn_exchange);
  auto& form = Shown<RedeemLoginComponent>("RedeemLoginUI");
  EXPECT_EQ(form.head->terms->GetText(), GetText("Offer_Takes", "$2", GetText("Offer_Collected", "$2"),
                                                 2 * CommonVOStatic::Get().diamondRedeemCondition, 60));
  form.textp_email->input->SetText("ann@example.com");
  form.textp_retype->input->SetText("ann@example.com");
  Click(*form.btn_redeem);
  SayYes();
  EXPECT_EQ(Outbox::Instance()->GetWaiting("C2S_redeem").size(), 1u);
}

}  // namespace
}  // namespace velomir
