/*
 * Reads a text file once, at construction, into two views of it: the trimmed lines in their order,
 * and a map from each key to its values. Lookups afterwards only read these. Errors are logged and
 * thrown on, so no half-filled parser remains.
 */
#include "reserve/core/txt_data_parser.h"

#include <sstream>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "framework/core/string_util.h"

namespace velomir {

TxtDataParser::TxtDataParser(const std::filesystem::path& path) {
  try {
    Read(path);
  } catch (const std::exception& error) {
    LogUtil::LogError("[TxtDataParser]{}", error.what());
    throw;
  }
}

void TxtDataParser::Read(const std::filesystem::path& path) {
  auto text = ReadFile(path);
  if (!text) throw std::runtime_error("can't read " + path.string());
  // The UTF-8 byte order mark would otherwise stick to the first key.
  if (text->starts_with("\xef\xbb\xbf")) text->erase(0, 3);
  std::istringstream stream(*text);
  for (std::string line; std::getline(stream, line);) {
    lineList_.emplace_back(StringExtend::Trim(line));
    // "a=b=c" gives the key "a" with the values "b" and "c".
    auto parts = SplitUtil::SplitAt(lineList_.back(), '=');
    const std::string key = parts.front();
    parts.erase(parts.begin());
    if (!keyDic_.emplace(key, std::move(parts)).second) {
      throw std::invalid_argument("the key \"" + key + "\" repeats in " + path.string());
    }
  }
}

const std::vector<std::string>* TxtDataParser::GetValue(const std::string& key) const {
  const auto found = keyDic_.find(key);
  return found == keyDic_.end() ? nullptr : &found->second;
}

}  // namespace velomir
