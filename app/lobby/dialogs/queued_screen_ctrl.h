#pragma once

#include <deque>

#include "framework/ui/base_ui.h"

namespace velomir {

// A screen that shows one request after the other, so that none is lost. `CloseUI` brings the next.
// What a request comes to is settled when its turn has come.
template<class View>
class QueuedScreenCtrl : public ScreenCtrl<View> {
 public:
  void OpenUI(const Payload& args) override {
    waiting_.push_back(args);
    ShowNext();
  }
  void CloseUI(const Payload& args) override {
    ScreenCtrl<View>::CloseUI(args);
    ShowNext();
  }

 protected:
  // None drops it.
  virtual Payload Settle(const Payload& request) { return request; }
  std::deque<Payload> waiting_;

 private:
  void ShowNext() {
    while (!this->IsOpen() && !waiting_.empty()) {
      const Payload next = Settle(waiting_.front());
      waiting_.pop_front();
      if (!next.IsNone()) ScreenCtrl<View>::OpenUI(next);
    }
  }
};

}  // namespace velomir
