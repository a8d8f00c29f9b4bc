#include "support/test_server.h"

#include <fmt/core.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <list>
#include <mutex>
#include <sstream>
#include <thread>

namespace velomir {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
using asio::ip::tcp;

template<class Stream>
class Peer : public TestPeer {
 public:
  explicit Peer(Stream& stream) : stream_(stream), socket_(stream) {}

  std::string AcceptWebSocket() override {
    beast::http::request<beast::http::string_body> request;
    beast::http::read(stream_, buffer_, request);
    socket_.accept(request);
    return fmt::format("{}", (std::ostringstream() << request.base()).str());
  }
  Message Read() override {
    beast::flat_buffer message;
    socket_.read(message);
    return {beast::buffers_to_string(message.data()), socket_.got_text()};
  }
  void Write(const Message& message) override {
    socket_.text(message.isText);
    socket_.write(asio::buffer(message.bytes));
  }
  void Close(int code) override { socket_.close(static_cast<beast::websocket::close_code>(code)); }

  std::string ReadRequest() override {
    beast::http::request<beast::http::string_body> request;
    beast::http::read(stream_, buffer_, request);
    return (std::ostringstream() << request).str();
  }
  void WriteRaw(std::string_view bytes) override {
    asio::write(stream_, asio::buffer(bytes.data(), bytes.size()));
  }
  void WaitForEnd() override {
    char bytes[1024];
    boost::system::error_code error;
    while (!error) stream_.read_some(asio::buffer(bytes), error);
  }

 private:
  Stream& stream_;
  beast::websocket::stream<Stream&> socket_;
  beast::flat_buffer buffer_;
};

struct Identity {
  EVP_PKEY* key = EVP_EC_gen("P-256");
  X509* certificate = X509_new();

  Identity(const std::string& host, int days) {
    X509_set_version(certificate, 2);
    ASN1_INTEGER_set(X509_get_serialNumber(certificate), 1);
    X509_gmtime_adj(X509_getm_notBefore(certificate), days * 86400 - 3600);
    X509_gmtime_adj(X509_getm_notAfter(certificate), days * 86400 + 3600);
    X509_set_pubkey(certificate, key);
    // Authorities are looked up by their name, so each gets one of its own.
    static std::atomic<int> count = 0;
    X509_NAME* name = X509_get_subject_name(certificate);
    const auto add = [name](const char* field, const std::string& value) {
      const auto* bytes = reinterpret_cast<const unsigned char*>(value.c_str());
      X509_NAME_add_entry_by_txt(name, field, MBSTRING_UTF8, bytes, -1, -1, 0);
    };
    add("CN", host);
    add("O", fmt::format("Test {}", ++count));
    X509_set_issuer_name(certificate, name);
    X509_EXTENSION* names =
        X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, ("DNS:" + host).c_str());
    X509_add_ext(certificate, names, -1);
    X509_EXTENSION_free(names);
    X509_sign(certificate, key, EVP_sha256());
  }
  ~Identity() {
    X509_free(certificate);
    EVP_PKEY_free(key);
  }
  Identity(const Identity&) = delete;
};

// A connection has a second handle of its own, so that it can be ended while its thread uses or closes it.
struct Connection {
  explicit Connection(tcp::socket accepted)
      : socket(std::move(accepted)), handle(dup(socket.native_handle())) {}
  ~Connection() { close(handle); }
  void End() { shutdown(handle, SHUT_RDWR); }

  tcp::socket socket;
  const int handle;
};

}  // namespace

struct TestServer::State {
  asio::io_context context;
  tcp::acceptor acceptor{context, {asio::ip::address_v4::loopback(), 0}};
  Serve serve;
  std::unique_ptr<Identity> identity;
  std::mutex mutex;
  std::list<Connection> connections;
  std::list<std::thread> threads;
  bool isStopping = false;
  std::thread accepting;

  void Accept() {
    while (true) {
      tcp::socket socket(context);
      boost::system::error_code error;
      acceptor.accept(socket, error);
      std::lock_guard lock(mutex);
      if (error || isStopping) return;
      Connection& connection = connections.emplace_back(std::move(socket));
      threads.emplace_back([this, &connection] {
        Talk(connection.socket);
        connection.End();
      });
    }
  }

  void Talk(tcp::socket& socket) {
    try {
      if (identity) {
        asio::ssl::context tls(asio::ssl::context::tls_server);
        SSL_CTX_use_certificate(tls.native_handle(), identity->certificate);
        SSL_CTX_use_PrivateKey(tls.native_handle(), identity->key);
        asio::ssl::stream<tcp::socket&> stream(socket, tls);
        stream.handshake(asio::ssl::stream_base::server);
        Peer<decltype(stream)> peer(stream);
        serve(peer);
      } else {
        Peer<tcp::socket> peer(socket);
        serve(peer);
      }
    } catch (const std::exception&) {
      // The other side is gone, as some tests want it.
    }
  }

  void Stop() {
    {
      std::lock_guard lock(mutex);
      isStopping = true;
      for (Connection& connection : connections) connection.End();
    }
    shutdown(acceptor.native_handle(), SHUT_RDWR);
    accepting.join();
    for (auto& thread : threads) thread.join();
  }
};

TestServer::TestServer(Serve serve, const std::string& certifiedHost, int days)
    : state_(std::make_unique<State>()) {
  state_->serve = std::move(serve);
  if (!certifiedHost.empty()) state_->identity = std::make_unique<Identity>(certifiedHost, days);
  state_->accepting = std::thread([state = state_.get()] { state->Accept(); });
}

TestServer::~TestServer() {
  state_->Stop();
}

std::string TestServer::Url(std::string_view scheme, std::string_view target) const {
  return fmt::format("{}://localhost:{}{}", scheme, Port(), target);
}

std::string TestServer::Port() const {
  return std::to_string(state_->acceptor.local_endpoint().port());
}

std::string TestServer::Certificate() const {
  std::unique_ptr<BIO, int (*)(BIO*)> memory(BIO_new(BIO_s_mem()), BIO_free);
  PEM_write_bio_X509(memory.get(), state_->identity->certificate);
  char* text = nullptr;
  const long size = BIO_get_mem_data(memory.get(), &text);
  return std::string(text, size);
}

}  // namespace velomir
