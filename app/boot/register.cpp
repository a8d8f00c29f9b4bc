#include "app/boot/register.h"

#include "app/ads/phone/played_phone.h"
#include "app/base/common_const.h"
#include "app/boot/console_ui.h"
#include "app/boot/main_scene.h"
#include "app/boot/stage_scene.h"
#include "app/config/registry.h"
#include "app/game/challenge/daily_challenge_model.h"
#include "app/game/round/game_control_ui.h"
#include "app/game/round/game_play_ui_ctrl.h"
#include "app/game/round/game_play_ui_model.h"
#include "app/game/round/game_record_ui.h"
#include "app/game/round/game_retry_ui.h"
#include "app/game/round/game_settle_ui.h"
#include "app/game/round/game_undo_ui.h"
#include "app/lobby/age/age_ui.h"
#include "app/lobby/dialogs/affirm_ui.h"
#include "app/lobby/dialogs/common_congratulation_ui.h"
#include "app/lobby/dialogs/congratulate_ui.h"
#include "app/lobby/dialogs/game_loading_ui.h"
#include "app/lobby/dialogs/loading_ui.h"
#include "app/lobby/dialogs/reward_transition_ui.h"
#include "app/lobby/dialogs/tips_ui.h"
#include "app/lobby/home/main_ui_ctrl.h"
#include "app/lobby/rating/rating_ui.h"
#include "app/lobby/rules/rules_ui.h"
#include "app/lobby/start/common_init_ctrl.h"
#include "app/lobby/start/load_ctrl.h"
#include "app/lobby/top_bar/basic_info_ui.h"
#include "app/protocol/registry.h"
#include "app/session/balance_ctrl.h"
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
#include "app/session/preferences_data_ready_ctrl.h"
#include "app/session/preferences_mgr.h"
#include "app/session/prop_limit_ctrl.h"
#include "app/session/qm_global_ctrl.h"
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

// One line a module, in the order in which they are made. A name without a class is a feature that is still
// to come, and some are off in this build: looking them up yields none.
struct Entry {
  const char* name;
  void (*add)(const std::string& name) = nullptr;
  bool isOn = true;
};

template<class T>
void Model(const std::string& name) {
  ModuleMgr::Instance()->AddModel<T>(name);
}
template<class T>
void Ctrl(const std::string& name) {
  ModuleMgr::Instance()->AddCtrl<T>(name);
}
template<class T>
void UICtrl(const std::string& name) {
  ModuleMgr::Instance()->AddUICtrl<T>(name);
}

constexpr Entry kModels[] = {
    {"DiamondRewardModel"},
    {"GameMagicModel"},
    {"GamePlayUIModel", &Model<GamePlayUIModel>},
    {"GameRecordModel"},
    {"GameRocketModel"},
    {"GameSettleModel"},
    {"DailyChallengeModel", &Model<DailyChallengeModel>},
    {"MainUIModel"},
    {"OfflineModel"},
    {"OffWallModel"},
    {"RankModel"},
    {"SpinModel"},
    {"SpinExtraModel"},
    {"SubscribeModel"},
    {"SubscribeSuccessModel"},
    {"ThemesModel"},
    {"InfoModel", &Model<InfoModel>},
    {"LoginModel", &Model<LoginModel>},
    {"ActivityModel"},
    {"BroadcastModel"},
    {"CheckInModel"},
    {"GPCardCongratulationModel"},
    {"GPCardExchangeModel"},
    {"PayPalTrialModel"},
    {"PayPalTrialFriendsModel"},
    {"RaffleModel"},
    {"GiftCardModel"},
    {"PayPalCardModel"},
    {"SignInModel"},
    {"TaskAchievementConfigModel"},
};

