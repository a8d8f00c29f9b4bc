#pragma once

#include <string>

namespace velomir {

// Tells the host's attribution service what players do, apart from the channel.
struct CoreSDK {
  using Text = const std::string&;

  // NOLINTBEGIN(readability-identifier-naming): the phone knows them by these names.
  // `url` is the address of the server.
  static void onLoginSuccess(Text uid, Text url);
  static void logAd(Text sdk, Text type, Text id, Text name, Text eventname, double revenue);
  static void logUserEvent(Text e, int times);
  static void logUserStatus(Text name, Text value);
  // NOLINTEND(readability-identifier-naming)
};

}  // namespace velomir
