#include "app/ads/videos/paid_videos.h"

#include <algorithm>

#include "app/base/events/start.h"
#include "app/config/constant_tables.h"
#include "app/protocol/activity.h"
#include "app/session/channel_mgr.h"
#include "app/session/outbox.h"
#include "app/session/task_progress_data.h"
#include "framework/core/date_time_mgr.h"
#include "framework/core/prefs_util.h"
#include "framework/net/app_global.h"
#include "framework/platform/channel.h"

namespace velomir {
namespace {

// The latest receipts that have paid. They are of this phone.
constexpr const char* kReceiptsKey = "PaidVideos_receipts";
constexpr std::size_t kMostReceipts = 50;

// Phones know videos by numbers, also when the game has been updated meanwhile.
int GetView(const RewardOffer& offer) {
  std::uint32_t view = 0;
  for (const unsigned char sign : offer.name) view = 31 * view + sign;
  return static_cast<int>(view % 1'000'000'007) + 1;
}

// Other videos may have been started since. A phone that doesn't say which one it means has shown the last.
RewardOffer FindWatched(int view = 0) {
  if (view) {
    const auto shown = std::ranges::find(Promises::All(), view, &GetView);
    return shown == Promises::All().end() ? RewardOffer() : *shown;
  }
  const auto last = std::ranges::max_element(Promises::All(), {}, &RewardOffer::videoTime);
  return last != Promises::All().end() && last->videoTime ? *last : RewardOffer();
}

// The phone may tell one again.
bool IsNew(const std::string& receipt) {
  auto known =
      PrefsUtil::ReadObject<std::vector<std::string>>(kReceiptsKey).value_or(std::vector<std::string>());
  if (std::ranges::count(known, receipt)) return false;
  if (known.size() == kMostReceipts) known.erase(known.begin());
  known.push_back(receipt);
  PrefsUtil::WriteObject(kReceiptsKey, known);
  return true;
}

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

void PaidVideos::Watch(RewardOffer offer, Callback<bool> onEnd) {
  if (!offer.name.empty() && !Promises::Find(offer.name)) return onEnd(false);  // it was paid
  Promises::DropOld();
  RewardOffer& promise = Promises::Make(std::move(offer));
  const std::int64_t before = promise.videoTime;
  // No two start at the same time: a phone may not say which one it has shown.
  promise.videoTime = std::max(DateTimeMgr::GetServerCurrTimestamp(), FindWatched().videoTime + 1);
  const RewardOffer shown = promise;  // whoever hears of it may change the others
  // Phones like to end games while a video runs.
  PreferencesMgr::Instance()->ImmediatelySendSave();
  watched_ = shown.name;
  std::exchange(onEnd_, std::move(onEnd))(false);
  const auto onVideoEnd = [this, name = shown.name](bool isWatched) { OnVideoEnd(name, isWatched); };
  if (ChannelMgr::Instance()->ShowRewardVideo({this, onVideoEnd}, shown.scene, GetView(shown))) return;
  // There was none.
  RewardOffer* left = Promises::Find(shown.name);
  if (!left) return;
  left->videoTime = before;
  if (left->source == RoundOffer::none) Promises::Drop(*left);
}

// Whatever the phone says, a receipt that comes later pays.
void PaidVideos::OnVideoEnd(const std::string& offer, bool isWatched) {
  if (!isWatched && offer == watched_) std::exchange(onEnd_, {})(false);
}

void PaidVideos::OnReceipt(const std::string& text) {
  VideoReceipt receipt;
  if (!AppGlobal::Get().IsGameStart || !SerializeUtil::ToObject(text, receipt)) return;
  const bool isNew = IsNew(receipt.id);
  const RewardOffer offer = isNew ? FindWatched(receipt.view) : RewardOffer();
  C2S_video_watched message;
  message.op = "video " + receipt.id;
  message.time = offer.videoTime;
  message.data = {offer.scene, receipt.id, receipt.proof, offer.amount};
  Outbox::Instance()->Send(message, {},
                           {this, [id = receipt.id] { Channel::Current().confirmVideoReceipt(id); }});
  if (!isNew) return;
  Count(offer.videoTime);
  if (offer.name.empty()) return;
  Collect(offer);
  if (!offer.watched.empty()) ChannelMgr::Instance()->SendEvent(offer.watched);
  if (offer.name == watched_) std::exchange(onEnd_, {})(true);
}

void PaidVideos::Collect(const RewardOffer& offer) {
  const auto reward = rewards_.find(offer.scene);
  if (reward == rewards_.end()) return LogUtil::LogError("[PaidVideos]Nobody pays for {}", offer.scene);
  Promises::Pay(offer, reward->second);
}

// The server counts too; its word follows. Only tasks go by the player's own day.
void PaidVideos::Count(std::int64_t time) {
  PreferencesMgr& prefs = *PreferencesMgr::Instance();
  prefs.allVideo += 1;
  prefs.propUseCount1 += 1;
  const bool isToday = !time || Promises::IsToday(time);
  if (isToday && ++prefs.todayVideo == CommonVOStatic::Get().videosOfActiveDay) prefs.allActiveDays += 1;
  prefs.life["Watch_N_videos"] += 1;
  if (!time || TaskProgressData::IsToday(time)) prefs.daily["Watch_N_videos"] += 1;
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
