#include "app/boot/register.h"

#include "app/ads/interstitials/interstitial_ui.h"
#include "app/ads/pages/ad_pages.h"
#include "app/ads/phone/played_offers.h"
#include "app/ads/phone/played_phone.h"
#include "app/ads/purchases/in_app_ctrl.h"
#include "app/ads/purchases/subscribe_success_ui.h"
#include "app/ads/purchases/subscribe_ui.h"
#include "app/ads/videos/paid_videos.h"
#include "app/base/common_const.h"
#include "app/boot/assist_app_console.h"
#include "app/boot/main_scene.h"
#include "app/boot/stage_scene.h"
#include "app/boot/start/common_init_ctrl.h"
#include "app/boot/start/load_ctrl.h"
#include "app/cashout/cards/pp_card_balance_prefab.h"
#include "app/cashout/cards/pp_card_confirm_info_prefab.h"
#include "app/cashout/cards/pp_card_ctrl.h"
#include "app/cashout/cards/pp_card_redeem_prefab.h"
#include "app/cashout/cards/pp_card_redeem_success_prefab.h"
#include "app/cashout/cards/pp_card_redeem_success_tip_prefab.h"
#include "app/cashout/cards/pp_card_redeem_wait_prefab.h"
#include "app/cashout/cards/pp_card_tips_prefab.h"
#include "app/cashout/cash/gift_card_redeem_prefab.h"
#include "app/cashout/cash/gp_card_ctrl.h"
#include "app/cashout/cash/home_cash_ctrl.h"
#include "app/cashout/cash/pp_card_ui.h"
#include "app/cashout/redeem/active_days_tip.h"
#include "app/cashout/redeem/gift_card_model.h"
#include "app/cashout/redeem/gift_wallet_ui.h"
#include "app/cashout/redeem/gp_card_congratulation_ui.h"
#include "app/cashout/redeem/gp_card_exchange_ui.h"
#include "app/cashout/redeem/order_news_ctrl.h"
#include "app/cashout/redeem/redeem_ctrl.h"
#include "app/cashout/redeem/redeem_login_ui.h"
#include "app/cashout/redeem/redeem_prefab.h"
#include "app/cashout/redeem/redeem_ui.h"
#include "app/cashout/trial/pay_pal_card_model.h"
#include "app/cashout/trial/pay_pal_trial_friends_ui.h"
#include "app/cashout/trial/pay_pal_trial_model.h"
#include "app/cashout/trial/pay_pal_trial_ui.h"
#include "app/config/registry.h"
#include "app/game/challenge/daily_challenge_model.h"
#include "app/game/challenge/daily_challenge_ui.h"
#include "app/game/props/big_diamons_ui.h"
#include "app/game/props/diamond_reward_ui.h"
#include "app/game/props/game_magic_ui.h"
#include "app/game/props/game_rocket_model.h"
#include "app/game/props/game_rocket_ui.h"
#include "app/game/round/game_control_ui.h"
#include "app/game/round/game_left_ui.h"
#include "app/game/round/game_play_ui_ctrl.h"
#include "app/game/round/game_play_ui_model.h"
#include "app/game/round/game_record_ui.h"
#include "app/game/round/game_retry_ui.h"
#include "app/game/round/game_settle_ui.h"
#include "app/game/round/game_undo_ui.h"
#include "app/game/themes/themes_ui.h"
#include "app/lobby/age/age_ui.h"
#include "app/lobby/dialogs/affirm_ui.h"
#include "app/lobby/dialogs/common_congratulation_ui.h"
#include "app/lobby/dialogs/congratulate_ui.h"
#include "app/lobby/dialogs/game_loading_ui.h"
#include "app/lobby/dialogs/loading_ui.h"
#include "app/lobby/dialogs/reward_transition_ui.h"
#include "app/lobby/dialogs/tips_ui.h"
#include "app/lobby/help/help_prefab.h"
#include "app/lobby/help/network_tips_prefab.h"
#include "app/lobby/help/water_mask_ui.h"
#include "app/lobby/home/main_ui_ctrl.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "app/lobby/privacy/privacy_ctrl.h"
#include "app/lobby/privacy/privacy_notice_prefab.h"
#include "app/lobby/ranking/rank_ui.h"
#include "app/lobby/rating/rate_us_prefab.h"
#include "app/lobby/rating/rate_us_ui.h"
#include "app/lobby/rules/rules_ui.h"
#include "app/lobby/settings/career_ui.h"
#include "app/lobby/settings/settings_prefab.h"
#include "app/lobby/statistics/statistics_ui.h"
#include "app/lobby/top_bar/basic_info_ui.h"
#include "app/protocol/registry.h"
#include "app/rewards/activities/activity_ui.h"
#include "app/rewards/broadcast/broadcast_ui.h"
#include "app/rewards/check_in/check_in_ui.h"
#include "app/rewards/friends/invite_prefab.h"
#include "app/rewards/friends/invite_ui.h"
#include "app/rewards/friends/qm_invite_ctrl.h"
#include "app/rewards/friends/referral_code_ui.h"
#include "app/rewards/friends/wake_up_ui.h"
#include "app/rewards/offer_wall/off_wall_ui.h"
#include "app/rewards/offline/offline_ui.h"
#include "app/rewards/raffle/lottery_rank_ui.h"
#include "app/rewards/raffle/raffle_ctrl.h"
#include "app/rewards/raffle/raffle_reward_pop_ui.h"
#include "app/rewards/raffle/raffle_rules_ui.h"
#include "app/rewards/raffle/raffle_ui.h"
#include "app/rewards/raffle/ticket_banner_ui.h"
#include "app/rewards/sign_in/sign_in_ui.h"
#include "app/rewards/spin/spin_extra_ui.h"
#include "app/rewards/spin/spin_model.h"
#include "app/rewards/spin/spin_ui.h"
#include "app/rewards/tasks/task_achievenment_ui.h"
#include "app/session/app_variant.h"
#include "app/session/channel_mgr.h"
#include "app/session/credit_service.h"
#include "app/session/info_ctrl.h"
#include "app/session/login/channel_msg_common_ctrl.h"
#include "app/session/login/heart_beat_ctrl.h"
#include "app/session/login/login_ctrl.h"
#include "app/session/login/login_ui.h"
#include "app/session/login/qm_login_info_ctrl.h"
#include "app/session/login/reconnect_ui.h"
#include "app/session/login/update_ui.h"
#include "app/session/outbox.h"
#include "app/session/preferences_data_ready_ctrl.h"
#include "app/session/preferences_mgr.h"
#include "app/session/prop_limit_ctrl.h"
#include "app/session/qm_global_ctrl.h"
#include "app/session/spending.h"
#include "app/session/statistic_ctrl.h"
#include "app/session/user_session_ctrl.h"
#include "app/session/web_sprite_cache.h"
#include "framework/core/config_mgr.h"
#include "framework/core/coroutine_mgr.h"
#include "framework/core/dispatcher_mgr.h"
#include "framework/core/global_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/core/scene_mgr.h"
#include "framework/core/tick_update_mgr.h"
#include "framework/core/timer_mgr.h"
#include "framework/media/audio_mgr.h"
#include "framework/media/screenshot_mgr.h"
#include "framework/net/http_mgr.h"
#include "framework/net/ws_net_mgr.h"
#include "framework/platform/log_mgr.h"
#include "framework/res/asset_bundle_mgr.h"
#include "framework/res/graphics_mgr.h"
#include "framework/res/load_pipeline_mgr.h"
#include "framework/res/res_mgr.h"
#include "framework/res/resources_loader.h"
#include "framework/res/scene_switch_mgr.h"
#include "framework/res/version_mgr.h"
#include "framework/res/version_update_mgr.h"
#include "framework/ui/camera_mgr.h"
#include "framework/ui/ui_mgr.h"
#include "framework/ui/world_space_mgr.h"
#include "screens/all.h"

