#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/fields.h"

namespace velomir {

// Where something stands, seen from what it hangs on: pixels with y down, degrees clockwise.
struct Pose {
  float x = 0, y = 0, rotation = 0, scaleX = 1, scaleY = 1, alpha = 1;
  FIELDS(Pose, x, y, rotation, scaleX, scaleY, alpha)
};

// A puppet as its designer writes it, in assets/skeletons/<name>.json.
struct SkeletonData {
  struct Bone {
    std::string name, parent;  // the parent stands before it in the list
    Pose pose;
    FIELDS(Bone, name, parent, pose)
  };
  // A place on a bone that shows one attachment or none. Later slots are drawn above earlier ones.
  struct Slot {
    std::string name, bone, attachment;
    FIELDS(Slot, name, bone, attachment)
  };
  struct Attachment {
    std::string picture;
    Pose pose;  // of its middle
    FIELDS(Attachment, picture, pose)
  };

  // What a bone adds to its own pose from a time on. The way between two keys is smooth.
  struct Key {
    float time = 0;
    Pose pose;
    FIELDS(Key, time, pose)
  };
  struct Change {
    float time = 0;
    std::string slot, attachment;
    FIELDS(Change, time, slot, attachment)
  };
  struct Signal {
    float time = 0;
    std::string name;
    FIELDS(Signal, time, name)
  };
  struct Animation {
    float duration = 1;
    std::map<std::string, std::vector<Key>> bones;
    std::vector<Change> changes;
    std::vector<Signal> events, sounds;
    FIELDS(Animation, duration, bones, changes, events, sounds)
  };

  std::vector<Bone> bones;
  std::vector<Slot> slots;
  // Attachments by skin and name. The skin "default" has what another one lacks.
  std::map<std::string, std::map<std::string, Attachment>> skins;
  std::map<std::string, Animation> animations;
  FIELDS(SkeletonData, bones, slots, skins, animations)

  // Read once. What is missing or names something that isn't there is logged and left out.
  static std::shared_ptr<const SkeletonData> Load(const std::string& name);
  // Removes what names something that isn't there, and tells what it was.
  std::vector<std::string> Mend();
};

}  // namespace velomir
