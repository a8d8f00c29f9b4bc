#include "app/config/item_tables.h"

#include <fmt/format.h>

#include "engine/draw/picture.h"

namespace velomir {
namespace {

std::string GetPicture(SkinCategory category, int level) {
  switch (category) {
    case SkinCategory::back:
      return fmt::format("Sprite/Cardback/img_card_back{}", level);
    case SkinCategory::front:
      return fmt::format("Atlas/Cards{0}/img_clubs_a{0}", level);
    default:
      return fmt::format("Sprite/BackGround/bg_game_{}", level);
  }
}

}  // namespace

bool HasPictures(int skin) {
  return Pictures::Has(GetPicture(GetSkinCategory(skin), GetSkinLevel(skin)));
}

int GetDrawnLevel(int skin) {
  return HasPictures(skin) ? GetSkinLevel(skin) : 1;
}

std::string GetBackgroundPicture(int skin) {
  return GetPicture(SkinCategory::background, GetDrawnLevel(skin));
}

}  // namespace velomir
