#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace velomir {

// An address of the kinds that the game talks to: ws, wss, http and https.
struct Url {
  std::string scheme;
  std::string host;
  std::string port;
  std::string target;  // path and query, at least "/"

  bool IsSecure() const { return scheme == "wss" || scheme == "https"; }
  bool IsThisMachine() const;
  // Whether its host is one of these, or lies below one.
  bool IsAt(const std::vector<std::string>& hosts) const;
  // As the Host header names it: without the scheme's own port.
  std::string HostAndPort() const;
  // Without the query, which may hold personal data: for the log.
  std::string ForLog() const;
};

std::optional<Url> ParseUrl(std::string_view text);

}  // namespace velomir
