#include "engine/net/websocket.h"

#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core/buffers_to_string.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/websocket.hpp>
#include <deque>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/base/main_queue.h"
#include "engine/net/wire.h"

namespace velomir {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;

constexpr std::chrono::seconds kCloseTime{3};

WebSocketCloseCode ParseCloseCodeEnum(int code) {
  const bool isKnown = code == 0 || (code >= 1000 && code <= 1011) || code == 1015;
  return isKnown ? static_cast<WebSocketCloseCode>(code) : WebSocketCloseCode::Undefined;
}

}  // namespace

const char* NameOf(WebSocketCloseCode code) {
  static constexpr const char* kNames[] = {
      "Normal",   "Away",        "ProtocolError",   "UnsupportedData", "Undefined",          "NoStatus",
      "Abnormal", "InvalidData", "PolicyViolation", "TooBig",          "MandatoryExtension", "ServerError"};
  if (code == WebSocketCloseCode::NotSet) return "NotSet";
  if (code == WebSocketCloseCode::TlsHandshakeFailure) return "TlsHandshakeFailure";
  return kNames[static_cast<int>(code) - static_cast<int>(WebSocketCloseCode::Normal)];
}

// The connection itself. It lives on the network thread for as long as something is under way.
class WebSocket::Link : public std::enable_shared_from_this<Link> {
 public:
  Link(WebSocket* owner, Url url, Headers headers, Limits limits)
      : owner(owner), url_(std::move(url)), headers_(std::move(headers)), limits_(limits) {}

  // For the main thread only; none once the owner wants to hear no more.
  WebSocket* owner;

  // Runs a step on the network thread.
  template<class... Params, class... Args>
  void Post(void (Link::*step)(Params...), Args... args) {
    asio::post(Network(), [self = shared_from_this(), step, ... args = std::move(args)]() mutable {
      if (!self->isOver_) (self.get()->*step)(std::move(args)...);
    });
  }

  void Start();
  void Send(std::string bytes, bool isText);
  void Close();
  void Cancel() { Fail("cancelled"); }

 private:
  struct Message {
    std::string bytes;
    bool isText;
  };

  // A continuation that keeps the link and does nothing once it is over.
  template<class Function>
  auto Then(Function function) {
    return [self = shared_from_this(), function](NetError error, auto&&...) {
      if (!self->isOver_) function(error);
    };
  }

  void Shake();
  void Read();
  void Received(NetError error);
  void Write();
  void Leave();
  void Limit(std::chrono::milliseconds time, const char* what);
  void Relax();
  void Fail(const std::string& reason, WebSocketCloseCode code = WebSocketCloseCode::Abnormal);
  void End(WebSocketCloseCode code, const std::string& reason);
  void Tell(std::function<void(WebSocket&)> event);

  const Url url_;
  const Headers headers_;
  const Limits limits_;
  beast::websocket::stream<Wire> stream_;
  asio::steady_timer deadline_{Network()};
  beast::flat_buffer received_;
  std::deque<Message> unsent_;
  bool isOpen_ = false;
  bool isWriting_ = false;
  bool isLeaving_ = false;
  bool isOver_ = false;
};

void WebSocket::Link::Start() {
  Limit(limits_.connectTime, "no connection in time");
  stream_.next_layer().Open(url_, Then([this](NetError error) { error ? Fail(error.message()) : Shake(); }));
}

void WebSocket::Link::Shake() {
  Limit(limits_.answerTime, "the server did not answer in time");
  stream_.read_message_max(limits_.messageBytes);
  stream_.set_option(
      beast::websocket::stream_base::decorator([this](beast::websocket::request_type& request) {
        for (const auto& [name, value] : headers_) request.set(name, value);
      }));
  stream_.async_handshake(url_.HostAndPort(), url_.target, Then([this](NetError error) {
                            if (error) return Fail(error.message());
                            Relax();
                            isOpen_ = true;
                            Tell([](WebSocket& socket) {
                              socket.state_ = WebSocketState::Open;
                              socket.OnOpenEvent(socket);
                            });
                            Read();
                            Write();
                          }));
}

void WebSocket::Link::Read() {
  stream_.async_read(received_, Then([this](NetError error) { Received(error); }));
}

