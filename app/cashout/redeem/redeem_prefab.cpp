#include "app/cashout/redeem/redeem_prefab.h"

#include <algorithm>

#include "app/base/common_item_url_mgr.h"
#include "app/base/events/balances.h"
#include "app/base/events/redeem.h"
#include "app/cashout/redeem/gift_card_model.h"
#include "app/cashout/redeem/redeem_ctrl.h"
#include "app/cashout/redeem_util.h"
#include "app/config/text.h"
#include "engine/base/log.h"
#include "framework/core/app.h"
#include "framework/core/module_mgr.h"

namespace velomir {

void NationListItemPrefab::AddListeners() {
  LogUtil::Log("NationListItemPrefab  Start");
}

void NationListItemPrefab::Refresh() {
  LogUtil::Log("NationListItemPrefab setData");
  const std::string& country = *data.Get<std::string>();
  component->SetPicture(CommonItemUrlMgr::GetNationFlagURL(country));
  component->SetText(RedeemUtil::GetNationName(country));
  component->img_arrow->SetVisible(false);
}

void GiftItemPrefab::Open() {
  const RedeemOffer& gift = *data.Get<RedeemOffer>();
  GetBalance(gift) < gift.price ? App::ShowTipsUI(GetText("Not_Enough_Diamonds")) : RedeemItem::Open();
}

void RedeemPrefab::OnBind() {
  BasePrefab::OnBind();
  Com().btn_nation->onClick.Add({this, &RedeemPrefab::OnNationBtnClick});
  Com().list_nations->onRowClick.Add({this, &RedeemPrefab::OnRowClick});
}

void RedeemPrefab::AddListener() {
  Listen(UICtrlMsg::UpdateUI_RedeemCountryList, &RedeemPrefab::OnCountryList);
  Listen(CtrlMsg::FreshGiftCard, &RedeemPrefab::OnGiftList);
  Listen(CtrlMsg::Info_Updated, &RedeemPrefab::ShowGifts);
}

void RedeemPrefab::Ask() {
  RedeemCtrl::Instance()->RequestCountries();
  Raise(CtrlMsg::RequsetRedeemRecord);
}

void RedeemPrefab::OnCountryList(const std::vector<std::string>& countries) {
  countries_ = countries;
  nations_.Show(*Com().list_nations, countries_);
  if (countries.empty()) {
    LogUtil::Log("[RedeemPrefab] countryList msg is empty");
    return Com().cont_gifts->Select(RedeemPageCom::Gifts::none);
  }
  SelectCountry(std::ranges::count(countries, country_) ? country_ : countries[0]);
}

void RedeemPrefab::OnNationBtnClick() {
  const bool isOpen = Com().cont_nations->GetPage() == RedeemPageCom::Nations::open;
  Com().cont_nations->Select(isOpen ? RedeemPageCom::Nations::closed : RedeemPageCom::Nations::open);
}

void RedeemPrefab::SelectCountry(const std::string& country) {
  country_ = country;
  Com().cont_nations->Select(RedeemPageCom::Nations::closed);
  Com().btn_nation->SetPicture(CommonItemUrlMgr::GetNationFlagURL(country));
  Com().btn_nation->SetText(RedeemUtil::GetNationName(country));
  RedeemCtrl::Instance()->RequestGiftList(country);
  ShowGifts();
}

void RedeemPrefab::OnGiftList(const std::vector<DiamondTypeCardData>& gifts) {
  if (gifts.empty()) LogUtil::Log("[RedeemPrefab] RedeemGiftList msg is empty");
  ShowGifts();
}

void RedeemPrefab::ShowGifts() {
  const auto* cards = Find<GiftCardModel>()->GetGiftCards(country_);
  using Gifts = RedeemPageCom::Gifts;
  Com().cont_gifts->Select(!cards ? Gifts::waiting : cards->empty() ? Gifts::none : Gifts::some);
  gifts_.Show(*Com().list_gifts, cards ? *cards : std::vector<RedeemOffer>());
}

}  // namespace velomir
