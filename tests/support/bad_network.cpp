#include "support/bad_network.h"

#include <poll.h>

#include <atomic>
#include <boost/asio/connect.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/write.hpp>
#include <condition_variable>
#include <deque>
#include <list>
#include <mutex>
#include <thread>

namespace velomir {
namespace {

namespace asio = boost::asio;
using asio::ip::tcp;
using Error = boost::system::error_code;

// What a websocket says next: its handshake at first, then frames. 0 while that isn't complete.
std::size_t MeasureNext(std::string_view bytes, bool isHandshake) {
  if (isHandshake) {
    const std::size_t end = bytes.find("\r\n\r\n");
    return end == bytes.npos ? 0 : end + 4;
  }
  if (bytes.size() < 2) return 0;
  const auto read = [&](std::size_t place) {
    return static_cast<std::size_t>(static_cast<unsigned char>(bytes[place]));
  };
  std::size_t length = read(1) & 127, head = 2;
  const std::size_t wide = length < 126 ? 0 : length == 126 ? 2 : 8;
  if (bytes.size() < head + wide) return 0;
  if (wide) length = 0;
  for (; head < 2 + wide; ++head) length = length << 8 | read(head);
  if (read(1) & 128) head += 4;
  return bytes.size() < head + length ? 0 : head + length;
}

// Not one that goes on with a message, or keeps the connection.
bool BeginsMessage(std::string_view frame) {
  const int kind = frame[0] & 15;
  return kind == 1 || kind == 2;
}

}  // namespace

struct BadNetwork::State {
  struct Line {
    explicit Line(asio::io_context& context) : client(context), server(context) {}
    tcp::socket client, server;
    int heldUntil = 0;  // so many are heard
  };

  std::string serverPort;
  std::vector<Trouble> troubles;
  std::size_t cutAfter = 0;
  std::atomic<std::chrono::milliseconds> lateness{std::chrono::milliseconds(20)};
  asio::io_context context;
  tcp::acceptor acceptor{context, {asio::ip::address_v4::loopback(), 0}};
  std::mutex mutex;
  std::condition_variable changed;
  std::list<Line> lines;
  std::list<std::thread> threads;
  int served = 0, heard = 0;  // connections, messages of clients
  bool isStopping = false;
  std::atomic<int> untilLoss[2] = {};  // by side; 0 if none is to be lost

  void Start(std::function<void()> work) { threads.emplace_back(std::move(work)); }

  void Accept() {
    for (std::size_t number = 0;; ++number) {
      tcp::socket socket(context);
      Error error;
      acceptor.accept(socket, error);
      std::lock_guard lock(mutex);
      if (error || isStopping) return;
      Line& line = lines.emplace_back(context);
      line.client = std::move(socket);
      const Trouble trouble = number < troubles.size() ? troubles[number] : Trouble::None;
      Start([this, &line, trouble] { Serve(line, trouble); });
    }
  }

  void Serve(Line& line, Trouble trouble) {
    Error error;
    char bytes[512];
    if (trouble == Trouble::Silent) return;
    if (trouble == Trouble::Garbage) {
      line.client.read_some(asio::buffer(bytes), error);
      asio::write(line.client, asio::buffer(std::string(3000, '\x81')), error);
      return End(line);
    }
    if (trouble == Trouble::Swapped)
      WaitFor(std::chrono::seconds(2), [this, before = served] { return served > before; });
    tcp::resolver resolver(context);
    asio::connect(line.server, resolver.resolve("127.0.0.1", serverPort), error);
    if (error) return End(line);
    for (tcp::socket* socket : {&line.client, &line.server}) socket->set_option(tcp::no_delay(true), error);
    {
      std::lock_guard lock(mutex);
      ++served;
      changed.notify_all();
      if (isStopping) return End(line);
      Start([this, &line] { PassMessages(line, line.client, line.server, Side::Client); });
    }
    if (trouble == Trouble::None) return PassMessages(line, line.server, line.client, Side::Server);
    Pass(line, line.server, line.client, trouble);
  }

