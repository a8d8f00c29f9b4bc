#pragma once

namespace velomir {

// The pages and dialogs of the cash rewards that are opened by path, above all other screens.
struct QmPrefabPathConst {
  static constexpr const char* QmPrefabCommonQmRootUI = "Prefab/Common/QmRootUI";
  static constexpr const char* QmPrefabCommonBasePrefab = "Prefab/Common/BasePrefab";
  static constexpr const char* QmPrefabCommonBaseDialog = "Prefab/Common/BaseDialog";
  static constexpr const char* QmPrefabTestTestGMToolPrefab = "Prefab/Test/TestGMToolPrefab";
  static constexpr const char* QmPrefabInviteInvitePrefab = "Prefab/Invite/InvitePrefab";
  static constexpr const char* QmPrefabUpdateUpdatePrefab = "Prefab/Update/UpdatePrefab";
  static constexpr const char* QmPrefabAdsAdLoadingPrefab = "Prefab/Ads/AdLoadingPrefab";
  static constexpr const char* QmPrefabAdsTestInterstitialAdPrefab = "Prefab/Ads/TestInterstitialAdPrefab";
  static constexpr const char* QmPrefabAdsTestBannerAdPrefab = "Prefab/Ads/TestBannerAdPrefab";
  static constexpr const char* QmPrefabRedeemRedeemPrefab = "Prefab/Redeem/RedeemPrefab";
  static constexpr const char* QmPrefabRedeemGiftItemPrefab = "Prefab/Redeem/GiftItemPrefab";
  static constexpr const char* QmPrefabRedeemNationListItemPrefab = "Prefab/Redeem/NationListItemPrefab";
  static constexpr const char* QmPrefabRedeemRedeemInputEmailPrefab = "Prefab/Redeem/RedeemInputEmailPrefab";
  static constexpr const char* QmPrefabRedeemRedeemSuccessPrefab = "Prefab/Redeem/RedeemSuccessPrefab";
  static constexpr const char* QmPrefabPrefabSettingsSettingsPrefab = "Prefab/Settings/SettingsPrefab";
  static constexpr const char* QmPrefabOthersPrivacyNoticePrefab = "Prefab/Others/PrivacyNoticePrefab";
  static constexpr const char* QmPrefabSettingsHelpPrefab = "Prefab/Settings/HelpPrefab";
  static constexpr const char* QmPrefabGamePlayNetworkTipsPrefab = "Prefab/GamePlay/NetworkTipsPrefab";
  static constexpr const char* QmPrefabSettingsBalanceGiftBalancePrefab =
      "Prefab/Settings/Balance/GiftBalancePrefab";
  static constexpr const char* QmPrefabRateUsRateUsPrefab = "Prefab/RateUs/RateUsPrefab";
  static constexpr const char* QmPrefabRateUsRateUsFeedbackPrefab = "Prefab/RateUs/RateUsFeedbackPrefab";
  static constexpr const char* QmPrefabRateUsRateUsRateNowPrefab = "Prefab/RateUs/RateUsRateNowPrefab";
  static constexpr const char* QmPrefabGpCardGiftCardRedeemPrefab = "Prefab/GpCard/GiftCardRedeemPrefab";
  static constexpr const char* QmPrefabGpCardGiftCardRewardPrefab = "Prefab/GpCard/GiftCardRewardPrefab";
  static constexpr const char* QmPrefabPpCardPpCardRedeemPrefab = "Prefab/PpCard/PpCardRedeemPrefab";
  static constexpr const char* QmPrefabPpCardPpCardPpCardConfirmInfoPrefab =
      "Prefab/PpCard/PpCardConfirmInfoPrefab";
  static constexpr const char* QmPrefabPpCardPpCardPpCardBalancePrefab = "Prefab/PpCard/PpCardBalancePrefab";
  static constexpr const char* PpCardRedeemSuccessTipPrefab = "Prefab/PpCard/PpCardRedeemSuccessTipPrefab";
  static constexpr const char* QmPrefabPpCardPpCardPpCardRedeemSuccessPrefab =
      "Prefab/PpCard/PpCardRedeemSuccessPrefab";
  static constexpr const char* QmPrefabPpCardPpCardPpCardRedeemTipPrefab = "Prefab/PpCard/PpCardRedeemTips";
  static constexpr const char* QmPrefabPpCardPpCardPpCardRedeemWaitPrefab =
      "Prefab/PpCard/PpCardRedeemWaitPrefab";
  static constexpr const char* QmPrefabPpCardPpCardPpCardTaskPrefab = "Prefab/PpCard/PpCardTaskPrefab";
  static constexpr const char* QmPrefabPpCardPpCardPpCardTipsPrefab = "Prefab/PpCard/PpCardTipsPrefab";
};

}  // namespace velomir
