#include "engine/files/files.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>

#include "support/expect_error.h"
#include "support/temporary_folder.h"

namespace velomir {
namespace {

namespace fs = std::filesystem;

TEST(Files, WriteAndReadWholeFiles) {
  const TemporaryFolder folder;
  const fs::path file = folder.path / "made" / "on the way" / "a";
  EXPECT_FALSE(ReadFile(file));
  for (const std::string& content : {std::string(100'000, 'x'), std::string("\0\r\n", 3), std::string()}) {
    ASSERT_TRUE(WriteFile(file, content));
    EXPECT_EQ(ReadFile(file), content);
  }
  EXPECT_FALSE(ReadFile(folder.path));
}

TEST(Files, AFullDiskLeavesTheOldFile) {
  const TemporaryFolder folder;
  const fs::path file = folder.path / "a";
  ASSERT_TRUE(WriteFile(file, "old"));

  rlimit before;
  getrlimit(RLIMIT_FSIZE, &before);
  const auto handler = std::signal(SIGXFSZ, SIG_IGN);
  const rlimit small{1000, before.rlim_max};
  setrlimit(RLIMIT_FSIZE, &small);
  ExpectError("can't write");
  EXPECT_FALSE(WriteFile(file, std::string(5000, 'n')));
  setrlimit(RLIMIT_FSIZE, &before);
  std::signal(SIGXFSZ, handler);

  EXPECT_EQ(ReadFile(file), "old");
  EXPECT_EQ(std::distance(fs::directory_iterator(folder.path), fs::directory_iterator()), 1);
}

TEST(Files, EmptyFolderStaysInsideTheDataFolder) {
  const TemporaryFolder other;
  const fs::path data = DataFolder();
  WriteFile(data / "cache" / "deep" / "a", "a");
  WriteFile(data / "cache" / "b", "b");
  WriteFile(other.path / "precious", "c");
  fs::create_directory_symlink(other.path, data / "cache" / "link");
  fs::create_directory_symlink(other.path, data / "link");

  IOUtil::DeleteTargetFolderTheAllFileAndFolder(data / "cache");
  EXPECT_TRUE(fs::is_empty(data / "cache"));
  for (const fs::path& folder : {other.path, data, data / "cache" / "..", data / "link"}) {
    EXPECT_THROW(IOUtil::DeleteTargetFolderTheAllFileAndFolder(folder), std::invalid_argument) << folder;
  }
  EXPECT_TRUE(ReadFile(other.path / "precious"));
}

}  // namespace
}  // namespace velomir
