#include "app/session/channel_mgr.h"

#include "app/base/events/dialogs.h"
#include "app/base/events/login.h"
#include "app/base/events/start.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/protocol/device.h"
#include "app/session/ads_const.h"
#include "app/session/app_variant.h"
#include "app/session/common_data_helper.h"
#include "app/session/info_model.h"
#include "app/session/player_game_data.h"
#include "app/session/preferences_mgr.h"
#include "app/session/qm_global_ctrl.h"
#include "app/session/statistic_const.h"
#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "framework/core/app.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/media/audio_mgr.h"
#include "framework/net/app_global.h"
#include "framework/net/ws_net_mgr.h"
#include "framework/platform/channel.h"
#include "framework/platform/core_sdk.h"

namespace velomir {
namespace {

constexpr float kPollSeconds = 5;
constexpr float kSilence = 2;             // seconds
constexpr int kLongestPush = 15 * 86400;  // seconds

double NowInMilliseconds() {
  return Clock::Seconds() * 1000;
}

}  // namespace

void ChannelMgr::Init() {
  Listen(ChannelRawMsg::OnLoginBindToken, &ChannelMgr::OnLoginBindToken);
  Listen(ChannelRawMsg::SendAdwords, &ChannelMgr::SendAdwords);
  Listen(ChannelRawMsg::OnInterstitialAdClose, &ChannelMgr::OnInterstitialClosed);
  Listen(ChannelRawMsg::OnVideoAdFaiToLoaded, &ChannelMgr::OnVideoFailed);
  Listen(ChannelRawMsg::OnVideoAdOpen, &ChannelMgr::OnVideoOpen);
  Listen(ChannelRawMsg::OnVideoAdRewarded, &ChannelMgr::OnVideoRewarded);
  Listen(ChannelRawMsg::OnVideoAdClosed, &ChannelMgr::OnVideoClosed);
  Listen(MainThreadMsg::App_Pause_False, &ChannelMgr::OnReturn);
  Listen(ChannelRawMsg::OnAdEvent, &ChannelMgr::OnAdEvent);
  Listen(AppMsg::UI_ShowPlatformTipsUI, &ChannelMgr::OnPlatformTip);
  Listen(CtrlMsg::Game_Start, &ChannelMgr::CheckRewardVideoReady);
  ListenMessage(&ChannelMgr::OnPush);
}

void ChannelMgr::StartUp() {
  videoPollTimer_ = TimerUtil::GlobalTimer()->AddLoopTimer(kPollSeconds, {this, &ChannelMgr::PollVideo});
  videoPollTimer_->SetActive(false);
}

void ChannelMgr::Dispose() {
  if (videoPollTimer_) videoPollTimer_->Dispose();
  StopListening();
  BaseMgr::Dispose();
}

bool ChannelMgr::ShowRewardVideo(const std::string& placement, Callback<bool> callback,
                                 const std::string& scene, int view) {
  if (!Channel::Current().isPreLoadVideoAdSuccess(placement)) {
    PreloadRewardVideo(placement);
    TellOfVideo("Video_Not_Ready");
    return callback(false), false;
  }
  App::DisplayWaitTimeUI(kPollSeconds, {this, &ChannelMgr::OnVideoLate});
  TakeBackTips();
  // Whoever waits for another video has lost it to this one.
  AnswerVideo(false);
  videoCallback_ = std::move(callback);
  view_ = view;
  Channel::Current().showVideoAd(placement, view);
  NoteAdvert();
  SendEventParam(QmGlobalCtrl::Instance()->IsNewPlayer() ? StatisticConst::new_user_video_ad_play
                                                         : StatisticConst::video_ad_play,
                 scene);
  return true;
}

void ChannelMgr::UseIndexRewardPlacement() {
  AdsConst::Get().Video_AdId = AppVariant::Current().rewardPlacement;
  CheckRewardVideoReady();
}

void ChannelMgr::PreloadRewardVideo(const std::string& placement) {
  Channel::Current().preLoadVideoAd(placement);
}

void ChannelMgr::NoteAdvert() {
  lastAdvert_ = DateTimeMgr::GetServerCurrTimestamp();
}

void ChannelMgr::AnswerVideo(bool isRewarded) {
  TimerUtil::GlobalSimpleTimer()->RemoveTimer({this, &ChannelMgr::OnVideoClosed});
  std::exchange(videoCallback_, {})(isRewarded);
}

void ChannelMgr::HideWait() {
  App::HideWaitUI({this, &ChannelMgr::OnVideoLate});
}

// What was said about an earlier video would be read as said about the one that is shown or paid now.
void ChannelMgr::TakeBackTips(std::string_view but) {
  if (!AppGlobal::Get().IsGameStart) return;  // nor are there texts yet
  for (const char* text : {"Video_Not_Watched", "Video_Not_Ready", "Video_Failed"}) {
    if (text != but) Raise(UICtrlMsg::C_CloseTipsUI, GetText(text));
  }
}

void ChannelMgr::TellOfVideo(const char* text) {
  TakeBackTips(text);
  App::ShowTipsUI(GetText(text));
}

// It may still open, and pay.
void ChannelMgr::OnVideoLate() {
  App::ShowPlatformTipsUI(GetText("Video_Failed"));
  AnswerVideo(false);
}

void ChannelMgr::OnVideoOpen() {
  HideWait();
  if (videoCallback_) AudioMgr::Instance()->HoldBGM(true);  // the phone may say it too late
}

void ChannelMgr::OnVideoFailed() {
  AudioMgr::Instance()->HoldBGM(false);
  if (videoCallback_) TellOfVideo("Video_Failed");
  AnswerVideo(false);
  HideWait();
  PreloadRewardVideo();
}

// An earlier video's may come while another one runs.
void ChannelMgr::OnVideoRewarded(const std::string& text) {
  VideoReceipt receipt;
  SerializeUtil::ToObject(text, receipt);
  if (videoCallback_ && receipt.view && receipt.view != view_) return;
  AudioMgr::Instance()->HoldBGM(false);
  TakeBackTips();
  AnswerVideo(true);
  CheckRewardVideoReady();
  HideWait();
  SendUserEvent(StatisticConst::video_ad_complete);
}

void ChannelMgr::OnVideoClosed() {
  AudioMgr::Instance()->HoldBGM(false);
  if (videoCallback_) TellOfVideo("Video_Not_Watched");
  AnswerVideo(false);
  CheckRewardVideoReady();
  HideWait();
}

// The video is over then. Some phones never say so.
void ChannelMgr::OnReturn() {
  if (videoCallback_) TimerUtil::GlobalSimpleTimer()->AddTimer(kSilence, {this, &ChannelMgr::OnVideoClosed});
}

void ChannelMgr::CheckRewardVideoReady() {
  videoReady_ = Channel::Current().isPreLoadVideoAdSuccess(AdsConst::Get().Video_AdId);
  if (videoReady_) return;
  videoPollTimer_->SetActive(true);
  PreloadRewardVideo();
}

void ChannelMgr::PollVideo(TimerInfo& timer) {
  if (!videoReady_) CheckRewardVideoReady();
  if (videoReady_) timer.SetActive(false);
}

// A clock that was set back ends the pause.
bool ChannelMgr::IsCooledDown() const {
  const std::int64_t pause = DateTimeMgr::GetServerCurrTimestamp() - lastAdvert_;
  return pause < 0 || pause > CommonVOStatic::Get().InterstitialCoolTime;
}

bool ChannelMgr::CanShowInterstitial() const {
  if (PreferencesMgr::Instance()->interstitialLimit >= CommonVOStatic::Get().InterstitialLimit) return false;
  if (!IsCooledDown()) return false;
  const auto info = Find<InfoModel>();
  const auto probability = static_cast<float>(info ? info->GetBasic().IDP / 100 : 0);
  if (probability == 0) {
    LogUtil::Log("[ChannelMgr]CanShowInterstitial 不显示插屏 IDP:0 probability:0");
    return false;
  }
  const float seed = Random::Range(0.f, 1.f);
  const bool isShown = seed < probability;
  LogUtil::Log("[ChannelMgr]CanShowInterstitial probability:{} randomSeed:{} 是否显示插屏{}", probability,
               seed, isShown ? "True" : "False");
  return isShown;
}

bool ChannelMgr::IsInterstitialReady() const {
  return Channel::Current().isPreLoadIntersititialAd(AdsConst::GetReward_InterstitialAdId);
}

void ChannelMgr::PreloadInterstitial() {
  Channel::Current().preLoadInterstitialAd(AdsConst::GetReward_InterstitialAdId);
}

void ChannelMgr::ShowInterstitial(const std::string& placement, Callback<bool> onClosed) {
  std::exchange(interstitialCallback_, std::move(onClosed))(false);
  Channel::Current().showInterstitialAd(placement);
  NoteAdvert();
  SendUserEvent(StatisticConst::interstitial_ad_show);
  PreferencesMgr::Instance()->interstitialLimit += 1;
}

// Only where a round has ended: the day doesn't begin with one.
bool ChannelMgr::IsBetweenRounds() {
  return PlayerGameData::Instance()->roundMoves == 0 && PreferencesMgr::Instance()->gamesToday > 0;
}

bool ChannelMgr::TryPlayInterstitial(Callback<bool> onResult) {
  const bool isDue = IsBetweenRounds() && !CommonDataHelper::Instance()->IsVipActive() &&
                     CanShowInterstitial() && IsInterstitialReady();
  if (!isDue) return onResult(false), false;
  LogUtil::Log("播放插屏广告");
  CountDown(std::move(onResult));
  return true;
}

void ChannelMgr::CountDown(Callback<bool> onResult) {
  const Callback<> show(this, [this, onResult = std::move(onResult)] {
    ShowInterstitial(AdsConst::GetReward_InterstitialAdId, onResult);
  });
  HasListener(UICtrlMsg::InterstitialUI_Open) ? Raise(UICtrlMsg::InterstitialUI_Open, show) : show();
}

void ChannelMgr::OtherInterstital() {
  if (IsCooledDown()) CountDown({});
}

void ChannelMgr::OnRewardTurnedDown() {
  PreferencesMgr::Instance()->interstitialCloseTime += 1;
  PlayDueInterstitial();
}

void ChannelMgr::PlayDueInterstitial() {
  constexpr int kTimes = 3;
  int& count = PreferencesMgr::Instance()->interstitialCloseTime;
  if (count < kTimes || !IsBetweenRounds()) return;
  count = 0;
  TryPlayInterstitial();
}

void ChannelMgr::OnInterstitialClosed() {
  std::exchange(interstitialCallback_, {})(true);
}

void ChannelMgr::HideBannerAd() {
  Channel::Current().hideBannerAdView();
}

void ChannelMgr::SendEvent(const std::string& key) {
  Channel::Current().onEvent(key);
}
void ChannelMgr::SendEventParam(const std::string& key, const std::string& value) {
  Channel::Current().onEventParam(key, value);
}
void ChannelMgr::SendEventValue(const std::string& key, int value, bool isLog) {
  Channel::Current().onEventValue(key, value, isLog);
}
void ChannelMgr::SendFbEvent(const std::string& key) {
  Channel::Current().onFBEvent(key);
}
void ChannelMgr::SendFbEvent(const std::string& key, double valueToSum,
                             const std::map<std::string, std::string>& parameters) {
  Channel::Current().onFBEvent(key, valueToSum, SerializeUtil::ToJson(parameters));
}
void ChannelMgr::SendUserEvent(const std::string& key) {
  SendEvent(QmGlobalCtrl::Instance()->IsNewPlayer() ? "new_user_" + key : key);
}

void ChannelMgr::StartEventTimer(const std::string& key) {
  eventStartTimes_[key] = NowInMilliseconds();
}

void ChannelMgr::EndEventTimer(const std::string& key, double limit, bool isLog) {
  const auto start = eventStartTimes_.extract(key);
  if (!start) return;
  const double elapsed = NowInMilliseconds() - start.mapped();
  if (elapsed > 0 && elapsed <= limit) SendEventValue(key, static_cast<int>(elapsed), isLog);
}

// Where the player heard of the game. The phone forgets it once the server knows.
void ChannelMgr::SendAdwords() {
  C2S_adwords message;
  message.data.referrer = Channel::Current().getAdWords();
  if (message.data.referrer.empty()) return;
  if (WSNetMgr::Instance()->ImmediateSend(message)) Channel::Current().clearAdWords();
  LogUtil::Log("[ChannelMgr]SendAdwords adwords:{} bytes", message.data.referrer.size());
}

void ChannelMgr::SendPush(const std::string& type, const std::string& content, const std::string& title,
                          int days, int hours, int minutes, int interval) {
  const DateTime today = DateTimeMgr::GetServerCurrDateTime();
  // Days and hours that overflow lead on in the calendar, so that noon stays noon when summer time begins.
  const int start = static_cast<int>(
      DateTimeMgr::GetTimeStamp({today.year, today.month, today.day + days, hours, minutes}));
  C2S_push message;
  message.data = {.type = type, .content = content, .start = start};
  if (!title.empty()) message.data.title = title;
  message.data.interval = interval;
  if (interval >= 1) {
    message.data.end =
        static_cast<int>(DateTimeMgr::GetTimeStamp({today.year, today.month, today.day})) + kLongestPush;
  }
  WSNetMgr::Instance()->Send(message);
  LogUtil::Log("[ChannelMgr]SendPush 推送消息将于：{} 开始推送", DateTimeMgr::TimestampToString(start));
}

void ChannelMgr::ClearPush(std::vector<std::string> types) {
  C2S_clear_push message;
  message.data.types = std::move(types);
  WSNetMgr::Instance()->Send(message);
  LogUtil::Log("[ChannelMgr]清除推送");
}

void ChannelMgr::OnPush(const S2C_push& message) {
  LogUtil::Log("[ChannelMgr]响应推送回调 msg: {} bytes", message.data ? message.data->text.size() : 0);
}

void ChannelMgr::ShareReferralCode(const std::string& code, bool isWhitelist) {
  LogUtil::Log("[ChannelMgr]分享 code:{} letters isWhitelist:{}", code.size(),
               isWhitelist ? "True" : "False");
  const Conf& conf = CommonDataHelper::Instance()->GetLoginConf();
  const ShareLinks links = conf.share_links.value_or(ShareLinks{});
  // The friend reads it, so it names what the friend gets.
  const int reward = conf.invite.value_or(ConfigInvite{}).invited_credit;
  const std::string lead = GetText(isWhitelist ? "Share_Cash" : "Share", code, reward);
  const ShareContent content{lead + links.whatsapp + code, lead + links.more + code};
  Channel::Current().share(SerializeUtil::ToJson(content));
  SendUserEvent(StatisticConst::share);
}

void ChannelMgr::OnAdEvent(std::string json) {
  C2S_ad_event message;
  if (!Consent::IsGiven() || !SerializeUtil::ToObject(json, message.data)) return;
  WSNetMgr::Instance()->Send(message);
  const C2S_ad_event_data& advert = message.data;
  CoreSDK::logAd(advert.sdk, advert.type, advert.id, advert.name, advert.event, advert.revenue);
}

void ChannelMgr::OnLoginBindToken(std::string json) {
  FirebaseUserInfo user;
  if (SerializeUtil::ToObject(json, user)) Raise(ChannelMsg::OnLoginBindToken, user);
}

void ChannelMgr::OnPlatformTip(std::string text) {
  Channel::Current().toast(text);
}

}  // namespace velomir
