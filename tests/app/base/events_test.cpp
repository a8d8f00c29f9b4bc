#include <gtest/gtest.h>

#include <filesystem>
#include <map>
#include <regex>

#include "engine/files/files.h"
#include "places/places.h"

namespace velomir {
namespace {

// Each feature numbers its own events, and those of one hub share their numbers.
TEST(Events, HaveNumbersOfTheirOwn) {
  const std::regex event(R"re(constexpr (\w+)Event (\w+)\{(\d+)\})re");
  std::map<std::string, std::string> names;
  for (const auto& file : std::filesystem::directory_iterator(InSource("app/base/events"))) {
    const std::string code = ReadFile(file.path()).value();
    for (std::sregex_iterator found(code.begin(), code.end(), event), end; found != end; ++found) {
      std::string& name = names[found->str(1) + found->str(3)];
      EXPECT_EQ(name, "") << "and " << found->str(2) << " have the same number";
      name = found->str(2);
    }
  }
  EXPECT_GT(names.size(), 200u);
}

}  // namespace
}  // namespace velomir
