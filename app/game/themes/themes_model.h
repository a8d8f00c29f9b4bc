#pragma once

#include <string>
#include <vector>

#include "app/config/item_tables.h"

namespace velomir {

// A theme as the shop shows it to the player now.
struct ThemeItemData {
  enum class Status { owned, forSale, timed, onTrial };

  ThemeConfigVO config;
  Status status = Status::owned;
  bool isSelected = false;     // on the table
  bool isBeingBought = false;  // the server hasn't answered yet

  int GetLevel() const { return GetSkinLevel(config.id); }
  // What it brings to the table.
  std::string GetPreviewPath() const;
};

// The server hasn't answered yet.
bool IsBeingBought(const ThemeConfigVO& row);

struct ThemesModel {
  // The themes of a kind as they are now, in the order of the table.
  static std::vector<ThemeItemData> RefreshStatus(SkinCategory kind);
};

}  // namespace velomir
