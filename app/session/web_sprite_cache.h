#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/callback.h"
#include "engine/draw/picture.h"
#include "framework/core/singleton.h"

namespace velomir {

class UiLoader;

// Pictures from the web, such as players' portraits. Each address is fetched once for all who ask meanwhile.
// Other players choose some of these addresses, so only the hosts of the settings are asked.
class WebSpriteCache : public BaseMgr<WebSpriteCache> {
 public:
  using OnSprite = Callback<const Picture&>;  // none when it can't be had

  void Init() override;

  // Answers at once for a picture that was kept.
  void LoadSprite(const std::string& url, OnSprite callback, bool isKept = true);

 private:
  void ShowIn(UiLoader& loader, const std::string& url);

  std::map<std::string, std::vector<OnSprite>> waiting_;
};

}  // namespace velomir
