/*
 * Reads the manifest and the texture maps, either from a text asset in a bundle or from a JSON
 * file.
 */
#include "framework/res/ab_decrypt_util.h"

#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/files/files.h"

namespace velomir {

TextAsset ABDecryptUtil::LoadAssetBundleManifest() {
  const auto bundle = AssetBundle::Open(manifestPath());
  // A bundle that doesn't open gives an empty Asset, which then ends in null just like an asset of
  // another type.
  const Asset asset = bundle ? bundle->Load("AssetBundleManifest", UAssetType::TextAsset) : Asset();
  const auto* text = std::get_if<TextAsset>(&asset);
  return text ? *text : nullptr;
}

void ABDecryptUtil::m_GetABDecryptMap(Callback<const ABDecryptMap&> loaded) {
  ABDecryptMap map;
  const std::string text = ReadFile(mapJsonPath()).value_or("");
  if (!SerializeUtil::ToObject(text, map))
    LogUtil::LogError("[ABDecryptUtil]can't read {}", mapJsonPath().string());
  // Called before this method returns, and after a failed read too. The map is a local, so the
  // receiver must copy what it keeps.
  loaded(map);
}

ABDecryptMap ABDecryptUtil::GetABDecryptMap(const std::filesystem::path& file, std::size_t offset) {
  ABDecryptMap map;
  const auto bundle = AssetBundle::Open(file, offset);
  const Asset asset = bundle ? bundle->Load("etexturemap", UAssetType::TextAsset) : Asset();
  if (const auto* text = std::get_if<TextAsset>(&asset)) SerializeUtil::ToObject(**text, map);
  return map;
}

}  // namespace velomir
