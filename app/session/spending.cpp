#include <algorithm>

#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/session/outbox.h"
#include "engine/ui/button.h"
#include "framework/core/app.h"
#include "framework/core/timer_mgr.h"

namespace velomir {
namespace {

constexpr float kLook = 1;  // seconds
constexpr float kPause = 0.4f;

}  // namespace

void Outbox::Spend(const Price& price, Callback<> send) {
  if (isSpending_) return;
  SetSpending(true);
  const Callback<> carryOut(this, [this, send = std::move(send)] { CarryOut(send); });
  if (!price.isFinal && price.diamonds <= CommonVOStatic::Get().diamondsOfDay) return carryOut();
  App::ShowAffirmUI({.contentInfo = price.question,
                     .affirmInfo = price.yes,
                     .cancelInfo = GetText("Spend_Not"),
                     .affirmFunc = carryOut,
                     .cancelFunc = {this, &Outbox::EndSpending},
                     .title = price.title});
}

// What it sends is what is spent, and the game waits for the answer.
void Outbox::CarryOut(const Callback<>& send) {
  SetSpending(true);
  const std::size_t others = requests_.size();
  send();
  for (std::size_t i = others; i < requests_.size(); ++i)
    requests_[i].isSpending = requests_[i].isAsked = true;
  IsSpent() ? ShowWait() : SetSpending(false);
}

bool Outbox::IsSpent() const {
  return std::ranges::any_of(requests_, &Request::isSpending);
}

void Outbox::EndSpending() {
  if (!IsSpent()) SetSpending(false);
}

void Outbox::ShowOutcome() {
  SetSpending(true);
  TimerUtil::GlobalSimpleTimer()->AddTimer(kLook, {this, &Outbox::EndOutcome});
}

// A button that rests longer than a moment says why.
void Outbox::OnTapAtRest() {
  isTappedAtRest_ = true;
  if (IsSpent() && !isWaitShown_) App::ShowTipsUI(GetText("Request_Waits"));
}

// Whoever still taps hasn't looked yet.
void Outbox::EndOutcome() {
  if (!std::exchange(isTappedAtRest_, false)) return EndSpending();
  TimerUtil::GlobalSimpleTimer()->AddTimer(kPause, {this, &Outbox::EndOutcome});
}

void Outbox::AddSpender(UiButton& button) {
  std::erase_if(spenders_, [](const Ref<UiButton>& known) { return !known; });
  spenders_.push_back(&button);
  button.onTapAtRest.Add({this, &Outbox::OnTapAtRest});
  button.SetResting(isSpending_);
}

void Outbox::SetSpending(bool isSpending) {
  isSpending_ = isSpending;
  for (const Ref<UiButton>& button : spenders_) {
    if (button) button->SetResting(isSpending);
  }
}

}  // namespace velomir
