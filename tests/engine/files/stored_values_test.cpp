#include "engine/files/stored_values.h"

#include <gtest/gtest.h>

#include "engine/base/main_queue.h"
#include "engine/files/files.h"
#include "support/expect_error.h"

namespace velomir {
namespace {

using Value = StoredValues::Value;

TEST(StoredValues, StoresTheChangesOfAFrameTogetherInTheNext) {
  const auto file = DataFolder() / "values";
  StoredValues values(file);
  values.Set("coins", 1);
  values.Set("rate", "1.5");
  EXPECT_FALSE(ReadFile(file));
  MainQueue::Run();
  values.Save();
  EXPECT_EQ(ReadFile(file), R"({"coins":1,"rate":"1.5"})");
  values.Set("coins", 2);
  values.Save();
  EXPECT_EQ(*StoredValues(file).Find("coins"), Value(2));
}

TEST(StoredValues, KeepsADamagedFileBeside) {
  const auto file = DataFolder() / "values";
  WriteFile(file, "{\"coins\":");
  ExpectError("damaged");
  StoredValues values(file);
  EXPECT_FALSE(values.Find("coins"));
  values.Set("coins", 1);
  values.Save();
  EXPECT_EQ(ReadFile(file.string() + ".damaged"), "{\"coins\":");
}

TEST(StoredValues, TriesAgainWhatCouldNotBeWritten) {
  const auto folder = DataFolder() / "folder";
  WriteFile(folder, "a file in the way");
  StoredValues values(folder / "values");
  values.Set("coins", 1);
  ExpectError("can't write");
  MainQueue::Run();
  ExpectError("can't write");
  values.Save();
  std::filesystem::remove(folder);
  values.Save();
  EXPECT_TRUE(ReadFile(folder / "values"));
}

}  // namespace
}  // namespace velomir
