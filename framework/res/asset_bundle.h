#pragma once

#include <filesystem>
#include <optional>
#include <vector>

#include "framework/res/asset.h"

struct zip;

namespace velomir {

// An archive of assets by their names: a zip file of pictures (png), sounds (ogg), fonts (ttf) and texts (any
// other ending).
class AssetBundle : public Tracked {
 public:
  // None, and a line in the log, when it can't be read. The archive begins after so many bytes of the file.
  // From any thread.
  static Owned<AssetBundle> Open(const std::filesystem::path& file, std::size_t offset = 0);
  ~AssetBundle() override;

  // None, and a line in the log, when it holds no such asset. Sounds and fonts end with the bundle.
  Asset Load(const std::string& assetName, UAssetType type);

 private:
  explicit AssetBundle(std::string bytes) : bytes_(std::move(bytes)) {}
  std::optional<std::string> Read(const std::string& assetName, UAssetType type) const;

  const std::string bytes_;
  zip* archive_ = nullptr;
  std::vector<Owned<AudioClip>> clips_;
  std::vector<Owned<Font>> fonts_;
};

}  // namespace velomir
