#include <fmt/format.h>

#include <algorithm>

#include "app/config/activity_tables.h"
#include "app/config/item_tables.h"
#include "checks.h"

namespace velomir {
namespace {

// A card face has the same cards as the first one.
std::vector<std::string> PicturesOf(const ThemeConfigVO& skin, const std::set<std::string>& pictures) {
  const int level = GetSkinLevel(skin.id);
  if (GetSkinCategory(skin.id) == SkinCategory::back)
    return {fmt::format("Sprite/Cardback/img_card_back{}", level)};
  if (GetSkinCategory(skin.id) == SkinCategory::background)
    return {fmt::format("theme/ground_{}", level), fmt::format("Sprite/BackGround/bg_game_{}", level)};
  constexpr std::string_view kFirst = "Atlas/Cards1/";
  std::vector<std::string> needed;
  for (const std::string& picture : pictures) {
    if (!picture.starts_with(kFirst)) continue;
    const std::string card = picture.substr(kFirst.size(), picture.size() - kFirst.size() - 1);
    needed.push_back(fmt::format("Atlas/Cards{0}/{1}{0}", level, card));
  }
  return needed;
}

}  // namespace

void CheckPictures(Document& document, const std::set<std::string>& pictures) {
  for (const ThemeConfigVO& row : document.Rows<ThemeConfigVO>()) {
    auto missing = PicturesOf(row, pictures);
    std::erase_if(missing, [&](const std::string& picture) { return pictures.contains(picture); });
    if (missing.empty()) continue;
    const std::size_t others = missing.size() - std::min<std::size_t>(missing.size(), 2);
    missing.resize(missing.size() - others);
    document.Complain(row, "id",
                      fmt::format("needs assets/art/{}.svg{}", fmt::join(missing, ".svg, assets/art/"),
                                  others > 0 ? fmt::format(" and {} more", others) : ""));
  }
  for (const SpinNewVO& row : document.Rows<SpinNewVO>()) {
    if (!pictures.contains(row.icon))
      document.Complain(row, "icon", fmt::format("there is no assets/art/{}.svg", row.icon));
  }
}

}  // namespace velomir
