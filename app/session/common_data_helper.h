#pragma once

#include <string>
#include <string_view>

#include "app/session/credit_service.h"
#include "app/session/info_model.h"
#include "app/session/input_check_mgr.h"
#include "app/session/login_model.h"
#include "app/session/preferences_mgr.h"

namespace velomir {

struct ThemeConfigVO;
class UiLoader;

// What the player has, may do and can take now, and their amounts as screens write them.
class CommonDataHelper : public Singleton<CommonDataHelper> {
 public:
  void Init();
  void SetVibration(bool isOn);

  // --- What the server says. Before the login they are empty.
  const S2C_reg_login_data& GetLoginData() const;
  const Conf& GetLoginConf() const;
  const S2C_info_data& GetInfoData() const;
  const Personal& GetPersonal() const { return *GetInfoData().personal; }
  std::string GetPlayerDisplayName() const;
  bool HasBoundPhone() const { return InputCheckMgr::IsMobile(GetPersonal().mobile); }
  // The server's word: the phone only knows that somebody has signed in, not whose account it was joined to.
  bool IsPlatformLoggedIn() const;
  bool CanSignIn() const { return GetPersonal().signed_in < 2; }  // Google and Facebook lead to one player
  bool IsGiftsSwitchOn() const { return GetInfoData().basic->gifts_switch; }
  int GetGiftsSwitchValue() const { return IsGiftsSwitchOn() ? 1 : 0; }
  bool IsVipActive() const;   // the subscription is paid for now
  bool IsSignInDue() const;   // today's reward for being here is neither taken nor asked for
  bool IsCheckInDue() const;  // the calendar has a day to take now
  bool IsOfflineIncomeDue() const;
  // In seconds; less earns nothing.
  static constexpr int kShortestTimeAway = 300;

  // --- Money. Cash is shown in the currency of the player's country.
  std::string GetRedeemCountry() const { return GetRedeemCash().country; }
  std::string GetRedeemCurrency() const;
  double GetRedeemUsdRate() const;
  double GetCashValue() const;
  std::string GetCashValueText() const;
  double GetCredit() const { return CreditService::Instance()->GetCredit(); }
  std::string GetCreditText() const;
  double GetCreditExchangeRate() const { return GetLoginData().gifts_credit_exchange_rate; }
  // Diamonds are exchanged for cash in steps of 1, 50 or 100 units.
  int GetExchangeUnits() const;
  bool CanExchangeCredit() const {
    return GetCreditExchangeRate() > 0 && GetCredit() >= GetCreditExchangeRate();
  }
  // Active ones, which all dollars take that the player has after it.
  int GetExchangeDays() const;
  double GetExchangeCredit() const { return GetCreditExchangeRate() * GetExchangeUnits(); }
  double GetExchangeCash() const { return GetExchangeUnits() * GetRedeemUsdRate(); }
  // Also a free theme, and one that can be tried.
  bool OwnsSkin(const ThemeConfigVO& row) const;
  // That nothing is left which takes diamonds. Empty if something is.
  std::string GetDiamondOutlook() const;
  double GetCoin() const { return PreferencesMgr::Instance()->coin; }
  std::string GetCoinText() const;
  double GetPayPalCoin() const;
  std::string GetPayPalCoinText() const;
  std::string GetGiftCardRewardText() const;  // what was collected for Google Play cards
  // Also while only the player's age is missing.
  bool IsCashShown() const { return IsGiftsSwitchOn() || GetInfoData().basic->gifts_age > 0; }
  bool IsAgeWanted() const;
  // Both ask for the age first if it is wanted.
  void OpenGiftRedeem();
  // From which balance on cash is paid out.
  static int GetLeastCash();
  // To the cash cards.
  void OpenCashRedeem();

  // A player's picture, or the one of all who have none.
  static std::string GetAvatarUrl(const std::string& url) {
    return url.empty() ? GetDefaultAvatarUrl() : url;
  }
  static std::string GetDefaultAvatarUrl();
  void LoadAvatar(UiLoader& loader, const std::string& url);
  void LoadPlayerAvatar(UiLoader& loader) { LoadAvatar(loader, GetPersonal().icon); }

 private:
  const RedeemCash& GetRedeemCash() const;
};

// Dollars in the currency of the player's country.
std::string GetMoneyText(double dollars);
// What dollars from diamonds or prizes take until they are paid out.
int GetActiveDaysFor(double dollars);
// In the place of a line beside diamonds that take a video: who has bought everything should know it before.
template<class Line>
void ShowDiamondOutlook(Line& line) {
  const std::string outlook = CommonDataHelper::Instance()->GetDiamondOutlook();
  if (!outlook.empty()) line.SetText(outlook);
}

}  // namespace velomir
