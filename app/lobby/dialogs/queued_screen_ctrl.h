#pragma once

#include <deque>

#include "framework/ui/base_ui.h"

namespace velomir {

// A screen that shows one request after the other, so that none is lost. `CloseUI` brings the next.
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
  std::deque<Payload> waiting_;

 private:
  void ShowNext() {
    if (this->IsOpen() || waiting_.empty()) return;
    const Payload next = std::move(waiting_.front());
    waiting_.pop_front();
    ScreenCtrl<View>::OpenUI(next);
  }
};

}  // namespace velomir
