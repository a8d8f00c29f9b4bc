#include "app/cashout/redeem/gp_card_congratulation_ui.h"
#include "app/cashout/redeem/gp_card_exchange_ui.h"
#include "app/config/cashout_tables.h"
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
  VOModel<GpCardVO>::Instance()->Init();
}

TEST_F(ScreenTest, AVideoPaysForAGooglePlayCard) {
  SetRows(R"([{"id": 1}, {"id": 2}])");
  Add<GPCardExchangeUICtrl>();
  Add<GPCardCongratulationUICtrl>();
  const auto watch = [&](float customReward) {
    Raise(UICtrlMsg::GPCardCongratulationUI_Open, GPCardCongratulationParam{.customReward = customReward});
    if (!IsOpen("GPCardCongratulationUI")) return false;
    Click(*Shown<GPCardCongratulationCom>("GPCardCongratulationUI").btn_video);
    Pass(2);
    return true;
  };
  EXPECT_FALSE(watch(0)) << "there are no gifts for this player";
  Find<InfoModel>()->GetBasic().gifts_switch = true;
  EXPECT_TRUE(watch(0.5f));
  EXPECT_FALSE(IsOpen("GPCardCongratulationUI"));
  EXPECT_TRUE(watch(0));
  EXPECT_EQ(prefs.googlePlayCardID, 2) << "only a whole reward counts as a card";
  Raise(UICtrlMsg::GPCardExchangeUI_Open);
  EXPECT_EQ(Shown<GPCardExchangeCom>("GPCardExchangeUI").offer->amount->GetText(), "$ 2.50");
  EXPECT_FALSE(watch(0)) << "that was the last card";
}

}  // namespace
}  // namespace velomir
