#include "checks.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iomanip>

#include "economy.h"
#include "engine/files/files.h"
#include "life.h"
#include "operation.h"
#include "pack/pages.h"
#include "places/places.h"
#include "server/tables.h"
#include "server/text.h"
#include "support/temporary_folder.h"

namespace velomir {
namespace {

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

std::vector<std::string> Check(const std::filesystem::path& folder) {
  Document document(folder);
  if (document.complaints.empty()) CheckShape(document);
  if (document.complaints.empty()) CheckPromises(document);
  CheckPictures(document, pack::ListPictures(InSource("assets/art")));
  CheckWords(document, InSource("app"));
  return document.complaints;
}

// One cell of the real tables is replaced, whatever it holds; the complaint names its place and the reason.
struct Damage {
  const char* table;
  int line;
  const char* column;
  const char* cell;
  const char* complaint;
};

class Checks : public testing::Test {
 protected:
  Checks() { std::filesystem::copy(InSource("assets/tables"), folder_.path); }

  void Replace(const Damage& damage) {
    const std::filesystem::path path = folder_.path / (std::string(damage.table) + ".csv");
    std::vector<SheetLine> sheet = ReadSheet(ReadFile(path).value());
    const auto column = std::ranges::find(sheet[0].cells, damage.column) - sheet[0].cells.begin();
    const auto line = std::ranges::find(sheet, damage.line, &SheetLine::number);
    ASSERT_NE(line, sheet.end());
    line->cells.at(column) = damage.cell;
    std::ofstream file(path);
    for (const SheetLine& one : sheet) {
      for (const std::string& cell : one.cells)
        file << (&cell == &one.cells[0] ? "" : ",") << std::quoted(cell, '"', '"');
      file << '\n';
    }
  }

