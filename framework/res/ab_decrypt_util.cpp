#include "framework/res/ab_decrypt_util.h"

#include "engine/base/json.h"

namespace velomir {

ABDecryptMap ABDecryptUtil::GetABDecryptMap(const std::filesystem::path& file, std::size_t offset) {
  ABDecryptMap map;
  const auto bundle = AssetBundle::Open(file, offset);
  const Asset asset = bundle ? bundle->Load("etexturemap", UAssetType::TextAsset) : Asset();
  if (const auto* text = std::get_if<TextAsset>(&asset)) FromJsonText(**text, map);
  return map;
}

}  // namespace velomir
