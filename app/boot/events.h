#pragma once

#include <cstdint>

#include "framework/core/dispatcher.h"

// All events of the game by their numbers. An enumeration belongs to one hub; `Raise` and `Listen` find it.

namespace velomir {

// Between controllers, on the CtrlDispatcher.
enum class CtrlMsg : std::uint32_t {
  Login_Succeed = 1,
  Login_ReloginWaitDelay = 2,
  Login_ReloginWaitDelayEnd = 3,
  Login_ReloginSucceed = 4,
  Preferences_Inited = 5,
  Info_Updated = 7,
  Game_StartBefore = 8,
  Game_Start = 9,

  Module_InviteCountChange = 100,
  Module_GiftSwitchChange = 101,
  Module_RankCommissionChange = 102,

  NewDays = 190001,
  ClaimTaskAchievement = 190003,
  UpdataTaskAchivenmentUI = 190004,
  BindLoginTokenFinish = 190005,
  BindMobileFinish = 190006,
  DailyChallengeStart = 190008,
  DailyChallengeFinish = 190009,
  DailyChallengeWin = 190010,
  DailyChallengeLose = 190011,
  AddBroadcast = 190012,
  EnableReconect = 190013,
  EnableBroadcast = 190014,
  NextGameStartProcess = 190015,
  GameStartProcessFinish = 190016,
  SetRewardConst = 190018,
  EnableBasicInfo = 190019,
  GameStartProcess = 190020,
  DisposeDailyPerferences = 190021,
  ServerNewDays = 190022,

  InitRafflePopupsProcess = 191001,
  NextRafflePopupsProcess = 191002,
  RafflePopupsProcessFinish = 191003,
  FreshRaffleExtraInfo = 191005,
  FreshRaffleHistoryInfo = 191006,
  BuyTicketMsg = 191007,
  GetFreeOrADTicketMsg = 191009,
  GetRaffleRewardMsg = 191010,
  ReqRaffleBasicInfo = 191011,
  ReqRaffleExtraInfo = 191012,
  ReqRaffleHistoryInfo = 191013,

  FinishCardRedeem = 192001,
  RequsetRedeemRecord = 192002,
  FreshGiftCard = 192003,
  RedeemGifts = 192004,
  RedeemPayPal = 192005,
  RedeemCash = 192006,
  FreshPayPalCard = 192007,
  InitRedeemInfo = 192008,

  OpenCheckIn = 195001,
  OpenOffline = 195002,
  OpenSubscribe = 195003,
  OpenReferralCode = 195004,
  OpenSpin = 195005,
  OpenSetting = 195006,
  OpenRaffle = 195007,
  OpenRaffleRules = 195008,
};

// To the controllers of screens, on the UICtrlDispatcher: mostly pairs that open and close one.
enum class UICtrlMsg : std::uint32_t {
  UpdateUI_ShowNeed = 1,
  UpdateUI_ShowMust = 2,

  UpdateUI_ShowUpdate = 151,

  UpdateUI_GiftSwitch = 201,
  UpdateUI_ShowOneQmPage = 206,
  UpdateUI_closeOneQmPage = 207,
  UpdateUI_CloseAllQmPage = 208,
  UpdateUI_GiftCardUpdateCredit = 251,
  UpdateUI_GiftCardUpdateFetchCount = 252,
  UpdateUI_GiftCardFetchSuccessSource = 253,
  UpdateUI_PpCardEnableList = 256,
  UpdateUI_PpCardInventoryStatus = 257,
  UpdateUI_PpCardRedeemStatus = 258,
  UpdateUI_PpCardRedeemHistory = 259,

  UpdateUI_InviteConfig = 301,
  UpdateUI_InviteInfo = 302,
  UpdateUI_BeInviteStatus = 303,
  UpdateUI_RedeemCountryList = 304,
  UpdateUI_RedeemGiftList = 305,
  UpdateUI_RedeemResult = 306,
  UpdateUI_GiftBalance = 307,
  UpdateUI_CreditBalance = 308,

