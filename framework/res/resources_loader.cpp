/*
 * Reads one asset by its type and logs what isn't there. `SyncLoad` picks the reader in `Read`,
 * then lets `IsThere` judge the result. Texts and videos ask their AssetSource first, so what is
 * set there, such as a bundle lookup, wins over the file in the game's folder. `Prepare` is the
 * optional step before it, and concerns pictures only.
 */
#include "framework/res/resources_loader.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/files/assets_folder.h"
#include "engine/files/files.h"

namespace velomir {
namespace {

TextAsset ReadText(const std::string& path) {
  if (const TextAsset& replaced = AssetSource<TextAsset>::Find(path)) return replaced;
  // The first ending that can be read wins: with both a .bytes and a .txt file for a path, the
  // .bytes one is taken.
  for (const char* ending : {".bytes", ".txt", ".json"}) {
    if (auto text = ReadFile(AssetsFolder() / (path + ending))) {
      return std::make_shared<const std::string>(*std::move(text));
    }
  }
  return nullptr;
}

VideoClip ReadVideo(const std::string& path) {
  if (const VideoClip& replaced = AssetSource<VideoClip>::Find(path)) return replaced;
  auto film = ReadFile(AssetsFolder() / (path + ".ogv"));
  if (!film) return {};
  return {path.substr(path.rfind('/') + 1), std::make_shared<const std::string>(*std::move(film))};
}

// A picture that is missing has a stand-in, so it is asked for by name.
bool IsThere(const AssetId& id, const Asset& asset) {
  // A null pointer or an empty reference counts as missing. A type that has no way to become a
  // bool, such as Prefab, counts as there.
  const auto isGood = []<class T>(const T& one) {
    if constexpr (std::is_constructible_v<bool, T>) return bool(one);
    return true;
  };
  const bool isPicture = id.type == UAssetType::Sprite || id.type == UAssetType::Texture;
  return isPicture ? Pictures::Has(id.path) : std::visit(isGood, asset);
}

void AddFiles(const char* folder, const std::string& path, UAssetType type, std::vector<AssetId>& found) {
  std::error_code none;
  // With the error code, a folder that doesn't exist gives no entries instead of an exception.
  // Subfolders aren't searched.
  for (const auto& entry : std::filesystem::directory_iterator(AssetsFolder() / folder, none)) {
    // The ending is dropped, because ids carry none: a file "a.x" in "Audio" is listed as
    // "Audio/a".
    found.push_back({path + entry.path().stem().string(), type});
  }
}

Asset Read(const AssetId& id) {
  switch (id.type) {
    case UAssetType::Prefab:
      return Prefab::Find(id.path);
    case UAssetType::Sprite:
      return Pictures::Get(id.path);
    case UAssetType::Texture:
      return Pictures::Get(id.path).texture;
    case UAssetType::VideoClip:
      return ReadVideo(id.path);
    case UAssetType::AudioClip:
      return AudioClip::Load(id.path);
    case UAssetType::TextAsset:
      return ReadText(id.path);
    case UAssetType::Font:
      // Fonts go by their bare name, so the "DynamicFont/" that `FindSoundsAndFonts` puts in front
      // is cut off again.
      return Ref<Font>(&Font::Get(id.path.substr(id.path.rfind('/') + 1)));
  }
  return {};
}

}  // namespace

Asset ResourcesLoader::SyncLoad(const AssetId& id) {
  Asset asset = Read(id);
  if (!IsThere(id, asset)) LogUtil::LogError("[ResourcesLoader]Load Asset Is Null:{}", id.path);
  return asset;
}

Routine ResourcesLoader::Prepare(AssetId id) {
  if (!Pictures::Has(id.path)) co_return;
  Pictures::Prepare(id.path);
  // Refers to `id` in the routine's own frame, which lives for as long as the wait does.
  const std::function<bool()> isRead = [&id] { return !Pictures::IsPreparing(id.path); };
  if (!isRead()) co_await Until(isRead);
}

std::vector<AssetId> ResourcesLoader::FindSoundsAndFonts() {
  std::vector<AssetId> found;
  AddFiles("Audio", "Audio/", UAssetType::AudioClip, found);
  AddFiles("fonts", "DynamicFont/", UAssetType::Font, found);
  // The order of a directory listing is unspecified; sorting makes it the same on each run.
  std::sort(found.begin(), found.end());
  return found;
}

}  // namespace velomir
