#include "checks.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "economy.h"
#include "engine/files/files.h"
#include "places/places.h"
#include "support/temporary_folder.h"

namespace velomir {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

std::vector<std::string> Check(const std::filesystem::path& folder) {
  Document document(folder);
  if (document.complaints.empty()) CheckShape(document);
  if (document.complaints.empty()) CheckPromises(document);
  return document.complaints;
}

// One cell of the real tables is replaced; the complaint names its place and the reason.
struct Damage {
  const char* table;
  const char* from;
  const char* to;
  const char* complaint;
};

class Checks : public testing::Test {
 protected:
  Checks() { std::filesystem::copy(InSource("assets/tables"), folder_.path); }

  void Replace(const std::string& table, const std::string& from, const std::string& to) {
    const std::filesystem::path path = folder_.path / (table + ".csv");
    std::ostringstream buffer;
    buffer << std::ifstream(path).rdbuf();
    std::string text = buffer.str();
    const auto place = text.find(from);
    ASSERT_NE(place, text.npos) << from << " is not in " << path;
    std::ofstream(path) << text.replace(place, from.size(), to);
  }

  TemporaryFolder folder_;
};

struct DamagedTables : Checks, testing::WithParamInterface<Damage> {};

TEST_P(DamagedTables, NameThePlaceOfWhatIsWrong) {
  const Damage& damage = GetParam();
  EXPECT_THAT(Check(folder_.path), IsEmpty());
  Replace(damage.table, damage.from, damage.to);
  EXPECT_THAT(Check(folder_.path), Contains(HasSubstr(damage.complaint)));
}

TEST_F(Checks, LetVideosPayForEverything) {
  const Json operation = ParseJson(ReadFile(InSource("assets/operation.json")).value());
  const auto check = [&](const Json& operation) {
    Document document(folder_.path);
    CheckEconomy(document, operation);
    return document.complaints;
  };
  EXPECT_THAT(check(operation), IsEmpty());
  Json generous = operation;
  generous["conf"]["reward"][1]["probability"] = 0.05;
  generous["server"]["gifts"][0]["gifts"][0]["amount"] = 50;
  generous["conf"]["paypal_trial"]["first_redeem_usd"] = 1;
  EXPECT_THAT(check(generous), ElementsAre(HasSubstr("a trial card of $1 takes 84 friends"),
                                           HasSubstr("gift card 1 is above"), HasSubstr("raffle ticket")));

  Json poor = operation;
  poor["server"]["video_cents"] = 0.7;
  EXPECT_THAT(check(poor), Contains(HasSubstr("more than 60 %")));

  Replace("PpCard", ",800,", ",750,");
  EXPECT_THAT(check(operation), ElementsAre(HasSubstr("750 videos don't pay for the $3")));
  Replace("Common", "diamondRedeemCondition,28", "diamondRedeemCondition,25");
  EXPECT_THAT(check(operation), Contains(HasSubstr("a dollar takes 251 videos")));
}

INSTANTIATE_TEST_SUITE_P(
    Damages, DamagedTables,
    testing::Values(
        Damage{"ScoreSettle", "\n1,60", "\n1,six", "ScoreSettle.csv:3: score: \"six\" is no whole number"},
        Damage{"ScoreSettle", "exScore", "extra", "ScoreSettle.csv: there is no column \"extra\""},
        Damage{"ThemeConfig", "-2500", "2500",
               "ThemeConfig.csv:3: themePrice: a price takes from the balance"},
        Damage{"CheckIn", "\n3,", "\n4,", "CheckIn.csv: id 4 comes twice"},
        Damage{"QMLanguage", "New_Game", "Play_On", "QMLanguage.csv: the key Play_On comes twice"},
        Damage{"Common", "comboCoolTime", "comboTime", "Common.csv: the key comboCoolTime is missing"},
        Damage{"Common", "videosOfActiveDay", "videos", "Common.csv: the key videosOfActiveDay is missing"},
        Damage{"PpCard", "ALL", "US;ALL", "PpCard.csv:2: redeemVers: needs a version for each country"},
        Damage{"QMTask", "Watch_N_videos", "Watch",
               "QMTask.csv:3: taskKey: QMLanguage has no text for Watch"},
        Damage{"SpinNew", "200;501", "100;201", "SpinNew.csv:4: rewardRandom: the slice prints 200~500"},
        Damage{"SpinNew", "0.25", "0.15", "SpinNew.csv: the rates add up to 0.9"},
        Damage{"QMGpCardConst", "15", "5", "PpCard.csv:6: reward: cash ends at $5"},
        Damage{"CheckIn", "2500", "2400", "CheckIn.csv: 18000 diamonds are advertised"}),
    [](const auto& info) { return info.param.table + std::to_string(info.index); });

}  // namespace
}  // namespace velomir
