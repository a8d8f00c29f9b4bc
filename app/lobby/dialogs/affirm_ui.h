#pragma once

#include "app/lobby/dialogs/queued_screen_ctrl.h"
#include "framework/core/app.h"
#include "screens/CS603_gameWindows.h"

namespace velomir {

// Asks the player a question, for App::ShowAffirmUI. It waits for one of the answers; the back key says no.
// Somebody who taps twice hasn't answered: the yes is never where the first tap was, and nothing is heard
// before the question can be read.
class AffirmUI : public Screen<AffirmCom> {
 public:
  UiObject* GetCloseButton() const override { return Com().btn_cancel.Get(); }

 private:
  void SetUIInfo(UIInfo& info) override;
  void OnBind() override;
  void OnOpen(const Payload& args) override;
  void OnAffirm();
  void OnCancel();

  AffirmRequest request_;
};

class AffirmUICtrl : public QueuedScreenCtrl<AffirmUI> {
 private:
  void AddListener() override;
  void Ask(const AffirmRequest& request) { OpenUI(request); }
};

}  // namespace velomir
