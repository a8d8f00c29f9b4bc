#include "engine/files/stored_values.h"

#include <gtest/gtest.h>

#include "engine/base/main_queue.h"
#include "engine/files/files.h"
#include "support/expect_error.h"
#include "support/run_until.h"

namespace velomir {
namespace {

using Value = StoredValues::Value;

TEST(StoredValues, StoresTheChangesOfAFrameTogetherInTheNext) {
  const auto file = DataFolder() / "values";
  StoredValues values(file);
  values.Set("coins", 1);
  values.Set("rate", "1.5\n");
  EXPECT_FALSE(ReadFile(file));
  MainQueue::Run();
  values.Save();
  EXPECT_EQ(*StoredValues(file).Find("coins"), Value(1));
  EXPECT_EQ(*StoredValues(file).Find("rate"), Value("1.5\n"));
  values.Set("coins", 2);
  values.Save();
  EXPECT_EQ(*StoredValues(file).Find("coins"), Value(2));
}

TEST(StoredValues, LoseNothingWithADamagedFile) {
  const auto file = DataFolder() / "values";
  const auto damage = [&](const std::string& name, const char* from, const char* to) {
    std::string content = ReadFile(name).value();
    WriteFile(name, content.replace(content.find(from), 1, to));
    ExpectError("damaged");
  };
  for (const char* to : {"8", "", "x"}) {
    StoredValues(file).Set("secret", "7777");
    damage(file, "7", to);
    EXPECT_EQ(*StoredValues(file).Find("secret"), Value("7777")) << to;
  }
  damage(file, "7", "8");
  damage(file.string() + ".copy", "7", "8");
  EXPECT_FALSE(StoredValues(file).Find("secret"));
  EXPECT_TRUE(ReadFile(file.string() + ".damaged")) << "for whoever can mend it";
}

TEST(StoredValues, ReadsTheFileOfTheFirstVersions) {
  const auto file = DataFolder() / "values";
  WriteFile(file, R"({"coins":1,"rate":"1.5"})");
  EXPECT_EQ(*StoredValues(file).Find("rate"), Value("1.5"));
}

TEST(StoredValues, GoesOnStoringAfterAPauseWithAFullDisk) {
  const auto folder = DataFolder() / "folder";
  const auto isStored = [&] { return ReadFile(folder / "values").has_value(); };
  WriteFile(folder, "a file in the way");
  StoredValues values(folder / "values");
  values.Set("coins", 1);
  ExpectError("can't write");
  values.Save();
  std::filesystem::remove(folder);
  EXPECT_TRUE(RunUntil(isStored));

  values.Set("coins", 2);
  const int change = values.GetLastChange();
  EXPECT_FALSE(values.IsSaved(change));
  EXPECT_TRUE(RunUntil([&] { return values.IsSaved(change); }));
  EXPECT_EQ(*StoredValues(folder / "values").Find("coins"), Value(2));
}

}  // namespace
}  // namespace velomir
