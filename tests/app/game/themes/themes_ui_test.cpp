#include "app/game/themes/themes_ui.h"

#include <gmock/gmock.h>

#include "app/base/events/balances.h"
#include "app/base/events/cash.h"
#include "app/base/events/round.h"
#include "app/config/item_tables.h"
#include "app/config/text.h"
#include "app/config/written.h"
#include "app/lobby/dialogs/affirm_ui.h"
#include "app/protocol/balance.h"
#include "app/protocol/info.h"
#include "app/session/outbox.h"
#include "app/session/player_game_data.h"
#include "app/session/promises.h"
#include "app/support/load_tables.h"
#include "app/support/screen_test.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {
namespace {

using State = ShopCellCom::State;

struct ThemesTest : Listening<ScreenTest> {
  ThemesTest() {
    const_cast<ThemeConfigVO&>(RowOf<ThemeConfigVO>(10002)).themePrice = -2500;
    const_cast<ThemeConfigVO&>(RowOf<ThemeConfigVO>(10003)).themePrice = -2500;
    Add<ThemesUICtrl>();
    Add<AffirmUICtrl>();
    Find<InfoModel>()->GetBasic().gifts_switch = true;
    phone.Play("video=watched");
    PlayerGameData::Instance()->Init();
    Receive<S2C_update_credit>(R"({"credit": 5000})");
    Listen(UICtrlMsg_Logic::PPCardUI_Open, &ThemesTest::OnCashCard);
    Listen(AppMsg::UI_ShowTipsUI, &ThemesTest::OnTip);
    Raise(UICtrlMsg_Logic::Ctrl_ThemesOpen);
  }
  SkinShopCom& Shop() { return Shown<SkinShopCom>("ThemesUI"); }
  SkinItemComponent& Skin(int level) {
    return dynamic_cast<SkinItemComponent&>(*Shop().list_shop->GetRow(level - 1));
  }
  ShopCellCom& Cell(int level) { return *Skin(level).cell; }
  void OnTip(const std::string& text) { tip = text; }
  void OnCashCard(const Payload& request) { cashCards += request.Is<RewardOffer>(); }

