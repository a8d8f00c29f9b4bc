#include "checks.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "support/temporary_folder.h"

namespace velomir {
namespace {

using testing::Contains;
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

class Checks : public testing::TestWithParam<Damage> {
 protected:
  Checks() { std::filesystem::copy(VELOMIR_SOURCE "/assets/tables", folder_.path); }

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

TEST_P(Checks, NameThePlaceOfWhatIsWrong) {
  const Damage& damage = GetParam();
  EXPECT_THAT(Check(folder_.path), IsEmpty());
  Replace(damage.table, damage.from, damage.to);
  EXPECT_THAT(Check(folder_.path), Contains(HasSubstr(damage.complaint)));
}

INSTANTIATE_TEST_SUITE_P(
    Damages, Checks,
    testing::Values(
        Damage{"ScoreSettle", "\n1,60", "\n1,six", "ScoreSettle.csv:3: score: \"six\" is no whole number"},
        Damage{"ScoreSettle", "exScore", "extra", "ScoreSettle.csv: there is no column \"extra\""},
        Damage{"ThemeConfig", "-2500", "2500",
               "ThemeConfig.csv:3: themePrice: a price takes from the balance"},
        Damage{"CheckIn", "\n3,", "\n4,", "CheckIn.csv: id 4 comes twice"},
        Damage{"Common", "comboCoolTime", "comboTime", "Common.csv: the key comboCoolTime is missing"},
        Damage{"PpCard", "ALL", "US;ALL", "PpCard.csv:2: redeemVers: needs a version for each country"},
        Damage{"QMTask", "Watch_N_videos", "Watch",
               "QMTask.csv:3: taskKey: QMLanguage has no text for Watch"},
        Damage{"SpinNew", "200;501", "100;201", "SpinNew.csv:4: rewardRandom: the slice prints 200~500"},
        Damage{"SpinNew", "0.25", "0.15", "SpinNew.csv: the rates add up to 0.9"},
        Damage{"QMGpCardConst", "250", "120", "PpCard.csv:3: reward: cash ends at $120"},
        Damage{"CheckIn", "2500", "2400", "CheckIn.csv: 18000 diamonds are advertised"}),
    [](const auto& info) { return info.param.table + std::to_string(info.index); });

}  // namespace
}  // namespace velomir
