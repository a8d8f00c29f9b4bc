/*
 * Sends web requests and turns each answer into one call of the caller's callback. Text requests
 * pass through Answer, which folds transport errors and the server's own refusal into a single
 * flag. Pictures take their own path: first the cache, then a download limited in bytes and hosts,
 * then decoding. Kept pictures share one budget of pixels, and the one kept longest ago goes
 * first.
 */
#include "framework/net/http_mgr.h"

#include <algorithm>
#include <numeric>

#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/net/url.h"

namespace velomir {
namespace {

constexpr std::size_t kPictureBytes = 4 << 20;  // of one picture's file
constexpr int kLargestPicture = 1024;  // pixels a side of that: larger ones could take a quarter of a second
constexpr float kMostPixels = 4 * 1024 * 1024;  // of all kept pictures; 16 MB of them
constexpr int kLargestShown = 2 * 92;           // a player's portrait, on the display with the most pixels

void LogFailed(const std::string& address, const HttpResponse& response) {
  const auto url = ParseUrl(address);
  // Only the parsed address's ForLog text and the size of the body are logged, not the raw address
  // or the answer itself.
  LogUtil::LogError("[HttpMgr]{} Error: {} Code: {} Text: {} bytes", url ? url->ForLog() : "no address",
                    response.error, response.status, response.body.size());
}

void LogNoPicture(const std::string& address, const HttpResponse& response) {
  const auto url = ParseUrl(address);
  if (!url) return LogUtil::LogError("[HttpMgr] DownloadSprite() error : no address");
  LogUtil::LogError("[HttpMgr] DownloadSprite() 图片下载失败 {} Error: {} Code: {}", url->ForLog(),
                    response.error, response.status);
}

}  // namespace

void HttpMgr::GetUrl(const std::string& webUrl, Done callBack, int timeout) {
  Http::Get(webUrl, Answer(webUrl, std::move(callBack)), {.time = std::chrono::seconds(timeout)});
}

void HttpMgr::PostUrl(const std::string& webUrl, Done callBack, int timeout, const std::string& json) {
  Http::Post(webUrl, FormField("", json), Answer(webUrl, std::move(callBack)),
             {.time = std::chrono::seconds(timeout)});
}

void HttpMgr::Send(const std::string& webUrl, Done callBack, int timeout, bool isPost,
                   const std::map<std::string, AnyJson>& dic) {
  if (!callBack) return;
  if (!isPost) return GetUrl(webUrl, std::move(callBack), timeout);
  // An empty dictionary is posted as empty text, not as "{}".
  PostUrl(webUrl, std::move(callBack), timeout, dic.empty() ? "" : SerializeUtil::ToJson(dic));
}

Http::Done HttpMgr::Answer(const std::string& webUrl, Done callBack) {
  return {this, [webUrl, callBack](const HttpResponse& response) {
            // A successful answer whose whole body is "error" counts as failed too. The callback
            // gets the body in either case, so it has to look at the flag first.
            const bool isRefused = response.IsOk() && response.body == "error";
            if (isRefused) LogUtil::LogError("[HttpMgr]请求失败");
            if (!response.IsOk()) LogFailed(webUrl, response);
            callBack(isRefused || !response.IsOk(), response.body);
          }};
}

void HttpMgr::DownTexture(const std::string& webUrl, Callback<const Picture&> callback, bool isCache) {
  // The cache is searched whatever isCache says; that flag only decides whether a new download is
  // kept.
  const auto kept = std::find_if(textureCaches_.begin(), textureCaches_.end(),
                                 [&](const Kept& one) { return one.url == webUrl; });
  if (kept != textureCaches_.end()) {
    // A copy, so the callback's argument stays valid even if the callback leads to a change in the
    // cache.
    const Picture picture = kept->picture;
    return callback(picture);
  }
  const auto answer = [this, webUrl, callback, isCache](const HttpResponse& response) {
    if (!response.IsOk()) LogNoPicture(webUrl, response);
    Picture picture;
    if (response.IsOk()) {
      picture = Pictures::FromBytes(response.body, "from the web", kLargestPicture, kLargestShown);
    }
    // A picture that failed to load or decode is not kept, so the next request tries again.
    if (picture && isCache) Keep(webUrl, picture);
    callback(picture);
  };
  Http::Get(webUrl, {this, answer}, {.bytes = kPictureBytes, .hosts = pictureHosts});
}

void HttpMgr::Keep(const std::string& webUrl, const Picture& picture) {
  // Two downloads of one address can overlap. Without this the picture would be kept twice and its
  // pixels counted twice.
  std::erase_if(textureCaches_, [&](const Kept& one) { return one.url == webUrl; });
  textureCaches_.push_back({webUrl, picture});
  const auto pixels = [](float sum, const Kept& one) {
    return sum + one.picture.size.x * one.picture.size.y;
  };
  // Four pictures of 1024 by 1024 reach the limit exactly and stay; a fifth pushes out the oldest.
  // Being shown again doesn't move a picture back in the line.
  while (std::accumulate(textureCaches_.begin(), textureCaches_.end(), 0.f, pixels) > kMostPixels) {
    textureCaches_.pop_front();
  }
}

}  // namespace velomir
