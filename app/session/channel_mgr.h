#pragma once

#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "app/session/ads_const.h"
#include "framework/core/app.h"
#include "framework/core/module.h"
#include "framework/core/timer_mgr.h"

namespace velomir {

struct S2C_push;

// What the phone hands over for a video that was watched to its end.
struct VideoReceipt {
  std::string id, proof;
  int view = 0;  // which one it was; 0 from a phone that doesn't know
  FIELDS(VideoReceipt, id, proof, view)
};

// What the game asks of the phone, sign-in apart: adverts, statistics, reminders, sharing.
class ChannelMgr : public Listening<BaseMgr<ChannelMgr>> {
 public:
  void Init() override;
  void StartUp() override;
  void Dispose() override;

  // Calls back exactly once: true when the player has watched the video to its end. `scene` names the offer
  // in the statistics. Without a loaded video it loads one, says so in a tip, and is false.
  // Its receipt names the view.
  bool ShowRewardVideo(Callback<bool> callback, const std::string& scene, int view = 0) {
    return ShowRewardVideo(AdsConst::Get().Video_AdId, std::move(callback), scene, view);
  }
  bool ShowRewardVideo(const std::string& placement, Callback<bool> callback, const std::string& scene,
                       int view = 0);
  // From now on videos are asked for at the place for all kinds of rewards.
  void UseIndexRewardPlacement();
  void PreloadRewardVideo(const std::string& placement = AdsConst::Get().Video_AdId);

  // The tables say how many a day and how far apart, after videos too; the server, how many of the chances
  // are used.
  bool CanShowInterstitial() const;
  bool IsInterstitialReady() const;
  void PreloadInterstitial();
  void ShowInterstitial(const std::string& placement, Callback<bool> onClosed = {});
  // Between screens: never in a round, within the limits, and after a countdown. Calls back in any case: when
  // the advert has been closed, or at once when there is none.
  bool TryPlayInterstitial(Callback<bool> onResult = {});
  // The same for an advert that only has to keep the pause after the last one.
  void OtherInterstital();
  // For the pop-ups of rewards, when a player has turned one down: an advert may follow every third time. In
  // a round it waits for the next deal.
  void OnRewardTurnedDown();
  void PlayDueInterstitial();
  void HideBannerAd();

  // --- Statistics
  void SendEvent(const std::string& key);
  void SendEventParam(const std::string& key, const std::string& value);
  void SendEventValue(const std::string& key, int value, bool isLog);
  void SendFbEvent(const std::string& key);
  void SendFbEvent(const std::string& key, double valueToSum,
                   const std::map<std::string, std::string>& parameters);
  // Reports the milliseconds from start to end unless they are above the limit.
  void StartEventTimer(const std::string& key);
  void EndEventTimer(const std::string& key, double limit, bool isLog);
  void CancelEventTimer(const std::string& key) { eventStartTimes_.erase(key); }

  // --- Through the server
  void SendAdwords();
  // At an hour of the day that many days from today, where the player is.
  void SendPush(const std::string& type, const std::string& content, const std::string& title, int days,
                int hours, int minutes, int interval = 0);
  void ClearPush(std::vector<std::string> types);

  void ShareReferralCode(const std::string& code, bool isWhitelist);

 private:
  void OnInterstitialClosed();
  void HideWait();
  void OnVideoFailed();
  void TakeBackTips(std::string_view but = {});
  void TellOfVideo(const char* text);
  void OnVideoLate();
  void OnVideoOpen();
  void OnVideoRewarded(const std::string& text);
  void OnVideoClosed();
  void OnReturn();
  void OnAdEvent(std::string json);
  void OnLoginBindToken(std::string json);
  void OnPlatformTip(std::string text);
  void OnPush(const S2C_push& message);

  static bool IsBetweenRounds();
  bool IsCooledDown() const;
  void CountDown(Callback<bool> onResult);
  void NoteAdvert();
  void AnswerVideo(bool isRewarded);
  void CheckRewardVideoReady();
  void PollVideo(TimerInfo& timer);
  // The same event has a name of its own for players on their first day.
  void SendUserEvent(const std::string& key);

  std::map<std::string, double> eventStartTimes_;
  Callback<bool> videoCallback_;
  int view_ = 0;  // the video that it awaits
  Callback<bool> interstitialCallback_;
  Ref<TimerInfo> videoPollTimer_;
  bool videoReady_ = false;
  std::int64_t lastAdvert_ = 0;  // when this game has shown one
};

}  // namespace velomir
