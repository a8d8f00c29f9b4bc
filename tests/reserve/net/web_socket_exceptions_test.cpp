#include "reserve/net/web_socket_exceptions.h"

#include <gtest/gtest.h>

namespace velomir {
namespace {

TEST(WebSocketHelpers, TellsWhatANumberMeans) {
  const auto fail = [](int code) { std::rethrow_exception(WebSocketHelpers::GetErrorMessageFromCode(code)); };
  EXPECT_THROW(fail(-1), WebSocketUnexpectedException);
  EXPECT_THROW(fail(-5), WebSocketInvalidStateException);
  EXPECT_THROW(fail(-7), WebSocketInvalidArgumentException);
  EXPECT_THROW(fail(5), WebSocketUnexpectedException);
}

}  // namespace
}  // namespace velomir
