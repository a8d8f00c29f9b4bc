#include "app/session/own_pages.h"

#include "app/base/settings.h"
#include "framework/platform/channel.h"

namespace velomir {

void OpenOwnPage(const std::string& address) {
  const bool isOurs =
      address.starts_with("https://") && Settings::LeadsTo(Settings::Read().pageHosts, address);
  if (isOurs) return Channel::Current().openWebPage(address);
  if (!address.empty()) Log::Warning("[OwnPages]A table names a page that isn't ours");
}

}  // namespace velomir
