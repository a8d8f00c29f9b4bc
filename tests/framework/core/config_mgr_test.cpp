#include "framework/core/config_mgr.h"

#include <gtest/gtest.h>

#include "engine/files/assets_folder.h"
#include "engine/files/files.h"
#include "framework/core/app_const.h"
#include "framework/core/base64.h"
#include "framework/core/cipher.h"
#include "framework/core/dispatcher.h"
#include "support/expect_error.h"
#include "support/temporary_folder.h"

namespace velomir {
namespace {

struct PriceVO : BaseVO {
  static constexpr const char* voName = "Price";
  const char* VOName() const override { return voName; }
  int amount = 0;
  FIELDS(PriceVO, id, key, amount)

  static void InitVOStatic(const std::vector<PriceVO>& rows) {
    if (rows.empty()) throw std::out_of_range("no price");
  }
};

struct NameVO : BaseVO {
  static constexpr const char* voName = "Name";
  const char* VOName() const override { return voName; }
  std::string text;
  FIELDS(NameVO, id, key, text)
};

class ConfigMgrTest : public testing::Test, public Tracked {
 protected:
  ConfigMgrTest() {
    setenv("VELOMIR_ASSETS", assets_.path.c_str(), 1);
    EncryptConst::Get() = {"0123456789abcdef", "fedcba9876543210"};
    AppConst::Get().ConfigInternalVersion = "1";
    WriteFile(assets_.path / "Data/Config/1.bytes", Encode(R"({"Name":[], "Price":[{"id":1,"amount":10}]})"));
    ConfigMgr::Instance()->Add<NameVO>();
    ConfigMgr::Instance()->Add<PriceVO>();
    AppDispatcher::Instance()->AddListener(static_cast<std::uint32_t>(AppMsg::System_ConfigInitComplete),
                                           {this, &ConfigMgrTest::OnComplete});
  }
  ~ConfigMgrTest() override { unsetenv("VELOMIR_ASSETS"); }

  static std::string Encode(std::string_view json) {
    return Base64EncodeUtil::Base64Encode(AESEncryptUtil::Encrypt(json));
  }
  static int ReadPrice() { return BaseVOModel<PriceVO>::Instance()->GetVO(1)->amount; }
  void OnComplete() { ++completed_; }

  TemporaryFolder assets_;
  const std::filesystem::path downloaded_ = DataFolder() / "Data/Config/2.bytes";
  int completed_ = 0;
};

TEST_F(ConfigMgrTest, PrefersTheServersDocumentWhenItIsSound) {
  WriteFile(downloaded_, Encode(R"({"Name":[], "Price":[{"id":1,"amount":20}]})"));
  ConfigMgr::Instance()->ParseAllConfig();
  EXPECT_EQ(ReadPrice(), 10) << "nobody has named the other one";
  AppConst::Get().ConfigServerVersion = "2";
  ConfigMgr::Instance()->ParseAllConfig();
  EXPECT_EQ(ReadPrice(), 20);
  EXPECT_EQ(completed_, 2);
}

// The server's tables may be for an older game, which had no such texts and constants.
TEST_F(ConfigMgrTest, TakesWhatTheServersDocumentLacksFromTheGamesOwn) {
  WriteFile(assets_.path / "Data/Config/1.bytes",
            Encode(R"({"Version":[{"key":"1"}], "Price":[{"id":1,"amount":10},{"id":2,"amount":10}],
                       "Name":[{"id":1,"key":"old","text":"own"},{"id":2,"key":"new","text":"own"}]})"));
  WriteFile(downloaded_, Encode(R"({"Version":[{"key":"2"}], "Price":[{"id":1,"amount":20}],
                                    "Name":[{"id":1,"key":"old","text":"the server's"}]})"));
  AppConst::Get().ConfigServerVersion = "2";
  ConfigMgr::Instance()->ParseAllConfig();
  EXPECT_EQ(BaseVOModel<NameVO>::Instance()->GetVO("old")->text, "the server's");
  EXPECT_EQ(BaseVOModel<NameVO>::Instance()->GetVO("new")->text, "own");
  EXPECT_EQ(BaseVOModel<PriceVO>::Instance()->GetCount(), 1) << "what it doesn't sell isn't offered";
  EXPECT_EQ(JsonConfigParser::GetVersion(), "2");
}

TEST_F(ConfigMgrTest, NeedsOnlyOneGoodDocument) {
  WriteFile(assets_.path / "Data/Config/1.bytes", "<html>");
  WriteFile(downloaded_, Encode(R"({"Name":[], "Price":[{"id":1,"amount":20}]})"));
  AppConst::Get().ConfigServerVersion = "2";
  ExpectError("JsonConfigParser");
  ConfigMgr::Instance()->ParseAllConfig();
  EXPECT_EQ(ReadPrice(), 20);
  EXPECT_TRUE(std::filesystem::exists(downloaded_));
}

TEST_F(ConfigMgrTest, ThrowsADamagedDocumentAwayAndGoesOn) {
  const std::string documents[] = {"",
                                   "<html>",
                                   Encode("[]"),
                                   Encode(R"({"Name":[]})"),
                                   Encode(R"({"Name":[], "Price":[]})"),
                                   Encode(R"({"Name":[], "Price":{"id":1}})"),
                                   Encode(R"({"Name":[], "Price":[{"id":1,"amount":"2,500"}]})")};
  for (const std::string& document : documents) {
    WriteFile(downloaded_, document);
    AppConst::Get().ConfigServerVersion = "2";
    ExpectError("JsonConfigParser");
    ConfigMgr::Instance()->ParseAllConfig();
    EXPECT_EQ(ReadPrice(), 10);
    EXPECT_FALSE(std::filesystem::exists(downloaded_));
  }
  EXPECT_EQ(completed_, 7);
}

}  // namespace
}  // namespace velomir
