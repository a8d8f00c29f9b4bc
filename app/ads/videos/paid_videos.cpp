#include "app/ads/videos/paid_videos.h"

#include "app/base/events/start.h"
#include "app/config/constant_tables.h"
#include "app/config/text.h"
#include "app/protocol/activity.h"
#include "app/session/channel_mgr.h"
#include "app/session/outbox.h"
#include "app/session/preferences_mgr.h"
#include "app/session/task_progress_data.h"
#include "framework/core/prefs_util.h"
#include "framework/core/timer_mgr.h"
#include "framework/net/app_global.h"
#include "framework/platform/channel.h"

namespace velomir {
namespace {

// The offer whose video is being watched.
constexpr const char* kOfferKey = "PaidVideos_offer";

// What the phone hands over for a video that was watched to its end.
struct VideoReceipt {
  std::string id, proof;
  FIELDS(VideoReceipt, id, proof)
};

}  // namespace

void PaidVideos::Init() {
  Listen(CtrlMsg::Game_Start, &PaidVideos::OnGameStart);
  Listen(ChannelRawMsg::OnVideoAdRewarded, &PaidVideos::OnReceipt);
  ListenMessage(&PaidVideos::OnCounted);
}

// The phone repeats the receipts that the game hasn't confirmed.
void PaidVideos::OnGameStart() {
  Channel::Current().queryVideoReceipts();
}

bool PaidVideos::IsReady() {
  return Channel::Current().isPreLoadVideoAdSuccess(AdsConst::Get().Video_AdId);
}

bool PaidVideos::IsReadyOrTell() {
  const bool isReady = IsReady();
  if (!isReady) {
    ChannelMgr::Instance()->PreloadRewardVideo();
    App::ShowTipsUI(GetText("Video_Not_Ready"));
  }
  return isReady;
}

void PaidVideos::Watch(const RewardOffer& offer, Callback<bool> onEnd) {
  PrefsUtil::WriteObject(kOfferKey, offer);
  // Phones like to end games while a video runs.
  PreferencesMgr::Instance()->Flush();
  std::exchange(onEnd_, std::move(onEnd))(false);
  // A second tap asks for another video, and takes the first one's place.
  const auto onVideoEnd = [this, number = ++videos_](bool isWatched) {
    if (number == videos_) OnVideoEnd(isWatched);
  };
  ChannelMgr::Instance()->ShowRewardVideo({this, onVideoEnd}, offer.scene);
}

void PaidVideos::OnVideoEnd(bool isWatched) {
  if (isWatched) return;  // its receipt pays
  PrefsUtil::DeleteKey(kOfferKey);
  std::exchange(onEnd_, {})(false);
}

void PaidVideos::OnReceipt(const std::string& text) {
  VideoReceipt receipt;
  if (!AppGlobal::Get().IsGameStart || !FromJsonText(text, receipt)) return;
  const RewardOffer offer = PrefsUtil::ReadObject<RewardOffer>(kOfferKey).value_or(RewardOffer{});
  C2S_video_watched message;
  message.op = "video " + receipt.id;
  message.data = {offer.scene, receipt.id, receipt.proof};
  Outbox::Instance()->Send(message, {},
                           {this, [id = receipt.id] { Channel::Current().confirmVideoReceipt(id); }});
  if (!offer.scene.empty()) Pay(offer);
}

void PaidVideos::Pay(const RewardOffer& offer) {
  PrefsUtil::DeleteKey(kOfferKey);
  Count();
  const auto reward = rewards_.find(offer.scene);
  if (reward == rewards_.end()) {
    Log::Error("[PaidVideos]Nobody pays for {}", offer.scene);
  } else {
    Guarded("PaidVideos", [&] { reward->second(offer); });
  }
  if (!offer.watched.empty()) ChannelMgr::Instance()->SendEvent(offer.watched);
  std::exchange(onEnd_, {})(true);
}

// The server counts too; its word follows.
void PaidVideos::Count() {
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  prefs.allVideo += 1;
  prefs.propUseCount1 += 1;
  if (++prefs.todayVideo == CommonVOStatic::Get().videosOfActiveDay) prefs.allActiveDays += 1;
  TaskProgressData::Instance()->AddCounter("Watch_N_videos", 1);
}

void PaidVideos::OnCounted(const S2C_video_watched& message) {
  if (!message.data) return;
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  prefs.allVideo = message.data->allVideo;
  prefs.todayVideo = message.data->todayVideo;
  prefs.allActiveDays = message.data->allActiveDays;
  prefs.propUseCount1 = message.data->propUseCount1;
  prefs.googlePlayCardID = message.data->googlePlayCardID;
  prefs.totalGooglePlayCardReward = message.data->totalGooglePlayCardReward;
}

}  // namespace velomir
