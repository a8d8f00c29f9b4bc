#pragma once

#include <chrono>

#include "app/base/events/challenge.h"
#include "app/game/challenge/daily_challenge_model.h"
#include "framework/core/module_mgr.h"
#include "framework/ui/base_ui.h"
#include "framework/ui/item_rows.h"
#include "screens/G028_dailyChallenges.h"

namespace velomir {

// A cell of the calendar; those before the first day of the month are blank.
struct DailyChallengeDay {
  int number = 0;
  std::string date;
  bool isSelected = false;
};

class DailyChallengeDayItem : public ItemView<ChallengeDayBinding> {
 public:
  void Refresh() override;

 private:
  bool isGlittering_ = false;  // from the first reward that waited; the design hides it between them
  bool isChosen_ = false;      // with its reward
};

class DailyChallengeUI : public Dialog<DailyChallengeComponent> {
 private:
  void OnBind() override;
  void OnOpen(const Payload&) override;
  void Refresh() override;
  void RefreshMonthTitle();
  void RefreshDetail();
  void ShowCrown();
  void Leaf(int months);
  void SelectDay(const std::string& date);
  void OnDayItemClick(int cell);
  void OnPlayClick();
  void GoOn();
  void Play();
  void OnClaimClick();
  void CheckCrown();

  std::chrono::year_month month_;
  std::string selectedDay_, today_;
  std::vector<DailyChallengeDay> cells_;
  ItemRows<DailyChallengeDayItem> rows_;
};

class DailyChallengeUICtrl : public DialogCtrl<DailyChallengeUI, UICtrlMsg_Logic::Ctrl_DailyChallengeOpen,
                                               UICtrlMsg_Logic::Ctrl_DailyChallengeClose> {
 public:
  void OpenUI(const Payload& args) override;

 private:
  void AddListener() override;
  void OnGameStart() { Find<DailyChallengeModel>()->RefreshChallengeRecords(); }
  void OnDailyChallengeFinish();
};

class DailyChallengeRuleUI : public Dialog<DailyChallengeRuleComponent> {};

class DailyChallengeRuleUICtrl
    : public DialogCtrl<DailyChallengeRuleUI, UICtrlMsg_Logic::DailyChallengeRuleUI_Open,
                        UICtrlMsg_Logic::DailyChallengeRuleUI_Close> {};

}  // namespace velomir
