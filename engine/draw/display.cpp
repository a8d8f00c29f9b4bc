/*
 * Opens the one window through SDL, hands it to a Gpu and answers for its size, margins, clipboard
 * and text input. The state sits in the global Device, so a second Open replaces the first window.
 * Open has to start the video system before it asks for the driver, the desktop or a context, and
 * Device::Close takes down the Gpu, the window and that system in this order. Without a window,
 * size and clipboard come from Device alone. Once per frame, Present shows the picture and then
 * waits.
 */
#include "engine/draw/display.h"

#include <SDL_image.h>
#ifdef __GLIBC__
#  include <malloc.h>
#endif

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <thread>

#include "engine/base/log.h"
#include "engine/draw/atlas.h"
#include "engine/draw/device.h"
#include "engine/draw/texture.h"

namespace velomir {
namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// Needs a running video system: without one SDL returns null for the driver, which can't become a
// string_view.
bool IsInvisible() {
  return std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen";
}

// The largest size with the wished proportions that the desktop has room for.
Vec2 FitDesktop(Vec2 wished) {
  SDL_Rect room;
  if (IsInvisible() || SDL_GetDisplayUsableBounds(0, &room) != 0) return wished;
  // The 1 keeps the window from growing. 720 x 1280 in a room of 1920 x 1040 gives min(1, 2.67,
  // 0.8125), so 585 x 1040.
  return wished * std::min({1.f, room.w / wished.x, room.h / wished.y});
}

// Leaves no window behind. The error stays until an Open succeeds.
bool Fail(const std::string& error) {
  Device& device = Device::Get();
  device.Close();
  device.error = error;
  return false;
}

void SetHints() {
  // A finger is a pointer of its own here, not a mouse as well.
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
}

// OpenGL ES 2. Only after SDL has started, which forgets it all.
void ChooseContext() {
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  // Nobody needs depth, and drivers that draw with the processor are three times as fast without it.
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
}

// Drivers that draw with the processor take and free some memory for every batch. Giving it back to the
// system and fetching it again costs ten times as much as the batch.
void KeepMemory() {
#ifdef __GLIBC__
  // Up to 64 MiB of free memory at the top of the heap stay with the process, the heap grows by 4
  // MiB more than it needs, and blocks below 8 MiB normally come from it instead of a mapping of
  // their own.
  mallopt(M_TRIM_THRESHOLD, 64 << 20);
  mallopt(M_TOP_PAD, 4 << 20);
  mallopt(M_MMAP_THRESHOLD, 8 << 20);
#endif
}

// Steady, so that setting the system's clock can't stretch or skip a wait in Present.
double Now() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

}  // namespace

void Device::Close() {
  // Lets it run again after the window has gone, as the destructor may do.
  if (!window) return;
  // The Gpu was made for this window, so Device lets go of it first.
  gpu.reset();
  SDL_DestroyWindow(window);
  window = nullptr;
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Display::Open(const std::string& title, Vec2 size) {
  Close();
  Device& device = Device::Get();
  SetHints();
  KeepMemory();
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
    return Fail(fmt::format("there is no display to open a window on ({})", SDL_GetError()));
  }
  // SDL's last resort is a window that nobody sees. It is for who asks for it, as tests and tools do.
  if (!std::getenv("SDL_VIDEODRIVER") && IsInvisible()) {
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return Fail("there is no display to open a window on");
  }
  ChooseContext();
  size = FitDesktop(size);
  device.window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                   static_cast<int>(size.x), static_cast<int>(size.y),
                                   SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (!device.window) {
    // Device::Close does nothing without a window, so the start of the video system is undone
    // here.
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return Fail(fmt::format("the window can't be opened ({})", SDL_GetError()));
  }
  // The window was asked for in points, of which there can be fewer than pixels. Device keeps the
  // pixels.
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(device.window, &width, &height);
  device.size = {static_cast<float>(width), static_cast<float>(height)};
  // Other threads read the first pictures while the driver wakes up.
  Atlas::Get();
  try {
    device.gpu = std::make_shared<Gpu>(device.window);
  } catch (const std::exception& error) {
    return Fail(fmt::format("nothing can be drawn in the window ({})", error.what()));
  }
  // SDL can start with text input already on; typed text is to arrive only after SetTextInput.
  SDL_StopTextInput();
  device.error.clear();
  ++device.number;
  return true;
}