  TemporaryFolder folder_;
};

struct DamagedTables : Checks, testing::WithParamInterface<Damage> {};

TEST_P(DamagedTables, NameThePlaceOfWhatIsWrong) {
  const Damage& damage = GetParam();
  EXPECT_THAT(Check(folder_.path), IsEmpty());
  Replace(damage);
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
  EXPECT_THAT(check(generous), ElementsAre(HasSubstr("a trial card of $1 takes"), HasSubstr("is above"),
                                           HasSubstr("raffle ticket")));

  Json poor = operation;
  poor["server"]["video_cents"] = 0.7;
  EXPECT_THAT(check(poor), Contains(HasSubstr("more than 60 %")));

  Json swedish = operation;
  swedish["server"]["currencies"]["SEK"] = 10;
  swedish["server"]["gifts"][0]["gifts"][0].update({{"currency", "SEK"}, {"amount", 20}});
  EXPECT_THAT(check(swedish), IsEmpty());
  swedish["conf"]["redeem_cash"]["currency_code"] = "SEK";
  swedish["server"]["gift_regions"].clear();
  EXPECT_THAT(check(swedish), IsEmpty()) << "players there play for diamonds alone";

  Replace({"PpCard", 3, "propUseCount", "1"});
  EXPECT_THAT(check(operation), Contains(HasSubstr("PpCard.csv:3: propUseCount: ")));
  Replace({"Common", 15, "value", "1"});
  EXPECT_THAT(check(operation), Contains(HasSubstr("diamondRedeemCondition: a dollar takes")));
}

TEST_F(Checks, LetWhoeverHasEarnedACardGetIt) {
  const Json operation = ParseJson(ReadFile(InSource("assets/operation.json")).value());
  const struct {
    const char *column, *cell, *refusal;
  } cases[] = {{"activeDays", "7", "Card_Needs_activeDays"},
               {"bestScore", "9000", "Card_Needs_bestScore"},
               {"redeemCountries", "SE", "Cash_Not_Here"}};
  const std::string card = ReadFile(folder_.path / "PpCard.csv").value();
  for (const auto& test : cases) {
    std::ofstream(folder_.path / "PpCard.csv") << card;
    Replace({"PpCard", 2, test.column, test.cell});
    Document document(folder_.path);
    CheckEconomy(document, operation);
    const std::string refusal =
        server::Tables(document.json).Write(test.refusal, {server::WriteNumber(std::atoi(test.cell))});
    EXPECT_THAT(document.complaints,
                Contains(AllOf(HasSubstr("PpCard.csv:2: reward: with 5 videos a day"), HasSubstr(refusal))));
  }
}

TEST_F(Checks, PromiseMoneyToThoseWhoCanHaveIt) {
  const Json operation = ParseJson(ReadFile(InSource("assets/operation.json")).value());
  const Document document(folder_.path);
  const Habit habit{"eager", 40, 40, 10};
  const Life adult = Live(document, operation, {habit}, kYear);
  EXPECT_GT(adult.cash.paidOut, 0);
  EXPECT_GT(adult.diamonds.paidOut, 0);
  for (const Kind& kind : {Kind{habit, 12}, Kind{habit, 30, true}}) {
    const Life life = Live(document, operation, kind, kYear);
    EXPECT_EQ(life.cash.promised + life.diamonds.promised, 0) << kind.age;
    EXPECT_EQ(life.cash.paidOut + life.diamonds.paidOut, 0) << kind.age;
  }
}

TEST_F(Checks, NameTheLineOfWhatTheServerCouldNotRunWith) {
  const std::string sound = ReadFile(InSource("assets/operation.json")).value();
  const std::filesystem::path file = folder_.path / "operation.json";
  const struct {
    const char *from, *to, *complaint;
  } cases[] = {
      {"{", "{,", "json:1: syntax error"},
      {"\"ad_cnt\"", "\"adverts\"", "json:2: \"ad_cnt\" is missing here"},
      {"\"raffle_pool\": ", "\"raffle_pool\": \"ten\", \"was\": ", "\"raffle_pool\" should be like 0"},
      {"\"raffle_pool\": ", "\"raffle_pool\": 0, \"was\": ", "\"raffle_pool\" is too small"},
      {"\"client\": {", "\"client\": 5, \"was\": {", "json:13: the game can't read \"client\""},
      {"\"day_begins\": ", "\"day_begins\": 24, \"was\": ", "json:3: a day begins at an hour from 0 to 23"},
      {"\"day_begins\": ", "\"day_begins\": -1, \"was\": ", "json:3: \"day_begins\" is too small"},
      {"\"gift_regions\": {", "\"gift_regions\": { \"SE\": 18,", "\"gifts\" has no card for SE"},
      {"\"id\": 2", "\"id\": 1", "another gift card has the id 1, too"},
      {"\"currency\": \"USD\"", "\"currency\": \"XXX\"",
       "\"currencies\" has to say how many XXX make a dollar"},
  };
  for (const auto& test : cases) {
    std::string text = sound;
    std::ofstream(file) << text.replace(text.find(test.from), std::string(test.from).size(), test.to);
    std::vector<std::string> complaints;
    ReadOperation(file, complaints);
    EXPECT_THAT(complaints, ElementsAre(HasSubstr(test.complaint)));
  }
}

TEST_F(Checks, ReadWhatExcelWrites) {
  const std::string theme = ReadFile(folder_.path / "ThemeConfig.csv").value();
  std::ofstream(folder_.path / "ThemeConfig.csv") << "\xEF\xBB\xBF" + theme + ",,,,,,,\n";
  EXPECT_THAT(Check(folder_.path), IsEmpty());
  std::ofstream(folder_.path / "ThemeConfig.csv") << "id;name;effect\n10001;Sun;\n";
  EXPECT_THAT(Check(folder_.path), Contains(HasSubstr("ThemeConfig.csv: needs commas")));
}

INSTANTIATE_TEST_SUITE_P(
    Damages, DamagedTables,
    testing::Values(
        Damage{"ScoreSettle", 3, "score", "six", "ScoreSettle.csv:3: score: \"six\" is no whole number"},
        Damage{"ScoreSettle", 1, "exScore", "extra", "ScoreSettle.csv: there is no column \"extra\""},
        Damage{"ThemeConfig", 3, "themePrice", "2500", "ThemeConfig.csv:3: themePrice: a price takes from"},
        Damage{"ThemeConfig", 3, "name", "S\xe4ils",
               "ThemeConfig.csv:3: name: holds letters that aren't UTF-8"},
        Damage{"ThemeConfig", 3, "id", "10099",
               "ThemeConfig.csv:3: id: needs assets/art/Sprite/Cardback/img_card_back99.svg"},
        Damage{"ThemeConfig", 12, "id", "20099", "id: needs assets/art/Atlas/Cards99/img_"},
        Damage{"CheckIn", 4, "id", "4", "CheckIn.csv: id 4 comes twice"},
        Damage{"CheckIn", 4, "reward", "0", "CheckIn.csv:4: reward: is nothing"},
        Damage{"QMCheckIn", 4, "rewardBlackList", "", "QMCheckIn.csv:4: rewardBlackList: is nothing"},
        Damage{"QMLanguage", 3, "key", "Reach_Top_Score_N",
               "QMLanguage.csv: the key Reach_Top_Score_N comes twice"},
        Damage{"QMLanguage", 10, "en", "Watch videos",
               "QMTask.csv:3: taskKey: its text in QMLanguage needs {0}"},
        Damage{"QMLanguage", 16, "en", "Enter {0}", "QMLanguage.csv:16: en: {1} is missing: "},
        Damage{"QMLanguage", 16, "key", "Enter", "is missing: "},
        Damage{"Common", 5, "key", "comboTime", "Common.csv: the key comboCoolTime is missing"},
        Damage{"Common", 16, "value", "0", "Common.csv:16: value: is at least 1"},
        Damage{"Common", 17, "value", "0.5", "Common.csv:17: value: is a whole number"},
        Damage{"GpCard", 2, "rewardAverage", "0.01", "GpCard.csv:2: rewardAverage: lies between"},
        Damage{"GpCard", 2, "rewardRange", "0.01;0.025", "GpCard.csv:2: rewardRange: is in whole cents"},
        Damage{"QMTask", 2, "rewardPapal", "0.015", "QMTask.csv:2: rewardPapal: is in whole cents"},
        Damage{"Common", 30, "key", "videos", "Common.csv: the key videosOfActiveDay is missing"},
        Damage{"PpCard", 2, "redeemCountries", "US;ALL",
               "PpCard.csv:2: redeemVers: needs a version for each country"},
        Damage{"QMTask", 3, "taskKey", "Watch",
               "QMTask.csv:3: taskKey: server/tasks.cpp knows no Watch, only"},
        Damage{"Prop", 5, "type", "2", "Prop.csv:5: type: another prop is the same"},
        Damage{"SpinNew", 4, "rewardRandom", "1;2", "SpinNew.csv:4: rewardRandom: the slice prints"},
        Damage{"SpinNew", 4, "rate", "2", "SpinNew.csv: the rates add up to"},
        Damage{"SpinNew", 4, "icon", "reward/want",
               "SpinNew.csv:4: icon: there is no assets/art/reward/want.svg"},
        Damage{"QMGpCardConst", 2, "staticValue", "1", "PpCard.csv:2: reward: cash ends at $1"}),
    [](const auto& info) { return info.param.table + std::to_string(info.index); });

}  // namespace
}  // namespace velomir
