#pragma once

#include <string>
#include <vector>

#include "app/lobby/pages/base_page.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "screens/G005_howToPlay.h"

namespace velomir {

// How to play, in pictures that a finger leafs through. The game's own screens lead to RulesUI instead.
class HelpPrefab : public BaseDialog<HelpPagesCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabSettingsHelpPrefab;

  std::vector<std::string> spritesList = {"help/columns", "help/foundations", "help/stock", "help/kings",
                                          "help/points",  "help/help",        "help/props", "help/challenge"};

 private:
  void OnBind() override;
  void OnDragEnd(const PointerEvent& event);

  int pageIndex_ = 0;
};

}  // namespace velomir
