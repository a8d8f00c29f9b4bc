/*
 * Reads skeletons from JSON, puts them in order and keeps them by name for all who ask. Load calls
 * Read on the first request, and Read has Mend check the data before anyone shares it as const.
 * Skeleton depends on what Mend arranges.
 */
#include "engine/draw/skeleton_data.h"

#include <fmt/core.h>

#include <algorithm>
#include <set>

#include "engine/base/global.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/files/asset_source.h"
#include "engine/files/assets_folder.h"
#include "engine/files/files.h"

namespace velomir {
namespace {

struct Skeletons {
  std::map<std::string, std::shared_ptr<const SkeletonData>> byName;
};

std::shared_ptr<const SkeletonData> Read(const std::string& name) {
  auto data = std::make_shared<SkeletonData>();
  const auto file = AssetsFolder() / "skeletons" / (name + ".json");
  const TextAsset& replaced = AssetSource<TextAsset>::Find("Skeleton/" + name);
  // A replacing asset wins over the file. With neither, the text is empty, and the caller still
  // gets data rather than null.
  const std::string text = replaced ? *replaced : ReadFile(file).value_or("");
  if (!SerializeUtil::ToObject(text, *data)) LogUtil::LogError("[Skeleton]can't read {}", file.string());
  for (const std::string& fault : data->Mend()) LogUtil::LogError("[Skeleton]{}: {}", file.string(), fault);
  return data;
}

}  // namespace

std::shared_ptr<const SkeletonData> SkeletonData::Load(const std::string& name) {
  auto& data = Globals::Get<Skeletons>().byName[name];
  if (!data) data = Read(name);
  return data;
}

// Bones are checked in list order against those kept so far, so a dropped bone takes its children
// along: if arm hangs on a missing body, a hand on arm goes too.
std::vector<std::string> SkeletonData::Mend() {
  std::vector<std::string> faults;
  std::set<std::string> known;
  std::erase_if(bones, [&](const Bone& bone) {
    const bool isSound = bone.parent.empty() || known.contains(bone.parent);
    if (isSound) known.insert(bone.name);
    if (!isSound)
      faults.push_back(fmt::format("bone {} hangs on {}, which isn't above it", bone.name, bone.parent));
    return !isSound;
  });
  std::erase_if(slots, [&](const Slot& slot) {
    if (known.contains(slot.bone)) return false;
    faults.push_back(fmt::format("slot {} lies on {}, which is no bone", slot.name, slot.bone));
    return true;
  });
  for (auto& [name, animation] : animations) {
    // Skeleton::Advance would turn forever on a looping animation without length.
    animation.duration = std::max(animation.duration, 0.01f);
    for (const auto& [bone, keys] : animation.bones) {
      if (!known.contains(bone))
        faults.push_back(fmt::format("animation {} moves {}, which is no bone", name, bone));
    }
    const auto byTime = [](const auto& a, const auto& b) { return a.time < b.time; };
    // PoseAt searches for the first later key and needs this order. Being stable, it keeps two
    // keys of the same time as written, which makes a jump.
    for (auto& [bone, keys] : animation.bones) std::stable_sort(keys.begin(), keys.end(), byTime);
    std::stable_sort(animation.changes.begin(), animation.changes.end(), byTime);
    std::stable_sort(animation.events.begin(), animation.events.end(), byTime);
    std::stable_sort(animation.sounds.begin(), animation.sounds.end(), byTime);
  }
  return faults;
}

}  // namespace velomir
