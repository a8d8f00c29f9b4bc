#include "app/config/text.h"

#include "app/config/constant_tables.h"
#include "engine/base/log.h"
#include "framework/core/config_mgr.h"

namespace velomir {

std::string GetFilledText(const std::string& key, const std::vector<std::string>& parts) {
  const QMLanguageVO* row = VOModel<QMLanguageVO>::Instance()->GetVO(key);
  if (!row) {
    Log::Error("QMLanguage has no text for {}", key);
    return key;
  }
  std::string text = row->en;
  for (std::size_t i = 0; i < parts.size(); ++i) {
    const std::string place = "{" + std::to_string(i) + "}";
    for (auto at = text.find(place); at != text.npos; at = text.find(place, at + parts[i].size())) {
      text.replace(at, place.size(), parts[i]);
    }
  }
  return text;
}

}  // namespace velomir
