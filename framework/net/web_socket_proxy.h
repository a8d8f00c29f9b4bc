#pragma once

#include "engine/net/websocket.h"
#include "framework/net/patience.h"

namespace velomir {

// A connection to one of the server's addresses.
class WebSocketProxy : public WebSocket {
 public:
  WebSocketProxy(std::string url, int idx)
      : WebSocket(url, {}, {.answerTime = std::chrono::seconds(static_cast<int>(Patience::Get()))}),
        url(std::move(url)),
        idx(idx) {}

  const std::string url;
  const int idx;  // the address's place in the attempt
};

}  // namespace velomir
