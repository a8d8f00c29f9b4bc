#include "engine/net/http.h"

#include <fmt/core.h>

#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http.hpp>
#include <map>
#include <optional>

#include "engine/base/global.h"
#include "engine/base/main_queue.h"
#include "engine/net/wire.h"

namespace velomir {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;

constexpr int kMostRedirections = 5;

// Callbacks stay on the main thread; a request knows the number of its own.
struct Waiting {
  std::map<std::uint64_t, Http::Done> callbacks;

  static std::uint64_t Add(Http::Done done) {
    // Goes on counting over restarts, so that a late answer never meets a new request.
    static std::uint64_t lastId = 0;
    Globals::Get<Waiting>().callbacks.emplace(++lastId, std::move(done));
    return lastId;
  }
  static void Answer(std::uint64_t id, const HttpResponse& response) {
    if (auto found = Globals::Get<Waiting>().callbacks.extract(id)) found.mapped()(response);
  }
};

struct Order {
  std::uint64_t id = 0;
  http::verb method = http::verb::get;
  std::string body;
  std::filesystem::path file;  // none to keep the answer in memory
  HttpLimits limits;
};

class Exchange : public std::enable_shared_from_this<Exchange> {
 public:
  explicit Exchange(Order order) : order_(std::move(order)) {}

  void Start(const std::string& address);

 private:
  template<class Function>
  auto Then(Function function) {
    return [self = shared_from_this(), function](NetError error, auto&&...) {
      if (!self->isOver_) function(error);
    };
  }

  void Ask(const std::string& address);
  void Send();
  void ReadHead();
  void ReadBody();
  bool Redirect();
  void End(const std::string& error);
  std::filesystem::path PartFile() const { return order_.file.string() + ".part"; }

  Order order_;
  Url url_;
  std::optional<Wire> wire_;
  asio::steady_timer deadline_{Network()};
  http::request<http::string_body> request_;
  beast::flat_buffer buffer_;
  std::optional<http::response_parser<http::empty_body>> head_;
  std::optional<http::response_parser<http::string_body>> text_;
  std::optional<http::response_parser<http::file_body>> download_;
  int status_ = 0;
  int redirections_ = 0;
  bool isOver_ = false;
};

void Exchange::Start(const std::string& address) {
  deadline_.expires_after(order_.limits.time);
  deadline_.async_wait(Then([this](NetError error) {
    if (!error) End("no answer in time");
  }));
  Ask(address);
}

void Exchange::Ask(const std::string& address) {
  const auto url = ParseUrl(address);
  if (!url || !url->scheme.starts_with("http")) return End("not a web address");
  if (!url->IsSecure() && !url->IsThisMachine()) return End("not a secure address");
  if (order_.limits.hosts && !url->IsAt(*order_.limits.hosts)) return End("not an allowed host");
  url_ = *url;
  wire_.emplace();
  wire_->Open(url_, Then([this](NetError error) { error ? End(error.message()) : Send(); }));
}

void Exchange::Send() {
  request_ = {order_.method, url_.target, 11};
  request_.set(http::field::host, url_.HostAndPort());
  request_.set(http::field::user_agent, "Velomir");
  if (order_.method == http::verb::post) {
    request_.set(http::field::content_type, "application/x-www-form-urlencoded");
    request_.body() = order_.body;
  }
  request_.keep_alive(false);
  request_.prepare_payload();
  http::async_write(*wire_, request_,
                    Then([this](NetError error) { error ? End(error.message()) : ReadHead(); }));
}

void Exchange::ReadHead() {
  buffer_.clear();
  head_.emplace();
  head_->body_limit(order_.limits.bytes);
  http::async_read_header(*wire_, buffer_, *head_, Then([this](NetError error) {
    if (error) return End(error.message());
    status_ = head_->get().result_int();
    if (!Redirect()) ReadBody();
  }));
}

bool Exchange::Redirect() {
  const auto place = head_->get()[http::field::location];
  if (order_.method != http::verb::get || status_ / 100 != 3 || place.empty()) return false;
  if (++redirections_ > kMostRedirections) {
    End("too many redirections");
    return true;
  }
  std::string address(place);
  if (address.starts_with("//")) {
    address = url_.scheme + ":" + address;
  } else if (address.starts_with('/')) {
    address = url_.scheme + "://" + url_.HostAndPort() + address;
  }
  wire_->Abort();
  Ask(address);
  return true;
}

void Exchange::ReadBody() {
  const auto finished = Then([this](NetError error) { End(error ? error.message() : ""); });
  if (order_.file.empty() || status_ != 200) {
    text_.emplace(std::move(*head_));
    return http::async_read(*wire_, buffer_, *text_, finished);
  }
  download_.emplace(std::move(*head_));
  NetError error;
  download_->get().body().open(PartFile().c_str(), beast::file_mode::write, error);
  if (error) return End("cannot write " + PartFile().string() + ": " + error.message());
  http::async_read(*wire_, buffer_, *download_, finished);
}

void Exchange::End(const std::string& error) {
  isOver_ = true;
  deadline_.cancel();
  if (wire_) wire_->Abort();
  HttpResponse response{.status = status_, .error = error};
  if (text_ && error.empty()) response.body = std::move(text_->get().body());
  if (download_) {
    download_->get().body().close();
    std::error_code failure;
    if (error.empty()) {
      std::filesystem::rename(PartFile(), order_.file, failure);
      if (failure) response.error = failure.message();
    }
    if (!response.error.empty()) std::filesystem::remove(PartFile(), failure);
  }
  MainQueue::Post([id = order_.id, response = std::move(response)] { Waiting::Answer(id, response); });
}

void Start(const std::string& url, Http::Done done, Order order) {
  order.id = Waiting::Add(std::move(done));
  asio::post(Network(),
             [url, exchange = std::make_shared<Exchange>(std::move(order))] { exchange->Start(url); });
}

}  // namespace

void Http::Get(const std::string& url, Done done, HttpLimits limits) {
  velomir::Start(url, std::move(done), {.limits = limits});
}

void Http::Post(const std::string& url, std::string form, Done done, HttpLimits limits) {
  velomir::Start(url, std::move(done),
                 {.method = http::verb::post, .body = std::move(form), .limits = limits});
}

void Http::Download(const std::string& url, const std::filesystem::path& file, Done done, HttpLimits limits) {
  velomir::Start(url, std::move(done), {.file = file, .limits = limits});
}

std::string FormField(std::string_view name, std::string_view value) {
  const auto escape = [](std::string_view text) {
    std::string result;
    for (const unsigned char c : text) {
      if (std::isalnum(c) || std::string_view("-._*").find(c) != std::string_view::npos) {
        result += static_cast<char>(c);
      } else if (c == ' ') {
        result += '+';
      } else {
        result += fmt::format("%{:02X}", c);
      }
    }
    return result;
  };
  return escape(name) + "=" + escape(value);
}

}  // namespace velomir
