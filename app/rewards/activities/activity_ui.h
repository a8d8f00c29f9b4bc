#pragma once

#include "app/base/events/activities.h"
#include "app/session/doors.h"
#include "framework/ui/base_ui.h"
#include "framework/ui/item_rows.h"
#include "screens/CS606_sprintActivity.h"

namespace velomir {

// One thing that can be done, and where it leads.
struct Activity {
  std::string name;
  std::string remark;
  std::string amount;  // that it brings
  std::string picture = "icon/gem";
  bool isPage = false;  // in the web, not a screen of the game
  std::string page;     // its address
  void (*open)() = nullptr;
  bool isOpen = true;
  Gain gain = Gain::none;
};

class ActivityItem : public ItemView<SprintActivityListCom> {
 public:
  void AddListeners() override;
  void Refresh() override;

 private:
  void OnGoClick();
};

// What pays besides playing, and the game's own pages in the web, in one list.
class ActivityUI : public Dialog<SprintActivityBinding> {
 public:
  void Refresh() override;

 private:
  ItemRows<ActivityItem> rows_;
};

class ActivityUICtrl
    : public DialogCtrl<ActivityUI, UICtrlMsg::ActivityUI_Open, UICtrlMsg::ActivityUI_Close> {
 private:
  void AddListener() override;
  void OnInfoUpdated();
};

}  // namespace velomir
