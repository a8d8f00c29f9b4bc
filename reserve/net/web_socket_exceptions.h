#pragma once

#include <exception>
#include <stdexcept>

namespace velomir {

// What a websocket client's error numbers mean, with the failure behind them.
struct WebSocketException : std::runtime_error {
  explicit WebSocketException(const char* message, std::exception_ptr inner = nullptr)
      : std::runtime_error(message), inner(std::move(inner)) {}
  std::exception_ptr inner;
};
struct WebSocketUnexpectedException : WebSocketException {
  using WebSocketException::WebSocketException;
};
struct WebSocketInvalidStateException : WebSocketException {
  using WebSocketException::WebSocketException;
};
struct WebSocketInvalidArgumentException : WebSocketException {
  using WebSocketException::WebSocketException;
};

struct WebSocketHelpers {
  // For std::rethrow_exception.
  static std::exception_ptr GetErrorMessageFromCode(int errorCode, std::exception_ptr inner = nullptr);
};

}  // namespace velomir
