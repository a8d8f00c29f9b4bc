#include "engine/net/url.h"

#include <algorithm>
#include <map>

namespace velomir {
namespace {

const std::map<std::string, std::string, std::less<>> kStandardPorts = {
    {"ws", "80"}, {"http", "80"}, {"wss", "443"}, {"https", "443"}};

bool IsPort(std::string_view text) {
  return !text.empty() && text.size() <= 5 && text.find_first_not_of("0123456789") == text.npos;
}

}  // namespace

bool Url::IsThisMachine() const {
  const bool isNumber = host.find_first_not_of("0123456789.") == host.npos;
  return host == "localhost" || host == "::1" || (isNumber && host.starts_with("127."));
}

bool Url::IsAt(const std::vector<std::string>& hosts) const {
  return std::any_of(hosts.begin(), hosts.end(),
                     [this](const std::string& one) { return host == one || host.ends_with("." + one); });
}

std::string Url::HostAndPort() const {
  const std::string name = host.find(':') == host.npos ? host : "[" + host + "]";
  return port == kStandardPorts.at(scheme) ? name : name + ":" + port;
}

std::string Url::ForLog() const {
  return scheme + "://" + HostAndPort() + target.substr(0, target.find('?'));
}

std::optional<Url> ParseUrl(std::string_view text) {
  // Blanks and control characters would end a line of the request.
  if (std::any_of(text.begin(), text.end(), [](unsigned char c) { return c <= ' ' || c == 127; })) return {};
  const auto schemeEnd = text.find("://");
  if (schemeEnd == text.npos) return {};
  Url url{.scheme = std::string(text.substr(0, schemeEnd))};
  const auto standard = kStandardPorts.find(url.scheme);
  if (standard == kStandardPorts.end()) return {};

  text.remove_prefix(schemeEnd + 3);
  const auto hostEnd = std::min(text.find_first_of("/?#"), text.size());
  std::string_view host = text.substr(0, hostEnd);
  const std::string_view rest = text.substr(hostEnd, text.find('#') - hostEnd);
  url.target = rest.starts_with('/') ? std::string(rest) : "/" + std::string(rest);

  url.port = standard->second;
  const auto colon = host.rfind(':');
  if (colon != host.npos && host.find(']', colon) == host.npos) {
    url.port = host.substr(colon + 1);
    host = host.substr(0, colon);
  }
  if (host.starts_with('[') && host.ends_with(']')) host = host.substr(1, host.size() - 2);
  url.host = host;
  if (url.host.empty() || url.host.find_first_of("@[]") != url.host.npos || !IsPort(url.port)) return {};
  return url;
}

}  // namespace velomir
