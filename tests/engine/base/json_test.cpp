#include "engine/base/json.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

namespace velomir {
namespace {

struct Inner {
  int count = 3;
  std::string name;
  FIELDS(Inner, count, name)
};

struct Outer {
  bool isOn = false;
  std::uint8_t small = 5;
  std::int64_t big = 0;
  double rate = 1.5;
  std::vector<Inner> list;
  std::map<int, std::string> names;
  std::optional<Inner> maybe;
  std::shared_ptr<Outer> next;
  std::string default_ = "x";
  float share = 0;
  std::map<std::string, AnyJson> anything;
  FIELDS(Outer, isOn, small, big, rate, list, names, maybe, next, default_, share, anything)
};

TEST(Json, ReadsBackWhatItWrote) {
  Outer value{.isOn = true, .small = 9, .big = -5'000'000'000, .rate = 0.25, .list = {{1, "a"}, {2, "b"}}};
  value.names = {{-1, "minus"}, {7, "seven"}};
  value.maybe = Inner{8, "maybe"};
  value.next = std::make_shared<Outer>();
  value.share = 0.1f;
  value.anything = {{"cell", {R"(["PpCard",3,"reward"])"}}, {"none", {}}};
  Outer copy;
  ASSERT_TRUE(SerializeUtil::ToObject(SerializeUtil::ToJson(value), copy));
  EXPECT_EQ(SerializeUtil::ToJson(copy), SerializeUtil::ToJson(value));
  EXPECT_EQ(copy.big, -5'000'000'000);
  EXPECT_EQ(copy.names[-1], "minus");
  for (const char* part :
       {R"("default":"x")", R"("share":0.1,)", R"({"cell":["PpCard",3,"reward"],"none":null})"}) {
    EXPECT_NE(SerializeUtil::ToJson(value).find(part), std::string::npos) << part;
  }
}

TEST(Json, KeepsDefaultsForWhatIsMissingOrOfAnotherType) {
  Outer value;
  ASSERT_TRUE(SerializeUtil::ToObject(R"({"small":300,"big":"12","rate":{},"list":[{"name":"n"},null,4],
                               "maybe":null,"unknown":[1],"isOn":[true]})",
                                      value));
  EXPECT_EQ(value.small, 5);
  EXPECT_EQ(value.big, 12);
  EXPECT_EQ(value.rate, 1.5);
  ASSERT_EQ(value.list.size(), 3u);
  EXPECT_EQ(value.list[0].count, 3);
  EXPECT_FALSE(value.maybe);
  EXPECT_FALSE(value.isOn);
}

TEST(Json, RefusesBrokenAndEndlesslyDeepTexts) {
  Outer value;
  for (std::string text : {std::string("{\"big\":"), std::string("\xff\xfe"), std::string(200'000, '[')}) {
    EXPECT_FALSE(SerializeUtil::ToObject(text, value));
  }
  EXPECT_FALSE(SerializeUtil::ToObject(std::string(100'000, '[') + std::string(100'000, ']'), value));
}

}  // namespace
}  // namespace velomir
