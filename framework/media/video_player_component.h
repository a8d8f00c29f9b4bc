#pragma once

#include "engine/scene/camera.h"
#include "engine/scene/object.h"

namespace velomir {

// Shows a film behind a camera, tells that it is over and removes its own object. The game has no films and
// this build no player for them: each is over at once, and whoever waits for it goes on.
class VideoPlayerComponent : public Component {
 public:
  void Init(Ref<Camera> camera, Callback<> onEndFunc) {
    camera_ = std::move(camera);
    onEndFunc_ = std::move(onEndFunc);
  }
  void Play(const std::string& /*videoClipName*/) { EndEvent(); }
  // Skips the rest.
  void EndEvent() {
    std::exchange(onEndFunc_, {})();
    GetObject().Destroy();
  }

 private:
  Ref<Camera> camera_;
  Callback<> onEndFunc_;
};

}  // namespace velomir