  C_OpenBroadcastUI = 10001,
  C_CloseBroadcastUI = 10002,
  C_OpenCheckInUI = 10003,
  C_CloseCheckInUI = 10004,
  C_OpenReconnectUI = 10005,
  C_CloseReconnectUI = 10006,
  C_OpenUpdataUI = 10007,
  C_CloseUpdateUI = 10008,
  C_OpenFeedBackUI = 10009,
  C_CloseFeedBackUI = 10010,
  C_OpenRateUsUI = 10011,
  C_CloseRateUsUI = 10012,
  C_OpenFullRateUI = 10013,
  C_CloseFullRateUI = 10014,
  C_OpenInviteUI = 10015,
  C_CloseInviteUI = 10016,
  C_OpenReferralCodeUI = 10017,
  C_CloseReferralCodeUI = 10018,
  C_OpenRaffleUI = 10019,
  C_CloseRaffleUI = 10020,
  C_OpenLotteryRankUI = 10021,
  C_CloseLotteryRankUI = 10022,
  C_OpenRaffleRewardUI = 10023,
  C_CloseRaffleRewardUI = 10024,
  C_OpenLoginUI = 10025,
  C_CloseLoginUI = 10026,
  C_OpenTaskAchievementUI = 10027,
  C_CloseTaskAchievementUI = 10028,
  C_OpenRewardTrasitionUI = 10029,
  C_CloseRewardTrasitionUI = 10030,
  C_OpenWakeUpUI = 10031,
  C_CloseWakeUpUI = 10032,
  C_OpenWakeUpRuleUI = 10033,
  C_CloseWakeUpRuleUI = 10034,
  BasicInfoUI_Open = 10035,
  BasicInfoUI_Close = 10036,
  GameLoadingUI_Open = 10037,
  GameLoadingUI_Close = 10038,
  ActivityUI_Open = 10039,
  ActivityUI_Close = 10040,
  C_OpenRedeemUI = 10043,
  C_CloseRedeemUI = 10044,
  C_OpenCashLoginUI = 10045,
  C_CloseCashLoginUI = 10046,
  C_OpenGiftWalletUI = 10047,
  C_CloseGiftWalletUI = 10048,
  Ctrl_LoadingOpen = 10049,
  Ctrl_LoadingClose = 10050,
  C_OpenTipsUI = 10051,
  C_CloseTipsUI = 10052,
  WaterMaskUI_Open = 10053,
  WaterMaskUI_Close = 10054,
  TicketBannerUI_Open = 10055,
  TicketBannerUI_Close = 10056,
  RaffleRulesUI_Open = 10057,
  RaffleRulesUI_Close = 10058,
  PayPalTrialUI_Open = 10059,
  PayPalTrialUI_Close = 10060,
  PayPalTrialFriendsUI_Open = 10061,
  PayPalTrialFriendsUI_Close = 10062,
  GPCardCongratulationUI_Open = 10063,
  GPCardCongratulationUI_Close = 10064,
  GPCardExchangeUI_Open = 10065,
  GPCardExchangeUI_Close = 10066,
  BigDiamonsUI_Open = 10067,
  BigDiamonsUI_Close = 10068,
  TaskRed_Update = 10071,

  MaskUI_Open = 10100,
  MaskUI_Close = 10101,
  C_OpenAgeUI = 10102,
  CongratulationUI_Open = 10141,
  CongratulationUI_Close = 10142,

  OpenReconnectFunc = 11001,
  CloseReconnectFunc = 11002,
  SetPayPalTrialButtonDisplay = 11003,
};

// The same for the screens around the card table, and what the table reports to them.
enum class UICtrlMsg_Logic : std::uint32_t {
  UIEvent_UpdateScore = 31001,
  UIEvent_UpdateMove = 31002,
  UIEvent_UseMagic = 31003,
  UIEvent_GameSuceess = 31004,
  UIEvent_GameOver = 31005,
  UIEvent_UpdateSkinTime = 31006,
  UIEvent_SkinFront = 31007,
  UIEvent_SkinBack = 31008,
  UIEvent_SkinBG = 31009,
  UIEvent_UndoUpdateSet = 31013,
  UIEvent_RefreshRedPoint = 31020,
  UIEvent_RefreshAutoStart = 31030,

  Ctrl_CareerOpen = 33010,
  Ctrl_CareerClose = 33011,
  Ctrl_RulesOpen = 33012,
  Ctrl_RulesClose = 33013,
  Ctrl_StatisticsOpen = 33014,
  Ctrl_StatisticsClose = 33015,

