/*
 * Checks deep copies, indented JSON, enum descriptions, a two-key dictionary and stack traces in
 * the log.
 */
#include "reserve/core/object_util.h"

#include <gtest/gtest.h>

#include <limits>
#include <memory>

#include "engine/base/log.h"
#include "reserve/core/analyze_util.h"
#include "reserve/core/json_indented.h"
#include "reserve/core/multi_key_dictionary.h"

namespace velomir {
namespace {

// The coins sit behind a shared pointer, so a plain copy would share them with the original.
// FIELDS names the members that the copy and the JSON go through.
struct Wallet {
  std::shared_ptr<int> coins;
  std::vector<std::string> cards;
  std::map<std::string, double> rates;
  FIELDS(Wallet, coins, cards, rates)
};

enum class Suit { Hearts, Other };
// A null pointer stands for a value without a description.
const char* DescriptionOf(Suit suit) {
  return suit == Suit::Hearts ? "a red one" : nullptr;
}
// Has no DescriptionOf at all, which must still compile and give no description.
enum class Plain { One };

TEST(ObjectUtil, CopiesWhatARecordShares) {
  // Neither the byte FF, invalid in UTF-8, nor infinity has a place in standard JSON, so a copy
  // made by way of JSON text could lose them.
  const Wallet wallet{
      std::make_shared<int>(5), {"ace", "\xff"}, {{"x", std::numeric_limits<double>::infinity()}}};
  const Wallet copy = ObjectUtil::DeepCopy(wallet);
  *wallet.coins = 6;
  EXPECT_EQ(*copy.coins, 5);
  EXPECT_EQ(copy.cards, wallet.cards);
  EXPECT_EQ(copy.rates, wallet.rates);
  // Keys come out in alphabetical order, not in the order of FIELDS.
  EXPECT_EQ(SerializeUtil::ToJsonIndented(Wallet{}),
            "{\n  \"cards\": [],\n  \"coins\": null,\n  \"rates\": {}\n}");
}

TEST(EnumExtend, KnowsADescriptionOrNone) {
  EXPECT_EQ(EnumExtend::GetEnumDescription(Suit::Hearts), "a red one");
  EXPECT_FALSE(EnumExtend::GetEnumDescription(Suit::Other));
  EXPECT_FALSE(EnumExtend::GetEnumDescription(Plain::One));
}

TEST(MultiKeyDictionary, LooksWithoutMakingAnything) {
  MultiKeyDictionary<std::string, int, float> rates;
  EXPECT_FALSE(rates.ContainsKey("EUR", 1));
  // Asking must not insert an entry, as operator[] does.
  EXPECT_TRUE(rates.empty());
  rates["EUR"][1] = 0.9f;
  EXPECT_TRUE(rates.ContainsKey("EUR", 1));
  EXPECT_FALSE(rates.ContainsKey("EUR", 2));
}

TEST(AnalyzeUtil, TellsThePlaceThatAsks) {
  std::string told;
  const int sink = LogUtil::AddSink([&](LogLevel, std::string_view line) { told += line; });
  AnalyzeUtil::PrintCurrStackTrace();
  AnalyzeUtil::PrintExtractStackTrace();
  // The sink refers to the local told, so it has to go before the test ends.
  LogUtil::RemoveSink(sink);
  EXPECT_NE(told.find("object_util_test.cpp"), told.npos);
  EXPECT_NE(told.find("PrintExtractStackTrace:\n 0# "), told.npos);
}

}  // namespace
}  // namespace velomir
