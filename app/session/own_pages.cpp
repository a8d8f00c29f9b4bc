#include "app/session/own_pages.h"

#include "app/base/settings.h"
#include "engine/net/url.h"
#include "framework/platform/channel.h"

namespace velomir {

void OpenOwnPage(const std::string& address) {
  if (address.empty()) return;
  const auto url = ParseUrl(address);
  const bool isOurs = url && url->scheme == "https" && url->IsAt(Settings::Read().pageHosts);
  if (isOurs) return Channel::Current().openWebPage(address);
  LogUtil::LogWarning("[OwnPages]A table names a page that isn't ours");
}

}  // namespace velomir
