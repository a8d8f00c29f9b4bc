#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <vector>

namespace velomir::server {

// How long something took, again and again.
class Times {
 public:
  template<class Work>
  void Take(const Work& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    Add(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
  }
  void Add(double milliseconds) { all_.push_back(milliseconds); }
  void Add(const Times& others) { all_.insert(all_.end(), others.all_.begin(), others.all_.end()); }

  void Print(const char* name) {
    std::ranges::sort(all_);
    fmt::print(
        "{:<24} {:6} times   median {:7.3f} ms   95 of 100 within {:7.3f} ms   99 within {:7.3f} ms   "
        "longest {:7.3f} ms\n",
        name, all_.size(), At(0.5), At(0.95), At(0.99), At(1));
  }

 private:
  double At(double part) const {
    return all_.empty() ? 0 : all_[std::min(all_.size() - 1, static_cast<size_t>(part * all_.size()))];
  }

  std::vector<double> all_;
};

inline std::filesystem::path BuiltAssets() {
  return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "assets";
}

}  // namespace velomir::server
