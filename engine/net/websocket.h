#pragma once

#include <chrono>
#include <map>
#include <memory>
#include <string>

#include "engine/base/event.h"

namespace velomir {

enum class WebSocketState { Connecting, Open, Closing, Closed };

enum class WebSocketCloseCode {
  NotSet = 0,
  Normal = 1000,
  Away,
  ProtocolError,
  UnsupportedData,
  Undefined,
  NoStatus,
  Abnormal,
  InvalidData,
  PolicyViolation,
  TooBig,
  MandatoryExtension,
  ServerError,
  TlsHandshakeFailure = 1015
};

const char* NameOf(WebSocketCloseCode code);

struct WebSocketLimits {
  std::chrono::milliseconds connectTime{10'000};  // name look-up and TLS included
  std::chrono::milliseconds answerTime{10'000};   // for the opening handshake
  std::chrono::milliseconds sendTime{15'000};     // for one message
  std::size_t messageBytes = 8 << 20;             // of a received message
};

// One connection to one address. The bytes move on the network thread; everything here, events included,
// happens on the main thread. Destroying it closes the connection.
class WebSocket : public Tracked {
 public:
  using Limits = WebSocketLimits;
  using Headers = std::map<std::string, std::string>;

  // Throws std::invalid_argument for anything but a "wss" address or a "ws" address on this machine.
  explicit WebSocket(const std::string& url, Headers headers = {}, Limits limits = {});
  ~WebSocket() override;

  // Once. What follows is told by the events: open, then messages, then one close. A failed attempt gives an
  // error and a close.
  void Connect();
  // Messages leave in the order in which they were sent. Empty ones are not sent.
  void SendText(std::string text);
  void SendBinary(std::string bytes);
  // Ends the connection after what was sent before. No more events come.
  void Close();
  // Breaks off at once, as if the connection had failed.
  void CancelConnection();

  WebSocketState State() const { return state_; }

  Event<WebSocket&> OnOpenEvent;
  Event<WebSocket&, std::string> OnMessageEvent;
  Event<WebSocket&, std::string> OnBinaryEvent;
  Event<WebSocket&, std::string> OnErrorEvent;  // the reason
  Event<WebSocket&, WebSocketCloseCode, std::string> OnCloseEvent;

 private:
  class Link;
  std::shared_ptr<Link> link_;
  WebSocketState state_ = WebSocketState::Closed;
};

}  // namespace velomir
