#include "engine/sound/audio_clip.h"

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <fstream>
#include <map>

#include "engine/base/global.h"
#include "engine/base/log.h"
#include "engine/files/asset_source.h"
#include "engine/files/assets_folder.h"
#include "engine/sound/speaker.h"

namespace velomir {
namespace {

struct Clips {
  std::map<std::string, Owned<AudioClip>> byPath;
};

// Ogg Vorbis: the first page tells the samples in a second, the last one how many there are. 0 for anything
// else.
float LengthOf(const std::string& content) {
  constexpr std::size_t kRateAt = 40, kCountAt = 6;
  const std::size_t last = content.rfind("OggS");
  if (content.size() < kRateAt + 4 || content.compare(29, 6, "vorbis") != 0 ||
      last + kCountAt + 8 > content.size()) {
    return 0;
  }
  std::uint32_t rate;
  std::int64_t count;
  std::memcpy(&rate, content.data() + kRateAt, sizeof(rate));
  std::memcpy(&count, content.data() + last + kCountAt, sizeof(count));
  return rate > 0 && count > 0 ? static_cast<float>(static_cast<double>(count) / rate) : 0;
}

// Its first bytes and its last ones tell how long a sound is. Empty when it can't be one.
std::string ReadEnds(const std::filesystem::path& file) {
  constexpr std::streamoff kStart = 64, kLargestPage = 65'307;
  std::ifstream stream(file, std::ios::binary | std::ios::ate);
  const std::streamoff end = std::min<std::streamoff>(stream.tellg(), kLargestPage);
  if (end < kStart) return {};
  std::string ends(kStart + end, '\0');
  stream.seekg(-end, std::ios::end).read(&ends[kStart], end);
  stream.seekg(0).read(ends.data(), kStart);
  return ends;
}

}  // namespace

Ref<AudioClip> AudioClip::Load(const std::string& assetPath) {
  if (const auto& replaced = AssetSource<Ref<AudioClip>>::Find(assetPath)) return replaced;
  auto& clips = Globals::Get<Clips>().byPath;
  const auto [clip, isNew] = clips.try_emplace(assetPath);
  if (!isNew) return clip->second;

  const std::filesystem::path file = AssetsFolder() / (assetPath + ".ogg");
  const float length = LengthOf(ReadEnds(file));
  if (length == 0) {
    LogUtil::LogWarning("[Audio]{} {}", file.string(),
                        std::filesystem::exists(file) ? "is no sound" : "is missing");
    return nullptr;
  }
  clip->second.reset(new AudioClip(file, length));
  Speaker::Decode(*clip->second);
  return clip->second;
}

Owned<AudioClip> AudioClip::FromBytes(const std::string& name, std::string bytes) {
  const float length = LengthOf(bytes);
  if (length == 0) return nullptr;
  Owned<AudioClip> clip(new AudioClip(name, length));
  clip->bytes_ = std::make_shared<const std::string>(std::move(bytes));
  return clip;
}

}  // namespace velomir
