#include "engine/host/device_facts.h"

#include <GLES2/gl2.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <initializer_list>
#include <thread>

namespace velomir {
namespace {

std::string FirstLineOf(const std::filesystem::path& file) {
  std::string line;
  std::getline(std::ifstream(file), line);
  return line;
}

// From lines such as "cpu MHz  : 2400.000", the first that there is.
std::string FindInCpuInfo(std::initializer_list<std::string_view> names) {
  std::ifstream file("/proc/cpuinfo");
  for (std::string line; std::getline(file, line);) {
    for (const std::string_view name : names) {
      const std::size_t value = line.find(": ");
      if (line.starts_with(name) && value != line.npos) return line.substr(value + 2);
    }
  }
  return {};
}

std::string GraphicsFact(GLenum fact) {
  const auto* text = reinterpret_cast<const char*>(glGetString(fact));
  return text ? text : "";
}

}  // namespace

DeviceFacts DeviceFacts::Read() {
  DeviceFacts facts;
  utsname system;
  if (uname(&system) == 0) facts.system = std::string(system.sysname) + " " + system.release;
  facts.processor = FindInCpuInfo({"model name", "Hardware"});
  facts.processors = static_cast<int>(std::thread::hardware_concurrency());
  facts.megahertz = std::atoi(FindInCpuInfo({"cpu MHz"}).c_str());
  facts.memory =
      static_cast<int>(static_cast<std::int64_t>(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) >> 20);
  facts.graphics = GraphicsFact(GL_RENDERER);
  facts.graphicsVendor = GraphicsFact(GL_VENDOR);
  std::error_code none;
  for (const auto& supply : std::filesystem::directory_iterator("/sys/class/power_supply", none)) {
    if (FirstLineOf(supply.path() / "type") != "Battery") continue;
    facts.battery = static_cast<float>(std::atof(FirstLineOf(supply.path() / "capacity").c_str()) / 100);
    facts.batteryStatus = FirstLineOf(supply.path() / "status");
  }
  return facts;
}

}  // namespace velomir
