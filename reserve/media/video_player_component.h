#pragma once

#include <optional>
#include <string>

#include "engine/base/callback.h"
#include "engine/draw/picture_clip.h"
#include "engine/scene/camera.h"
#include "engine/scene/renderers.h"

namespace velomir {

// Shows a film behind everything that a camera sees, without sound and 1.6 times as fast as it was recorded.
// Then it tells that it is over and removes its own object. One that is missing is over at once.
class VideoPlayerComponent : public Renderer {
 public:
  void Init(Ref<Camera> camera, Callback<> onEndFunc);
  void Play(const std::string& videoClipName);
  // Skips the rest.
  void EndEvent();

  void OnUpdate() override;
  void Draw(Painter& painter, const Affine& place) const override;

 private:
  Ref<Camera> camera_;
  Callback<> onEndFunc_;
  std::optional<PictureClip> clip_;
};

}  // namespace velomir
