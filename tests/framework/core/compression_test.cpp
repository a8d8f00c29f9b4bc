#include "framework/core/compression.h"

#include <gtest/gtest.h>
#include <zip.h>
#include <zlib.h>

#include "engine/files/files.h"
#include "framework/core/base64.h"
#include "support/expect_error.h"

namespace velomir {
namespace {

namespace fs = std::filesystem;

std::vector<std::string> NamesIn(const fs::path& file) {
  std::vector<std::string> names;
  zip_t* archive = zip_open(file.c_str(), ZIP_RDONLY, nullptr);
  for (zip_int64_t i = 0; i < zip_get_num_entries(archive, 0); ++i)
    names.push_back(zip_get_name(archive, i, 0));
  zip_discard(archive);
  return names;
}

// An archive as an outsider may make it: entries without folders, with any name, one of them as a link.
fs::path MakeArchive(const std::vector<std::string>& names, const std::string& link = {}) {
  const fs::path file = DataFolder() / "made.zip";
  zip_t* archive = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
  for (const auto& name : names) {
    const auto index = zip_file_add(archive, name.c_str(), zip_source_buffer(archive, "text", 4, 0), 0);
    if (name == link) zip_file_set_external_attributes(archive, index, 0, ZIP_OPSYS_UNIX, 0120777u << 16);
  }
  zip_close(archive);
  return file;
}

TEST(GZipHelper, PacksAFolderAndUnpacksIt) {
  const fs::path data = DataFolder(), archive = data / "a.zip";
  WriteFile(data / "a" / "x.txt", std::string(300'000, 'x'));
  WriteFile(data / "a" / "x.meta", "left out");
  WriteFile(data / "a" / "c" / "玩家", "");
  fs::create_directories(data / "a" / "b");
  ASSERT_TRUE(GZipHelper::ZipAll(data / "a", archive));
  EXPECT_EQ(NamesIn(archive), (std::vector<std::string>{"a/", "a/x.txt", "a/b/", "a/c/", "a/c/玩家"}));

  ASSERT_TRUE(GZipHelper::UnZip(archive, data / "new" / "folder"));
  EXPECT_EQ(ReadFile(data / "new/folder/a/x.txt"), std::string(300'000, 'x'));
  EXPECT_EQ(ReadFile(data / "new/folder/a/c/玩家"), "");
  EXPECT_TRUE(fs::is_directory(data / "new/folder/a/b"));
}

TEST(GZipHelper, NothingComesFromNothing) {
  const fs::path data = DataFolder();
  EXPECT_FALSE(GZipHelper::ZipAll(data / "none", data / "a.zip"));
  EXPECT_FALSE(GZipHelper::UnZip(data / "a.zip", data / "out"));
  EXPECT_TRUE(fs::is_empty(data));
}

TEST(GZipHelper, MakesTheFoldersThatAnArchiveLeavesOut) {
  EXPECT_TRUE(GZipHelper::UnZip(MakeArchive({"a/b/c.txt", "d\\e.txt"}), DataFolder() / "out"));
  EXPECT_EQ(ReadFile(DataFolder() / "out/a/b/c.txt"), "text");
  EXPECT_EQ(ReadFile(DataFolder() / "out/d/e.txt"), "text");
}

TEST(GZipHelper, RefusesWhatLeadsOutside) {
  for (const char* name : {"../out.txt", "a/../../out.txt", "..\\out.txt", "/tmp/velomir-out.txt"}) {
    ExpectError("outside");
    EXPECT_FALSE(GZipHelper::UnZip(MakeArchive({"first.txt", name}), DataFolder() / "out")) << name;
    EXPECT_TRUE(ReadFile(DataFolder() / "out/first.txt"));
  }
  EXPECT_FALSE(fs::exists(DataFolder() / "out.txt"));
  ExpectError("link");
  EXPECT_FALSE(GZipHelper::UnZip(MakeArchive({"link"}, "link"), DataFolder() / "out"));
}

TEST(GZipHelper, ReportsADamagedArchive) {
  std::string bytes = *ReadFile(MakeArchive({"a.txt", "b.txt"}));
  WriteFile(DataFolder() / "cut.zip", bytes.substr(0, bytes.size() / 2));
  ExpectError("can't open");
  EXPECT_FALSE(GZipHelper::UnZip(DataFolder() / "cut.zip", DataFolder() / "out"));

  bytes[bytes.find("text")] ^= 1;
  WriteFile(DataFolder() / "flipped.zip", bytes);
  ExpectError("damaged entry");
  EXPECT_FALSE(GZipHelper::UnZip(DataFolder() / "flipped.zip", DataFolder() / "out"));
}

std::string Compress(const std::string& text) {
  std::string packed(compressBound(text.size()), '\0');
  uLongf size = packed.size();
  compress2(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(text.data()),
            text.size(), 1);
  return packed.substr(0, size);
}

TEST(ZlibHelper, InflatesTexts) {
  for (const std::string& text : {std::string(), std::string("玩家"), std::string(1'000'000, 'x')}) {
    EXPECT_EQ(ZlibHelper::DecompressString(Base64EncodeUtil::Base64Encode(Compress(text))), text);
  }
}

TEST(ZlibHelper, RefusesDamagedAndEndlessTexts) {
  const std::string packed = Compress("some text");
  for (const std::string& bytes : {std::string(), packed.substr(0, packed.size() - 1), "x" + packed}) {
    EXPECT_THROW(ZlibHelper::DecompressString(Base64EncodeUtil::Base64Encode(bytes)), std::invalid_argument);
  }
  const std::string bomb = Compress(std::string(17 << 20, '\0'));
  EXPECT_THROW(ZlibHelper::DecompressString(Base64EncodeUtil::Base64Encode(bomb)), std::length_error);
}

}  // namespace
}  // namespace velomir
