#pragma once

#include "app/base/events/spin.h"
#include "app/config/activity_tables.h"
#include "framework/ui/base_ui.h"
#include "framework/ui/item_rows.h"
#include "screens/G012_luckySpin.h"

namespace velomir {

class SpinChanceItem : public ItemView<SpinChanceCom> {
 public:
  void Refresh() override;
};

// The wheel with its prizes and their chances. It turns for a video.
class SpinUI : public Dialog<SpinComponent> {
 public:
  // Onto a slot, from 0.
  void RotateWheel(int slot);

 private:
  void OnBind() override;
  void AddListener() override;
  void OnOpen(const Payload& args) override;
  void FillWheel();
  void Refresh() override;
  void OnFreeClick();
  void OnWheelStopped();

  ItemRows<SpinChanceItem> chances_;
  bool isSpinning_ = false;
};

class SpinUICtrl
    : public DialogCtrl<SpinUI, UICtrlMsg_Logic::Ctrl_SpinOpen, UICtrlMsg_Logic::Ctrl_SpinClose> {
 public:
  void OpenUI(const Payload& args) override;

 private:
  void AddListener() override;
  void PaySpin();
};

}  // namespace velomir
