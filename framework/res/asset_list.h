#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

namespace velomir {

// One file of the downloaded assets, as "abfiles.txt" lists it: name=digest=length.
struct FileUpdateData {
  std::string abName;
  std::string md5;  // or the 64 digits of a SHA-256
  std::int64_t length = 0;

  // Whether the file holds what is listed.
  bool Matches(const std::filesystem::path& file) const;
};

struct AssetList {
  // Throws for a line that is none.
  static std::vector<FileUpdateData> Read(std::string_view text);
  static std::int64_t GetTotalLength(const std::vector<FileUpdateData>& files);

  // The parts of "version=1.0.3". Throws for any other text.
  static std::vector<std::string> GetVersionData(std::string_view text);
  // "512B", "2K", "3M".
  static std::string GetFileSizeInfo(std::int64_t bytes);
};

}  // namespace velomir
