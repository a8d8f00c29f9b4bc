#include "app/cashout/order_promise.h"

#include "app/config/text.h"
#include "app/session/common_data_helper.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {

void OrderPromise::Show(AnswerCom& answer, std::string promise) {
  answer_ = &answer;
  promise_ = std::move(promise);
  Refresh();
}

void OrderPromise::Refresh() {
  if (!answer_) return;
  const std::int64_t next = CommonDataHelper::Instance()->GetPersonal().next_order_time;
  ShowText(AnswerCom::State::terms, promise_);
  if (next <= DateTimeMgr::GetServerCurrTimestamp()) return;
  untilNextOrder_.Show(*answer_->label, GetText("Next_Order"), next, {this, &OrderPromise::Refresh});
}

void OrderPromise::ShowRefusal(const std::string& reason) {
  ShowText(AnswerCom::State::refused, reason);
}

void OrderPromise::ShowDelay() {
  ShowText(AnswerCom::State::terms, GetText("Order_Delayed"));
}

void OrderPromise::ShowText(int state, const std::string& text) {
  if (!answer_) return;
  untilNextOrder_.Stop();
  answer_->state->Select(state);
  answer_->SetText(text);
}

}  // namespace velomir
