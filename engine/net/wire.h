#pragma once

#include <utility>

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/websocket/teardown.hpp>
#include <functional>
#include <optional>

#include "engine/net/url.h"

// Only for the .cpp files of this folder: the libraries behind it are heavy.

namespace velomir {

using NetError = boost::system::error_code;

// All connections live on one thread. It runs as long as the process and never waits for anybody.
boost::asio::io_context& Network();

// A TCP connection, enciphered when its address asks for it, so that what stands on it is written once.
class Wire {
 public:
  using executor_type = boost::beast::tcp_stream::executor_type;
  using next_layer_type = boost::beast::tcp_stream;
  using Done = std::function<void(NetError)>;

  Wire() : resolver_(Network()), tcp_(Network()) {}

  // Looks the host up, connects and, for a secure address, checks the certificate and the host's name. The
  // caller keeps the wire until `done` is called.
  void Open(const Url& url, Done done);
  // Ends what is under way; it reports an error.
  void Abort();

  executor_type get_executor() { return tcp_.get_executor(); }
  next_layer_type& next_layer() { return tcp_; }
  const next_layer_type& next_layer() const { return tcp_; }

  template<class Buffers, class Handler>
  void async_read_some(const Buffers& buffers, Handler&& handler) {
    if (tls_) return tls_->async_read_some(buffers, std::forward<Handler>(handler));
    tcp_.async_read_some(buffers, std::forward<Handler>(handler));
  }
  template<class Buffers, class Handler>
  void async_write_some(const Buffers& buffers, Handler&& handler) {
    if (tls_) return tls_->async_write_some(buffers, std::forward<Handler>(handler));
    tcp_.async_write_some(buffers, std::forward<Handler>(handler));
  }

  // NOLINTBEGIN(readability-identifier-naming): Beast asks for these names.
  // How a websocket ends the connection below it. The peer has said goodbye already, so nothing is awaited.
  template<class Handler>
  friend void async_teardown(boost::beast::role_type, Wire& wire, Handler&& handler) {
    wire.Abort();
    boost::asio::post(wire.get_executor(),
                      boost::beast::bind_front_handler(std::forward<Handler>(handler), NetError()));
  }
  friend void teardown(boost::beast::role_type, Wire& wire, NetError&) { wire.Abort(); }
  // NOLINTEND(readability-identifier-naming)

 private:
  void StartTls(const std::string& host, Done done);

  boost::asio::ip::tcp::resolver resolver_;
  boost::beast::tcp_stream tcp_;
  std::optional<boost::asio::ssl::stream<boost::beast::tcp_stream&>> tls_;
};

}  // namespace velomir
