/*
 * Runs the debugging console: a small frame rate button that unfolds into pages for the log,
 * device facts, quality and screens. Changes of page and of filters lead to Refresh, which takes a
 * new snapshot from AssistDebugMgr and rewrites the texts and the list. The rows' handlers look up
 * log_ and screens_ by index, so each list's count is set right after its data. The controller
 * brings the console up at the manager's signal or, in debug versions, by a key.
 */
#include "app/boot/assist_app_console.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "app/base/events/props.h"
#include "app/boot/project_application.h"
#include "engine/draw/display.h"
#include "engine/frame/engine.h"
#include "engine/time/time.h"
#include "framework/core/app_const.h"
#include "framework/core/global_mgr.h"
#include "framework/res/res_mgr.h"

namespace velomir {

namespace {

// Players have another way to what these do.
constexpr std::pair<const char*, UICtrlEvent> kHiddenScreens[] = {
    {"BigDiamonsUI", UICtrlMsg::BigDiamonsUI_Open},
};

// Of the two that there are.
std::string GetQualityInfo() {
  return ProjectApplication::Instance()->IsHDMode() ? "Quality Information\n图形质量：HD [最高]"
                                                    : "Quality Information\n图形质量：SD [最低]";
}

}  // namespace

using Page = ConsoleCom::Debug;
using Worst = ConsoleCom::Worst;

void AssistAppConsole::SetUIInfo(UIInfo& info) {
  Screen::SetUIInfo(info);
  info.layerType = UILayerType::System;
  info.isNeedUIAnimation = info.isNeedUIMask = info.isClosetWorldRaycast = false;
}

void AssistAppConsole::OnBind() {
  // Goes back to the page that was last open, which OnPage keeps in tab_.
  Com().btn_fps->onClick.Add({this, [this] { Com().cont_debug->Select(tab_); }});
  Com().btn_close->onClick.Add({this, [this] { Com().cont_debug->Select(Page::fps); }});
  Com().btn_clear->onClick.Add({this, &AssistAppConsole::OnClear});
  Com().btn_quit->onClick.Add({this, [] { GameMgr::Instance()->QuitGame(); }});
  for (UiButton* filter : {Com().btn_warnings.Get(), Com().btn_errors.Get()}) {
    filter->onChange.Add({this, &AssistAppConsole::Refresh});
  }
  Com().list_log->SetRenderer(this, &AssistAppConsole::ShowRecord);
  Com().list_log->onRowClick.Add({this, &AssistAppConsole::ShowDetail});
  Com().cont_debug->onChange.Add({this, &AssistAppConsole::OnPage});
  Com().list_screens->SetRenderer({this, &AssistAppConsole::ShowScreen});
  Com().list_screens->onRowClick.Add({this, &AssistAppConsole::OpenScreen});
  // What they show may not be so.
  Com().btn_screens->SetVisible(AppConst::Get().IsDebugVersion);
  watermark_.emplace(*Com().text_inviteCode);
  ConnectMemory();
  ConnectQuality();
  LetDrag(*Com().btn_fps);
  LetDrag(*Com().pan_console);
}

// Moves the whole console, whichever handle is held. Without the flag set below, dragging btn_fps
// could also count as the click that unfolds the console.
void AssistAppConsole::LetDrag(UiObject& handle) {
  // Takes the drag, which is no click.
  handle.On(PointerEventType::BeginDrag).Add({this, [](PointerEvent& event) { event.isClickOff = true; }});
  // The pointer moves in display units, so the way is divided by the scale: 10 across at scale 2
  // shifts the console by 5.
  handle.On(PointerEventType::Drag).Add({this, [this](PointerEvent& event) {
                                           Com().SetPosition(Com().GetPosition() +
                                                             event.moved * (1 / Display::GetScale()));
                                         }});
}

void AssistAppConsole::OnPage() {
  // The folded state is not remembered: closing from the memory page leaves tab_ at memory.
  if (const int page = Com().cont_debug->GetPage(); page != Page::fps) tab_ = page;
  ListScreens();
  Refresh();
}

void AssistAppConsole::ConnectMemory() {
  Com().btn_unload->onClick.Add({this, [] { ResMgr::Instance()->GCAssets(false); }});
  Com().btn_collect->onClick.Add({this, [] { ResMgr::Instance()->GCAssets(true); }});
  Com().btn_fullScreen->onClick.Add({this, [] { Display::SwitchFullScreen(); }});
}

void AssistAppConsole::ConnectQuality() {
  ProjectApplication& application = *ProjectApplication::Instance();
  // False goes with btn_lower and SD, true with btn_raise and HD. The handler copies isHD, which
  // ends with each turn of the loop.
  for (const bool isHD : {false, true}) {
    (isHD ? Com().btn_raise : Com().btn_lower)->onClick.Add({this, [this, &application, isHD] {
                                                               application.SetHDMode(isHD);
                                                               Refresh();
                                                             }});
  }
  // Set before the handler is added, so showing the present state can't change the frame rate.
  Com().btn_rate->SetChecked(Time::Get().targetFrameRate == AppConst::HighFrameRate);
  Com().btn_rate->onChange.Add(
      {&application, [&](UiButton& high) { application.SetHFRMode(high.IsChecked()); }});
}

void AssistAppConsole::Refresh() {
  AssistDebugMgr& debug = *AssistDebugMgr::Instance();
  // Taken anew each time, so lines that a filter removed from log_ come back when it is checked
  // again.
  auto records = debug.GetRecords();
  // Errors outrank warnings: 5 warnings and 1 error select failed, 5 and 0 warned, 0 and 0 well.
  // The counts are not affected by the filters.
  Com().cont_worst->Select(records.errors ? Worst::failed : records.warnings ? Worst::warned : Worst::well);
  Com().text_fps->SetText(fmt::format("FPS:{} {}M", debug.GetFps(), debug.GetMemory()));
  Com().text_warnings->SetText(fmt::format("Warning [{}]", records.warnings));
  Com().text_errors->SetText(fmt::format("Error [{}]", records.errors));
  log_ = std::move(records.log);
  // Keeps a line only while the button for its kind is checked.
  std::erase_if(log_, [this](const auto& line) {
    return !(line.isError ? Com().btn_errors : Com().btn_warnings)->IsChecked();
  });
  // Must follow the filtering, since ShowRecord takes a row's index as an index into log_.
  Com().list_log->SetCount(static_cast<int>(log_.size()));
  static const std::map<int, std::string (*)()> facts = {
      {Page::memory, &AssistDebugMgr::GetMemoryInfo},
      {Page::system, &AssistDebugMgr::GetSystemInfo},
      {Page::screen, &AssistDebugMgr::GetScreenInfo},
      {Page::quality, &GetQualityInfo},
      {Page::environment, &AssistDebugMgr::GetEnvironmentInfo}};
  const auto shown = facts.find(Com().cont_debug->GetPage());
  // Pages without an entry, such as fps and screens, leave the text as it was.
  if (shown != facts.end()) Com().text_facts->SetText(shown->second());
}

void AssistAppConsole::ShowRecord(int index, RecordCom& row) {
  const auto& line = log_[index];
  row.text_time->SetText(line.time);
  // Only the first line fits the row. Without a line break, find gives npos and substr keeps the
  // whole message.
  row.text_message->SetText(line.message.substr(0, line.message.find('\n')));
  row.cont_type->Select(line.isError ? RecordCom::Type::error : RecordCom::Type::warning);
}

// All pages that are opened by path, and what no button leads to.
void AssistAppConsole::ListScreens() {
  if (Com().cont_debug->GetPage() != Page::screens) return;
  screens_ = QmUIToolCtrl::Instance()->GetPaths();
  for (const auto& [name, event] : kHiddenScreens) {
    // Listed only while somebody would answer, so that no row leads nowhere.
    if (HasListener(event)) screens_.push_back(name);
  }
  Com().list_screens->SetCount(static_cast<int>(screens_.size()));
}

// The console makes room for it.
void AssistAppConsole::OpenScreen(int index) {
  // Folding is no danger to the index: on the fps page ListScreens returns before it touches
  // screens_.
  Com().cont_debug->Select(Page::fps);
  for (const auto& [name, event] : kHiddenScreens) {
    // Hidden screens are known by name and opened by their event; what is left is a path for the
    // page tool.
    if (screens_[index] == name) return Raise(event);
  }
  QmUIToolCtrl::Instance()->OpenPage(screens_[index]);
}

void AssistAppConsole::OnClear() {
  AssistDebugMgr::Instance()->ClearLog();
  // Refresh doesn't touch the detail, which would otherwise go on showing a record that is gone.
  Com().text_detail->SetText("");
  Refresh();
}

void AssistAppConsoleCtrl::AddListener() {
  AssistDebugMgr::Instance()->onConsole.Add({this, &AssistAppConsoleCtrl::OnConsole});
  // Other versions don't listen for the key and have only the manager's signal.
  if (AppConst::Get().IsDebugVersion) Engine::Get().onKey.Add({this, &AssistAppConsoleCtrl::OnKey});
}

void AssistAppConsoleCtrl::OnKey(const DisplayEvent& event) {
  // Letting go of the key is ignored, or one press would call OnConsole twice.
  if (event.type == DisplayEvent::Type::KeyDown && event.key == Key::Console) OnConsole();
}

}  // namespace velomir
