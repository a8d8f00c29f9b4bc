#include "server/connection.h"

#include <algorithm>
#include <boost/beast/http/read.hpp>
#include <boost/beast/http/write.hpp>
#include <boost/beast/websocket.hpp>

#include "server/listener.h"
#include "server/log.h"

namespace velomir::server {

namespace beast = boost::beast;
namespace http = beast::http;
namespace websocket = beast::websocket;
using Error = boost::system::error_code;

using SteadyClock = std::chrono::steady_clock;

constexpr size_t kUsualMessage = Most::bytesOfLogin;
// Memory grows with what has arrived, not with what was announced.
constexpr size_t kPiece = 4096;
constexpr std::chrono::seconds kLongestMessage(30), kLongestLogin(60);
// Each piece takes time, however short it is. Games send messages whole, and networks part them into longer
// ones.
constexpr size_t kCrumb = 256;
constexpr int kCrumbsOfMessage = 10, kMostCrumbs = 1000;
// A peer that doesn't read its answers is let go.
constexpr size_t kMostUnread = 1 << 19;
constexpr std::chrono::seconds kLongestWrite(30);

namespace {

// Proxies add the address that they see at the end, perhaps on a line of its own; all before it may be
// invented.
std::string LastAddress(const http::fields& head) {
  const auto [begin, end] = head.equal_range("X-Forwarded-For");
  if (begin == end) return "";
  const auto value = std::prev(end)->value();
  std::string_view forwardedFor(value.data(), value.size());
  forwardedFor.remove_prefix(forwardedFor.find_last_of(", ") + 1);
  constexpr size_t kLongest = 45;
  return std::string(forwardedFor.substr(0, kLongest));
}

// What long addresses have in common that begin with so many bytes. Short ones stay as they are.
std::string BeginningOf(const std::string& text, size_t size) {
  Error isNone;
  const auto address = boost::asio::ip::make_address_v6(text, isNone);
  if (isNone || address.is_v4_mapped()) return text;
  auto bytes = address.to_bytes();
  std::fill(bytes.begin() + size, bytes.end(), 0);
  return boost::asio::ip::address_v6(bytes).to_string();
}

}  // namespace

Connection::Connection(boost::asio::ip::tcp::socket socket, Listener& listener)
    : socket_(std::move(socket)),
      listener_(listener),
      pause_(socket_.get_executor()),
      loginEnd_(socket_.get_executor()) {
  auto& lowest = beast::get_lowest_layer(socket_).socket();
  lowest.set_option(boost::asio::ip::tcp::no_delay(true));
  // What isn't read waits here, where it is counted, and not in the system.
  lowest.set_option(boost::asio::socket_base::send_buffer_size(1 << 15));
}

void Connection::Start() {
  loginEnd_.expires_after(kLongestLogin);
  loginEnd_.async_wait([connection = weak_from_this()](Error error) {
    const auto self = connection.lock();
    if (!error && self && !self->session.player) self->Close();
  });
  beast::get_lowest_layer(socket_).expires_after(std::chrono::seconds(10));
  http::async_read_header(socket_.next_layer(), buffer_, request_,
                          [self = shared_from_this()](Error error, size_t) {
                            if (!error) self->Upgrade();
                          });
}

void Connection::Upgrade() {
  const auto& request = request_.get();
  if (!websocket::is_upgrade(request)) return SendDocument();
  if (request.target() != "/8006/" && request.target() != "/8056/") return Close();
  if (const std::string address = LastAddress(request); !address.empty()) {
    constexpr size_t kOfPhone = 8, kOfNetwork = 6;
    address_ = BeginningOf(address, kOfPhone);
    network_ = BeginningOf(address, kOfNetwork);
  }
  listener_.MakeRoomFor(*this);
  buffer_.clear();  // nobody may speak before the handshake has ended
  beast::get_lowest_layer(socket_).expires_never();
  socket_.set_option(websocket::stream_base::timeout::suggested(beast::role_type::server));
  socket_.control_callback([this](websocket::frame_type, beast::string_view) { CountCrumb(); });
  socket_.async_accept(request, [self = shared_from_this()](Error error) {
    if (!error) self->Read();
  });
}

// A plain web request: a game asks for newer tables.
void Connection::SendDocument() {
  const auto response = std::make_shared<http::response<http::string_body>>();
  response->body() = listener_.FindDocument(std::string(request_.get().target()));
  response->result(response->body().empty() ? http::status::not_found : http::status::ok);
  response->prepare_payload();
  http::async_write(socket_.next_layer(), *response,
                    [self = shared_from_this(), response](Error, size_t) { self->Close(); });
}

void Connection::Read() {
  socket_.read_message_max(session.player ? Most::bytes : Most::bytesOfLogin);
  ReadOn();
}

// A message that has begun comes to its end, or the connection does.
void Connection::ReadOn() {
  socket_.async_read_some(buffer_, kPiece, [self = shared_from_this()](Error error, size_t count) {
    if (error) return;
    if (count < kCrumb) self->CountCrumb();
    if (self->socket_.is_message_done()) {
      self->pause_.cancel();
      return self->listener_.Add(self);
    }
    if (self->buffer_.size() == count) self->ExpectEnd();
    if (self->IsHeavy() && self->buffer_.size() - count <= kUsualMessage) self->listener_.AddHeavy(self);
    self->ReadOn();
  });
}

void Connection::CountCrumb() {
  if (++crumbs_ > kMostCrumbs) Close();
}

bool Connection::IsHeavy() const {
  return buffer_.size() > kUsualMessage;
}

void Connection::ExpectEnd() {
  pause_.expires_after(kLongestMessage);
  pause_.async_wait([connection = weak_from_this()](Error error) {
    const auto self = connection.lock();
    if (!error && self) self->Close();
  });
}

std::string Connection::TakeMessage() {
  const std::string_view frame(static_cast<const char*>(buffer_.data().data()), buffer_.size());
  isBinary_ = socket_.got_binary();
  std::string text = isBinary_ ? listener_.Cipher().Decode(frame) : std::string(frame);
  crumbs_ = std::max(crumbs_ - kCrumbsOfMessage, 0);
  buffer_.clear();
  if (buffer_.capacity() > kPiece) buffer_.shrink_to_fit();
  return text;
}

void Connection::ReadAfter(SteadyClock::duration pause) {
  if (pause <= SteadyClock::duration::zero()) return Read();
  pause_.expires_after(pause);
  pause_.async_wait([self = shared_from_this()](Error error) {
    if (!error) self->Read();
  });
}

void Connection::Send(std::string text) {
  const bool isStuck = !outgoing_.empty() && SteadyClock::now() - writeStart_ > kLongestWrite;
  if (isStuck || outgoingBytes_ > kMostUnread) return Close();
  outgoing_.push_back({isBinary_ ? listener_.Cipher().Encode(text) : std::move(text), isBinary_});
  outgoingBytes_ += outgoing_.back().bytes.size();
  listener_.CountUnread(static_cast<int64_t>(outgoing_.back().bytes.size()));
  if (outgoing_.size() == 1) Write();
}

void Connection::Write() {
  writeStart_ = SteadyClock::now();
  socket_.binary(outgoing_.front().isBinary);
  socket_.async_write(boost::asio::buffer(outgoing_.front().bytes),
                      [self = shared_from_this()](Error error, size_t) {
                        self->Drop(error ? self->outgoing_.size() : 1);
                        if (!self->outgoing_.empty()) return self->Write();
                        if (self->mustClose_) self->Close();
                      });
}

void Connection::Drop(size_t frames) {
  for (; frames > 0; --frames) {
    const size_t size = outgoing_.front().bytes.size();
    outgoing_.pop_front();
    outgoingBytes_ -= size;
    listener_.CountUnread(-static_cast<int64_t>(size));
  }
}

void Connection::Close() {
  pause_.cancel();
  beast::get_lowest_layer(socket_).close();
}

void Connection::CloseLater() {
  mustClose_ = true;
  if (outgoing_.empty()) Close();
}

}  // namespace velomir::server
