#pragma once

#include <utility>  // Asio needs it

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/http/empty_body.hpp>
#include <boost/beast/http/parser.hpp>
#include <boost/beast/websocket/stream.hpp>
#include <chrono>
#include <deque>
#include <memory>
#include <string>

#include "server/game.h"

namespace velomir::server {

class Listener;

// One websocket. Lives as long as something is being read or written.
class Connection : public std::enable_shared_from_this<Connection> {
 public:
  Connection(boost::asio::ip::tcp::socket socket, Listener& listener);

  void Start();
  // The message that has arrived. The next one is read after that.
  std::string TakeMessage();
  void ReadAfter(std::chrono::steady_clock::duration pause);
  void Send(std::string text);
  void Close();
  // Once everything has been written.
  void CloseLater();

  // Whether it is receiving an unusually long message.
  bool IsHeavy() const;

  // Where the player is. A proxy on this machine names the address. One phone or Wi-Fi has any number of long
  // ones that begin alike, and one home any number of these: its network is what all of them have in common.
  const std::string& GetAddress() const { return address_; }
  const std::string& GetNetwork() const { return network_; }
  size_t GetUnread() const { return outgoingBytes_; }

  Session session;

 private:
  void Upgrade();
  void SendDocument();
  void Read();
  void ReadOn();
  void CountCrumb();
  void ExpectEnd();
  void Write();
  void Drop(size_t frames);

  boost::beast::websocket::stream<boost::beast::tcp_stream> socket_;
  Listener& listener_;
  boost::beast::flat_buffer buffer_;
  boost::beast::http::request_parser<boost::beast::http::empty_body>
      request_;  // whatever follows it isn't read
  std::string address_ = "127.0.0.1", network_ = address_;
  struct Frame {
    std::string bytes;
    bool isBinary;
  };
  std::deque<Frame> outgoing_;
  size_t outgoingBytes_ = 0;
  std::chrono::steady_clock::time_point writeStart_;
  bool mustClose_ = false;
  boost::asio::steady_timer pause_, loginEnd_;
  int crumbs_ = 0;         // read lately, beyond what messages may have
  bool isBinary_ = false;  // answers take the form of the latest message
};

}  // namespace velomir::server
