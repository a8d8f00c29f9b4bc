#include "reserve/platform/search_util.h"

#include <gmock/gmock.h>

#include "framework/core/app.h"
#include "framework/platform/channel.h"

namespace velomir {
namespace {

// Remembers the pages that it is asked to open.
struct Browser : Host {
  std::vector<std::string> pages;

  std::optional<Value> Call(const std::string& method, const Values& values) override {
    if (!method.ends_with("openWebPage")) return std::nullopt;
    if (!values.empty()) pages.push_back(std::get<std::string>(values[0]));
    return Value();
  }
};

TEST(SearchUtil, SearchesForAnErrorAsItIsWritten) {
  auto* browser = new Browser;
  Host::Use(Owned<Host>(browser));
  Channel::Init();
  SearchUtil::ExceptionSearch("a&b #1%s {}");
  EXPECT_THAT(browser->pages, testing::SizeIs(4));
  EXPECT_THAT(browser->pages, testing::Each(testing::EndsWith("?q=a%26b%20%231%25s%20%7B%7D")));
}

}  // namespace
}  // namespace velomir
