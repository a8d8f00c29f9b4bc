#pragma once

#include <string>
#include <vector>

#include "engine/ui/button.h"

namespace velomir {

class UiList;

// A button that opens a list of choices. Its design has a part "label", a list "choices" whose rows have one
// too, and the pages "closed" and "open".
class UiCombo : public UiButton {
 public:
  void SetChoices(std::vector<std::string> choices);
  int GetSelected() const { return selected_; }  // -1 for none
  void Select(int index);

  Event<int> onSelect;  // by the player

 protected:
  void OnBuilt() override;

 private:
  void Toggle();
  void ShowChoice(int index, UiComponent& row);
  void OnChoice(int index);

  std::vector<std::string> choices_;
  int selected_ = -1;
};

}  // namespace velomir
