#pragma once

#include <string>
#include <vector>

#include "app/cashout/redeem/redeem_tabs.h"
#include "app/lobby/pages/base_page.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "screens/Redeem.h"

namespace velomir {

class NationListItemPrefab : public ItemView<NationCom> {
 public:
  void AddListeners() override;
  void Refresh() override;
};

// Too few diamonds are said at once, without an order.
class GiftItemPrefab : public RedeemItem {
  void Open() override;
};

// The gift cards of a country that the player picks.
class RedeemPrefab : public BasePrefab<RedeemPageCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabRedeemRedeemPrefab;

 private:
  void OnBind() override;
  void AddListener() override;
  void Ask() override;

  void OnCountryList(const std::vector<std::string>& countries);
  void OnNationBtnClick();
  void OnRowClick(int index) { SelectCountry(countries_[index]); }
  void SelectCountry(const std::string& country);
  void OnGiftList(const std::vector<DiamondTypeCardData>& gifts);
  void ShowGifts();

  std::vector<std::string> countries_;
  std::string country_;
  ItemRows<NationListItemPrefab> nations_;
  ItemRows<GiftItemPrefab> gifts_;
};

}  // namespace velomir
