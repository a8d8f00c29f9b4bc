/*
 * Rebuilds one line of text about once a second from the frame rate, the process memory and the
 * heap, and paints it with the engine's draw event. OnUpdate changes only the text and its colour,
 * so the draws in between reuse the finished block.
 */
#include "framework/platform/assist_app_profiler.h"

#include <fmt/format.h>
#include <malloc.h>

#include "engine/draw/display.h"
#include "engine/frame/engine.h"
#include "engine/time/time.h"
#include "framework/platform/assist_debug_mgr.h"

namespace velomir {
namespace {

constexpr float kUpdateTime = 1;

std::string GetSize(std::size_t bytes) {
  return fmt::format("{}M", bytes >> 20);
}

}  // namespace

void AssistAppProfiler::OnStart() {
  viewText_.SetStyle({.size = 20, .color = Color::Rgb(0x00FF00), .outline = 2});
  // Starts at the full interval, so that the first OnUpdate fills the text instead of leaving it
  // empty for a second.
  deltaTime_ = kUpdateTime;
  Engine::Get().onDraw.Add({this, &AssistAppProfiler::Draw});
}

void AssistAppProfiler::OnUpdate() {
  deltaTime_ += Time::Get().realDelta;
  if (deltaTime_ < kUpdateTime) return;
  deltaTime_ = 0;
  AssistDebugMgr& debug = *AssistDebugMgr::Instance();
  const struct mallinfo2 memory = mallinfo2();
  // GetMemory gives whole megabytes but GetSize takes bytes: 300 becomes 314572800 here and is
  // shown as 300M.
  const std::size_t all = static_cast<std::size_t>(AssistDebugMgr::GetMemory()) << 20;
  viewText_.SetText(fmt::format("FPS:{} 总内存{}-占用{} 堆内存{}-占用{}", debug.GetFps(), GetSize(all),
                                GetSize(memory.uordblks + memory.hblkhd),
                                GetSize(memory.arena + memory.hblkhd), GetSize(memory.uordblks)));
  // ClearLog puts the count back to 0, yet a line that has turned red stays red, since this return
  // skips the style.
  if (debug.GetRecords().errors == 0) return;
  TextStyle style = viewText_.GetStyle();
  style.color = Color::Rgb(0xFF0000);
  viewText_.SetStyle(style);
}

void AssistAppProfiler::Draw(Painter& painter) {
  const float scale = Display::GetScale();
  painter.DrawText(viewText_, {scale, 0, 0, scale, 0, 0});
}

}  // namespace velomir