void Display::Close() {
  Device::Get().Close();
}
void Display::SwitchFullScreen() {
  SDL_Window* const window = Device::Get().window;
  if (!window) return;
  // This flag is one bit of SDL_WINDOW_FULLSCREEN_DESKTOP, so the test finds that state too.
  const bool isFull = SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN;
  SDL_SetWindowFullscreen(window, isFull ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}
bool Display::IsOpen() {
  return Device::Get().window != nullptr;
}
const std::string& Display::GetError() {
  return Device::Get().error;
}

Display::Mode Display::GetMode() {
  SDL_DisplayMode mode;
  const int index = IsOpen() ? SDL_GetWindowDisplayIndex(Device::Get().window) : -1;
  // Without a window the index is -1, and the result is all zeros.
  if (index < 0 || SDL_GetCurrentDisplayMode(index, &mode) != 0) return {};
  float dotsPerInch = 0;
  SDL_GetDisplayDPI(index, &dotsPerInch, nullptr, nullptr);
  return {mode.w, mode.h, mode.refresh_rate, dotsPerInch};
}

Vec2 Display::GetSize() {
  return Device::Get().size;
}
void Display::SetSize(Vec2 size) {
  // With a window the size is its real one, set by Open and by each change of size.
  if (!IsOpen()) Device::Get().size = size;
}
float Display::GetScale() {
  const Vec2 size = GetSize();
  // The tighter side decides: 1440 x 1920 gives min(2, 1.5), so the design takes 1080 pixels of
  // the width and 360 are left over.
  return std::min(size.x / 720, size.y / 1280);
}

Rect Display::GetSafeArea() {
  const Device& device = Device::Get();
  return {device.left, device.top, device.size.x - device.left - device.right,
          device.size.y - device.top - device.bottom};
}
void Display::SetMargins(float left, float top, float right, float bottom) {
  Device& device = Device::Get();
  device.left = left;
  device.top = top;
  device.right = right;
  device.bottom = bottom;
}

void Display::SetTextInput(bool isOn, Rect field) {
  if (!IsOpen()) return;
  const SDL_Rect place{static_cast<int>(field.x), static_cast<int>(field.y), static_cast<int>(field.w),
                       static_cast<int>(field.h)};
  SDL_SetTextInputRect(&place);
  isOn ? SDL_StartTextInput() : SDL_StopTextInput();
}

void Display::SetClipboard(const std::string& text) {
  // Kept with a window too, so the last text set here can still be read after it closes.
  Device::Get().clipboard = text;
  if (IsOpen()) SDL_SetClipboardText(text.c_str());
}

std::string Display::GetClipboard() {
  if (!IsOpen()) return Device::Get().clipboard;
  char* const text = SDL_GetClipboardText();
  const std::string copy = text ? text : "";
  // SDL hands this memory over to the caller, so it is freed once the copy is made.
  SDL_free(text);
  return copy;
}

void Display::Present() {
  Device& device = Device::Get();
  if (!device.window) return;
  device.gpu->Show(device.window);
  // Runs before the clock is read, so its time comes off the wait instead of adding to it.
  Texture::UploadPrepared();
  if (device.frameLength == 0) return;
  // At 60 frames per second and with nextFrame at 10.000, a now of 10.005 moves it to 10.0167 and
  // sleeps 11.7 ms. A now of 10.050 moves it to 10.050 and doesn't sleep, as does the first call,
  // where nextFrame is 0.
  const double now = Now();
  // After a late frame the next ones aren't hurried.
  device.nextFrame = std::max(device.nextFrame + device.frameLength, now);
  std::this_thread::sleep_for(std::chrono::duration<double>(device.nextFrame - now));
}
void Display::SetFrameRate(int framesPerSecond) {
  Device::Get().frameLength = framesPerSecond > 0 ? 1.0 / framesPerSecond : 0;
}
void Display::SetDetail(float detail) {
  // Device keeps no copy of the value, so without a Gpu it is dropped.
  if (const auto& gpu = Device::Get().gpu) gpu->SetDetail(detail);
}

bool Display::SavePng(const std::string& file, Rect part) {
  Device& device = Device::Get();
  if (!device.gpu) return false;
  const SDL_Rect whole{0, 0, static_cast<int>(device.size.x), static_cast<int>(device.size.y)};
  SDL_Rect wished = whole;
  if (part != Rect{}) {
    wished = {static_cast<int>(part.x), static_cast<int>(part.y), static_cast<int>(part.w),
              static_cast<int>(part.h)};
  }
  SDL_Rect area;
  // A part that reaches over the edge is cut to the frame; one wholly outside gives false without
  // a log.
  if (!SDL_IntersectRect(&whole, &wished, &area)) return false;
  const Surface picture(SDL_CreateRGBSurfaceWithFormat(0, area.w, area.h, 24, SDL_PIXELFORMAT_RGB24),
                        SDL_FreeSurface);
  // Rows can be padded, so the pitch goes along: 5 pixels of 3 bytes take 16 bytes, not 15.
  if (picture) device.gpu->Read(area, static_cast<std::uint8_t*>(picture->pixels), picture->pitch);
  if (picture && IMG_SavePNG(picture.get(), file.c_str()) == 0) return true;
  LogUtil::LogError("[Display]can't save {}: {}", file, SDL_GetError());
  return false;
}

}  // namespace velomir
