#include "app/game/themes/themes_ui.h"

#include <algorithm>

#include "app/base/events/balances.h"
#include "app/base/events/cash.h"
#include "app/base/events/round.h"
#include "app/base/events/start.h"
#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/cashout/cash/gp_card_ctrl.h"
#include "app/config/text.h"
#include "app/config/written.h"
#include "app/session/common_data_helper.h"
#include "app/session/credit_service.h"
#include "app/session/outbox.h"
#include "app/session/promises.h"
#include "app/session/spending.h"
#include "framework/core/app.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/net/app_global.h"

namespace velomir {

using Status = ThemeItemData::Status;

namespace {

std::string NameCashOf(const ThemeConfigVO& theme) {
  return fmt::format("cash of theme {}", theme.id);
}

}  // namespace

void SkinItem::AddListeners() {
  component->cell->btn_use->onClick.Add({this, &SkinItem::OnApplyClick});
  component->cell->btn_buy->onClick.Add({this, &SkinItem::OnBuyClick});
  Spending::Instance()->AddSpender(*component->cell->btn_buy);
}

void SkinItem::Refresh() {
  const ThemeItemData& theme = *data.Get<ThemeItemData>();
  component->text_skinName->SetText(fmt::format("Lv.{} {}", theme.GetLevel(), theme.config.name));
  component->cell->SetPicture(theme.GetPreviewPath());
  ShowState(theme);
  ShowTrial(theme);
  ShowIntroduction(theme);
}

void SkinItem::ShowState(const ThemeItemData& theme) {
  ShopCellCom& cell = *component->cell;
  const bool isUsed = theme.isSelected && theme.status != Status::timed;
  using State = ShopCellCom::State;
  cell.state->Select(theme.status == Status::forSale ? State::buy : isUsed ? State::in_use : State::use);
  cell.btn_buy->SetEnabled(!theme.isBeingBought);
  cell.btn_buy->SetPicture("icon/gem");
  cell.btn_buy->SetText(WriteNumber(std::abs(theme.config.themePrice)));
  cell.btn_use->SetText(theme.status == Status::timed ? GetText("Themes_Try") : GetText("Themes_Use"));
}

void SkinItem::ShowTrial(const ThemeItemData& theme) {
  UiComponent& badge = *component->cell->badge;
  badge.SetVisible(theme.status == Status::timed || theme.status == Status::onTrial);
  if (theme.status == Status::timed)
    badge.SetText(GetText("Themes_Trial", WriteDuration(theme.config.validTime * 60)));
  if (theme.status != Status::onTrial) return;
  const auto end = Skins::GetSkinTrialEnd(theme.config.id);
  const auto left = std::max<std::int64_t>(0, DateTimeMgr::GetServerCurrTimeInterval(end));
  badge.SetText(GetText("Themes_Time_Left", DateTimeMgr::GetTimeLeftText(left)));
}

// What comes with a theme is only said while the player can have it.
void SkinItem::ShowIntroduction(const ThemeItemData& theme) {
  const bool isForSale = theme.status == Status::forSale;
  const bool hasCash = isForSale && GpCardCtrl::CanReward();
  using Gift = SkinItemComponent::Gift;
  component->cont_gift->Select(hasCash ? Gift::cash : Gift::none);
  component->text_skinIntroduce->SetText(theme.status == Status::owned ? GetText("Themes_Owned")
                                         : isForSale && !hasCash       ? GetText("Themes_Not_Owned")
                                                                       : theme.config.effect);
}

void SkinItem::OnApplyClick() {
  Raise(ThemesUIModelMsg::UIEvent_Choose_Skin, *data.Get<ThemeItemData>());
}

void SkinItem::OnBuyClick() {
  const bool hasCash = component->cont_gift->GetPage() == SkinItemComponent::Gift::cash;
  Find<ThemesUICtrl>()->Buy(data.Get<ThemeItemData>()->config, hasCash);
}

void ThemesUI::OnBind() {
  Dialog::OnBind();
  Com().cont_listType->onChange.Add({this, &ThemesUI::UpdateTabList});
}

void ThemesUI::AddListener() {
  Listen(UICtrlMsg_Logic::UIEvent_UpdateSkinTime, &ThemesUI::Refresh);
  Listen(ModelMsg::Database_UpdateCredit, &ThemesUI::Refresh);
}

void ThemesUI::ShowRefusal(const std::string& reason) {
  refusal_ = reason;
  ShowAnswer();
}

void ThemesUI::ShowAnswer() {
  const std::string& answer = refusal_.empty() ? outlook_ : refusal_;
  Com().answer->SetText(answer);
  Com().answer->state->Select(refusal_.empty() ? AnswerCom::State::terms : AnswerCom::State::refused);
  Com().cont_answer->Select(answer.empty() ? SkinShopCom::Answer::none : SkinShopCom::Answer::shown);
}

void ThemesUI::UpdateTabList() {
  refusal_.clear();
  Refresh();
  Com().list_shop->ScrollToRow(0, 0);
}

void ThemesUI::Refresh() {
  Com().com_credit->SetText(GetText("Themes_Credit", CreditService::Instance()->GetCredit()));
  // The tabs stand in the order of the kinds.
  const auto kind = static_cast<SkinCategory>(Com().cont_listType->GetPage() + 1);
  const auto themes = ThemesModel::RefreshStatus(kind);
  const bool isSelling = std::ranges::count(themes, Status::forSale, &ThemeItemData::status) > 0;
  outlook_ = GetOutlook(isSelling && GpCardCtrl::CanReward());
  ShowAnswer();
  rows_.Show(*Com().list_shop, themes);
}

void ThemesUICtrl::AddListener() {
  DialogCtrl::AddListener();
  Listen(ThemesUIModelMsg::UIEvent_Choose_Skin, &ThemesUICtrl::OnChooseSkin);
  // Also when the game has been started anew since.
  Listen(ThemesUIModelMsg::UIEvent_Bought_Skin, &ThemesUICtrl::Choose);
  Listen(UICtrlMsg_Logic::UIEvent_RefreshAutoStart, &ThemesUICtrl::OnSecond);
  Listen(GamePlayMsg_Logic::GameControlUIEvent_Start, &ThemesUICtrl::OnDeal);
  Listen(CtrlMsg::Game_Start, &ThemesUICtrl::OfferBoughtCash);
  Listen(ModelMsg::Database_UpdateCredit, &ThemesUICtrl::OfferBoughtCash);
}

void ThemesUICtrl::Choose(const ThemeConfigVO& row) {
  Skins::ApplySkin(row);
  if (IsOpen()) ui->Refresh();
}

void ThemesUICtrl::Buy(const ThemeConfigVO& row, bool hasCash) {
  const int price = std::abs(row.themePrice);
  const bool isEnough = price <= CreditService::Instance()->GetCredit();
  ui->ShowRefusal("");
  if (!isEnough) {
    LogUtil::Log("钻石不足提示..");
    return App::ShowTipsUI(GetText("Not_Enough_Diamonds"));
  }
  Spending::Instance()->Spend({.name = GetText("Name_Theme", row.name),
                               .diamonds = static_cast<double>(price),
                               .question = GetText("Themes_Sure", row.name, WriteNumber(price)),
                               .yes = GetText("Buy")},
                              {this, [=, this] { Pay(row, hasCash); }});
}

void ThemesUICtrl::Pay(const ThemeConfigVO& row, bool hasCash) {
  if (hasCash) {
    Promises::Make({.isCash = true, .name = NameCashOf(row), .source = RoundOffer::bought});
  }
  CreditService::Instance()->Spend(std::abs(row.themePrice), {row, "themePrice"},
                                   {this, &ThemesUICtrl::OnAnswer});
}

// The cash that comes with a theme is offered once the theme is booked: here, or in the next round if the
// player has gone on. It goes with a refused purchase.
void ThemesUICtrl::OfferBoughtCash() {
  if (!AppGlobal::Get().IsGameStart) return;
  for (const ThemeConfigVO& row : BaseVOModel<ThemeConfigVO>::Instance()->GetList()) {
    RewardOffer* cash = Promises::Find(NameCashOf(row));
    if (!cash || cash->source != RoundOffer::bought || IsBeingBought(row)) continue;
    if (!CommonDataHelper::Instance()->OwnsSkin(row)) {
      Promises::Drop(*cash);
      continue;
    }
    cash->source = RoundOffer::promisedCash;
    if (IsOpen()) Raise(UICtrlMsg_Logic::PPCardUI_Open, *cash);
  }
}

void ThemesUICtrl::OnAnswer(bool isBooked) {
  if (isBooked || !IsOpen() || !Outbox::Instance()->IsFor(*ui)) return;
  ui->Refresh();
  ui->ShowRefusal(Outbox::Instance()->TakeRefusal());
}

}  // namespace velomir
