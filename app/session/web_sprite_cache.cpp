#include "app/session/web_sprite_cache.h"

#include "app/base/settings.h"
#include "engine/base/guard.h"
#include "engine/ui/loader.h"
#include "engine/ui/services.h"
#include "framework/net/http_mgr.h"

namespace velomir {

void WebSpriteCache::Init() {
  HttpMgr::Instance()->pictureHosts = Settings::Read().pictureHosts;
  UiServices::Get().loadPicture = {this, &WebSpriteCache::ShowIn};
}

void WebSpriteCache::LoadSprite(const std::string& url, OnSprite callback, bool isKept) {
  std::vector<OnSprite>& waiting = waiting_[url];
  waiting.push_back(std::move(callback));
  if (waiting.size() > 1) return;
  const auto answer = [this, url](const Picture& picture) {
    const auto asked = std::exchange(waiting_[url], {});
    waiting_.erase(url);
    for (const OnSprite& one : asked) Guarded("WebSpriteCache", [&] { one(picture); });
  };
  HttpMgr::Instance()->DownTexture(url, {this, answer}, isKept);
}

void WebSpriteCache::ShowIn(UiLoader& loader, const std::string& url) {
  UiLoader* const target = &loader;
  LoadSprite(url, {target, [target, url](const Picture& picture) { target->SetPictureOf(url, picture); }});
}

}  // namespace velomir
