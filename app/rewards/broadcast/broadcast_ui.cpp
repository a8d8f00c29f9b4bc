#include "app/rewards/broadcast/broadcast_ui.h"

#include <algorithm>

#include "app/base/common_const.h"
#include "app/base/events/broadcast.h"
#include "app/config/text.h"
#include "engine/time/time.h"
#include "framework/core/app.h"
#include "framework/core/module_mgr.h"
#include "framework/core/t_application.h"

namespace velomir {
namespace {

float GetEnd(const UiText& line) {
  return line.GetPosition().x + line.GetSize().x;
}

}  // namespace

void BroadcastModel::AddBroadcast(const S2C_broadcast_data& news) {
  const auto lessImportant = std::ranges::find_if(
      broadcasts_, [&](const S2C_broadcast_data& other) { return other.pri < news.pri; });
  broadcasts_.insert(lessImportant, news);
}

std::string BroadcastModel::TakeNextText() {
  const S2C_broadcast_data next = std::move(broadcasts_.front());
  broadcasts_.pop_front();
  return next.msg ? FormatBroadcastText(next.msg->def) : "";
}

void BroadcastModel::PutBack(const std::string& text, bool isPersonal) {
  const auto next = std::ranges::find_if(
      broadcasts_, [&](const S2C_broadcast_data& other) { return other.pri <= isPersonal; });
  broadcasts_.insert(next, {.pri = isPersonal, .msg = BroadcastMsg{.def = text}});
}

// A check-in comes as "Check In/anna".
std::string BroadcastModel::FormatBroadcastText(const std::string& text) {
  constexpr std::string_view kCheckIn = "Check In/";
  if (!text.starts_with(kCheckIn)) return text;
  const std::string name = text.substr(kCheckIn.size());
  return GetText("News_CheckIn", name.substr(0, name.find('/')));
}

void BroadcastUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::Highest;
  info.isNeedUIAnimation = info.isNeedUIMask = info.isClosetWorldRaycast = false;
  info.isTickUpdate = true;
}

void BroadcastUI::OnOpen(const Payload&) {
  running_.clear();
  isLeaving_ = false;
  for (const auto& line : {Com().com_broad->text_broadcast1, Com().com_broad->text_broadcast2}) {
    line->SetText("");
  }
  Com().tra_broadcastOpen->Play();
  StartNext();
}

void BroadcastUI::Update() {
  if (isLeaving_) return;
  if (!CommonConst::OpenBroadcastFunc()) return MakeWay();
  for (const auto& [line, isPersonal] : running_)
    line->SetX(line->GetPosition().x - BroadcastModel::scrollSpeed * Time::Get().delta);
  if (GetEnd(*running_.back().line) <= Com().com_broad->GetSize().x - BroadcastModel::messageGap) StartNext();
  if (GetEnd(*running_.front().line) > 0) return;
  running_.pop_front();
  if (running_.empty()) Leave();
}

void BroadcastUI::StartNext() {
  BroadcastModel& model = *Find<BroadcastModel>();
  BroadcastBarComponent& strip = *Com().com_broad;
  const Ref<UiText>& line = IsFree(strip.text_broadcast1) ? strip.text_broadcast1 : strip.text_broadcast2;
  if (!model.HasNext() || !CommonConst::OpenBroadcastFunc() || !IsFree(line)) return;
  running_.push_back({line, model.IsNextPersonal()});
  line->SetText(model.TakeNextText());
  line->SetX(strip.GetSize().x);
}

bool BroadcastUI::IsFree(const Ref<UiText>& line) const {
  return std::ranges::find(running_, line, &Running::line) == running_.end();
}

// For the cards, whose buttons it would cover.
void BroadcastUI::MakeWay() {
  BroadcastModel& model = *Find<BroadcastModel>();
  for (; !running_.empty(); running_.pop_back())
    model.PutBack(running_.back().line->GetText(), running_.back().isPersonal);
  Leave();
}

void BroadcastUI::Leave() {
  isLeaving_ = true;
  Com().tra_broadcastClose->Play({this, [this] {
                                    Close();
                                    // More may have come meanwhile.
                                    Raise(UICtrlMsg::C_OpenBroadcastUI);
                                  }});
}

void BroadcastUICtrl::AddListener() {
  Listen(UICtrlMsg::C_OpenBroadcastUI, &BroadcastUICtrl::OpenUI);
  Listen(UICtrlMsg::C_CloseBroadcastUI, &BroadcastUICtrl::CloseUI);
  Listen(CtrlMsg::AddBroadcast, &BroadcastUICtrl::OnNews);
  Listen(CtrlMsg::EnableBroadcast, &BroadcastUICtrl::OpenUI);
  Listen(MainThreadMsg::App_Focus_True, &BroadcastUICtrl::OpenUI);
}

void BroadcastUICtrl::OpenUI(const Payload& args) {
  BroadcastModel& model = *Find<BroadcastModel>();
  // Beside the cards there is no strip. What is for this player alone is read there, too.
  while (!CommonConst::OpenBroadcastFunc() && model.IsNextPersonal()) App::ShowTipsUI(model.TakeNextText());
  const TApplication* game = App::CurrApplication();
  const bool isSeen = CommonConst::OpenBroadcastFunc() && (!game || game->IsAppFocus);
  if (isSeen && model.HasNext()) ScreenCtrl::OpenUI(args);
}

void BroadcastUICtrl::OnBroadcast(const S2C_broadcast& message) {
  if (message.err.empty() && message.data) OnNews(*message.data);
}

void BroadcastUICtrl::OnNews(const S2C_broadcast_data& news) {
  Find<BroadcastModel>()->AddBroadcast(news);
  OpenUI({});
}

}  // namespace velomir
