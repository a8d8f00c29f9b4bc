#include "app/cashout/redeem/order_news_ctrl.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/base/events/balances.h"
#include "app/base/events/cash.h"
#include "app/base/events/login.h"
#include "app/base/events/redeem.h"
#include "app/base/events/start.h"
#include "app/cashout/cards/order_text.h"
#include "app/cashout/redeem/gift_wallet_ui.h"
#include "app/cashout/redeem/wallet_orders.h"
#include "app/config/text.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/session/doors.h"
#include "app/session/preferences_mgr.h"
#include "framework/core/app.h"

namespace velomir {
namespace {

constexpr std::size_t kRemembered = 100;

// An earlier change can come after a later one: there are several lists.
bool IsTold(const WalletOrder& order) {
  const std::vector<int>& told = PreferencesMgr::Instance()->orderNews;
  const bool isForgotten = told.size() == kRemembered && order.status_time < told.front();
  return isForgotten || std::ranges::count(told, order.status_time);
}

// Orders that have moved on without the player's knowing, the latest first.
std::vector<WalletOrder> FindNews() {
  std::vector<WalletOrder> news = GetWalletOrders();
  std::erase_if(news, [](const WalletOrder& order) { return order.IsWaiting() || IsTold(order); });
  std::ranges::sort(news, std::greater(), &WalletOrder::status_time);
  return news;
}

void NoteTold(const std::vector<WalletOrder>& news) {
  std::vector<int>& told = PreferencesMgr::Instance()->orderNews;
  for (const WalletOrder& order : news) told.push_back(static_cast<int>(order.status_time));
  std::ranges::sort(told);
  if (told.size() > kRemembered) told.erase(told.begin(), told.end() - kRemembered);
}

std::string Describe(const WalletOrder& order) {
  const std::string text = order.name + ": " + GetStatusText(order);
  return order.IsRefused() ? text + "\n" + GetRefusal(order) : text;
}

// What there is to say. The rest of a long list stands in the wallet.
std::vector<std::string> Describe(const std::vector<WalletOrder>& news) {
  constexpr std::size_t kMost = 3;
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
  Listen(CtrlMsg::Login_ReloginSucceed, &OrderNewsCtrl::AskForOrders);
  Listen(CtrlMsg::GameStartProcessFinish, &OrderNewsCtrl::OnGreeted);
  Listen(CtrlMsg::Info_Updated, &OrderNewsCtrl::TellInPassing);
  Listen(UICtrlMsg::UpdateUI_PpCardRedeemHistory, &OrderNewsCtrl::TellInPassing);
}

void OrderNewsCtrl::OnGameStart() {
  hasGreeted_ = false;
  AskForOrders();
}

// Also after a lost connection: the server tells only what comes while it is there.
void OrderNewsCtrl::AskForOrders() {
  Raise(CtrlMsg::RequsetRedeemRecord);
}

void OrderNewsCtrl::OnGreeted() {
  hasGreeted_ = true;
  TellInPassing();
}

void OrderNewsCtrl::TellInPassing() {
  if (!hasGreeted_) return;
  const std::vector<WalletOrder> news = FindNews();
  for (const std::string& text : Describe(news)) App::ShowTipsUI(text);
  NoteTold(news);
}

// The player has read it when they have answered.
void OrderNewsCtrl::Greet() {
  const std::vector<WalletOrder> news = FindNews();
  const Callback<> read(this, [news] { NoteTold(news); });
  const Callback<> open(this, [read] {
    read();
    QmUIToolCtrl::Instance()->OpenPage(GiftWalletUI::kPath);
  });
  App::ShowAffirmUI({.contentInfo = fmt::format("{}", fmt::join(Describe(news), "\n\n")),
                     .affirmInfo = GetText("Order_News_Open"),
                     .cancelInfo = GetText("Order_News_Close"),
                     .affirmFunc = open,
                     .cancelFunc = read,
                     .title = GetText("Order_News")});
}

}  // namespace velomir
