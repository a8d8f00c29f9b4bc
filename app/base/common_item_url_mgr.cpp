#include "app/base/common_item_url_mgr.h"

#include <algorithm>
#include <cctype>

#include "app/base/common_const.h"
#include "engine/draw/picture.h"

namespace velomir {
namespace {

struct Named {
  std::string_view name;
  const char* picture;
};
constexpr Named kPictures[] = {
    {"congratulation_diamond", "reward/gems"},
    {"icon_checkin", "icon/calendar"},
    {"icon_coins", "icon/coin"},
    {"icon_defaultHead", "head/default"},
    {"icon_diamond2", "icon/gem"},
    {"icon_facebook", "icon/facebook"},
    {"icon_instagram", "icon/instagram"},
    {"icon_invite", "icon/invite"},
    {"icon_twitter", "icon/twitter"},
    {"icon_youtube", "icon/youtube"},
    {"img_awardsdouble", "reward/gems"},
    {"img_offlinegift", "reward/gift"},
    {"img_paypal", "icon/cash"},
    {"img_portrait", "head/default"},
    {"img_turncard", "reward/wand"},
};

}  // namespace

std::string CommonItemUrlMgr::GetCommonItemURL(std::string_view name) {
  const auto* const found = std::find_if(std::begin(kPictures), std::end(kPictures),
                                         [&](const Named& one) { return one.name == name; });
  if (found != std::end(kPictures)) return found->picture;
  constexpr std::string_view kFlag = CommonConst::defaultCountry_prefix;
  const std::string path = name.starts_with(kFlag)
                               ? RedeemImagePaths::nationalPrefix + std::string(name.substr(kFlag.size()))
                               : std::string(name);
  return Pictures::Has(path) ? path : "";
}

std::string CommonItemUrlMgr::GetNationFlagURL(std::string_view country) {
  std::string name = CommonConst::defaultCountry_prefix;
  for (const char letter : country) {
    name += static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
  }
  const std::string flag = GetCommonItemURL(name);
  return flag.empty() ? GetCommonItemURL(CommonConst::defaultCountry) : flag;
}

}  // namespace velomir
