#pragma once

#include "app/lobby/pages/base_page.h"
#include "app/lobby/pages/qm_prefab_path_const.h"
#include "framework/core/timer_mgr.h"
#include "screens/ads.h"

namespace velomir {

// Comes before an advert, for one and a half seconds: a countdown, or a turning wheel when it is opened with
// `true`.
class AdLoadingPrefab : public BaseDialog<AdLoadingCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabAdsAdLoadingPrefab;

 private:
  void OnOpen(const Payload& args) override;
  void OnClose() override;
  void OnCount(TimerInfo& timer);

  Ref<TimerInfo> timer_;
};

// Stands for an advert over the whole display.
class TestInterstitialAdPrefab : public BaseDialog<TestInterstitialAdCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabAdsTestInterstitialAdPrefab;
};

// Stands for an advert at the lower edge, beside which the game goes on.
class TestBannerAdPrefab : public BaseDialog<TestBannerAdCom> {
 public:
  static constexpr const char* kPath = QmPrefabPathConst::QmPrefabAdsTestBannerAdPrefab;

 private:
  void SetUIInfo(UIInfo& info) override;
};

}  // namespace velomir
