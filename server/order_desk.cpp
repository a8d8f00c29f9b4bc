#include "server/order_desk.h"

#include <sys/stat.h>
#include <unistd.h>

#include <boost/asio/buffers_iterator.hpp>
#include <boost/asio/read_until.hpp>
#include <boost/asio/streambuf.hpp>
#include <boost/asio/write.hpp>
#include <memory>

#include "server/log.h"

namespace velomir::server {
namespace {

using Error = boost::system::error_code;

std::string PathOf(const std::string& database) {
  return database + ".orders";
}

std::string TakeLine(boost::asio::streambuf& buffer, size_t length) {
  return {static_cast<const char*>(buffer.data().data()), length - 1};
}

}  // namespace

OrderDesk::OrderDesk(boost::asio::io_context& context, const std::string& database, Work work)
    : path_(PathOf(database)), acceptor_(context), work_(std::move(work)) {
  try {
    unlink(path_.c_str());
    acceptor_.open();
    acceptor_.bind(path_);
    chmod(path_.c_str(), S_IRUSR | S_IWUSR);
    acceptor_.listen();
    Accept();
  } catch (const std::exception& error) {
    Log("Orders can't be set while this server runs: {} ({})", error.what(), path_);
  }
}

OrderDesk::~OrderDesk() {
  unlink(path_.c_str());
}

void OrderDesk::Accept() {
  acceptor_.async_accept([this](Error error, Protocol::socket socket) {
    if (error) return;
    Serve(std::move(socket));
    Accept();
  });
}

void OrderDesk::Serve(Protocol::socket socket) {
  struct Visit {
    Protocol::socket socket;
    boost::asio::streambuf text{4096};
    std::string answer;
  };
  const auto visit = std::make_shared<Visit>(std::move(socket));
  boost::asio::async_read_until(visit->socket, visit->text, '\n', [this, visit](Error error, size_t length) {
    if (error) return;
    visit->answer = work_(TakeLine(visit->text, length)) + '\n';
    boost::asio::async_write(visit->socket, boost::asio::buffer(visit->answer), [visit](Error, size_t) {});
  });
}

std::optional<std::string> OrderDesk::Ask(const std::string& database, const std::string& wish) {
  boost::asio::io_context context;
  Protocol::socket socket(context);
  Error isClosed;
  const std::string path = PathOf(database);
  if (path.size() >= sizeof(sockaddr_un::sun_path) || socket.connect(path, isClosed)) return std::nullopt;
  boost::asio::write(socket, boost::asio::buffer(wish + '\n'));
  boost::asio::streambuf answer;
  return TakeLine(answer, boost::asio::read_until(socket, answer, '\n'));
}

}  // namespace velomir::server
