#include "engine/net/wire.h"

#include <openssl/crypto.h>

#include <atomic>
#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/ssl/host_name_verification.hpp>
#include <thread>

#include "engine/base/guard.h"
#include "engine/net/tls.h"

namespace velomir {
namespace {

namespace asio = boost::asio;

// Nothing here is ever destroyed: the thread may be in the middle of something when the process ends.
struct NetworkThread {
  asio::io_context context{1};
  asio::executor_work_guard<asio::io_context::executor_type> work = asio::make_work_guard(context);

  NetworkThread() {
    OPENSSL_init_crypto(OPENSSL_INIT_NO_ATEXIT, nullptr);
    std::thread([this] {
      while (!Guarded("Network", [this] { context.run(); })) continue;
    }).detach();
  }
};

asio::ssl::context& TlsContext() {
  static auto* context = [] {
    auto* made = new asio::ssl::context(asio::ssl::context::tls_client);
    made->set_options(asio::ssl::context::no_tlsv1 | asio::ssl::context::no_tlsv1_1);
    made->set_default_verify_paths();
    made->set_verify_mode(asio::ssl::verify_peer);
    return made;
  }();
  return *context;
}

std::atomic<bool> isDateDoubtful = false;

bool IsAddress(const std::string& host) {
  NetError error;
  asio::ip::make_address(host, error);
  return !error;
}

}  // namespace

asio::io_context& Network() {
  static auto* thread = new NetworkThread;
  return thread->context;
}

void TrustAuthority(std::string_view pem) {
  Network();
  TlsContext().add_certificate_authority(asio::buffer(pem.data(), pem.size()));
}

bool IsDateDoubtful() {
  return isDateDoubtful;
}

void Wire::Open(const Url& url, Done done) {
  isDateDoubtful = false;
  resolver_.async_resolve(url.host, url.port, [this, url, done](NetError error, const auto& places) {
    if (error) return done(error);
    tcp_.async_connect(places, [this, url, done](NetError error, const auto&) {
      // Else a small message waits until the one before it is confirmed.
      if (!error) tcp_.socket().set_option(asio::ip::tcp::no_delay(true), error);
      if (error || !url.IsSecure()) return done(error);
      StartTls(url.host, done);
    });
  });
}

void Wire::StartTls(const std::string& host, Done done) {
  tls_.emplace(tcp_, TlsContext());
  // A number is no server name, but the certificate is checked for it all the same.
  if (!IsAddress(host)) SSL_set_tlsext_host_name(tls_->native_handle(), host.c_str());
  tls_->set_verify_callback(asio::ssl::host_name_verification(host));
  tls_->async_handshake(asio::ssl::stream_base::client, [this, done](NetError error) {
    const long verdict = SSL_get_verify_result(tls_->native_handle());
    isDateDoubtful = verdict == X509_V_ERR_CERT_NOT_YET_VALID || verdict == X509_V_ERR_CERT_HAS_EXPIRED;
    done(error);
  });
}

void Wire::Abort() {
  resolver_.cancel();
  tcp_.close();
}

}  // namespace velomir
