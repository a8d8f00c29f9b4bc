#pragma once

#include <string>

namespace velomir {

// Starts the host's crash reports, when the game has an account for them.
class BuglySDK {
 public:
  static void SetInfo(std::string ChannelName, std::string AppVersion, std::string User);
  // Nothing for an id that is empty or holds "No".
  static void Init(const std::string& AppIDForAndroid, const std::string& AppIDForiOS);
};

}  // namespace velomir
