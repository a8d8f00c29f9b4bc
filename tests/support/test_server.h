#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace velomir {

// A connection as a test's server sees it. Calls wait, and throw when the other side is gone.
class TestPeer {
 public:
  struct Message {
    std::string bytes;
    bool isText = true;
  };

  virtual ~TestPeer() = default;

  // Answers the opening handshake of a websocket; returns the request's head.
  virtual std::string AcceptWebSocket() = 0;
  virtual Message Read() = 0;
  virtual void Write(const Message& message) = 0;
  virtual void Close(int code) = 0;

  // Below any protocol. A request is returned with its body.
  virtual std::string ReadRequest() = 0;
  virtual void WriteRaw(std::string_view bytes) = 0;
  // Returns when the other side has ended the connection.
  virtual void WaitForEnd() = 0;
};

// A server on a port of its own that gives each connection a thread. With the name of a host it speaks TLS,
// with a certificate for that host that nobody trusts yet. It is of today, or of so many days later.
class TestServer {
 public:
  using Serve = std::function<void(TestPeer&)>;
  explicit TestServer(Serve serve, const std::string& certifiedHost = "", int days = 0);
  ~TestServer();

  std::string Url(std::string_view scheme, std::string_view target = "/") const;
  std::string Port() const;
  std::string Certificate() const;

 private:
  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace velomir
