#include "framework/core/json_config_parser.h"

#include <gtest/gtest.h>

#include "engine/base/global.h"
#include "engine/files/files.h"
#include "framework/core/base64.h"
#include "framework/core/cipher.h"
#include "support/expect_error.h"

namespace velomir {
namespace {

struct Row {
  int id = 0;
  std::string name = "none";
  FIELDS(Row, id, name)
};

class JsonConfigParserTest : public testing::Test {
 protected:
  static std::string Encode(std::string_view json) {
    EncryptConst::Get() = {"0123456789abcdef", "fedcba9876543210"};
    return Base64EncodeUtil::Base64Encode(AESEncryptUtil::Encrypt(json));
  }
  static std::string FirstName() { return JsonConfigParser::ParseConfig<Row>("Prop").at(0).name; }

  const std::filesystem::path downloaded_ = DataFolder() / "tables.bytes";
  const std::string builtIn_ = Encode(R"({"Prop":[{"id":1,"name":"built in"},{"id":2,"new":true}]})");
};

TEST_F(JsonConfigParserTest, ReadsTheBuiltInDocument) {
  EXPECT_FALSE(JsonConfigParser::IsLoaded());
  JsonConfigParser::Load(downloaded_, builtIn_);
  EXPECT_TRUE(JsonConfigParser::IsLoaded());
  const auto rows = JsonConfigParser::ParseConfig<Row>("Prop");
  ASSERT_EQ(rows.size(), 2u);
  EXPECT_EQ(rows[0].name, "built in");
  EXPECT_EQ(rows[1].name, "none");
  EXPECT_THROW(JsonConfigParser::ParseConfig<Row>("Missing"), std::out_of_range);
}

TEST_F(JsonConfigParserTest, PrefersADownloadedDocumentThatIsSound) {
  WriteFile(downloaded_, Encode(R"({"Prop":[{"id":1,"name":"downloaded"}]})"));
  JsonConfigParser::Load(downloaded_, builtIn_);
  EXPECT_EQ(FirstName(), "downloaded");

  for (const std::string& damaged :
       {std::string("<html>"), Encode("{\"Prop\":"), Encode("[]"), std::string()}) {
    WriteFile(downloaded_, damaged);
    ExpectError("JsonConfigParser");
    JsonConfigParser::Load(downloaded_, builtIn_);
    EXPECT_EQ(FirstName(), "built in");
    EXPECT_FALSE(ReadFile(downloaded_));
  }
}

TEST_F(JsonConfigParserTest, FailsWithoutAnyDocument) {
  EXPECT_THROW(JsonConfigParser::Load(downloaded_, "damaged"), std::invalid_argument);
}

}  // namespace
}  // namespace velomir