  void PassMessages(Line& line, tcp::socket& from, tcp::socket& to, Side side) {
    Error error;
    std::string waiting;
    char bytes[4096];
    for (bool isHandshake = true; !error;) {
      waiting.append(bytes, from.read_some(asio::buffer(bytes), error));
      while (const std::size_t length = error ? 0 : MeasureNext(waiting, isHandshake)) {
        std::atomic<int>& left = untilLoss[static_cast<int>(side)];
        if (!isHandshake && BeginsMessage(waiting)) {
          if (left > 0 && --left == 0) return End(line);
          if (side == Side::Client) AwaitTurn(line);
        }
        asio::write(to, asio::buffer(waiting, length), error);
        waiting.erase(0, length);
        isHandshake = false;
      }
    }
    End(line);
  }

  void AwaitTurn(Line& line) {
    WaitFor(std::chrono::seconds(2), [&] { return heard >= line.heldUntil; });
    std::lock_guard lock(mutex);
    ++heard;
    changed.notify_all();
  }

  // What is late holds up nothing that follows.
  void Pass(Line& line, tcp::socket& from, tcp::socket& to, Trouble trouble) {
    using std::chrono::steady_clock;
    std::deque<std::pair<steady_clock::time_point, std::string>> onItsWay;
    Error error;
    char bytes[512];
    for (std::size_t passed = 0; !error;) {
      pollfd input{from.native_handle(), POLLIN, 0};
      poll(&input, 1, onItsWay.empty() ? -1 : 1);
      if (input.revents) {
        const std::size_t count = from.read_some(asio::buffer(bytes), error);
        const auto wait = trouble == Trouble::Late ? lateness.load() : std::chrono::milliseconds(0);
        onItsWay.emplace_back(steady_clock::now() + wait, std::string(bytes, count));
      }
      for (; !onItsWay.empty() && onItsWay.front().first <= steady_clock::now(); onItsWay.pop_front()) {
        std::string part = std::move(onItsWay.front().second);
        const bool isCut = trouble == Trouble::Cut && passed + part.size() > cutAfter;
        if (isCut) part.resize(cutAfter - passed);
        Error lost;
        asio::write(to, asio::buffer(part), lost);
        passed += part.size();
        if (isCut || lost) return End(line);
      }
    }
    End(line);
  }

  template<class Condition>
  void WaitFor(std::chrono::milliseconds time, Condition condition) {
    std::unique_lock lock(mutex);
    changed.wait_for(lock, time, [&] { return isStopping || condition(); });
  }

  static void End(Line& line) {
    Error error;
    line.client.shutdown(tcp::socket::shutdown_both, error);
    line.server.shutdown(tcp::socket::shutdown_both, error);
  }

  void Stop() {
    {
      std::lock_guard lock(mutex);
      isStopping = true;
      changed.notify_all();
      for (Line& line : lines) End(line);
    }
    ::shutdown(acceptor.native_handle(), SHUT_RDWR);
    for (auto& thread : threads) thread.join();
  }
};

BadNetwork::BadNetwork(std::string serverPort, std::vector<Trouble> troubles, std::size_t cutAfter)
    : state_(std::make_unique<State>()) {
  state_->serverPort = std::move(serverPort);
  state_->troubles = std::move(troubles);
  state_->cutAfter = cutAfter;
  state_->Start([state = state_.get()] { state->Accept(); });
}

BadNetwork::~BadNetwork() {
  state_->Stop();
}

void BadNetwork::Delay(std::chrono::milliseconds lateness) {
  state_->lateness = lateness;
}

std::string BadNetwork::Port() const {
  return std::to_string(state_->acceptor.local_endpoint().port());
}

void BadNetwork::LoseMessage(Side of, int after) {
  state_->untilLoss[static_cast<int>(of)] = after + 1;
}

bool BadNetwork::HasLostIt() const {
  return state_->untilLoss[0] == 0 && state_->untilLoss[1] == 0;
}

void BadNetwork::HoldBack(int messages) {
  std::lock_guard lock(state_->mutex);
  for (auto& line : state_->lines) line.heldUntil = state_->heard + messages;
}

}  // namespace velomir
