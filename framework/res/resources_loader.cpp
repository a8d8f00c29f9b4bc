#include "framework/res/resources_loader.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/files/assets_folder.h"
#include "engine/files/files.h"

namespace velomir {
namespace {

TextAsset ReadText(const std::string& path) {
  for (const char* ending : {".bytes", ".txt", ".json"}) {
    if (auto text = ReadFile(AssetsFolder() / (path + ending))) {
      return std::make_shared<const std::string>(*std::move(text));
    }
  }
  Log::Error("[ResourcesLoader]Load Asset Is Null:{}", path);
  return nullptr;
}

void AddFiles(const char* folder, const std::string& path, UAssetType type, std::vector<AssetId>& found) {
  std::error_code none;
  for (const auto& entry : std::filesystem::directory_iterator(AssetsFolder() / folder, none)) {
    found.push_back({path + entry.path().stem().string(), type});
  }
}

}  // namespace

Asset ResourcesLoader::SyncLoad(const AssetId& id) {
  switch (id.type) {
    case UAssetType::Prefab:
      return Prefab::Find(id.path);
    case UAssetType::Sprite:
      return Pictures::Get(id.path);
    case UAssetType::AudioClip:
      return AudioClip::Load(id.path);
    case UAssetType::TextAsset:
      return ReadText(id.path);
    case UAssetType::Font:
      return Ref<Font>(&Font::Get(id.path.substr(id.path.rfind('/') + 1)));
  }
  return {};
}

Routine ResourcesLoader::Prepare(AssetId id) {
  if (!Pictures::Has(id.path)) co_return;
  Pictures::Prepare(id.path);
  const std::function<bool()> isRead = [&id] { return !Pictures::IsPreparing(id.path); };
  if (!isRead()) co_await Until(isRead);
}

std::vector<AssetId> ResourcesLoader::FindSoundsAndFonts() {
  std::vector<AssetId> found;
  AddFiles("Audio", "Audio/", UAssetType::AudioClip, found);
  AddFiles("fonts", "DynamicFont/", UAssetType::Font, found);
  std::sort(found.begin(), found.end());
  return found;
}

}  // namespace velomir
