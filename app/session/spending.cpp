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
                     .cancelFunc = {this, &Outbox::EndSpending}});
}

// What it sends is what is spent.
void Outbox::CarryOut(const Callback<>& send) {
  SetSpending(true);
  const std::size_t others = requests_.size();
  send();
  for (std::size_t i = others; i < requests_.size(); ++i) requests_[i].isSpending = true;
  EndSpending();
}

void Outbox::EndSpending() {
  if (std::ranges::none_of(requests_, &Request::isSpending)) SetSpending(false);
}

void Outbox::ShowOutcome() {
  SetSpending(true);
  TimerUtil::GlobalSimpleTimer()->AddTimer(kLook, {this, &Outbox::EndSpending});
}

void Outbox::AddSpender(UiButton& button) {
  std::erase_if(spenders_, [](const Ref<UiButton>& known) { return !known; });
  spenders_.push_back(&button);
  button.SetResting(isSpending_);
}

void Outbox::SetSpending(bool isSpending) {
  isSpending_ = isSpending;
  for (const Ref<UiButton>& button : spenders_) {
    if (button) button->SetResting(isSpending);
  }
}

}  // namespace velomir
