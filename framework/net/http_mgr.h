#pragma once

#include <deque>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/fields.h"
#include "engine/draw/picture.h"
#include "engine/net/http.h"
#include "framework/core/singleton.h"

namespace velomir {

// Requests beside the server's connection: game settings and pictures from the web.
class HttpMgr : public BaseMgr<HttpMgr> {
 public:
  static constexpr int DefaultTimeout = 5;  // seconds

  // True when the request failed; otherwise the answer's text.
  using Done = Callback<bool, const std::string&>;

  void GetUrl(const std::string& webUrl, Done callBack, int timeout = DefaultTimeout);
  // As a form with one field, which has no name and holds this text.
  void PostUrl(const std::string& webUrl, Done callBack, int timeout, const std::string& json);

  // Either of them; what is posted is the dictionary as JSON. Nothing goes out when nobody hears the answer.
  void Send(const std::string& webUrl, Done callBack, int timeout, bool isPost,
            const std::map<std::string, AnyJson>& dic = {});

  // Pictures come only from these hosts and what lies below them; from any without a list.
  std::optional<std::vector<std::string>> pictureHosts;
  // The callback gets none when the picture can't be had. It is called at once for one that was kept.
  void DownTexture(const std::string& webUrl, Callback<const Picture&> callback, bool isCache);

 private:
  struct Kept {
    std::string url;
    Picture picture;
  };

  Http::Done Answer(const std::string& webUrl, Done callBack);
  void Keep(const std::string& webUrl, const Picture& picture);

  std::deque<Kept> textureCaches_;  // the one that was kept last is the last
};

}  // namespace velomir
