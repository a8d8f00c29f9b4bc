#include "app/boot/console_ui.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/frame/engine.h"
#include "engine/time/time.h"
#include "framework/core/app_const.h"

namespace velomir {

using Page = ConsoleCom::Debug;
using Worst = ConsoleCom::Worst;

void ConsoleUI::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::System;
  info.isNeedUIAnimation = info.isNeedUIMask = info.isClosetWorldRaycast = false;
  info.isTickUpdate = true;
}

void ConsoleUI::OnOpen(const Payload&) {
  Com().btn_fps->onClick.Add({this, [this] { Com().cont_debug->Select(Page::log); }});
  Com().btn_close->onClick.Add({this, [this] { Com().cont_debug->Select(Page::fps); }});
  Com().btn_clear->onClick.Add({this, &ConsoleUI::OnClear});
  Com().list_log->SetRenderer(this, &ConsoleUI::ShowRecord);
  Refresh();
}

void ConsoleUI::Update() {
  if (Time::Get().realNow >= refreshAt_) Refresh();
}

void ConsoleUI::Refresh() {
  refreshAt_ = Time::Get().realNow + 1;
  AssistDebugMgr& debug = *AssistDebugMgr::Instance();
  log_ = debug.GetLog();
  const bool hasError = std::any_of(log_.begin(), log_.end(), [](const auto& line) { return line.isError; });
  Com().cont_worst->Select(hasError ? Worst::failed : log_.empty() ? Worst::well : Worst::warned);
  Com().text_fps->SetText(fmt::format("FPS:{} {}M", debug.GetFps(), debug.GetMemory()));
  Com().list_log->SetCount(static_cast<int>(log_.size()));
  Com().text_device->SetText(AssistDebugMgr::GetDeviceInfo());
}

void ConsoleUI::ShowRecord(int index, RecordCom& row) {
  const auto& line = log_[index];
  row.text_time->SetText(line.time);
  row.text_message->SetText(line.message);
  row.cont_type->Select(line.isError ? RecordCom::Type::error : RecordCom::Type::warning);
}

void ConsoleUI::OnClear() {
  AssistDebugMgr::Instance()->ClearLog();
  Refresh();
}

void ConsoleUICtrl::AddListener() {
  if (AppConst::Get().IsDebugVersion) Engine::Get().onKey.Add({this, &ConsoleUICtrl::OnKey});
}

void ConsoleUICtrl::OnKey(const DisplayEvent& event) {
  if (event.type != DisplayEvent::Type::KeyDown || event.key != Key::Console) return;
  IsOpen() ? CloseUI({}) : OpenUI({});
}

}  // namespace velomir
