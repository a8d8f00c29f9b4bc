#include "app/cashout/redeem/order_news_ctrl.h"

#include <algorithm>

#include "app/base/events/balances.h"
#include "app/base/events/cash.h"
#include "app/base/events/redeem.h"
#include "app/base/events/start.h"
#include "app/cashout/cards/order_text.h"
#include "app/cashout/redeem/gift_wallet_ui.h"
#include "app/config/text.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/session/doors.h"
#include "app/session/preferences_mgr.h"
#include "framework/core/app.h"

namespace velomir {
namespace {

// Orders that have moved on since the player was last told of any, the latest first.
std::vector<WalletOrder> FindNews() {
  std::vector<WalletOrder> news = GetWalletOrders();
  std::erase_if(news, [told = PreferencesMgr::Instance()->orderNewsTime](const WalletOrder& order) {
    return order.status == OrderStatus::processing || order.status_time <= told;
  });
  std::ranges::sort(news, std::greater(), &WalletOrder::status_time);
  return news;
}

std::string Describe(const WalletOrder& order) {
  const std::string text = order.name + ": " + GetStatusText(order);
  if (order.status != OrderStatus::refused) return text;
  return text + ". " + order.reason + " " + GetText("Wallet_Given_Back", order.price);
}

// What there is to say, once. The rest of a long list stands in the wallet.
std::vector<std::string> TakeNews() {
  constexpr std::size_t kMost = 3;
  const std::vector<WalletOrder> news = FindNews();
  if (!news.empty()) PreferencesMgr::Instance()->orderNewsTime = news[0].status_time;
  std::vector<std::string> texts;
  for (const WalletOrder& order : news) texts.push_back(Describe(order));
  texts.resize(std::min(texts.size(), kMost));
  return texts;
}

}  // namespace

void OrderNewsCtrl::AddListener() {
  Doors::Add(CtrlMsg::OpenOrderNews, {[] { return !FindNews().empty(); }});
  Listen(CtrlMsg::OpenOrderNews, &OrderNewsCtrl::Greet);
  Listen(CtrlMsg::Game_Start, &OrderNewsCtrl::OnGameStart);
  Listen(CtrlMsg::GameStartProcessFinish, &OrderNewsCtrl::OnGreeted);
  Listen(CtrlMsg::Info_Updated, &OrderNewsCtrl::TellInPassing);
  Listen(UICtrlMsg::UpdateUI_PpCardRedeemHistory, &OrderNewsCtrl::TellInPassing);
}

void OrderNewsCtrl::OnGameStart() {
  hasGreeted_ = false;
  Raise(CtrlMsg::RequsetRedeemRecord);
}

void OrderNewsCtrl::OnGreeted() {
  hasGreeted_ = true;
  TellInPassing();
}

void OrderNewsCtrl::TellInPassing() {
  if (!hasGreeted_) return;
  for (const std::string& text : TakeNews()) App::ShowTipsUI(text);
}

void OrderNewsCtrl::Greet() {
  std::string texts;
  for (const std::string& text : TakeNews()) texts += (texts.empty() ? "" : "\n\n") + text;
  App::ShowAffirmUI({.contentInfo = texts,
                     .affirmInfo = GetText("Order_News_Open"),
                     .cancelInfo = GetText("Order_News_Close"),
                     .affirmFunc = {this, [] { QmUIToolCtrl::Instance()->OpenPage(GiftWalletUI::kPath); }},
                     .title = GetText("Order_News")});
}

}  // namespace velomir
