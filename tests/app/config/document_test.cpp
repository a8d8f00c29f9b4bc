#include <gmock/gmock.h>

#include <filesystem>
#include <regex>

#include "app/config/activity_tables.h"
#include "app/config/constant_tables.h"
#include "app/config/item_tables.h"
#include "app/config/registry.h"
#include "app/config/round_tables.h"
#include "app/config/text.h"
#include "app/protocol/position.h"
#include "app/support/load_tables.h"
#include "engine/files/files.h"
#include "places/places.h"
#include "support/expect_error.h"

namespace velomir {
namespace {

struct DocumentTest : testing::Test {
  DocumentTest() { LoadTables(); }
};

TEST_F(DocumentTest, FillsEveryTable) {
  EXPECT_EQ(Tables().size(), 38u);
  const CommonVO* chest = BaseVOModel<CommonVO>::Instance()->GetVO(16);
  ASSERT_TRUE(chest);
  EXPECT_EQ(chest->value, CommonVOStatic::Get().crownRewardDiamonds);
  const ConfigPos position(*chest, "value");
  EXPECT_EQ(position.conf_pos.text, R"(["Common",15,"value"])");
  EXPECT_EQ(position.from, "Common_15_value");
}

TEST_F(DocumentTest, NamesTasksAndCountsTheirProgress) {
  QMTaskVO task;
  task.type = 1;
  task.taskKey = "Watch_N_videos";
  task.value = 15;
  EXPECT_EQ(task.GetName(), GetText("Watch_N_videos", 15));

  Preferences preferences;
  preferences.life["Watch_N_videos"] = 40;
  EXPECT_EQ(task.GetRecord(preferences, nullptr), 0);
  preferences.daily["Watch_N_videos"] = 15;
  EXPECT_TRUE(task.IsFinish(preferences, nullptr));
  preferences.claim_dailytasks["Watch_N_videos"]["5"] = {};
  EXPECT_FALSE(task.IsClaim(preferences));
  preferences.claim_dailytasks["Watch_N_videos"]["15"] = task.GetTaskRewardData();
  EXPECT_TRUE(task.IsClaim(preferences));

  task.taskKey = "Binding_phone";
  Personal personal;
  EXPECT_EQ(task.GetRecord(preferences, &personal), 0);
  personal.mobile = "1";
  EXPECT_EQ(task.GetRecord(preferences, &personal), 1);
  EXPECT_EQ(task.GetRecord(preferences, nullptr), 0);
}

TEST_F(DocumentTest, NeedsBothEndsOfARewardsRange) {
  SpinNewVO prize;
  prize.rewardRandom = {100};
  EXPECT_THROW(SpinNewVO::InitVOStatic({prize}), std::out_of_range);
  EXPECT_THROW(DiamondOutputVO::InitVOStatic({DiamondOutputVO()}), std::out_of_range);
}

TEST_F(DocumentTest, HasAPictureForEverySkin) {
  const std::string kinds[] = {"Sprite/Cardback/img_card_back{}.svg", "Atlas/Cards{}",
                               "Sprite/BackGround/bg_game_{}.svg"};
  for (const ThemeConfigVO& skin : BaseVOModel<ThemeConfigVO>::Instance()->GetList()) {
    const std::string picture = fmt::format(fmt::runtime(kinds[skin.id / 10000 - 1]), skin.id % 10000);
    EXPECT_TRUE(std::filesystem::exists(InSource("assets/art/" + picture))) << picture;
  }
}

TEST_F(DocumentTest, HasEveryTextThatTheCodeAsksFor) {
  const std::regex call(R"re(\b(?:GetText|Refusal|Write)\("(\w+)"[,)])re");
  for (const char* folder : {"app", "server"}) {
    int count = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator(InSource(folder))) {
      if (file.path().extension() != ".cpp") continue;
      const std::string code = ReadFile(file.path()).value();
      for (std::sregex_iterator found(code.begin(), code.end(), call), end; found != end; ++found, ++count) {
        EXPECT_TRUE(BaseVOModel<QMLanguageVO>::Instance()->GetVO((*found)[1]))
            << file.path() << " " << (*found)[1];
      }
    }
    EXPECT_GT(count, 0) << folder;
  }
}

TEST_F(DocumentTest, FillsTextsAndReportsMissingOnes) {
  const std::string text = "{1} for {0} {0:friend|friends} {2}";
  EXPECT_EQ(FillText(text, {"3", "500"}), "500 for 3 friends {2}");
  EXPECT_EQ(FillText(text, {"1", "500"}), "500 for 1 friend {2}");
  const QMLanguageVO* row = BaseVOModel<QMLanguageVO>::Instance()->GetVO("Invite_Total");
  ASSERT_TRUE(row);
  EXPECT_EQ(GetText("Invite_Total", 3, 15000), FillText(row->en, {"3", "15,000"}));
  ExpectError("no text for Nothing");
  EXPECT_EQ(GetText("Nothing", 1), "Nothing");
}

}  // namespace
}  // namespace velomir
