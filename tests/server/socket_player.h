#pragma once

#include <utility>  // Asio needs it

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/websocket.hpp>

#include "server/frame.h"
#include "server/game.h"

namespace velomir::server {

inline const FrameCipher testCipher("0123456789abcdef", "fedcba9876543210");

// A player at the other end of a real socket; waits for each answer. A proxy may name their `address`, after
// the one that they invent.
class SocketPlayer {
 public:
  explicit SocketPlayer(uint16_t port, bool binary = true, std::string path = "/8006/",
                        const std::string& address = "")
      : binary_(binary) {
    socket_.next_layer().connect({boost::asio::ip::address_v4::loopback(), port});
    if (!address.empty())
      socket_.set_option(boost::beast::websocket::stream_base::decorator(
          [&](boost::beast::websocket::request_type& request) {
            request.insert("X-Forwarded-For", "invented " + std::to_string(std::rand()));
            request.insert("X-Forwarded-For", address);
          }));
    socket_.handshake("127.0.0.1", path);
    socket_.binary(binary);
  }

  void Send(const Json& message) { SendFrame(binary_ ? testCipher.Encode(message.dump()) : message.dump()); }
  void SendFrame(const std::string& frame) { socket_.write(boost::asio::buffer(frame)); }
  // Of a message that never ends.
  void SendPart(const std::string& part) { socket_.write_some(false, boost::asio::buffer(part)); }

  Json Receive() {
    boost::beast::flat_buffer buffer;
    socket_.read(buffer);
    std::string_view frame(static_cast<const char*>(buffer.data().data()), buffer.size());
    return Json::parse(socket_.got_binary() ? testCipher.Decode(frame) : std::string(frame));
  }

  Json LogIn() { return Ask({{"type", "C2S_reg_login"}, {"data", {{"extra_fields", {"invite"}}}}}); }
  Json Ask(const Json& message) {
    Send(message);
    return Receive();
  }

 private:
  static inline boost::asio::io_context context_;  // each would take three files
  boost::beast::websocket::stream<boost::asio::ip::tcp::socket> socket_{context_};
  bool binary_;
};

}  // namespace velomir::server
