#include "framework/core/prefs_util.h"

#include <gtest/gtest.h>

#include "engine/base/global.h"
#include "support/expect_error.h"

namespace velomir {
namespace {

struct Record {
  int wins = 0;
  std::string name = "nobody";
  FIELDS(Record, wins, name)
};

// What the next run of the program finds.
void StartAgain() {
  Globals::Clear();
}

TEST(PrefsUtil, RemembersValuesBetweenRuns) {
  PrefsUtil::WriteInt("int", -7);
  PrefsUtil::WriteBool("on", true);
  PrefsUtil::WriteBool("off", false);
  PrefsUtil::WriteString("text", "Grüße\n\"玩家\"");
  PrefsUtil::WriteObject("record", Record{3, "Ann"});
  PrefsUtil::WriteObject("list", std::vector<std::uint32_t>{1001, 2003});
  PrefsUtil::WriteInt("gone", 1);
  PrefsUtil::DeleteKey("gone");
  StartAgain();
  EXPECT_EQ(PrefsUtil::ReadInt("int", 5), -7);
  EXPECT_TRUE(PrefsUtil::ReadBool("on"));
  EXPECT_FALSE(PrefsUtil::ReadBool("off", true));
  EXPECT_EQ(PrefsUtil::ReadInt("off"), 2);
  EXPECT_EQ(PrefsUtil::ReadString("text"), "Grüße\n\"玩家\"");
  EXPECT_EQ(PrefsUtil::ReadObject<Record>("record")->name, "Ann");
  EXPECT_EQ(PrefsUtil::ReadString("list"), "[1001,2003]");
  EXPECT_FALSE(PrefsUtil::HasKey("gone"));
}

TEST(PrefsUtil, GivesDefaultsForMissingKeys) {
  EXPECT_EQ(PrefsUtil::ReadInt("x", 4), 4);
  EXPECT_TRUE(PrefsUtil::ReadBool("x", true));
  EXPECT_EQ(PrefsUtil::ReadString("x"), "");
  EXPECT_FALSE(PrefsUtil::ReadObject<Record>("x"));
  PrefsUtil::WriteInt("x", 0);
  EXPECT_FALSE(PrefsUtil::ReadBool("x", true));
}

TEST(PrefsUtil, ReadsNoObjectFromADamagedText) {
  PrefsUtil::WriteString("record", "{\"wins\":");
  ExpectError("record");
  EXPECT_FALSE(PrefsUtil::ReadObject<Record>("record"));
  PrefsUtil::WriteString("record", "null");
  EXPECT_FALSE(PrefsUtil::ReadObject<Record>("record"));
}

}  // namespace
}  // namespace velomir
