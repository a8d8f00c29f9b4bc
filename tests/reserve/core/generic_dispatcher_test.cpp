/*
 * Checks that a listener registered under a number is called just when the dispatched arguments
 * have its types, and no longer once removed.
 */
#include "reserve/core/generic_dispatcher.h"

#include <gtest/gtest.h>

#include "support/expect_error.h"

namespace velomir {
namespace {

struct Hub : BaseGenericDispatcher<Hub> {};

TEST(GenericDispatcher, ATypedListenerHearsJustItsTypes) {
  Tracked ear;
  std::string log;
  const Callback<int, std::string> listener(&ear,
                                            [&](int n, std::string s) { log += s + std::to_string(n); });
  Hub::Instance()->AddListener(1, listener);
  Hub::Instance()->Dispatch(1, 5, std::string("a"));
  // An int without the string does not fit the listener, so an error is reported instead of a
  // call.
  ExpectError("other types");
  Hub::Instance()->Dispatch(1, 5);
  Hub::Instance()->RemoveListener(1, listener);
  Hub::Instance()->Dispatch(1, 6, std::string("b"));
  EXPECT_EQ(log, "a5");
}

}  // namespace
}  // namespace velomir
