/*
 * Checks two text parsers. The ini parser keeps sections, keys and comments, allows edits and
 * writes everything back as text; the txt parser maps each line's key to a list of values. Files
 * are made in the data folder as the tests need them.
 */
#include "reserve/core/ini_data_parser.h"

#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "reserve/core/txt_data_parser.h"
#include "support/expect_error.h"

namespace velomir {
namespace {

TEST(IniDataParser, ReadsAndWrites) {
  // A line is split at its first equals sign, so a holds "b=c". The key may be empty, a section
  // name keeps its inner spaces, and of two equal keys the later value wins.
  IniDataParser ini("a = b=c\r\n=x\n\n# top\nk1=1\nk2 = 2\n[ Name ]\n; low\nz=1\na=2\na=3");
  EXPECT_EQ(ini.Get("", "a"), "b=c");
  EXPECT_EQ(ini.Get("", ""), "x");
  EXPECT_EQ(ini.Get(" Name ", "a"), "3");
  EXPECT_FALSE(ini.Get("Name", "a"));
  EXPECT_FALSE(ini.Get("", "z"));
  // A comment belongs to the keys that follow it, so "# top" is written before both k1 and k2.
  const std::string written = "a=b=c\n=x\n# top\nk1=1\n# top\nk2=2\n[ Name ]\n; low\nz=1\n; low\na=3\n";
  EXPECT_EQ(ini.GetString(), written);
  EXPECT_EQ(IniDataParser(written).GetString(), written);
}

TEST(IniDataParser, Edits) {
  IniDataParser ini("# one\nk=1");
  // Without a comment of its own, Set keeps the old "# one".
  ini.Set("", "k", "2");
  ini.Set("new", "k", "3", "// two");
  EXPECT_EQ(ini.GetString(), "# one\nk=2\n[new]\n// two\nk=3\n");
  ini.Remove("new", "k");
  ini.ClearSection();
  // A section outlives its last key.
  EXPECT_EQ(ini.GetString(), "[new]\n");
  ini.Set("k", "4");
  for (const char* section : {"b", "a", "B", "A"}) ini.Set(section, "k", "");
  EXPECT_TRUE(ini.Has("k") && ini.Has("a", "k") && !ini.Has("new", "k"));
  ini.Remove("k");
  // Sections are sorted without regard to case, lower case first among equals. Plain byte order
  // would put A and B ahead of a.
  EXPECT_EQ(ini.GetString(), "[a]\nk=\n[A]\nk=\n[b]\nk=\n[B]\nk=\n[new]\n");
}

TEST(IniDataParser, NamesTheLineThatItCannotRead) {
  IniDataParser ini;
  // Blank lines count, which makes the wrong line the third.
  EXPECT_THAT([&] { ini.InitFormString("a=1\n\nwrong\nb=2"); },
              testing::ThrowsMessage<std::invalid_argument>(testing::StartsWith("initialize is error : 3 ")));
  // What was read before the error stays.
  EXPECT_EQ(ini.GetString(), "a=1\n");
}

TEST(IniDataParser, MakesAMissingFile) {
  IniDataParser ini;
  ini.InitFormFile(DataFolder() / "a.ini");
  EXPECT_EQ(ini.GetString(), "");
  EXPECT_EQ(ReadFile(DataFolder() / "a.ini"), "");
  // A folder in the file's place can neither be read nor created as a file.
  std::filesystem::create_directory(DataFolder() / "folder.ini");
  EXPECT_THROW(ini.InitFormFile(DataFolder() / "folder.ini"), std::runtime_error);
}

TEST(IniDataParser, ReadsOtherEncodings) {
  IniDataParser ini;
  // The byte E9 is é in ISO-8859-1, but is malformed as UTF-8 when an equals sign follows.
  ini.InitFormBuffer("caf\xe9=1", "ISO-8859-1");
  EXPECT_EQ(ini.Get("café"), "1");
  EXPECT_THROW(ini.InitFormBuffer("caf\xe9=1"), std::invalid_argument);
}

TEST(TxtDataParser, ReadsKeysAndValues) {
  const auto file = DataFolder() / "a.txt";
  // Here every equals sign separates, so a has the values 1 and 2.
  WriteFile(file, "a=1=2\r\n b \n");
  const TxtDataParser txt(file);
  EXPECT_EQ(*txt.GetValue("a"), (std::vector<std::string>{"1", "2"}));
  // A key without values gives an empty list, an absent key gives nothing.
  EXPECT_TRUE(txt.GetValue("b")->empty());
  EXPECT_FALSE(txt.GetValue("c"));
  EXPECT_EQ(txt.GetLines().size(), 2u);
  // A byte order mark must not become part of the first key.
  WriteFile(file, "\xef\xbb\xbfkey=1");
  EXPECT_TRUE(TxtDataParser(file).GetValue("key"));
  WriteFile(file, "a=1\na=2");
  ExpectError("the key \"a\" repeats");
  EXPECT_THROW(TxtDataParser{file}, std::invalid_argument);
}

}  // namespace
}  // namespace velomir
