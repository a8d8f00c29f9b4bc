#include "app/game/challenge/daily_challenge_ui.h"

#include <algorithm>
#include <utility>

#include "app/base/events/home.h"
#include "app/base/events/start.h"
#include "app/config/constant_tables.h"
#include "app/config/item_tables.h"
#include "app/config/text.h"
#include "app/lobby/dialogs/celebrations.h"
#include "app/session/doors.h"
#include "app/session/outbox.h"
#include "app/session/player_game_data.h"
#include "engine/scene/effects.h"
#include "engine/ui/look.h"
#include "framework/core/app.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"

namespace velomir {
namespace {

namespace chrono = std::chrono;
using Model = DailyChallengeModel;

chrono::year_month_day ToDay(const std::string& date) {
  const DateTime day = DateTimeMgr::GetDateTimeBy_yyyyMMddStr(date);
  return chrono::year(day.year) / day.month / day.day;
}

chrono::year_month ToMonth(const std::string& date) {
  const chrono::year_month_day day = ToDay(date);
  return day.year() / day.month();
}

unsigned GetWeekday(chrono::year_month_day day) {
  return chrono::weekday(day).c_encoding();
}

unsigned CountWeeks(chrono::year_month month) {
  return (GetWeekday(month / 1) + unsigned((month / chrono::last).day()) + 6) / 7;
}

Picture GetStar() {
  return Pictures::Get("effect/star");
}

ParticleStyle MakeGlitter() {
  return {.pictures = {GetStar()},
          .count = 16,
          .duration = 3,
          .birthplace = {-36, -36, 72, 72},
          .life = 0.8f,
          .spin = 60,
          .sizeAtEnd = 0};
}

SceneObject* MakeEffect(ParticleStyle style) {
  style.colors = {Look::GetColor("honey")};
  SceneObject* effect = SceneObject::Create("challenge");
  effect->Add<ParticleRenderer>(std::move(style));
  return effect;
}

Gain FindChallengeGain() {
  const auto isWaiting = [](const auto& day) { return day.second.state == Model::State::won; };
  return std::ranges::any_of(PreferencesMgr::Instance()->daily_challenge, isWaiting) ? Gain::free
                                                                                     : Gain::none;
}

// A reward that waits, else the challenge that was begun last, else today's.
std::string FindDayToShow() {
  if (const std::string date = Model::FindWaiting(); !date.empty()) return date;
  const std::string played = Find<Model>()->GetPlayingDay();
  return Model::GetRecord(played) ? played : Model::GetToday();
}

}  // namespace

// --- A day

void DailyChallengeDayItem::Refresh() {
  const DailyChallengeDay& day = *data.Get<DailyChallengeDay>();
  const DailyChallengeRecord* record = Model::GetRecord(day.date);
  const bool isOpen = record && record->state == Model::State::open;
  CalendarDayCom& cell = *component->com_date;
  cell.SetVisible(day.number > 0);
  cell.SetText(std::to_string(day.number));
  using State = CalendarDayCom::State;
  cell.state->Select(!record                         ? State::later
                     : !isOpen                       ? State::won
                     : day.date == Model::GetToday() ? State::today
                                                     : State::open);
  cell.chosen->Select(day.isSelected ? CalendarDayCom::Chosen::yes : CalendarDayCom::Chosen::no);
  const bool isWaiting = record && record->state == Model::State::won;
  component->cont_reward->Select(isWaiting ? ChallengeDayBinding::Reward::waiting
                                           : ChallengeDayBinding::Reward::none);
  const bool wasChosen = std::exchange(isChosen_, isWaiting && day.isSelected);
  if (isWaiting && !std::exchange(isGlittering_, true))
    component->glitter->SetNative(MakeEffect(MakeGlitter()));
  if (isChosen_ && !wasChosen) component->splash->SetNative(MakeEffect(ParticleStyle::Burst(GetStar())));
}

// --- The calendar

void DailyChallengeUI::OnBind() {
  Dialog::OnBind();
  DailyChallengeComponent& com = Com();
  com.btn_previous->onClick.Add({this, [this] { Leaf(-1); }});
  com.btn_next->onClick.Add({this, [this] { Leaf(1); }});
  com.btn_rules->onClick.Add({this, [] { Raise(UICtrlMsg_Logic::DailyChallengeRuleUI_Open); }});
  com.list_days->onRowClick.Add({this, &DailyChallengeUI::OnDayItemClick});
  com.btn_play->onClick.Add({this, &DailyChallengeUI::OnPlayClick});
  com.btn_collect->onClick.Add({this, &DailyChallengeUI::OnClaimClick});
}

void DailyChallengeUI::OnOpen(const Payload&) {
  today_.clear();
  selectedDay_.clear();
  CheckCrown();
}

void DailyChallengeUI::Refresh() {
  Find<Model>()->RefreshChallengeRecords();
  // Who looks at today's goes on to the next one at midnight.
  const std::string today = Model::GetToday();
  if (std::exchange(today_, today) == selectedDay_ && selectedDay_ != today) {
    selectedDay_ = FindDayToShow();
    month_ = ToMonth(selectedDay_);
  }
  SelectDay(selectedDay_);
}

void DailyChallengeUI::Leaf(int months) {
  month_ += chrono::months(months);
  RefreshMonthTitle();
}

void DailyChallengeUI::RefreshMonthTitle() {
  const chrono::year_month thisMonth = ToMonth(Model::GetToday());
  Com().text_month->SetText(GetText(fmt::format("Month_{}", unsigned(month_.month()))));
  Com().btn_previous->SetEnabled(month_ >= thisMonth);
  Com().btn_next->SetEnabled(month_ < thisMonth);

  cells_.assign(GetWeekday(month_ / 1), {});
  const unsigned days = unsigned((month_ / chrono::last).day());
  for (unsigned day = 1; day <= days; ++day) {
    const std::string date =
        fmt::format("{:04}{:02}{:02}", int(month_.year()), unsigned(month_.month()), day);
    cells_.push_back({int(day), date, date == selectedDay_});
  }
  // Both months take the same room, so that the buttons below stay where they are.
  cells_.resize(7 * std::max(CountWeeks(thisMonth), CountWeeks(thisMonth - chrono::months(1))));
  rows_.Show(*Com().list_days, cells_);
}

void DailyChallengeUI::OnDayItemClick(int cell) {
  if (cell >= 0 && Model::GetRecord(cells_[cell].date)) SelectDay(cells_[cell].date);
}

void DailyChallengeUI::SelectDay(const std::string& date) {
  selectedDay_ = date;
  RefreshMonthTitle();
  RefreshDetail();
}

void DailyChallengeUI::RefreshDetail() {
  const DailyChallengeRecord* record = Model::GetRecord(selectedDay_);
  Com().cont_day->Select(record ? record->state : DailyChallengeComponent::Day::none);
  if (!record) return;
  Com().text_date->SetText(GetText(fmt::format("Weekday_{}", GetWeekday(ToDay(selectedDay_)))) + ", " +
                           WriteDay(DateTimeMgr::GetDateTimeBy_yyyyMMddStr(selectedDay_)));
  const int missing = Model::GetMissingWins(selectedDay_);
  Com().text_task->SetText(record->state != Model::State::open ? GetText("Challenge_Won")
                                                               : GetText("Challenge_Wins", missing));
  Com().com_reward->SetText(WriteNumber(Model::GetReward(selectedDay_).amount));
}

void DailyChallengeUI::ShowCrown() {
  const CommonVOStatic& common = CommonVOStatic::Get();
  const int cups = std::min(PreferencesMgr::Instance()->daily_challenge_cups, common.crownNeedCups);
  Com().text_crown->SetText(GetText("Challenge_Crown", common.crownRewardDiamonds, common.crownNeedCups));
  Com().bar_cups->SetRange(0, common.crownNeedCups);
  Com().bar_cups->SetValue(cups);
  Com().text_cups->SetText(WriteProgress(cups, common.crownNeedCups));
}

void DailyChallengeUI::OnPlayClick() {
  const PlayerGameData& round = *PlayerGameData::Instance();
  const RoundState state = round.GetRoundState();
  const bool isChallenge =
      round.gameMode == GameMode::Daily && Find<Model>()->GetPlayingDay() == selectedDay_;
  if (isChallenge && (state == RoundState::Dealt || state == RoundState::Played)) return GoOn();
  if (state != RoundState::Played) return Play();
  App::ShowAffirmUI({.contentInfo = GetText("Round_Give_Up"),
                     .affirmInfo = GetText("New_Game"),
                     .cancelInfo = GetText("Play_On"),
                     .affirmFunc = {this, &DailyChallengeUI::Play}});
}

// The round on the table counts already.
void DailyChallengeUI::GoOn() {
  Close();
  Raise(UICtrlMsg_Logic::Ctrl_MainUI_Close);
}

void DailyChallengeUI::Play() {
  Find<Model>()->Play(selectedDay_);
  Close();
  Raise(CtrlMsg::DailyChallengeStart);
}

void DailyChallengeUI::OnClaimClick() {
  DailyChallengeRecord* record = Model::GetRecord(selectedDay_);
  if (!record || record->state != Model::State::won) return;
  record->state = Model::State::taken;
  const Model::Reward reward = Model::GetReward(selectedDay_);
  // By its date, so that two phones are paid once for it.
  Outbox::Instance()->SendFor({.name = "challenge " + selectedDay_},
                              {this, [this, reward] {
                                 Celebrations::CollectCredit(reward.amount, {reward.row, reward.column},
                                                             {this, &DailyChallengeUI::CheckCrown});
                               }});
  ++PreferencesMgr::Instance()->daily_challenge_cups;
  SelectDay(selectedDay_);
  ShowCrown();
}

// The chest opens after the diamonds of its last day; at the latest with the next calendar.
void DailyChallengeUI::CheckCrown() {
  const CommonVOStatic& common = CommonVOStatic::Get();
  int& cups = PreferencesMgr::Instance()->daily_challenge_cups;
  if (cups >= common.crownNeedCups) {
    cups -= common.crownNeedCups;
    Celebrations::PresentCongratulationReward(
        common.crownRewardDiamonds,
        {*BaseVOModel<CommonVO>::Instance()->GetVO("crownRewardDiamonds"), "value"});
  }
  if (IsOpen()) ShowCrown();
}

// --- Its controller

void DailyChallengeUICtrl::AddListener() {
  DialogCtrl::AddListener();
  Doors::Add(UICtrlMsg_Logic::Ctrl_DailyChallengeOpen, {.findGain = &FindChallengeGain});
  Listen(CtrlMsg::Game_Start, &DailyChallengeUICtrl::OnGameStart);
  Listen(CtrlMsg::DailyChallengeFinish, &DailyChallengeUICtrl::OnDailyChallengeFinish);
}

// The day may have changed since the game was started.
void DailyChallengeUICtrl::OpenUI(const Payload& args) {
  Find<Model>()->RefreshChallengeRecords();
  DialogCtrl::OpenUI(args);
}

void DailyChallengeUICtrl::OnDailyChallengeFinish() {
  Model& model = *Find<Model>();
  const std::string date = model.GetPlayingDay();
  const DailyChallengeRecord* record = Model::GetRecord(date);
  const bool isOpen = record && record->state == Model::State::open;
  if (isOpen && Model::GetMissingWins(date) > 0) return Raise(CtrlMsg::DailyChallengeLose);
  PlayerGameData::Instance()->nextMode = GameMode::Common;
  if (!isOpen) return;
  model.FinishPlayed();
  Raise(CtrlMsg::DailyChallengeWin);
  LogUtil::Log("challege succeed!!!!!!!!!!!!!");
}

}  // namespace velomir
