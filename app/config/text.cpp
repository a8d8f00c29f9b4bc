#include "app/config/text.h"

#include <charconv>

#include "app/config/constant_tables.h"
#include "engine/base/log.h"
#include "framework/core/config_mgr.h"

namespace velomir {
namespace {

// What stands for the gap "0" or "0:day|days".
std::string Fill(const std::string& gap, const std::vector<std::string>& parts) {
  std::size_t number = parts.size();
  const char* rest = std::from_chars(gap.data(), gap.data() + gap.size(), number).ptr;
  if (number >= parts.size()) return "{" + gap + "}";
  if (*rest != ':') return parts[number];
  const std::string words = rest + 1;
  const std::size_t end = words.find('|');
  return parts[number] == "1" ? words.substr(0, end) : words.substr(end + 1);
}

}  // namespace

std::string FillText(const std::string& text, const std::vector<std::string>& parts) {
  std::string filled;
  std::size_t from = 0;
  for (auto gap = text.find('{'); gap != text.npos; gap = text.find('{', from)) {
    const std::size_t end = text.find('}', gap);
    if (end == text.npos) break;
    filled += text.substr(from, gap - from) + Fill(text.substr(gap + 1, end - gap - 1), parts);
    from = end + 1;
  }
  return filled + text.substr(from);
}

std::string GetFilledText(const std::string& key, const std::vector<std::string>& parts) {
  const QMLanguageVO* row = BaseVOModel<QMLanguageVO>::Instance()->GetVO(key);
  if (row) return FillText(row->en, parts);
  LogUtil::LogError("QMLanguage has no text for {}", key);
  return key;
}

}  // namespace velomir
