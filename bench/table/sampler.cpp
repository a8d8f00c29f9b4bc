#include "sampler.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <sys/time.h>

#include <array>
#include <atomic>
#include <csignal>
#include <cstdlib>
#include <vector>

namespace {

constexpr int kMostSamples = 200'000;
constexpr int kDepth = 48;

std::vector<std::array<void*, kDepth>> samples(kMostSamples);
std::atomic<int> count = 0;

void Take(int) {
  if (count < kMostSamples) backtrace(samples[count++].data(), kDepth);
}

void SetTimer(int microseconds) {
  const itimerval interval{{0, microseconds}, {0, microseconds}};
  setitimer(ITIMER_PROF, &interval, nullptr);
}

// "FindWaySystem" of velomir::FindWaySystem::MoveCardTo(…), or nothing.
std::string TypeOf(void* address) {
  Dl_info info;
  if (!dladdr(address, &info) || !info.dli_sname) return {};
  char* text = abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, nullptr);
  const std::string name = text ? text : "";
  std::free(text);
  constexpr std::string_view kSpace = "velomir::";
  if (!name.starts_with(kSpace)) return {};
  const std::size_t end = name.find_first_of(":<(", kSpace.size());
  return end != name.npos && name[end] == ':' ? name.substr(kSpace.size(), end - kSpace.size()) : "";
}

}  // namespace

Sampler::Sampler() {
  void* first;
  backtrace(&first, 1);  // loads what it needs, which a signal handler must not do
  count = 0;
  std::signal(SIGPROF, Take);
  SetTimer(1000);
}

std::map<std::string, double> Sampler::Stop(bool (*isWanted)(const std::string& type)) {
  SetTimer(0);
  std::map<void*, std::string> types;
  std::map<std::string, double> shares;
  for (int i = 0; i < count; ++i) {
    std::string found = "others";
    for (void* address : samples[i]) {
      if (!address) break;
      const auto [type, isNew] = types.try_emplace(address);
      if (isNew) type->second = TypeOf(address);
      if (!isWanted(type->second)) continue;
      found = type->second;
      break;
    }
    shares[found] += 1.0 / count;
  }
  return shares;
}
