/*
 * Holds a whole archive in memory and makes assets out of its entries on demand. Open reads the
 * file and lets libzip work on the bundle's own copy of the bytes. Load gets its content from
 * Read, which gets the entry's place from Find, and then builds what the type asks for. Clips and
 * fonts stay owned by the bundle, which hands out references to them; texts and films are shared
 * with whoever takes them.
 */
#include "framework/res/asset_bundle.h"

#include <zip.h>

#include "engine/base/log.h"
#include "engine/files/files.h"

namespace velomir {
namespace {

constexpr std::uint64_t kLargestAsset = 64u << 20;

// One png answers for three types, so the same entry can be loaded as sprite, prefab or texture.
// Case counts: ".PNG" is taken for a text.
bool IsOf(UAssetType type, const std::filesystem::path& ending) {
  if (ending == ".png") {
    return type == UAssetType::Sprite || type == UAssetType::Prefab || type == UAssetType::Texture;
  }
  if (ending == ".ogv") return type == UAssetType::VideoClip;
  if (ending == ".ogg") return type == UAssetType::AudioClip;
  if (ending == ".ttf") return type == UAssetType::Font;
  return type == UAssetType::TextAsset;
}

}  // namespace

Owned<AssetBundle> AssetBundle::Open(const std::filesystem::path& file, std::size_t offset) {
  auto bytes = ReadFile(file);
  // substr would throw for an offset beyond the end, and a file that ends at the offset has no
  // archive in it.
  if (bytes && bytes->size() > offset) {
    Owned<AssetBundle> bundle(new AssetBundle(bytes->substr(offset)));
    // The 0 means that libzip neither copies nor frees the buffer, so it has to point into bytes_,
    // which lives as long as the archive, and not into the local bytes.
    zip_source_t* source = zip_source_buffer_create(bundle->bytes_.data(), bundle->bytes_.size(), 0, nullptr);
    bundle->archive_ = zip_open_from_source(source, ZIP_RDONLY, nullptr);
    if (bundle->archive_) return bundle;
    // The archive takes over the source only when opening succeeds; after a failure it is still
    // ours to free.
    zip_source_free(source);
  }
  LogUtil::LogError("[AssetBundle]can't read {}", file.string());
  return nullptr;
}

AssetBundle::~AssetBundle() {
  if (archive_) zip_discard(archive_);
}

std::vector<std::string> AssetBundle::GetNames(UAssetType type) const {
  std::vector<std::string> names;
  for (zip_int64_t i = 0; i < zip_get_num_entries(archive_, 0); ++i) {
    const char* entry = zip_get_name(archive_, i, 0);
    const std::filesystem::path name = entry ? entry : "";
    // Entries for folders, such as "Atlas/", have no filename and are left out.
    if (name.has_filename() && IsOf(type, name.extension())) names.push_back(name.stem());
  }
  return names;
}

std::int64_t AssetBundle::Find(const std::string& assetName, UAssetType type) const {
  for (zip_int64_t i = 0; i < zip_get_num_entries(archive_, 0); ++i) {
    const char* entry = zip_get_name(archive_, i, 0);
    const std::filesystem::path name = entry ? entry : "";
    // Folders inside the archive don't count, and the first match wins: "a/btn.png" hides
    // "b/btn.png".
    if (name.stem() == assetName && IsOf(type, name.extension())) return i;
  }
  return -1;
}

std::optional<std::string> AssetBundle::Read(const std::string& assetName, UAssetType type) const {
  const std::int64_t place = Find(assetName, type);
  zip_stat_t entry;
  // The size is checked before the string is made, so that a huge entry can't claim the memory.
  if (place < 0 || zip_stat_index(archive_, place, 0, &entry) != 0 || entry.size > kLargestAsset) return {};
  std::string content(entry.size, '\0');
  zip_file_t* file = zip_fopen_index(archive_, place, 0);
  // Its checksum is compared when somebody reads beyond its end.
  char beyond;
  const bool isWhole = file && zip_fread(file, content.data(), entry.size) == std::ssize(content) &&
                       zip_fread(file, &beyond, 1) == 0;
  if (file) zip_fclose(file);
  return isWhole ? std::optional(std::move(content)) : std::nullopt;
}

Asset AssetBundle::Load(const std::string& assetName, UAssetType type) {
  auto content = Read(assetName, type);
  if (!content) return {};
  switch (type) {
    case UAssetType::TextAsset:
      return std::make_shared<const std::string>(*std::move(content));
    case UAssetType::AudioClip:
      // Each load makes another clip, even for the same name, and it stays in clips_ until the
      // bundle ends. Fonts do the same.
      return Ref<AudioClip>(clips_.emplace_back(AudioClip::FromBytes(assetName, *std::move(content))));
    case UAssetType::Font:
      return Ref<Font>(fonts_.emplace_back(new Font(assetName, *std::move(content))));
    case UAssetType::Prefab:
      return Prefab(Pictures::FromBytes(*content, assetName));
    case UAssetType::Sprite:
      return Pictures::FromBytes(*content, assetName);
    case UAssetType::Texture:
      return Pictures::FromBytes(*content, assetName).texture;
    case UAssetType::VideoClip:
      return VideoClip{assetName, std::make_shared<const std::string>(*std::move(content))};
  }
  return {};
}

}  // namespace velomir
