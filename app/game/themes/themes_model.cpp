#include "app/game/themes/themes_model.h"

#include <algorithm>

#include "app/game/themes/skins.h"
#include "app/protocol/balance.h"
#include "app/protocol/position.h"
#include "app/session/common_data_helper.h"
#include "app/session/outbox.h"
#include "app/session/preferences_mgr.h"
#include "engine/draw/picture.h"
#include "framework/core/config_mgr.h"

namespace velomir {
namespace {

using Status = ThemeItemData::Status;

Status GetStatus(const ThemeConfigVO& row) {
  if (row.themeType == ThemeConfigVO::kTimed) {
    return Skins::IsSkinOnTrial(row.id) ? Status::onTrial : Status::timed;
  }
  return CommonDataHelper::Instance()->OwnsSkin(row) ? Status::owned : Status::forSale;
}

}  // namespace

bool IsBeingBought(const ThemeConfigVO& row) {
  const auto changes = Outbox::Instance()->GetWaiting<C2S_update_credit>();
  return std::ranges::count(changes, ConfigPos(row, "themePrice").from, &C2S_update_credit_data::from) > 0;
}

std::string ThemeItemData::GetPreviewPath() const {
  switch (GetSkinCategory(config.id)) {
    case SkinCategory::back:
      return fmt::format("Sprite/Cardback/img_card_back{}", GetLevel());
    case SkinCategory::front:  // its king, of clubs and hearts by turns
      return fmt::format("Atlas/Cards{0}/img_{1}_k{0}", GetLevel(), config.index % 2 ? "hearts" : "clubs");
    default: {
      // Ten whole backgrounds would take a phone's memory: those of the installation have a small copy.
      const std::string copy = fmt::format("theme/ground_{}", GetLevel());
      return Pictures::Has(copy) ? copy : fmt::format("Sprite/BackGround/bg_game_{}", GetLevel());
    }
  }
}

std::vector<ThemeItemData> ThemesModel::RefreshStatus(SkinCategory kind) {
  const Preferences& prefs = *PreferencesMgr::Instance();
  std::vector<ThemeItemData> themes;
  for (const ThemeConfigVO& row : BaseVOModel<ThemeConfigVO>::Instance()->GetList()) {
    if (GetSkinCategory(row.id) != kind || !HasPictures(row.id)) continue;
    const bool isSelected =
        row.id == prefs.currentSkinBack || row.id == prefs.currentSkinFront || row.id == prefs.currentSkinBg;
    themes.push_back({row, GetStatus(row), isSelected, IsBeingBought(row)});
  }
  return themes;
}

}  // namespace velomir
