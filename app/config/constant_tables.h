#pragma once

#include <map>

#include "app/config/row.h"

// Single values and texts.

namespace velomir {

struct CommonVO : BaseVO {
  float value = 0;
  std::vector<int> valueSpecial;
  TABLE(Common, key, value, valueSpecial)
};

struct AppCommonVO : BaseVO {
  std::string staticKey;
  AnyJson staticValue;
  TABLE(AppCommon, staticKey, staticValue)
};

struct PpCardConstVO : BaseVO {
  std::string staticKey;
  AnyJson staticValue;
  TABLE(PpCardConst, staticKey, staticValue)
};

struct QMGpCardConstVO : BaseVO {
  std::string staticKey;
  AnyJson staticValue;
  TABLE(QMGpCardConst, key, staticKey, staticValue)
};

struct LanguageVO : BaseVO {
  std::string en;
  TABLE(Language, key, en)
};

struct QMLanguageVO : BaseVO {
  std::string en;
  TABLE(QMLanguage, key, en)
};

}  // namespace velomir
