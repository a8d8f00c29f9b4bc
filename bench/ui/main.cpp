// What opening each designed screen costs for the second time, beside an ordinary frame. The display is drawn
// by the machine's own renderer, out of sight.
#include <fmt/core.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <vector>

#include "engine/draw/display.h"
#include "engine/frame/engine.h"
#include "engine/time/routine.h"
#include "framework/ui/ui_mgr.h"
#include "screens/all.h"

using namespace velomir;

namespace {

constexpr double kLimit = 4;  // ms

class AnyScreen : public BaseUI {
 public:
  explicit AnyScreen(const std::string& address) {
    const std::size_t slash = address.rfind('/');
    uiInfo.packageName = address.substr(5, slash - 5);
    uiInfo.assetName = address.substr(slash + 1);
    uiInfo.isNeedUIMask = uiInfo.isNeedUIAnimation = true;
    uiName = address;
  }
  void SetUIInfo(UIInfo&) override {}
};

// Reading a pixel makes the renderer finish what it would do later.
Routine FinishFrames() {
  for (;;) {
    co_await WaitForEndOfFrame();
    Display::SavePng("/dev/null", {0, 0, 1, 1});
  }
}

void Frame() {
  Engine::Get().Step(1 / 60.f);
}

// The best of some rounds: other programs may be busy.
template<class Work>
double Milliseconds(Work work) {
  constexpr int kTimes = 20;
  double best = 1e9;
  for (int round = 0; round < 8; ++round) {
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < kTimes; ++i) work();
    const std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - start;
    best = std::min(best, taken.count() / kTimes);
  }
  return best;
}

}  // namespace

int main() {
  setenv("SDL_VIDEODRIVER", "offscreen", 0);
  if (!Display::Open("bench", {720, 1280})) return 1;
  Display::SetFrameRate(0);
  UIMgr::Instance()->Init();
  BindAllItems();
  Routine::Start(UIMgr::Instance(), FinishFrames());
  std::vector<double> openings;
  for (const std::string& package : UiItems::GetPackages()) {
    for (const std::string& address : UiItems::GetItems(package)) {
      if (UiItems::Create(address)->GetSize() != kDesignSize) continue;
      AnyScreen screen(address);
      const double opening = Milliseconds([&] {
        screen.Open();
        Frame();
        screen.CloseAtOnce();
      });
      screen.Open();
      for (int i = 0; i < 30; ++i) Frame();
      const double frame = Milliseconds(&Frame);
      screen.CloseAtOnce();
      fmt::print("{:44} opens and is drawn in {:5.2f} ms; a frame of it takes {:5.2f} ms\n", address, opening,
                 frame);
      openings.push_back(opening);
    }
  }
  std::sort(openings.begin(), openings.end());
  const double typical = openings[openings.size() / 2];
  fmt::print("a typical one takes {:.2f} ms, limit {} ms; the slowest {:.2f} ms\n", typical, kLimit,
             openings.back());
  Globals::Clear();
  Display::Close();
  return typical > kLimit;
}