void WebSocket::Link::Received(NetError error) {
  if (isLeaving_) return;
  if (error == beast::websocket::error::closed) {
    return End(ParseCloseCodeEnum(stream_.reason().code), "WebSocketMessageType.Close");
  }
  if (error == beast::websocket::error::message_too_big) {
    return Fail(fmt::format("the server sent a message of more than {} bytes", limits_.messageBytes),
                WebSocketCloseCode::TooBig);
  }
  if (error) return Fail(error.message());
  Tell([isText = stream_.got_text(), bytes = beast::buffers_to_string(received_.data())](WebSocket& socket) {
    (isText ? socket.OnMessageEvent : socket.OnBinaryEvent)(socket, bytes);
  });
  received_.clear();
  Read();
}

void WebSocket::Link::Send(std::string bytes, bool isText) {
  unsent_.push_back({std::move(bytes), isText});
  Write();
}

void WebSocket::Link::Write() {
  if (!isOpen_ || isWriting_) return;
  if (unsent_.empty()) {
    if (isLeaving_) Leave();
    return;
  }
  isWriting_ = true;
  Limit(limits_.sendTime, "a message could not be sent in time");
  stream_.text(unsent_.front().isText);
  stream_.async_write(asio::buffer(unsent_.front().bytes), Then([this](NetError error) {
                        if (error) return Fail(error.message());
                        Relax();
                        isWriting_ = false;
                        unsent_.pop_front();
                        Write();
                      }));
}

void WebSocket::Link::Close() {
  isLeaving_ = true;
  if (!isOpen_) return End(WebSocketCloseCode::Normal, "");
  Write();
}

void WebSocket::Link::Leave() {
  isWriting_ = true;
  Limit(kCloseTime, "the server did not answer the goodbye");
  stream_.async_close(beast::websocket::close_code::normal,
                      Then([this](NetError) { End(WebSocketCloseCode::Normal, ""); }));
}

void WebSocket::Link::Limit(std::chrono::milliseconds time, const char* what) {
  deadline_.expires_after(time);
  deadline_.async_wait(Then([this, what](NetError) {
    // A wait that was called off reports so, or nothing when it had just expired; the new time tells.
    if (deadline_.expiry() <= std::chrono::steady_clock::now()) Fail(what);
  }));
}

void WebSocket::Link::Relax() {
  deadline_.expires_at(std::chrono::steady_clock::time_point::max());
}

void WebSocket::Link::Fail(const std::string& reason, WebSocketCloseCode code) {
  if (!isLeaving_) LogUtil::LogWarning("[WebSocket]{}: {}", url_.ForLog(), reason);
  if (!isOpen_) Tell([reason](WebSocket& socket) { socket.OnErrorEvent(socket, reason); });
  End(code, reason);
}

void WebSocket::Link::End(WebSocketCloseCode code, const std::string& reason) {
  isOver_ = true;
  deadline_.cancel();
  stream_.next_layer().Abort();
  Tell([code, reason](WebSocket& socket) {
    socket.state_ = WebSocketState::Closed;
    socket.OnCloseEvent(socket, code, reason);
  });
}

void WebSocket::Link::Tell(std::function<void(WebSocket&)> event) {
  MainQueue::Post([self = shared_from_this(), event = std::move(event)] {
    if (self->owner) event(*self->owner);
  });
}

WebSocket::WebSocket(const std::string& address, Headers headers, Limits limits) {
  const auto url = ParseUrl(address);
  if (!url || !url->scheme.starts_with("ws"))
    throw std::invalid_argument("Unsupported protocol: " + address.substr(0, address.find(':')));
  if (!url->IsSecure() && !url->IsThisMachine()) {
    throw std::invalid_argument("A connection to another machine must be a secure one: " + url->ForLog());
  }
  link_ = std::make_shared<Link>(this, *url, std::move(headers), limits);
}

WebSocket::~WebSocket() {
  Close();
}

void WebSocket::Connect() {
  state_ = WebSocketState::Connecting;
  link_->Post(&Link::Start);
}

void WebSocket::SendText(std::string text) {
  if (!text.empty()) link_->Post(&Link::Send, std::move(text), true);
}

void WebSocket::SendBinary(std::string bytes) {
  if (!bytes.empty()) link_->Post(&Link::Send, std::move(bytes), false);
}

void WebSocket::Close() {
  if (!link_->owner) return;
  link_->owner = nullptr;
  state_ = WebSocketState::Closed;
  link_->Post(&Link::Close);
}

void WebSocket::CancelConnection() {
  link_->Post(&Link::Cancel);
}

}  // namespace velomir
