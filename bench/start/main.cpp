#include <fmt/format.h>
#include <time.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <filesystem>
#include <string>

#include "app/boot/app_main.h"
#include "engine/draw/display.h"
#include "engine/files/files.h"
#include "engine/frame/engine.h"
#include "engine/sound/speaker.h"
#include "framework/net/app_global.h"
#include "server_process.h"

// How long a player waits from the start of the program for the loading screen and for the game. Each start
// is a process of its own, against a server on this machine; the first one, with a new player, isn't counted.

using namespace velomir;

namespace {

constexpr int kStarts = 9;
constexpr std::array kSteps = {"main", "window", "sound", "application", "loading screen", "login", "game"};

double Read(clockid_t clock) {
  timespec time{};
  clock_gettime(clock, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// The time since the program was asked for, and what this thread has worked for it, in milliseconds.
void Mark() {
  static const double asked = std::atof(std::getenv("VELOMIR_ASKED"));
  fmt::print("{:.1f} {:.1f}\n", Read(CLOCK_MONOTONIC) - asked, Read(CLOCK_THREAD_CPUTIME_ID));
}

void RunUntil(const bool& isReached) {
  double before = Read(CLOCK_MONOTONIC);
  while (!isReached) {
    const double now = Read(CLOCK_MONOTONIC);
    Engine::Get().Step(static_cast<float>(now - std::exchange(before, now)) / 1000);
  }
  Mark();
}

int Start() {
  Mark();
  if (!Display::Open("Velomir", {720, 1280})) return 1;
  Mark();
  Speaker::Open();
  Mark();
  MainLauncher::Main();
  Mark();
  Engine::Get().Step(0);
  Mark();
  RunUntil(AppGlobal::Get().IsLoginSucceed);
  RunUntil(AppGlobal::Get().IsGameStart);
  Globals::Clear();
  Speaker::Close();
  Display::Close();
  return 0;
}

using Times = std::array<std::array<double, 2>, kSteps.size()>;

Times Measure() {
  const std::string program = std::filesystem::read_symlink("/proc/self/exe");
  FILE* output = popen(
      fmt::format("VELOMIR_ASKED={:.1f} {} start 2>/dev/null", Read(CLOCK_MONOTONIC), program).c_str(), "r");
  Times times{};
  for (auto& [passed, worked] : times) {
    char line[256];
    while (std::fgets(line, sizeof line, output) && std::sscanf(line, "%lf %lf\n", &passed, &worked) != 2) {
    }
  }
  if (pclose(output) != 0) throw std::runtime_error("the game did not start");
  return times;
}

}  // namespace

int main(int count, char**) try {
  if (count > 1) return Start();
  const std::filesystem::path data = std::filesystem::temp_directory_path() / "velomir-start";
  std::filesystem::remove_all(data);
  std::filesystem::create_directories(data);
  const std::filesystem::path assets =
      std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "assets";
  server::ServerProcess server(assets, data / "server.db");
  setenv("VELOMIR_SERVER", fmt::format("ws://127.0.0.1:{}", server.Port()).c_str(), 1);
  setenv("XDG_DATA_HOME", data.c_str(), 1);
  setenv("GLIBC_TUNABLES", "glibc.malloc.hugetlb=1", 1);  // as ./run does
  Measure();
  Times best;
  for (auto& step : best) step.fill(1e9);
  for (int start = 0; start < kStarts; ++start) {
    const Times times = Measure();
    for (std::size_t i = 0; i < times.size(); ++i) {
      for (int k : {0, 1}) best[i][k] = std::min(best[i][k], times[i][k]);
    }
  }
  fmt::print("the best of {} starts; milliseconds passed, and worked by the main thread\n", kStarts);
  for (std::size_t i = 0; i < kSteps.size(); ++i) {
    fmt::print("{:>15} {:7.0f} {:7.0f}\n", kSteps[i], best[i][0], best[i][1]);
  }
  std::filesystem::remove_all(data);
} catch (const std::exception& error) {
  // Caught, so that the server ends as well.
  fmt::print(stderr, "{}\n", error.what());
  return 1;
}
