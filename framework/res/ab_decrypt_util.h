#pragma once

#include <map>
#include <string>

#include "engine/base/callback.h"
#include "engine/base/fields.h"
#include "engine/files/assets_folder.h"
#include "framework/res/asset_bundle.h"

namespace velomir {

// Which asset of the texture bundle belongs to a path.
struct ABDecryptMap {
  std::map<std::string, std::string> abDict, pathMapDict;
  FIELDS(ABDecryptMap, abDict, pathMapDict)
};

// Bundles with something else before them in their files. That hides them from tools, and protects nothing.
struct ABDecryptUtil {
  // Where a build puts them.
  static std::filesystem::path outputPath() { return AssetsFolder() / "Pak/"; }
  static std::filesystem::path mapJsonPath() { return outputPath() / "ETextureMap.bytes"; }
  static std::filesystem::path manifestPath() { return outputPath() / "Pak"; }

  // Which bundles there are; none, and a line in the log, when it can't be read.
  static TextAsset LoadAssetBundleManifest();
  // Where as many bytes stand before the archive as the text has.
  static Owned<AssetBundle> LoadOffsetAssetBundle(const std::filesystem::path& file,
                                                  const std::string& hashCode) {
    return AssetBundle::Open(file, hashCode.size());
  }
  // Empty, and a line in the log, when the file holds none.
  static ABDecryptMap GetABDecryptMap(const std::filesystem::path& file, std::size_t offset);
  // From a file that is the map itself, as plain JSON.
  static void m_GetABDecryptMap(Callback<const ABDecryptMap&> loaded);
};

}  // namespace velomir