constexpr Entry kCtrls[] = {
    {"QmGlobalCtrl", &Ctrl<QmGlobalCtrl>},
    {"UserSessionCtrl", &Ctrl<UserSessionCtrl>},
    {"LoadCtrl", &Ctrl<LoadCtrl>},
    {"HeartBeatCtrl", &Ctrl<HeartBeatCtrl>},
    {"InAppCtrl"},
    {"InfoCtrl", &Ctrl<InfoCtrl>},
    {"LoginCtrl", &Ctrl<LoginCtrl>},
    {"StatisticCtrl"},
    {"ChannelMsg_CommonCtrl", &Ctrl<ChannelMsg_CommonCtrl>},
    {"CommonInitCtrl", &Ctrl<CommonInitCtrl>},
    {"PreferencesDataReadyCtrl", &Ctrl<PreferencesDataReadyCtrl>},
    {"RaffleCtrl", nullptr, CommonUIConfig::RaffleUI},
    {"RedeemCtrl", nullptr, CommonUIConfig::RedeemUI},
    {"TaskAchievementCtrl", nullptr, CommonUIConfig::TaskAchievementUI},
    {"QmLoginInfoCtrl", &Ctrl<QmLoginInfoCtrl>},
    {"QmUIToolCtrl"},
    {"PropLimitCtrl", &Ctrl<PropLimitCtrl>},
    {"GpCardCtrl"},
    {"QmInviteCtrl"},
    {"PPCardCtrl"},
    {"QmRedeemCtrl"},
    {"BalanceCtrl", &Ctrl<BalanceCtrl>},
};

constexpr Entry kUICtrls[] = {
    {"GameControlUICtrl", &UICtrl<GameControlUICtrl>},
    {"DiamondRewardUICtrl"},
    {"GameMagicUICtrl"},
    {"GamePlayUICtrl", &UICtrl<GamePlayUICtrl>},
    {"GameRecordUICtrl", &UICtrl<GameRecordUICtrl>},
    {"GameRetryUICtrl", &UICtrl<GameRetryUICtrl>},
    {"GameRocketUICtrl"},
    {"GameSettleUICtrl", &UICtrl<GameSettleUICtrl>},
    {"GameUndoUICtrl", &UICtrl<GameUndoUICtrl>},
    {"BigDiamonsUICtrl"},
    {"BigPPUICtrl"},
    {"CareerUICtrl"},
    {"CongratulateUICtrl", &UICtrl<CongratulateUICtrl>},
    {"DailyChallengeRuleUICtrl"},
    {"DailyChallengeUICtrl"},
    {"MainUICtrl", &UICtrl<MainUICtrl>},
    {"OfflineUICtrl"},
    {"OffWallUICtrl"},
    {"PPCardUICtrl"},
    {"RankUICtrl"},
    {"RulesUICtrl", &UICtrl<RulesUICtrl>},
    {"SpinUICtrl"},
    {"SpinExtraUICtrl"},
    {"StatisticsUICtrl"},
    {"SubscribeSuccessUICtrl"},
    {"SubscribeUICtrl"},
    {"ThemesUICtrl"},
    {"ActivityUICtrl", nullptr, CommonUIConfig::ActivityUI},
    {"BasicInfoUICtrl", &UICtrl<BasicInfoUICtrl>, CommonUIConfig::BasicInfoUI},
    {"BroadcastUICtrl", nullptr, CommonUIConfig::BroadcastUI},
    {"CheckInUICtrl", nullptr, CommonUIConfig::CheckInUI},
    {"CommonCongratulationUICtrl", &UICtrl<CommonCongratulationUICtrl>, CommonUIConfig::CongratulationUI},
    {"GameLoadingUICtrl", &UICtrl<GameLoadingUICtrl>, CommonUIConfig::GameLoadingUI},
    {"LoginUICtrl", &UICtrl<LoginUICtrl>, CommonUIConfig::LoginUI},
    {"MaskUICtrl", &UICtrl<MaskUICtrl>},
    {"ReconnectUICtrl", &UICtrl<ReconnectUICtrl>, CommonUIConfig::ReconnectUI},
    {"UpdataUICtrl", &UICtrl<UpdataUICtrl>, CommonUIConfig::UpdataUI},
    {"WaterMaskUICtrl", nullptr, CommonUIConfig::WaterMaskUI},
    {"GPCardCongratulationUICtrl", nullptr, CommonUIConfig::GooglePlayCardUI},
    {"GPCardExchangeUICtrl", nullptr, CommonUIConfig::GooglePlayCardUI},
    {"InviteUICtrl", nullptr, CommonUIConfig::InviteUI},
    {"ReferralCodeUICtrl", nullptr, CommonUIConfig::InviteUI},
    {"LoadingUICtrl", &UICtrl<LoadingUICtrl>, CommonUIConfig::LoadingUI},
    {"PayPalTrialUICtrl", nullptr, CommonUIConfig::PayPalTrialUI},
    {"PayPalTrialFriendsUICtrl", nullptr, CommonUIConfig::PayPalTrialUI},
    {"LotteryRankUICtrl", nullptr, CommonUIConfig::RaffleUI},
    {"RaffleRewardPopUICtrl", nullptr, CommonUIConfig::RaffleUI},
    {"RaffleRulesUICtrl", nullptr, CommonUIConfig::RaffleUI},
    {"RaffleUICtrl", nullptr, CommonUIConfig::RaffleUI},
    {"TicketBannerUICtrl", nullptr, CommonUIConfig::RaffleUI},
    {"FeedBackUICtrl", &UICtrl<FeedBackUICtrl>, CommonUIConfig::FeedBackUI},
    {"FullRateUICtrl", &UICtrl<FullRateUICtrl>, CommonUIConfig::RateUsUI},
    {"RateUsUICtrl", nullptr, CommonUIConfig::RateUsUI},
    {"GiftWalletUICtrl", nullptr, CommonUIConfig::RedeemUI},
    {"RedeemLoginUICtrl", nullptr, CommonUIConfig::RedeemUI},
    {"RedeemUICtrl", nullptr, CommonUIConfig::RedeemUI},
    {"RewardTransitionUICtrl", &UICtrl<RewardTransitionUICtrl>, CommonUIConfig::RewardAniUI},
    {"SignInUICtrl"},
    {"TaskAchievenmentUICtrl", nullptr, CommonUIConfig::TaskAchievementUI},
    {"TipsUICtrl", &UICtrl<TipsUICtrl>, CommonUIConfig::TipsUI},
    {"WakeUpRuleUICtrl", nullptr, CommonUIConfig::WakeUpUI},
    {"WakeUpUICtrl", nullptr, CommonUIConfig::WakeUpUI},
    {"PlayedPhoneCtrl", &UICtrl<PlayedPhoneCtrl>},
    {"AffirmUICtrl", &UICtrl<AffirmUICtrl>},
    {"AgeUICtrl", &UICtrl<AgeUICtrl>},
    {"ConsoleUICtrl", &UICtrl<ConsoleUICtrl>},
};

