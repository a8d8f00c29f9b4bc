#include "app/session/common_data_helper.h"

#include <algorithm>
#include <cmath>

#include "app/base/common_const.h"
#include "app/base/common_item_url_mgr.h"
#include "app/base/events/cash.h"
#include "app/base/events/redeem.h"
#include "app/base/events/settings.h"
#include "app/config/activity_tables.h"
#include "app/config/cashout_tables.h"
#include "app/config/constant_tables.h"
#include "app/config/item_tables.h"
#include "app/config/text.h"
#include "app/protocol/activity.h"
#include "app/session/outbox.h"
#include "engine/ui/loader.h"
#include "framework/core/config_mgr.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/core/string_util.h"
#include "framework/core/unit_convert_util.h"
#include "framework/platform/vibration_helper.h"

namespace velomir {
namespace {

constexpr const char* kVibrationKey = "Common_isOpenVibration";

// Stands for what has not been said yet.
struct NothingKnown {
  S2C_reg_login_data login;
  Conf conf;
  RedeemCash redeemCash;
};

template<class Message>
bool IsWaiting() {
  return !Outbox::Instance()->GetWaiting(Message::wireName).empty();
}

}  // namespace

void CommonDataHelper::Init() {
  SetVibration(PrefsUtil::ReadBool(kVibrationKey));
}

void CommonDataHelper::SetVibration(bool isOn) {
  VibrationHelper::SetIsOpenVibration(isOn);
}

const S2C_reg_login_data& CommonDataHelper::GetLoginData() const {
  const auto& login = Find<LoginModel>()->loginData;
  return login ? *login : Globals::Get<NothingKnown>().login;
}
const Conf& CommonDataHelper::GetLoginConf() const {
  const auto& conf = GetLoginData().conf;
  return conf ? *conf : Globals::Get<NothingKnown>().conf;
}
const S2C_info_data& CommonDataHelper::GetInfoData() const {
  return Find<InfoModel>()->Info;
}
const RedeemCash& CommonDataHelper::GetRedeemCash() const {
  const auto& redeemCash = GetLoginConf().redeem_cash;
  return redeemCash ? *redeemCash : Globals::Get<NothingKnown>().redeemCash;
}

std::string CommonDataHelper::GetPlayerDisplayName() const {
  return GetPersonal().nick.empty() ? GetPersonal().name : GetPersonal().nick;
}
bool CommonDataHelper::IsPlatformLoggedIn() const {
  const bool isSignedIn = GetPersonal().signed_in > 0;
  LogUtil::Log("登陆公共平台状态  + {}", isSignedIn ? "True" : "False");
  return isSignedIn;
}
bool CommonDataHelper::IsVipActive() const {
  const auto& items = GetInfoData().basic->IAP_items;
  const auto vip = std::ranges::find(items, "vip", &IAP_Item::id);
  return vip != items.end() && vip->expire_time >= DateTimeMgr::GetServerCurrTimestamp();
}
bool CommonDataHelper::IsOfflineIncomeDue() const {
  const int left = PreferencesMgr::Instance()->offline_timestamp;
  return left >= 1 && DateTimeMgr::GetServerCurrTimestamp() - left > kShortestTimeAway;
}
bool CommonDataHelper::IsSignInDue() const {
  return GetLoginData().daily_sign_in && !IsWaiting<C2S_daily_sign_in>();
}
bool CommonDataHelper::IsCheckInDue() const {
  const auto& checkIn = GetInfoData().basic->daily_check_in;
  return checkIn && checkIn->next_time == 0 &&
         checkIn->day < BaseVOModel<CheckInVO>::Instance()->GetCount() && !IsWaiting<C2S_daily_check_in>();
}

std::string CommonDataHelper::GetRedeemCurrency() const {
  const std::string& currency = GetRedeemCash().currency;
  return currency.empty() ? "$" : currency;
}
double CommonDataHelper::GetRedeemUsdRate() const {
  return GetRedeemCash().currency.empty() ? 1 : GetRedeemCash().USD_rate;
}
double CommonDataHelper::GetCashValue() const {
  return CreditService::Instance()->GetUSD() * GetRedeemUsdRate();
}
std::string CommonDataHelper::GetCashValueText() const {
  return WriteCents(GetCashValue());
}
std::string CommonDataHelper::GetCreditText() const {
  return std::to_string(CreditService::Instance()->GetCredit());
}

int CommonDataHelper::GetExchangeUnits() const {
  const double rate = GetCreditExchangeRate();
  const double units = rate > 0 ? std::floor(GetCredit() / rate) : 0;
  return units >= 100 ? 100 : units >= 50 ? 50 : 1;
}
int CommonDataHelper::GetExchangeDays() const {
  return GetActiveDaysFor(CreditService::Instance()->GetUSD() + GetExchangeUnits());
}

bool CommonDataHelper::OwnsSkin(const ThemeConfigVO& row) const {
  return row.themeType != ThemeConfigVO::kSold ||
         std::ranges::count(PreferencesMgr::Instance()->skinPurchasedList, row.id) > 0;
}

// Without gift cards nothing but themes takes them. Who is too young may get some later.
std::string CommonDataHelper::GetDiamondOutlook() const {
  const auto isForSale = [this](const ThemeConfigVO& row) { return HasPictures(row.id) && !OwnsSkin(row); };
  const bool isUseful =
      IsCashShown() || std::ranges::any_of(BaseVOModel<ThemeConfigVO>::Instance()->GetList(), isForSale);
  return isUseful ? "" : GetText("Diamonds_No_Use");
}

std::string CommonDataHelper::GetCoinText() const {
  return UnitConvertUtil::ConvertFloatUnitStr(GetCoin(), 2);
}
double CommonDataHelper::GetPayPalCoin() const {
  return IsCashShown() ? CreditService::Instance()->GetPP() : 0;
}
std::string CommonDataHelper::GetPayPalCoinText() const {
  return WriteCents(GetPayPalCoin());
}

std::string CommonDataHelper::GetGiftCardRewardText() const {
  return WriteMoney(PreferencesMgr::Instance()->totalGooglePlayCardReward);
}

int CommonDataHelper::GetLeastCash() {
  const auto* row = BaseVOModel<PpCardConditionVO>::Instance()->GetVO(1);
  return row ? row->paypalAccount : 100;
}

bool CommonDataHelper::IsAgeWanted() const {
  return GetInfoData().basic->gifts_age > 0;
}

void CommonDataHelper::OpenGiftRedeem() {
  if (IsAgeWanted())
    return Raise(UICtrlMsg::C_OpenAgeUI, Callback<>(this, &CommonDataHelper::OpenGiftRedeem));
  if (IsCashShown()) Raise(UICtrlMsg::C_OpenRedeemUI);
}

void CommonDataHelper::OpenCashRedeem() {
  if (IsAgeWanted())
    return Raise(UICtrlMsg::C_OpenAgeUI, Callback<>(this, &CommonDataHelper::OpenCashRedeem));
  if (IsCashShown()) Raise(UICtrlMsg::C_OpenCashUI);
}

std::string CommonDataHelper::GetDefaultAvatarUrl() {
  return CommonItemUrlMgr::GetCommonItemURL(CommonConst::defaultHead);
}

void CommonDataHelper::LoadAvatar(UiLoader& loader, const std::string& url) {
  loader.SetUrl(GetAvatarUrl(url));
}

std::string GetMoneyText(double dollars) {
  const CommonDataHelper& player = *CommonDataHelper::Instance();
  return WriteMoney(player.GetRedeemCurrency(), dollars * player.GetRedeemUsdRate());
}

int GetActiveDaysFor(double dollars) {
  return static_cast<int>(std::llround(dollars * CommonVOStatic::Get().diamondRedeemCondition));
}

}  // namespace velomir