namespace velomir {
namespace {

template<class... Managers>
void AddManagers() {
  (GlobalMgr::Instance()->AddMgr(Managers::Instance()), ...);
}

template<class... Modules>
void AddModules() {
  (ModuleMgr::Instance()->Add<Modules>(), ...);
}

// Those of screens that a build may do without.
template<bool isOn, class... Modules>
void AddFeature() {
  if constexpr (isOn) AddModules<Modules...>();
}

// Modules hear of things in the order in which they are made: all models first, then the controllers, then
// those of screens.
void AutoRegisterModel() {
  AddModules<GamePlayUIModel, GameRocketModel, DailyChallengeModel, OfflineModel, RankModel, SpinModel>();
  AddModules<InfoModel, LoginModel, BroadcastModel, PayPalTrialModel, RaffleModel, GiftCardModel>();
  AddModules<PayPalCardModel>();
}

void AutoRegisterCtrl() {
  using On = CommonUIConfig;
  AddModules<QmGlobalCtrl, UserSessionCtrl, LoadCtrl, HeartBeatCtrl, InAppCtrl, InfoCtrl, LoginCtrl>();
  AddModules<StatisticCtrl, ChannelMsg_CommonCtrl, CommonInitCtrl, PreferencesDataReadyCtrl>();
  AddFeature<On::RaffleUI, RaffleCtrl>();
  AddFeature<On::RedeemUI, RedeemCtrl, OrderNewsCtrl>();
  AddModules<QmLoginInfoCtrl, QmUIToolCtrl, PropLimitCtrl, GpCardCtrl, QmInviteCtrl, PPCardCtrl>();
  AddModules<HomeCashCtrl, PrivacyCtrl, PlayedPhoneCtrl, PlayedOffersCtrl>();
}

void AutoRegisterUICtrl() {
  using On = CommonUIConfig;
  AddModules<GameControlUICtrl, DiamondRewardUICtrl, GameMagicUICtrl, GamePlayUICtrl, GameRecordUICtrl>();
  AddModules<GameRetryUICtrl, GameRocketUICtrl, GameSettleUICtrl, GameUndoUICtrl, GameLeftUICtrl>();
  AddModules<BigDiamonsUICtrl, CareerUICtrl, CongratulateUICtrl, DailyChallengeRuleUICtrl>();
  AddModules<DailyChallengeUICtrl, MainUICtrl, OfflineUICtrl, OffWallUICtrl, PPCardUICtrl, RankUICtrl>();
  AddModules<RulesUICtrl, SpinUICtrl, SpinExtraUICtrl, StatisticsUICtrl, SubscribeSuccessUICtrl>();
  AddModules<SubscribeUICtrl, ThemesUICtrl, AgeUICtrl, AffirmUICtrl, InterstitialUICtrl>();
  AddFeature<On::ActivityUI, ActivityUICtrl>();
  AddFeature<On::BasicInfoUI, BasicInfoUICtrl>();
  AddFeature<On::BroadcastUI, BroadcastUICtrl>();
  AddFeature<On::CheckInUI, CheckInUICtrl>();
  AddFeature<On::CongratulationUI, CommonCongratulationUICtrl>();
  AddFeature<On::GameLoadingUI, GameLoadingUICtrl>();
  AddFeature<On::LoginUI, LoginUICtrl>();
  AddModules<MaskUICtrl>();
  AddFeature<On::ReconnectUI, ReconnectUICtrl>();
  AddFeature<On::UpdataUI, UpdataUICtrl>();
  AddFeature<On::WaterMaskUI, WaterMaskUICtrl>();
  AddFeature<On::GooglePlayCardUI, GPCardCongratulationUICtrl, GPCardExchangeUICtrl>();
  AddFeature<On::InviteUI, InviteUICtrl, ReferralCodeUICtrl>();
  AddFeature<On::LoadingUI, LoadingUICtrl>();
  AddFeature<On::PayPalTrialUI, PayPalTrialUICtrl, PayPalTrialFriendsUICtrl>();
  AddFeature<On::RaffleUI, LotteryRankUICtrl, RaffleRewardPopUICtrl, RaffleRulesUICtrl, RaffleUICtrl,
             TicketBannerUICtrl>();
  AddFeature<On::FeedBackUI, FeedBackUICtrl>();
  AddFeature<On::RateUsUI, FullRateUICtrl, RateUsUICtrl>();
  AddFeature<On::RedeemUI, GiftWalletUICtrl, RedeemLoginUICtrl, RedeemUICtrl>();
  AddFeature<On::RewardAniUI, RewardTransitionUICtrl>();
  AddModules<SignInUICtrl>();
  AddFeature<On::TaskAchievementUI, TaskAchievenmentUICtrl>();
  AddFeature<On::TipsUI, TipsUICtrl>();
  AddFeature<On::WakeUpUI, WakeUpRuleUICtrl, WakeUpUICtrl>();
  AddModules<AssistAppConsoleCtrl>();
}

template<class... Pages>
void AddPages() {
  (QmUIToolCtrl::Instance()->Register<Pages>(), ...);
}

template<bool isOn, class... Pages>
void AddPagesOfFeature() {
  if constexpr (isOn) AddPages<Pages...>();
}

void RegisterPages() {
  using On = CommonUIConfig;
  AddPages<PpCardRedeemPrefab, PpCardConfirmInfoPrefab, PpCardRedeemWaitPrefab, PpCardRedeemSuccessTipPrefab,
           PpCardRedeemSuccessPrefab, PpCardBalancePrefab, PpCardTipsPrefab, PpCardTaskPrefab,
           GiftCardRedeemPrefab>();
  AddPagesOfFeature<On::RedeemUI, RedeemPrefab, GiftWalletUI, ActiveDaysTip>();
  AddPages<AdLoadingPrefab, TestInterstitialAdPrefab, TestBannerAdPrefab>();
  AddPages<PrivacyNoticePrefab, SettingsPrefab>();
  AddPagesOfFeature<On::RateUsUI, RateUsPrefab, RateUsRateNowPrefab, RateUsFeedbackPrefab>();
  AddPages<HelpPrefab, NetworkTipsPrefab>();
}

void RegisterManager() {
  AddManagers<AssistDebugMgr, AssetBundleMgr, CameraMgr, ConfigMgr, DispatcherMgr, GameMgr, GraphicsMgr,
              LoadPipelineMgr, LogMgr, ModuleMgr, ResMgr, SceneMgr, VersionMgr, WSNetMgr, AudioMgr,
              CoroutineMgr, HttpMgr, SceneSwitchMgr, ScreenshotMgr, TickUpdateMgr, TimerMgr, UIMgr,
              VersionUpdateMgr, WorldSpaceMgr, WebSpriteCache, ChannelMgr, PreferencesMgr, Outbox, Spending,
              CreditService, PaidVideos>();
}

void RegisterPreload() {
  ResMgr::Instance()->permanentAssets = ResourcesLoader::FindSoundsAndFonts();
  for (const char* bundle :
       {"atlas/common.bytes", "shared/staticshared.bytes", "shared/skeletonshared.bytes"}) {
    AssetBundleMgr::Instance()->AddStaticAssetBundle(bundle);
  }
  UIMgr::Instance()->RegisterCommonPackage("common");
  UIMgr::Instance()->RegisterFont(AppVariant::Current().fontPath, {"Lato-Black", "Quicksand-Bold"});
}

void AutoRegisterScene() {
  SceneMgr& scenes = *SceneMgr::Instance();
  scenes.AddScene(Owned<BaseScene>(new StageScene(2, "GamePlayScene", "Loading_Table")));
  scenes.AddScene(Owned<BaseScene>(new StageScene(1, "LobbyScene", "Loading_Home")));
  scenes.AddScene(Owned<BaseScene>(new MainScene));
}

void RegisterMessages() {
  WSNetMgrRegister::AutoRegisterProtoType();
  WSNetMgr& net = *WSNetMgr::Instance();
  net.RegisterC2SProtoLogIgnore("C2S_heartbeat");
  net.RegisterS2CProtoLogIgnore("S2C_heartbeat");
}

}  // namespace

void AppBaseRegister::Register() {
  RegisterManager();
  AutoRegisterScene();
  for (const TableType& table : Tables()) ConfigMgr::Instance()->AddConfigVOModel(table.name, table.model());
  RegisterMessages();
  AutoRegisterModel();
  AutoRegisterCtrl();
  AutoRegisterUICtrl();
  BindAllItems();
  RegisterPages();
  RegisterPreload();
}

}  // namespace velomir
