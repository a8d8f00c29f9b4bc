#include "server/listener.h"

#include <boost/asio/post.hpp>
#include <chrono>

#include "server/connection.h"
#include "server/log.h"
#include "server/request.h"
#include "server/updates.h"

namespace velomir::server {

using boost::asio::ip::tcp;

Listener::Listener(boost::asio::io_context& context, uint16_t port, Game& game, FrameCipher cipher,
                   size_t most)
    : context_(context),
      pause_(context),
      acceptor_(context, tcp::endpoint(boost::asio::ip::address_v4::loopback(), port)),
      game_(game),
      cipher_(std::move(cipher)),
      most_(most) {
  game_.webAddress = "http://127.0.0.1:" + std::to_string(Port());
  Accept();
}

Listener::~Listener() = default;

std::string Listener::FindDocument(std::string_view path) const {
  return path == PathOf(game_.tables) ? cipher_.EncodeDocument(game_.tables.Document()) : "";
}

void Listener::Accept() {
  acceptor_.async_accept([this](boost::system::error_code error, tcp::socket socket) {
    if (error == boost::asio::error::operation_aborted) return;
    if (error) return AcceptLater(error);
    Welcome(std::move(socket));
    Accept();
  });
}

// Too many connections are open, for example: the next attempt would fail at once, too.
void Listener::AcceptLater(boost::system::error_code reason) {
  Log("A connection could not be taken: {}", reason.message());
  pause_.expires_after(std::chrono::seconds(1));
  pause_.async_wait([this](boost::system::error_code error) {
    if (!error) Accept();
  });
}

void Listener::Welcome(tcp::socket socket) {
  std::erase_if(connections_, [](const auto& connection) { return connection.expired(); });
  auto connection = std::make_shared<Connection>(std::move(socket), *this);
  connections_.push_back(connection);
  connection->Start();
}

// The client waits, says so to the player, and tries again.
void Listener::TurnAway(Connection& connection) {
  constexpr int wait = 30;  // seconds
  connection.Send(Message("S2C_reg_login", {{"must_delay", wait}}, "RELOGIN MUST DELAY").dump());
  connection.CloseLater();
}

void Listener::Handle(const std::shared_ptr<Connection>& connection, std::string_view text) {
  if (!connection->session.player && connections_.size() > most_) return TurnAway(*connection);
  for (std::string& answer : game_.Handle(connection->session, text))
    answers_.emplace_back(connection, std::move(answer));
  for (const Letter& letter : game_.TakeLetters()) Deliver(letter);
  if (committing_) return;
  committing_ = true;
  // Behind everything that is ready to be handled now.
  boost::asio::post(context_, [this] { Commit(); });
}

void Listener::Deliver(const Letter& letter) {
  for (const auto& one : connections_) {
    auto connection = one.lock();
    int64_t player = connection ? connection->session.player : 0;
    bool meant = letter.player ? player == letter.player : player && player != letter.sender;
    if (meant) answers_.emplace_back(std::move(connection), letter.text);
  }
}

void Listener::Commit() {
  committing_ = false;
  auto answers = std::exchange(answers_, {});
  try {
    game_.Commit();
  } catch (const std::exception& error) {
    // Players come back and say again what wasn't answered.
    Log("Nothing could be stored, so all connections end: {}", error.what());
    for (const auto& one : connections_)
      if (auto connection = one.lock()) connection->Close();
    return;
  }
  for (auto& [connection, answer] : answers) connection->Send(std::move(answer));
}

}  // namespace velomir::server
