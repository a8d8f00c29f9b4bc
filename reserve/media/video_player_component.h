#pragma once

#include <optional>
#include <string>

#include "engine/base/callback.h"
#include "engine/scene/camera.h"
#include "engine/scene/renderers.h"
#include "reserve/media/theora_clip.h"

namespace velomir {

// Shows a film behind everything that a camera sees, without sound and 1.6 times as fast as it was recorded.
// Then it tells that it is over and removes its own object. One that is missing is over at once.
class VideoPlayerComponent : public Renderer {
 public:
  void Init(Ref<Camera> camera, Callback<> onEndFunc);
  // By the file's name below Video, without its ending.
  void Play(const std::string& videoClipName);
  // Skips the rest.
  void EndEvent();

  void OnUpdate() override;
  void Draw(Painter& painter, const Affine& place) const override;

 private:
  Ref<Camera> camera_;
  Callback<> onEndFunc_;
  std::unique_ptr<TheoraClip> clip_;
};

}  // namespace velomir
