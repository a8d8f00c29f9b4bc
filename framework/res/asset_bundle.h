#pragma once

#include <filesystem>
#include <optional>
#include <vector>

#include "framework/res/asset.h"

struct zip;

namespace velomir {

// An archive of assets by their names: a zip file of pictures (png), sounds (ogg), films (ogv), fonts (ttf)
// and texts (any other ending).
class AssetBundle : public Tracked {
 public:
  // None, and a line in the log, when it can't be read. The archive begins after so many bytes of the file.
  // From any thread.
  static Owned<AssetBundle> Open(const std::filesystem::path& file, std::size_t offset = 0);
  ~AssetBundle() override;

  bool Has(const std::string& assetName, UAssetType type) const { return Find(assetName, type) >= 0; }
  std::vector<std::string> GetNames(UAssetType type) const;
  // What it holds under that name. None when there is no such asset, or a damaged one.
  std::optional<std::string> Read(const std::string& assetName, UAssetType type) const;
  // The same, ready for use. Sounds and fonts end with the bundle.
  Asset Load(const std::string& assetName, UAssetType type);

 private:
  explicit AssetBundle(std::string bytes) : bytes_(std::move(bytes)) {}
  // Its place in the archive, or -1.
  std::int64_t Find(const std::string& assetName, UAssetType type) const;

  const std::string bytes_;
  zip* archive_ = nullptr;
  std::vector<Owned<AudioClip>> clips_;
  std::vector<Owned<Font>> fonts_;
};

}  // namespace velomir
