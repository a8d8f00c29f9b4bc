#include "app/session/own_pages.h"

#include "framework/platform/channel.h"

namespace velomir {

void OpenOwnPage(const std::string& address) {
  constexpr std::string_view site = "https://velomir.example/";
  if (address.starts_with(site)) return Channel::Current().openWebPage(address);
  Log::Warning("[OwnPages]A table names a page that isn't ours");
}

}  // namespace velomir
