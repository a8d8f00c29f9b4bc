#include "server/listener.h"

#include <boost/asio/post.hpp>

#include "server/connection.h"
#include "server/log.h"

namespace velomir {

using boost::asio::ip::tcp;

Listener::Listener(boost::asio::io_context& context, uint16_t port, Game& game, FrameCipher cipher)
    : context_(context),
      acceptor_(context, tcp::endpoint(boost::asio::ip::address_v4::loopback(), port)),
      game_(game),
      cipher_(std::move(cipher)) {
  Accept();
}

Listener::~Listener() = default;

void Listener::Accept() {
  acceptor_.async_accept([this](boost::system::error_code error, tcp::socket socket) {
    if (error == boost::asio::error::operation_aborted) return;
    if (error)
      Log("A connection could not be taken: {}", error.message());
    else
      std::make_shared<Connection>(std::move(socket), *this)->Start();
    Accept();
  });
}

void Listener::Handle(const std::shared_ptr<Connection>& connection, std::string_view text) {
  std::string answer = game_.Handle(connection->session, text);
  if (!answer.empty()) answers_.emplace_back(connection, std::move(answer));
  if (committing_) return;
  committing_ = true;
  // Behind everything that is ready to be handled now.
  boost::asio::post(context_, [this] { Commit(); });
}

void Listener::Commit() {
  committing_ = false;
  game_.Commit();
  for (auto& [connection, answer] : std::exchange(answers_, {})) connection->Send(std::move(answer));
}

}  // namespace velomir
