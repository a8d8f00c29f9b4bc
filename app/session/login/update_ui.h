#pragma once

#include "app/session/login/update_prompt.h"
#include "framework/ui/base_ui.h"
#include "screens/CS603_gameWindows.h"

namespace velomir {

// Tells that a newer version is there. One that must be had can't be put off.
class UpdataUI : public Screen<GameUpdateComponent> {
 public:
  using Kind = GameUpdateComponent::Kind;
  void Show(int kind, const velomir::Update& update);

 private:
  void SetUIInfo(UIInfo& info) override;
  void OnBind() override;
};

// While it is open, no reconnect screen appears. Closing it lets the login go on.
class UpdataUICtrl : public ScreenCtrl<UpdataUI> {
 public:
  // With the page that it opens on.
  void OpenUI(const Payload& kind) override;
  void CloseUI(const Payload& args) override;
  void GoToUpdate();

 private:
  void AddListener() override;
  void ShowNeedUpdate(const UpdatePromptRequest& request);
  void ShowMustUpdate(const Update& update);
  void OnLogin();

  UpdatePromptRequest request_;
};

}  // namespace velomir
