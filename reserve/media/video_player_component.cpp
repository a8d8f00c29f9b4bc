/*
 * Plays a film at its camera's position until it is over, skipped or without a camera. All these
 * ways lead through EndEvent, which drops the clip, reports the end and destroys the object. Init
 * must come before Play, because a film that fails to load reports its end within Play.
 */
#include "reserve/media/video_player_component.h"

#include <algorithm>
#include <limits>

#include "engine/base/log.h"
#include "engine/scene/object.h"
#include "engine/time/time.h"
#include "framework/res/res_mgr.h"

namespace velomir {

void VideoPlayerComponent::Init(Ref<Camera> camera, Callback<> onEndFunc) {
  camera_ = std::move(camera);
  onEndFunc_ = std::move(onEndFunc);
  sortingOrder = std::numeric_limits<int>::min();
}

void VideoPlayerComponent::Play(const std::string& videoClipName) {
  try {
    clip_ = std::make_unique<TheoraClip>(ResMgr::Loader().SyncLoadVideoClip("Video/" + videoClipName));
  } catch (const std::exception& error) {
    LogUtil::Log("[VideoPlayerComponent]Error:{}", error.what());
    EndEvent();
  }
}

void VideoPlayerComponent::EndEvent() {
  clip_.reset();
  // The callback is taken out before it is called, so another EndEvent can't report the end twice.
  std::exchange(onEndFunc_, {})();
  GetObject().Destroy();
}

void VideoPlayerComponent::OnUpdate() {
  if (!clip_) return;
  if (!camera_) return EndEvent();
  constexpr float kPlaybackSpeed = 1.6f;
  clip_->Update(Time::Get().delta * kPlaybackSpeed);
  GetObject().SetPosition(camera_->GetObject().GetPosition());
  if (clip_->IsOver()) EndEvent();
}

// All of it, as large as it fits.
void VideoPlayerComponent::Draw(Painter& painter, const Affine& place) const {
  if (!clip_ || !camera_) return;
  const Picture& picture = clip_->GetPicture();
  const Vec2 room = camera_->GetHalfSize() * (2 * kPixelsPerUnit);
  // The smaller ratio fits both sides: 1280 by 960 in a room of 1920 by 1080 gives 1.125, so 1440
  // by 1080, with its corner at -720, -540.
  const float scale = std::min(room.x / picture.size.x, room.y / picture.size.y);
  const Vec2 corner = picture.size * (-scale / 2);
  painter.DrawPicture(picture, place * Affine{scale, 0, 0, scale, corner.x, corner.y}, tint);
}

}  // namespace velomir