void AddModules(std::span<const Entry> entries) {
  for (const Entry& entry : entries) {
    if (entry.add && entry.isOn) {
      entry.add(entry.name);
    } else {
      ModuleMgr::Instance()->Announce(entry.name);
    }
  }
}

void RegisterManagers() {
  AddManagers<AssistDebugMgr, AssetBundleMgr, CameraMgr, ConfigMgr, DispatcherMgr, GameMgr, LoadPipelineMgr,
              LogMgr, ModuleMgr, ResMgr, SceneMgr, VersionMgr, WSNetMgr, AudioMgr, CoroutineMgr, HttpMgr,
              SceneSwitchMgr, ScreenshotMgr, TickUpdateMgr, TimerMgr, UIMgr, VersionUpdateMgr, WorldSpaceMgr,
              WebSpriteCache, ChannelMgr, PreferencesMgr, CreditService>();
}

void RegisterAssets() {
  ResMgr::Instance()->permanentAssets = ResourcesLoader::FindSoundsAndFonts();
  for (const char* bundle : {"atlas/common.bytes", "shared/staticshared.bytes"}) {
    AssetBundleMgr::Instance()->AddStaticAssetBundle(bundle);
  }
  UIMgr::Instance()->RegisterCommonPackage("common");
  UIMgr::Instance()->RegisterFont("Lato-Bold", {"Lato-Black", "Quicksand-Bold"});
}

void RegisterScenes() {
  SceneMgr& scenes = *SceneMgr::Instance();
  scenes.AddScene(Owned<BaseScene>(new StageScene(2, "GamePlayScene", "Opening the table")));
  scenes.AddScene(Owned<BaseScene>(new StageScene(1, "LobbyScene", "Opening the lobby")));
  scenes.AddScene(Owned<BaseScene>(new MainScene));
}

void RegisterMessages() {
  WSNetMgr& net = *WSNetMgr::Instance();
  net.RegisterC2SProtoType(MessagesToServer());
  net.RegisterS2CProtoType(MessagesFromServer());
  net.RegisterC2SProtoLogIgnore("C2S_heartbeat");
  net.RegisterS2CProtoLogIgnore("S2C_heartbeat");
}

}  // namespace

void AppBaseRegister::Register() {
  RegisterManagers();
  RegisterScenes();
  for (const TableType& table : Tables()) ConfigMgr::Instance()->AddConfigVOModel(table.name, table.model());
  RegisterMessages();
  RegisterAssets();
  BindAllItems();
  AddModules(kModels);
  AddModules(kCtrls);
  AddModules(kUICtrls);
}

}  // namespace velomir
