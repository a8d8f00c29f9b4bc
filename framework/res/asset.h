#pragma once

#include <compare>
#include <memory>
#include <string>
#include <variant>

#include "engine/draw/font.h"
#include "engine/draw/picture.h"
#include "engine/files/asset_source.h"
#include "engine/sound/audio_clip.h"
#include "framework/res/prefab.h"

namespace velomir {

enum class UAssetType {
  Prefab = 2,
  Sprite = 4,
  Texture = 5,
  AudioClip = 6,
  TextAsset = 7,
  Font = 10,
  VideoClip = 11
};

// An asset by its path below the assets, without the file's ending: {"Audio/RewardAudio",
// UAssetType::AudioClip}.
struct AssetId {
  std::string path;
  UAssetType type;
  auto operator<=>(const AssetId&) const = default;
};

// A film as its file holds it; nothing of it is decoded.
struct VideoClip {
  std::string name;
  TextAsset content;
  explicit operator bool() const { return content != nullptr; }
};

// One of any type, or none. Cheap to copy: users share what is behind it.
using Asset = std::variant<std::monostate, Prefab, Picture, std::shared_ptr<Texture>, Ref<AudioClip>,
                           TextAsset, Ref<Font>, VideoClip>;

template<class T>
inline constexpr UAssetType kTypeOf = {};
template<>
inline constexpr UAssetType kTypeOf<Prefab> = UAssetType::Prefab;
template<>
inline constexpr UAssetType kTypeOf<Picture> = UAssetType::Sprite;
template<>
inline constexpr UAssetType kTypeOf<std::shared_ptr<Texture>> = UAssetType::Texture;
template<>
inline constexpr UAssetType kTypeOf<VideoClip> = UAssetType::VideoClip;
template<>
inline constexpr UAssetType kTypeOf<Ref<AudioClip>> = UAssetType::AudioClip;
template<>
inline constexpr UAssetType kTypeOf<TextAsset> = UAssetType::TextAsset;
template<>
inline constexpr UAssetType kTypeOf<Ref<Font>> = UAssetType::Font;

}  // namespace velomir