  Ctrl_SpinOpen = 33101,
  Ctrl_SpinClose = 33102,
  Ctrl_ThemesOpen = 33103,
  Ctrl_ThemesClose = 33104,
  Ctrl_RankUI_Open = 33105,
  Ctrl_RankUI_Close = 33106,
  Ctrl_MainUI_Open = 33107,
  Ctrl_MainUI_Close = 33108,
  Ctrl_CongratulateUI_Open = 33109,
  Ctrl_CongratulateUI_Close = 33110,
  Ctrl_OfflineUI_Open = 33111,
  Ctrl_OfflineUI_Close = 33112,
  SpinExtraUI_Open = 33120,
  SpinExtraUI_Close = 33121,
  OffWallUI_Open = 33130,
  OffWallUI_Close = 33131,
  SubscribeUI_Open = 33140,
  SubscribeUI_Close = 33141,
  SubscribeSuccessUI_Open = 33150,
  SubscribeSuccessUI_Close = 33151,
  PPCardUI_Open = 33160,
  PPCardUI_Close = 33161,
  PPcardBigUI_Open = 33180,
  PPcardBigUI_Close = 33181,

  Ctrl_GameModeOpen = 33201,
  Ctrl_GameModeClose = 33202,
  Ctrl_UndoOpen = 33203,
  Ctrl_UndoClose = 33204,
  Ctrl_RocketOpen = 33205,
  Ctrl_RocketClose = 33206,
  Ctrl_MagicOpen = 33207,
  Ctrl_MagicClose = 33208,
  Ctrl_ScoreOpen = 33209,
  Ctrl_ScoreClose = 33210,
  Ctrl_NewScoreOpen = 33211,
  Ctrl_NewScoreClose = 33212,
  Ctrl_FailOpen = 33213,
  Ctrl_FailClose = 33214,
  Ctrl_LoadingOpen = 33215,
  Ctrl_LoadingClose = 33216,
  Ctrl_RewardOpen = 33221,
  Ctrl_RewardClose = 33222,

  Ctrl_PlayUIOpen = 33301,
  Ctrl_PlayUIClose = 33302,

  Ctrl_DailyChallengeOpen = 2000100,
};

// From the cells of the themes shop to its controller.
enum class ThemesUIModelMsg : std::uint32_t {
  UIEvent_Choose_Skin = 30201,
};

// What the card table is asked to do, on the GamePlayDispatcher.
enum class GamePlayMsg_Logic : std::uint32_t {
  GamePlayEvent_PlayHint = 32001,
  GamePlayUIEvent_PlayUndo = 32002,
  GamePlayUIEvent_TryMagic = 32003,
  GameControlUIEvent_Start = 32004,
  GameControlUIEvent_PlayAgain = 32008,
  GameControlUIEvent_SkinFront = 32009,
  GameControlUIEvent_SkinBack = 32010,
  GameControlUIEvent_SkinBG = 32011,
  GameControlUIEvent_GameClose = 32012,
  GameControlUIEvent_RaiseUpScore = 32013,
  GameControlUIEvent_BalloonRound = 32014,
};

// Changes of the running round, on the ModelDispatcher.
enum class GamePlayUIModelMsg : std::uint32_t {
  UIEvent_Score = 30101,
  UIEvent_Time = 30102,
  UIEvent_Move = 30103,
  UIEvent_Rocket = 30104,
  UIEvent_Magic_Count = 30106,
  UIEvent_Play_Mode = 30107,
  UIEvent_Game_Close = 30108,
  UIEvent_Undo_Cold = 30109,
  UIEvent_Spin_Cold = 30110,
  UIEvent_Diamond_Animation = 30113,
  UIEvent_Balloon_OnClick = 30114,
  UIEvent_Magic_Tip = 30115,
};

// Changes of balances, on the ModelDispatcher.
enum class ModelMsg : std::uint32_t {
  Database_UpdateUSD = 1,
  Database_UpdateCredit = 2,
  Database_UpdateGPCard = 3,
};

// What the host's reports mean to the game, on the ChannelDispatcher.
enum class ChannelMsg : std::uint32_t { OnLoginBindToken = 1000 };

CtrlDispatcher* HubOf(CtrlMsg);
UICtrlDispatcher* HubOf(UICtrlMsg);
UICtrlDispatcher* HubOf(UICtrlMsg_Logic);
UICtrlDispatcher* HubOf(ThemesUIModelMsg);
GamePlayDispatcher* HubOf(GamePlayMsg_Logic);
ModelDispatcher* HubOf(GamePlayUIModelMsg);
ModelDispatcher* HubOf(ModelMsg);
ChannelDispatcher* HubOf(ChannelMsg);

}  // namespace velomir
