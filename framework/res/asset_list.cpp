/*
 * Reads the list of files and the version out of their texts, and checks files on disk against the
 * list. Read yields the entries that GetTotalLength adds up and that Matches compares one at a
 * time.
 */
#include "framework/res/asset_list.h"

#include <stdexcept>

#include "framework/core/digest.h"
#include "framework/core/string_util.h"

namespace velomir {

bool FileUpdateData::Matches(const std::filesystem::path& file) const {
  std::error_code missing;
  // The length comes first, so a file of the wrong size is refused without computing its digest.
  // For a missing file file_size reports an error, which is checked too. The comparison minds
  // case, which is why Read lowers the digits.
  return static_cast<std::int64_t>(std::filesystem::file_size(file, missing)) == length && !missing &&
         GetFileDigest(file, md5.size() == 64 ? "SHA256" : "MD5") == md5;
}

std::vector<FileUpdateData> AssetList::Read(std::string_view text) {
  std::vector<FileUpdateData> files;
  for (const std::string& line : SplitUtil::SplitAt(text, '\n')) {
    if (StringExtend::Trim(line).empty()) continue;
    const auto fields = SplitUtil::SplitAt(StringExtend::Trim(line), '=');
    // Three fields are needed, so a name with "=" in it is refused, and so is a length of "-5".
    // The digest isn't checked here.
    const bool isFile = fields.size() == 3 && !fields[0].empty() && !fields[2].empty() &&
                        fields[2].find_first_not_of("0123456789") == std::string::npos;
    if (!isFile) throw std::invalid_argument("the list of files is damaged: " + line);
    files.push_back({fields[0], fields[1], StringExtend::ToLong(fields[2])});
    for (char& digit : files.back().md5) digit = static_cast<char>(std::tolower(digit));
  }
  return files;
}

std::int64_t AssetList::GetTotalLength(const std::vector<FileUpdateData>& files) {
  std::int64_t total = 0;
  for (const FileUpdateData& file : files) total += file.length;
  return total;
}

std::vector<std::string> AssetList::GetVersionData(std::string_view text) {
  const auto fields = SplitUtil::SplitAt(StringExtend::Trim(text), '=');
  // "version=1.0.3" gives "1", "0", "3". Neither the word before "=" nor whether the parts are
  // numbers is checked.
  auto parts = SplitUtil::SplitAt(fields.size() == 2 ? fields[1] : "", '.');
  if (parts.size() != 3) throw std::invalid_argument("the version is damaged");
  return parts;
}

std::string AssetList::GetFileSizeInfo(std::int64_t bytes) {
  if (bytes < 1024) return std::to_string(bytes) + "B";
  // Rounds up, while megabytes round down: 1500 gives "2K", 4000000 gives "3M".
  if (bytes < 1048576) return std::to_string((bytes + 1023) / 1024) + "K";
  return std::to_string(bytes / 1048576) + "M";
}

}  // namespace velomir
