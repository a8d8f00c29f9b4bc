#include "app/cashout/order_promise.h"

#include "app/config/text.h"
#include "app/session/common_data_helper.h"
#include "framework/core/date_time_mgr.h"

namespace velomir {

void OrderPromise::Show(UiText& text, std::string promise) {
  text_ = &text;
  promise_ = std::move(promise);
  Refresh();
}

void OrderPromise::Refresh() {
  if (!text_) return;
  const std::int64_t next = CommonDataHelper::Instance()->GetPersonal().next_order_time;
  if (next > DateTimeMgr::GetServerCurrTimestamp()) {
    untilNextOrder_.Show(*text_, GetText("Next_Order"), next, {this, &OrderPromise::Refresh});
  } else {
    text_->SetText(promise_);
  }
}

}  // namespace velomir
