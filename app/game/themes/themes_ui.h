#pragma once

#include "app/base/events/themes.h"
#include "app/game/themes/skins.h"
#include "app/game/themes/themes_model.h"
#include "framework/ui/base_ui.h"
#include "framework/ui/item_rows.h"
#include "screens/G006_skinShop.h"

namespace velomir {

class SkinItem : public ItemView<SkinItemComponent> {
 public:
  void AddListeners() override;
  void Refresh() override;

 private:
  void ShowState(const ThemeItemData& theme);
  void ShowTrial(const ThemeItemData& theme);
  void ShowIntroduction(const ThemeItemData& theme);
  void OnApplyClick();
  void OnBuyClick();
};

class ThemesUI : public Dialog<SkinShopCom> {
 public:
  void Refresh() override;
  // Why a theme wasn't bought.
  void ShowRefusal(const std::string& reason);

 private:
  void OnBind() override;
  void AddListener() override;
  void OnOpen(const Payload&) override { refusal_.clear(); }
  void UpdateTabList();
  void ShowAnswer();

  ItemRows<SkinItem> rows_;
  std::string refusal_;
  std::string outlook_;  // of the cash that comes with themes, or of diamonds
};

// What is chosen is on the table at once, what is bought as soon as the server has agreed.
class ThemesUICtrl
    : public DialogCtrl<ThemesUI, UICtrlMsg_Logic::Ctrl_ThemesOpen, UICtrlMsg_Logic::Ctrl_ThemesClose> {
 public:
  // With the cash offer, if the theme has shown one.
  void Buy(const ThemeConfigVO& row, bool hasCash);

 private:
  void AddListener() override;
  void OnSecond() { Skins::ExpireSkinTrials(); }
  void OnDeal() { Skins::RevertLapsedTrialSkins(); }
  void OnChooseSkin(const ThemeItemData& theme) { Choose(theme.config); }
  void Pay(const ThemeConfigVO& row, bool hasCash);
  void OfferBoughtCash();
  void OnAnswer(bool isBooked);
  void Choose(const ThemeConfigVO& row);
};

}  // namespace velomir
