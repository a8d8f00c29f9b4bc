#pragma once

#include <chrono>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/callback.h"

namespace velomir {

struct HttpResponse {
  int status = 0;     // 0 when no answer came
  std::string error;  // why no whole answer came; empty otherwise
  std::string body;   // empty for a download

  bool IsOk() const { return error.empty() && status == 200; }
};

struct HttpLimits {
  std::chrono::milliseconds time{5'000};  // for everything, from the name look-up to the last byte
  std::size_t bytes = 16 << 20;           // of the answer's body
  // Only these and what lies below them is asked, also after a redirection; any host without a list.
  std::optional<std::vector<std::string>> hosts{};
};

// Requests over https, or over http to this machine. They run on the network thread; the answer comes on the
// main thread, always after the call has returned, and only while the callback's owner is there.
class Http {
 public:
  using Done = Callback<const HttpResponse&>;

  // Follows redirections.
  static void Get(const std::string& url, Done done, HttpLimits limits = {});
  // `form` is the body as it stands: fields and values written by FormField, joined by "&".
  static void Post(const std::string& url, std::string form, Done done, HttpLimits limits = {});
  // As Get, into a file. The file appears when it is complete; one that was there stays until then.
  static void Download(const std::string& url, const std::filesystem::path& file, Done done,
                       HttpLimits limits = {});
};

// One field of a form, as "name=value" with everything unusual escaped.
std::string FormField(std::string_view name, std::string_view value);

}  // namespace velomir
