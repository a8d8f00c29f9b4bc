#pragma once

#include "app/base/events/round.h"
#include "framework/ui/base_ui.h"
#include "screens/G106_undo.h"

namespace velomir {

// Offers an undo for a video, or tells how long the pause after the last one goes on.
class GameUndoUI : public Dialog<GameUndoComponent> {
 public:
  UiObject* GetCloseButton() const override;

 private:
  void OnBind() override;
  void AddListener() override;
  void OnOpen(const Payload& args) override;

  void OnUndoCold(int endTime);
  void OnFreeClick();
};

class GameUndoUICtrl
    : public DialogCtrl<GameUndoUI, UICtrlMsg_Logic::Ctrl_UndoOpen, UICtrlMsg_Logic::Ctrl_UndoClose> {
 public:
  // The one that is free, or was watched for.
  void MakeUndo();

 private:
  void AddListener() override;
};

}  // namespace velomir
