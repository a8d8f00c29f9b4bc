#include "server/connection.h"

#include <boost/beast/http/read.hpp>
#include <boost/beast/websocket.hpp>

#include "server/listener.h"
#include "server/log.h"

namespace velomir::server {

namespace beast = boost::beast;
namespace http = beast::http;
namespace websocket = beast::websocket;
using Error = boost::system::error_code;

constexpr size_t largestMessage = 1 << 20;
// A peer that doesn't read its answers is let go.
constexpr size_t longestQueue = 4096;

Connection::Connection(boost::asio::ip::tcp::socket socket, Listener& listener)
    : socket_(std::move(socket)), listener_(listener) {
  beast::get_lowest_layer(socket_).socket().set_option(boost::asio::ip::tcp::no_delay(true));
  socket_.read_message_max(largestMessage);
}

void Connection::Start() {
  beast::get_lowest_layer(socket_).expires_after(std::chrono::seconds(10));
  http::async_read(socket_.next_layer(), buffer_, request_, [self = shared_from_this()](Error error, size_t) {
    if (!error) self->Upgrade();
  });
}

void Connection::Upgrade() {
  bool known = request_.target() == "/8006/" || request_.target() == "/8056/";
  if (!known || !websocket::is_upgrade(request_)) return Close();
  buffer_.clear();  // nobody may speak before the handshake has ended
  beast::get_lowest_layer(socket_).expires_never();
  socket_.set_option(websocket::stream_base::timeout::suggested(beast::role_type::server));
  socket_.async_accept(request_, [self = shared_from_this()](Error error) {
    if (!error) self->Read();
  });
}

void Connection::Read() {
  socket_.async_read(buffer_, [self = shared_from_this()](Error error, size_t) {
    if (!error) self->Handle();
  });
}

void Connection::Handle() {
  std::string_view frame(static_cast<const char*>(buffer_.data().data()), buffer_.size());
  isBinary_ = socket_.got_binary();
  try {
    listener_.Handle(shared_from_this(), isBinary_ ? listener_.Cipher().Decode(frame) : std::string(frame));
  } catch (const std::exception& error) {
    Log("A connection is closed: {}", error.what());
    return Close();
  }
  buffer_.consume(buffer_.size());
  Read();
}

void Connection::Send(std::string text) {
  if (outgoing_.size() >= longestQueue) return Close();
  outgoing_.push_back({isBinary_ ? listener_.Cipher().Encode(text) : std::move(text), isBinary_});
  if (outgoing_.size() == 1) Write();
}

void Connection::Write() {
  socket_.binary(outgoing_.front().isBinary);
  socket_.async_write(boost::asio::buffer(outgoing_.front().bytes),
                      [self = shared_from_this()](Error error, size_t) {
                        if (error) return;
                        self->outgoing_.pop_front();
                        if (!self->outgoing_.empty()) self->Write();
                      });
}

void Connection::Close() {
  beast::get_lowest_layer(socket_).close();
}

}  // namespace velomir::server