  int cashCards = 0;
  std::string tip;
};

TEST_F(ThemesTest, ShowsAndSellsThemes) {
  Find<InfoModel>()->GetBasic().credit = 5001;
  Receive<S2C_info>(R"({"basic": {"credit": 5001}})");
  EXPECT_NE(Shop().com_credit->GetText().find("5,001"), std::string::npos) << Shop().com_credit->GetText();
  EXPECT_EQ(Shop().cont_listType->GetPage(), SkinShopCom::ListType::ground);
  Shop().cont_listType->Select(SkinShopCom::ListType::back);
  EXPECT_EQ(Skin(2).text_skinName->GetText(), "Lv.2 " + RowOf<ThemeConfigVO>(10002).name);
  EXPECT_EQ(Cell(1).state->GetPage(), State::in_use);
  EXPECT_EQ(Cell(2).btn_buy->GetText(), WriteNumber(-RowOf<ThemeConfigVO>(10002).themePrice));

  Click(*Cell(2).btn_buy);
  EXPECT_FALSE(Cell(2).btn_buy->IsEnabled()) << "one purchase is enough";
  EXPECT_EQ(prefs.currentSkinBack, DefaultSkin::back) << "the server hasn't agreed yet";
  Receive<S2C_update_credit>(R"({"credit": 2500})");
  EXPECT_EQ(prefs.currentSkinBack, 10002);
  EXPECT_EQ(Cell(2).state->GetPage(), State::in_use);
  EXPECT_EQ(cashCards, 1);
  Pass(1);

  EXPECT_EQ(Skin(3).cont_gift->GetPage(), SkinItemComponent::Gift::cash);
  prefs.gpCardTodayRewardCount = 100;
  Pass(1.1f);
  EXPECT_EQ(Skin(3).cont_gift->GetPage(), SkinItemComponent::Gift::none) << "no more cash today";
  Click(*Cell(3).btn_buy);
  Receive<S2C_update_credit>(R"({"credit": 2500})", "The server is full.");
  EXPECT_EQ(Cell(3).state->GetPage(), State::buy);
  EXPECT_EQ(Shop().answer->GetText(), "The server is full.");
  EXPECT_EQ(Shop().cont_answer->GetPage(), SkinShopCom::Answer::shown);
  Pass(1);
  EXPECT_TRUE(Cell(3).btn_buy->IsEnabled());
  EXPECT_EQ(prefs.currentSkinBack, 10002);
  Raise(UICtrlMsg_Logic::Ctrl_ThemesClose);
  Pass(1);
  Raise(UICtrlMsg_Logic::Ctrl_ThemesOpen);
  Pass(1);
  EXPECT_NE(Shop().answer->GetText(), "The server is full.") << "that was another visit";
  Shop().cont_listType->Select(SkinShopCom::ListType::back);

  Click(*Cell(4).btn_buy);
  EXPECT_TRUE(Outbox::Instance()->GetWaiting("C2S_update_credit").empty()) << "too dear";
  EXPECT_EQ(tip, GetText("Not_Enough_Diamonds"));
  Click(*Cell(1).btn_use);
  EXPECT_EQ(prefs.currentSkinBack, DefaultSkin::back);
  EXPECT_EQ(Cell(2).state->GetPage(), State::use);
  Shop().cont_listType->Select(SkinShopCom::ListType::face);
  EXPECT_EQ(Shop().list_shop->GetPartCount(), 5) << "no card back stays beside the faces";
}

TEST_F(ThemesTest, SayWhenNothingTakesDiamondsAnyMore) {
  for (const auto& theme : BaseVOModel<ThemeConfigVO>::Instance()->GetList())
    prefs.skinPurchasedList.push_back(theme.id);
  for (const bool hasGifts : {true, false}) {
    Find<InfoModel>()->GetBasic().gifts_switch = hasGifts;
    Pass(1.1f);
    EXPECT_EQ(Shop().answer->GetText() == GetText("Diamonds_No_Use"), !hasGifts);
  }
}

TEST_F(ThemesTest, AsksBeforeItTakesMoreThanADayBrings) {
  Receive<S2C_update_credit>(R"({"credit": 200000})");
  Click(*Cell(9).btn_buy);
  const auto& theme = RowOf<ThemeConfigVO>(30009);
  const AffirmCom& question = Shown<AffirmCom>("AffirmUI");
  EXPECT_EQ(question.text_content->GetText(), GetText("Themes_Sure", theme.name, -theme.themePrice));
  Click(*question.btn_cancel);
  EXPECT_TRUE(Outbox::Instance()->IsSettled());
  ClickTwice(*Cell(9).btn_buy);
  SayYes();
  EXPECT_EQ(Outbox::Instance()->GetWaiting("C2S_update_credit").size(), 1u);
}

TEST_F(ThemesTest, LendsThemesForAnHour) {
  constexpr int kOcean = 6;
  EXPECT_EQ(Cell(kOcean).btn_use->GetText(), GetText("Themes_Try"));
  EXPECT_EQ(Cell(kOcean).badge->GetText(), GetText("Themes_Trial", WriteDuration(3600)));
  Click(*Cell(kOcean).btn_use);
  DateTimeMgr::SetServerCurrTimestamp(DateTimeMgr::GetServerCurrTimestamp() + 61);
  Pass(1.1f);
  EXPECT_EQ(Cell(kOcean).state->GetPage(), State::in_use);
  EXPECT_THAT(Cell(kOcean).badge->GetText(), testing::HasSubstr("58:5"));

  // During a round it stays on the table, and can be tried again at once.
  PlayerGameData::Instance()->roundTime = 5;
  prefs.skinTrialDictionary[30006] = 1;
  Pass(1.1f);
  EXPECT_EQ(prefs.currentSkinBg, 30006);
  EXPECT_EQ(Cell(kOcean).btn_use->GetText(), GetText("Themes_Try"));
  Click(*Cell(kOcean).btn_use);
  EXPECT_EQ(Cell(kOcean).state->GetPage(), State::in_use);
  prefs.skinTrialDictionary[30006] = 1;
  Raise(GamePlayMsg_Logic::GameControlUIEvent_Start);
  EXPECT_EQ(prefs.currentSkinBg, DefaultSkin::background);
}

// The game was closed before the answer came.
TEST_F(ThemesTest, KeepTheirCashUntilItIsPaid) {
  Shop().cont_listType->Select(SkinShopCom::ListType::back);
  Click(*Cell(2).btn_buy);
  ASSERT_TRUE(Promises::Find(RoundOffer::bought));
  Raise(UICtrlMsg_Logic::Ctrl_ThemesClose);
  Pass(1);
  Receive<S2C_update_credit>(R"({"credit": 2500})");
  EXPECT_EQ(prefs.currentSkinBack, 10002);
  EXPECT_EQ(cashCards, 0);
  EXPECT_TRUE(Promises::Find(RoundOffer::promisedCash)) << "the next round brings it";

  Raise(UICtrlMsg_Logic::Ctrl_ThemesOpen);
  Shop().cont_listType->Select(SkinShopCom::ListType::back);
  Pass(1);
  Click(*Cell(3).btn_buy);
  ASSERT_TRUE(Promises::Find(RoundOffer::bought));
  Receive<S2C_update_credit>(R"({"credit": 2500})", "No.");
  EXPECT_FALSE(Promises::Find(RoundOffer::bought));
}

TEST_F(ThemesTest, LeaveOutWhatOnlyNewerGamesCanDraw) {
  const_cast<ThemeConfigVO&>(RowOf<ThemeConfigVO>(20005)).id = 20099;
  EXPECT_EQ(ThemesModel::RefreshStatus(SkinCategory::front).size(), 4u);
  EXPECT_EQ(GetDrawnLevel(20099), 1) << "another phone may have chosen it";
}

TEST_F(ThemesTest, NobodyUsesWhatIsNotPaid) {
  Skins::ApplySkin(ThemesModel::RefreshStatus(SkinCategory::front)[1].config);
  EXPECT_EQ(prefs.currentSkinFront, DefaultSkin::front);
}

}  // namespace
}  // namespace velomir
