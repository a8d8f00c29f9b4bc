#pragma once

#include <utility>  // Asio needs it

#include <boost/asio/io_context.hpp>
#include <boost/asio/local/stream_protocol.hpp>
#include <functional>
#include <optional>
#include <string>

namespace velomir::server {

// Where whoever runs the server says how orders stand: a socket beside the database, which only its owner can
// open. The server stores it between its other work, so neither has to wait for the other.
class OrderDesk {
 public:
  // Works a wish and returns what is to be said of it, in one line.
  using Work = std::function<std::string(const std::string& wish)>;

  OrderDesk(boost::asio::io_context& context, const std::string& database, Work work);
  ~OrderDesk();

  // The other side, in a program of its own. Null when no server is running.
  static std::optional<std::string> Ask(const std::string& database, const std::string& wish);

 private:
  using Protocol = boost::asio::local::stream_protocol;

  void Accept();
  void Serve(Protocol::socket socket);

  const std::string path_;
  Protocol::acceptor acceptor_;
  const Work work_;
};

}  // namespace velomir::server
