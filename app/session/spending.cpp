#include "app/session/spending.h"

#include <algorithm>

#include "app/base/events/login.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "engine/ui/button.h"
#include "framework/core/app.h"
#include "framework/core/timer_mgr.h"

namespace velomir {
namespace {

constexpr float kLook = 1;  // seconds
constexpr float kPause = 0.4f;

}  // namespace

void Spending::Init() {
  Listen(CtrlMsg::Login_Succeed, &Spending::OnLogin);
  Outbox::Instance()->onSpent = {this, &Spending::ShowOutcome};
}

// What the game had no answer to when it ended is watched again.
void Spending::OnLogin() {
  if (Outbox::Instance()->IsSpending()) SetSpending(true);
}

void Spending::Spend(const Price& price, Callback<> send) {
  if (isSpending_) return;
  SetSpending(true);
  const Callback<> carryOut(this, [this, send = std::move(send), name = price.name, isFinal = price.isFinal] {
    Send(send, name, isFinal);
  });
  if (!price.isFinal && price.diamonds <= CommonVOStatic::Get().diamondsOfDay) return carryOut();
  App::ShowAffirmUI({.contentInfo = price.question,
                     .affirmInfo = price.yes,
                     .cancelInfo = GetText("Spend_Not"),
                     .affirmFunc = carryOut,
                     .cancelFunc = {this, &Spending::End},
                     .title = price.title,
                     .isAnswerAwaited = true});
}

void Spending::CarryOut(const Callback<>& send) {
  Send(send, "", false);
}

void Spending::Send(const Callback<>& send, const std::string& name, bool isFinal) {
  SetSpending(true);
  SetSpending(Outbox::Instance()->SendSpending(send, name, isFinal));
}

void Spending::End() {
  SetSpending(Outbox::Instance()->IsSpending());
}

void Spending::ShowOutcome() {
  SetSpending(true);
  TimerUtil::GlobalSimpleTimer()->AddTimer(kLook, {this, &Spending::EndOutcome});
}

// A button that rests longer than a moment says why.
void Spending::OnTapAtRest() {
  isTappedAtRest_ = true;
  if (Outbox::Instance()->IsLate()) Outbox::Instance()->TellLate();
}

// Whoever still taps hasn't looked yet.
void Spending::EndOutcome() {
  if (!std::exchange(isTappedAtRest_, false)) return End();
  TimerUtil::GlobalSimpleTimer()->AddTimer(kPause, {this, &Spending::EndOutcome});
}

void Spending::AddSpender(UiButton& button) {
  std::erase_if(spenders_, [](const Ref<UiButton>& known) { return !known; });
  spenders_.push_back(&button);
  button.onTapAtRest.Add({this, &Spending::OnTapAtRest});
  button.SetResting(isSpending_);
}

void Spending::SetSpending(bool isSpending) {
  isSpending_ = isSpending;
  for (const Ref<UiButton>& button : spenders_) {
    if (button) button->SetResting(isSpending);
  }
}

}  // namespace velomir
