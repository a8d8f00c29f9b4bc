#include "server/listener.h"

#include <algorithm>
#include <boost/asio/post.hpp>
#include <chrono>

#include "server/connection.h"
#include "server/log.h"
#include "server/request.h"
#include "server/updates.h"

namespace velomir::server {

using boost::asio::ip::tcp;
using SteadyClock = std::chrono::steady_clock;

// Of the server's time. Families and phone networks have one address for many players.
constexpr double kShareOfPlayer = 0.1, kShareOfAddress = 0.5;
// Nobody rests who isn't further ahead of their share. The game's start takes a tenth of it.
constexpr std::chrono::seconds kMostAhead(1);
// The disk has to write and keep them.
constexpr std::chrono::microseconds kTimeOfRow(200);
// Nobody waits longer for the answers of others.
constexpr std::chrono::milliseconds kLongestBatch(5);

namespace {

// How long this thread has worked, whatever else the machine did, with the time for what it has stored.
std::chrono::nanoseconds WorkTime(const Database& database) {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return std::chrono::seconds(time.tv_sec) + std::chrono::nanoseconds(time.tv_nsec) +
         database.CountChanges() * kTimeOfRow;
}

// Of those who are meant, when there are so many.
void EndOldest(std::vector<std::weak_ptr<Connection>>& connections, int64_t most,
               const std::function<bool(const Connection&)>& isMeant) {
  const auto isOne = [&](const auto& one) {
    const auto connection = one.lock();
    return connection && isMeant(*connection);
  };
  if (std::ranges::count_if(connections, isOne) < most) return;
  const auto oldest = std::ranges::find_if(connections, isOne);
  if (const auto connection = oldest->lock()) connection->Close();
  connections.erase(oldest);
}

// All who haven't logged in yet share what their address has as a player.
std::string SenderOf(const Connection& connection) {
  const int64_t player = connection.session.player;
  return player ? std::to_string(player) : "from " + connection.GetAddress();
}

}  // namespace

Listener::Listener(boost::asio::io_context& context, uint16_t port, Game& game, FrameCipher cipher,
                   size_t most)
    : context_(context),
      pause_(context),
      acceptor_(context, tcp::endpoint(boost::asio::ip::address_v4::loopback(), port)),
      game_(game),
      cipher_(std::move(cipher)),
      most_(most),
      document_(cipher_.EncodeDocument(game_.tables.Document())),
      players_(kShareOfPlayer),
      addresses_(kShareOfAddress) {
  game_.webAddress = "http://127.0.0.1:" + std::to_string(Port());
  Accept();
}

Listener::~Listener() = default;

std::string Listener::FindDocument(std::string_view path) const {
  return path == PathOf(game_.tables) ? document_ : "";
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
  if (connections_.size() >= most_) EndSilent(1, [](const Connection&) { return true; });
  std::erase_if(connections_, [](const auto& connection) { return connection.expired(); });
  auto connection = std::make_shared<Connection>(std::move(socket), *this);
  connections_.push_back(connection);
  silent_.push_back(connection);
  connection->Start();
}

// A game logs in as soon as it has heard of the connection. After a restart all phones of a school or a phone
// network do so at once, from one address. Beyond that, whoever is silent only holds the connections.
void Listener::MakeRoomFor(const Connection& newcomer) {
  const auto most = static_cast<int64_t>(std::clamp<size_t>(most_ / 5, 1, 1000));
  EndSilent(most + 1, [&](const Connection& one) { return one.GetAddress() == newcomer.GetAddress(); });
}

void Listener::EndSilent(int64_t most, const std::function<bool(const Connection&)>& isMeant) {
  std::erase_if(silent_, [](const auto& one) {
    const auto connection = one.lock();
    return !connection || connection->session.player;
  });
  EndOldest(silent_, most, isMeant);
}

// Long messages are rare and soon over. Whoever stops within one doesn't hold the memory that others need.
void Listener::AddHeavy(const std::shared_ptr<Connection>& connection) {
  constexpr size_t kMost = 200;
  std::erase_if(heavy_, [](const auto& one) {
    const auto known = one.lock();
    return !known || !known->IsHeavy();
  });
  heavy_.push_back(connection);
  if (heavy_.size() <= kMost) return;
  if (const auto oldest = heavy_.front().lock()) oldest->Close();
  heavy_.erase(heavy_.begin());
}

// Most players read at once. Whoever lets most lie here goes before the memory is full.
void Listener::CountUnread(int64_t bytes) {
  constexpr int64_t kMost = 1 << 25;
  unread_ += bytes;
  if (bytes < 0 || unread_ <= kMost || connections_.empty()) return;
  const auto unreadOf = [](const auto& one) {
    const auto connection = one.lock();
    return connection ? connection->GetUnread() : 0;
  };
  const auto last = std::ranges::max_element(connections_, {}, unreadOf);
  if (const auto connection = last->lock()) connection->Close();
}

bool Listener::IsFull() {
  if (connections_.size() <= most_) return false;
  std::erase_if(connections_, [](const auto& connection) { return connection.expired(); });
  return connections_.size() > most_;
}

// The client waits, says so to the player, and tries again.
void Listener::TurnAway(Connection& connection) {
  const Refusal reason = MustWait(30);
  connection.Send(Message("S2C_reg_login", reason.data, reason.what()).dump());
  connection.CloseLater();
}

void Listener::Add(std::shared_ptr<Connection> connection) {
  waiting_.push_back(std::move(connection));
  if (std::exchange(isWorking_, true)) return;
  batchEnd_ = SteadyClock::now() + kLongestBatch;
  boost::asio::post(context_, [this] { Work(); });
}

// Each step comes behind everything that is ready to be read by then.
void Listener::Work() {
  if (waiting_.empty() || SteadyClock::now() > batchEnd_) {
    Commit();
    batchEnd_ = SteadyClock::now() + kLongestBatch;
  }
  isWorking_ = !waiting_.empty();
  if (!isWorking_) return;
  HandleInTurn();
  boost::asio::post(context_, [this] { Work(); });
}

void Listener::HandleInTurn() {
  std::vector<std::pair<SteadyClock::duration, std::shared_ptr<Connection>>> turns;
  for (auto& connection : std::exchange(waiting_, {})) {
    const auto ahead =
        players_.GetAhead(SenderOf(*connection)) + addresses_.GetAhead(connection->GetAddress());
    turns.emplace_back(ahead, std::move(connection));
  }
  std::ranges::stable_sort(turns, {}, [](const auto& turn) { return turn.first; });
  for (auto& [ahead, connection] : turns) {
    if (SteadyClock::now() > batchEnd_)
      waiting_.push_back(std::move(connection));
    else
      Handle(connection);
  }
}

void Listener::Handle(const std::shared_ptr<Connection>& connection) {
  const auto start = WorkTime(game_.database);
  // The message may begin or end a session.
  const std::string sender = SenderOf(*connection);
  try {
    Answer(connection);
  } catch (const std::exception& error) {
    Log("A connection is closed: {}", error.what());
    return connection->Close();
  }
  // A player has a phone or two. Lost connections end by themselves, but a program could hold any number.
  constexpr int64_t kMostOfPlayer = 20;
  if (const int64_t player = connection->session.player; player && sender != SenderOf(*connection))
    EndOldest(connections_, kMostOfPlayer + 1, [=](const auto& one) { return one.session.player == player; });
  const auto work = WorkTime(game_.database) - start;
  players_.Spend(sender, work);
  addresses_.Spend(connection->GetAddress(), work);
  connection->ReadAfter(players_.GetAhead(SenderOf(*connection)) - kMostAhead);
}

void Listener::Answer(const std::shared_ptr<Connection>& connection) {
  const std::string text = connection->TakeMessage();
  if (!connection->session.player && IsFull()) return TurnAway(*connection);
  connection->session.network = connection->GetNetwork();
  for (std::string& answer : game_.Handle(connection->session, text))
    answers_.emplace_back(connection, std::move(answer));
  for (const Letter& letter : game_.TakeLetters()) Deliver(letter);
}

void Listener::Deliver(const Letter& letter) {
  for (const auto& one : connections_) {
    auto connection = one.lock();
    if (connection && connection->session.player == letter.player &&
        (letter.sender.empty() || connection->session.phone != letter.sender))
      answers_.emplace_back(std::move(connection), letter.text);
  }
}

void Listener::Commit() {
  auto answers = std::exchange(answers_, {});
  try {
    game_.Commit();
  } catch (const std::exception& error) {
    Log("Nothing could be stored, so all connections end: {}", error.what());
    return EndAll();
  }
  for (auto& [connection, answer] : answers) connection->Send(std::move(answer));
}

// Players come back and say again what wasn't answered.
void Listener::EndAll() {
  waiting_.clear();
  for (const auto& one : connections_)
    if (auto connection = one.lock()) connection->Close();
}

}  // namespace velomir::server
