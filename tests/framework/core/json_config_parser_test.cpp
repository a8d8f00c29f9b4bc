#include "framework/core/json_config_parser.h"

#include <gtest/gtest.h>

#include "engine/base/global.h"
#include "framework/core/base64.h"
#include "framework/core/cipher.h"

namespace velomir {
namespace {

struct ParsedRow {
  int id = 0;
  std::string name = "none";
  FIELDS(ParsedRow, id, name)
};

class JsonConfigParserTest : public testing::Test {
 protected:
  static std::string Encode(std::string_view json) {
    EncryptConst::Get() = {"0123456789abcdef", "fedcba9876543210"};
    return Base64EncodeUtil::Base64Encode(AESEncryptUtil::Encrypt(json));
  }
};

TEST_F(JsonConfigParserTest, ReadsTheRowsOfATable) {
  EXPECT_FALSE(JsonConfigParser::IsLoaded());
  JsonConfigParser::Load(Encode(R"({"Prop":[{"id":1,"name":"wand"},{"id":2,"new":true}]})"));
  EXPECT_TRUE(JsonConfigParser::IsLoaded());
  const auto rows = JsonConfigParser::ParseConfig<ParsedRow>("Prop");
  ASSERT_EQ(rows.size(), 2u);
  EXPECT_EQ(rows[0].name, "wand");
  EXPECT_EQ(rows[1].name, "none");
  EXPECT_THROW(JsonConfigParser::ParseConfig<ParsedRow>("Missing"), std::out_of_range);
}

TEST_F(JsonConfigParserTest, KeepsWhatItHasWhenADocumentIsDamaged) {
  JsonConfigParser::Load(Encode(R"({"Prop":[{"id":1}]})"));
  for (const std::string& damaged :
       {std::string("<html>"), Encode("{\"Prop\":"), Encode("[]"), std::string()}) {
    EXPECT_ANY_THROW(JsonConfigParser::Load(damaged));
    EXPECT_EQ(JsonConfigParser::ParseConfig<ParsedRow>("Prop").size(), 1u);
  }
}

}  // namespace
}  // namespace velomir
