#include "reserve/net/web_socket_exceptions.h"

namespace velomir {

std::exception_ptr WebSocketHelpers::GetErrorMessageFromCode(int errorCode, std::exception_ptr inner) {
  using State = WebSocketInvalidStateException;
  switch (errorCode) {
    case -1:
      return std::make_exception_ptr(WebSocketUnexpectedException("WebSocket instance not found.", inner));
    case -2:
      return std::make_exception_ptr(State("WebSocket is already connected or in connecting state.", inner));
    case -3:
      return std::make_exception_ptr(State("WebSocket is not connected.", inner));
    case -4:
      return std::make_exception_ptr(State("WebSocket is already closing.", inner));
    case -5:
      return std::make_exception_ptr(State("WebSocket is already closed.", inner));
    case -6:
      return std::make_exception_ptr(State("WebSocket is not in open state.", inner));
    case -7:
      return std::make_exception_ptr(WebSocketInvalidArgumentException(
          "Cannot close WebSocket. An invalid code was specified or reason is too long.", inner));
    default:
      return std::make_exception_ptr(WebSocketUnexpectedException("Unknown error.", inner));
  }
}

}  // namespace velomir
