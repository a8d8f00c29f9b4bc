#pragma once

#include <optional>

#include "app/lobby/help/invite_code_watermark.h"
#include "app/lobby/pages/qm_ui_tool_ctrl.h"
#include "engine/draw/display_event.h"
#include "framework/platform/assist_debug_mgr.h"
#include "framework/ui/base_ui.h"
#include "screens/developer.h"

namespace velomir {

// The developer's console: the frame rate in a corner, and behind it the log and the device.
class AssistAppConsole : public Screen<ConsoleCom> {
 private:
  void SetUIInfo(UIInfo& info) override;
  void OnBind() override;
  void LetDrag(UiObject& handle);
  void OnPage();
  void ConnectMemory();
  void ConnectQuality();
  void Refresh() override;
  void ShowRecord(int index, RecordCom& row);
  void ShowDetail(int index) { Com().text_detail->SetText(log_[index].message); }
  void ListScreens();
  void ShowScreen(int index, UiComponent& row) {
    const std::string& path = screens_[index];
    row.SetText(path.substr(path.rfind('/') + 1));
  }
  void OpenScreen(int index);
  void OnClear();

  std::vector<AssistDebugMgr::LogData> log_;  // the lines that are listed
  std::vector<std::string> screens_;
  std::optional<InviteCodeWatermark> watermark_;
  int tab_ = ConsoleCom::Debug::log;  // that was last in front
};

// It is opened and closed by who knows the gesture for it; in a development build by F1, too.
class AssistAppConsoleCtrl : public ScreenCtrl<AssistAppConsole> {
 private:
  void AddListener() override;
  void OnKey(const DisplayEvent& event);
  void OnConsole() { IsOpen() ? CloseUI({}) : OpenUI({}); }
};

}  // namespace velomir
