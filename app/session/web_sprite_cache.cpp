#include "app/session/web_sprite_cache.h"

#include <algorithm>

#include "app/base/settings.h"
#include "engine/base/guard.h"
#include "engine/net/url.h"
#include "engine/ui/loader.h"
#include "engine/ui/services.h"
#include "framework/net/http_mgr.h"

namespace velomir {

void WebSpriteCache::Init() {
  hosts_ = Settings::Read().pictureHosts;
  UiServices::Get().loadPicture = {this, &WebSpriteCache::ShowIn};
}

bool WebSpriteCache::IsAllowed(const std::string& url) const {
  const auto parsed = ParseUrl(url);
  // The host itself, or one below it.
  return parsed && std::any_of(hosts_.begin(), hosts_.end(), [&](const std::string& host) {
           return parsed->host == host || parsed->host.ends_with("." + host);
         });
}

void WebSpriteCache::LoadSprite(const std::string& url, OnSprite callback, bool isKept) {
  if (!IsAllowed(url)) return callback(Picture());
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
