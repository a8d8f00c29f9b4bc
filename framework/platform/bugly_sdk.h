#pragma once

#include <string>

namespace velomir {

// Starts the host's crash reports, when the game has an account for them.
class BuglySDK {
 public:
  static void SetInfo(std::string channelName, std::string appVersion, std::string user);
  // Nothing for an id that is empty or holds "No".
  static void Init(const std::string& idForAndroid, const std::string& idForIOS);
};

}  // namespace velomir
