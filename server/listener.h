#pragma once

#include <utility>  // Asio needs it

#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "server/budget.h"
#include "server/frame.h"
#include "server/game.h"

namespace velomir::server {

class Connection;

// Takes players' connections on this machine. All work is done in batches: messages that have arrived
// together are handled in one transaction, and their answers leave when it is on the disk. Who has caused the
// least work comes first, over however many connections, so nobody can hold up the others.
class Listener {
 public:
  // Beyond `most` connections, new players hear that they have to wait.
  Listener(boost::asio::io_context& context, uint16_t port, Game& game, FrameCipher cipher,
           size_t most = 1000);
  ~Listener();

  uint16_t Port() const { return acceptor_.local_endpoint().port(); }

  // Called by connections whose address is known now.
  void MakeRoomFor(const Connection& newcomer);
  // Called by connections that have become heavy.
  void AddHeavy(const std::shared_ptr<Connection>& connection);
  // Called by connections, with the bytes that wait for their peer, or no longer do.
  void CountUnread(int64_t bytes);
  // Called by connections, with a message.
  void Add(std::shared_ptr<Connection> connection);
  const FrameCipher& Cipher() const { return cipher_; }
  // Stores what was handled so far, and sends the answers.
  void Commit();
  // What a web request for this path gets; nothing for unknown ones.
  std::string FindDocument(std::string_view path) const;

 private:
  void Accept();
  void AcceptLater(boost::system::error_code reason);
  void Welcome(boost::asio::ip::tcp::socket socket);
  void EndSilent(int64_t most, const std::function<bool(const Connection&)>& isMeant);
  bool IsFull();
  void TurnAway(Connection& connection);
  void Work();
  void HandleInTurn();
  void Handle(const std::shared_ptr<Connection>& connection);
  void Answer(const std::shared_ptr<Connection>& connection);
  void Deliver(const Letter& letter);
  void EndAll();

  boost::asio::io_context& context_;
  boost::asio::steady_timer pause_;
  boost::asio::ip::tcp::acceptor acceptor_;
  Game& game_;
  FrameCipher cipher_;
  size_t most_;
  std::string document_;  // the tables
  std::vector<std::weak_ptr<Connection>> connections_;
  std::vector<std::weak_ptr<Connection>> silent_;     // who haven't logged in yet, the oldest first
  std::vector<std::weak_ptr<Connection>> heavy_;      // the oldest first
  std::vector<std::shared_ptr<Connection>> waiting_;  // with a message each
  std::vector<std::pair<std::shared_ptr<Connection>, std::string>> answers_;
  std::chrono::steady_clock::time_point batchEnd_;
  bool isWorking_ = false;
  int64_t unread_ = 0;
  Budget players_, addresses_;
};

}  // namespace velomir::server
