#pragma once

#include "engine/host/desktop_host.h"
#include "framework/ui/base_ui.h"
#include "screens/phone.h"

namespace velomir {

// Stands for an advert: the player can watch it to its end, close it early or let it fail.
class PlayedVideoUI : public Screen<PlayedVideoCom> {
 private:
  void SetUIInfo(UIInfo& info) override;
  void OnBind() override;
  void OnOpen(const Payload& args) override;
  void OnWatched() { End("watched"); }
  void OnCloseClick() { End("closed"); }
  void OnFailClick() { End("failed"); }
  void End(const char* course);
};

// A short text above everything, for a moment.
class ToastUI : public Screen<ToastCom> {
 public:
  void Show(const std::string& text);

 private:
  void SetUIInfo(UIInfo& info) override;
};

// Shows what the phone would show, where the desktop plays one.
class PlayedPhoneCtrl : public ScreenCtrl<PlayedVideoUI> {
 private:
  void AddListener() override;
  void OnShowVideo(const std::string& placement) { OpenUI(placement); }
  void OnToast(const std::string& text);
  void OnDispose() override;

  Owned<ToastUI> toast_;
};

}  // namespace velomir
