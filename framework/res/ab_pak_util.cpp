/*
 * Turns the path of an asset into the name of the bundle that holds it. The top folder picks a
 * rule from the table, GetStem shortens the path by that rule, and GetABPak adds the extension of
 * bundles. The names must agree with those of the built bundles, so a changed rule needs bundles
 * built to match.
 */
#include "framework/res/ab_pak_util.h"

#include <map>

#include "framework/core/app_const.h"

namespace velomir {
namespace {

enum class ABBuildPakType {
  OneShared,           // everything of some folders together
  Single_Group,        // a bundle for the folder
  Multi_Group,         // a bundle for each folder in it
  Alone_ObjPath,       // a bundle for each asset
  Alone_SecFolderPath  // likewise
};
using enum ABBuildPakType;

// Names are compared with their case, so "ui" doesn't find "UI". As a global that is built at
// startup, the table must not be used by the initializers of other files.
const std::map<std::string, ABBuildPakType> PakTypeDic = {{"Anim", Multi_Group},
                                                          {"Atlas", Multi_Group},
                                                          {"Audio", Alone_ObjPath},
                                                          {"Data", Multi_Group},
                                                          {"Effect", Alone_SecFolderPath},
                                                          {"Frames", Alone_SecFolderPath},
                                                          {"Module", Multi_Group},
                                                          {"DynamicFont", Single_Group},
                                                          {"Prefab", Multi_Group},
                                                          {"Sprite", Alone_ObjPath},
                                                          {"Skeleton", Alone_SecFolderPath},
                                                          {"Texture", Alone_ObjPath},
                                                          {"Video", Alone_ObjPath},
                                                          {"UI", Multi_Group},
                                                          {"Shader", OneShared},
                                                          {"Material", OneShared},
                                                          {"StaticFont", OneShared},
                                                          {"EffectLib", OneShared}};

std::string GetStem(const std::string& assetPath) {
  const std::size_t slash = assetPath.find('/');
  // Without a slash the whole path counts as the folder.
  const std::string folder = assetPath.substr(0, slash);
  const auto type = PakTypeDic.find(folder);
  // An unlisted folder is treated like the Alone types, with a bundle for each asset.
  if (type == PakTypeDic.end()) return assetPath;
  switch (type->second) {
    case OneShared:
      // Shader, Material and StaticFont share one bundle, while EffectLib has its own.
      return folder == "EffectLib" ? "shared/effectlibshared" : "shared/staticshared";
    case Single_Group:
      return folder + "/" + folder;
    case Multi_Group:
      // Cuts at the second slash: "UI/Shop/Icon.png" gives "UI/Shop". Without a second one the
      // whole path stays, as for "UI/Icon.png".
      return assetPath.substr(0, assetPath.find('/', slash + 1));
    case Alone_ObjPath:
    case Alone_SecFolderPath:
      break;
  }
  return assetPath;
}

}  // namespace

std::string ABPakUtil::GetABPak(const std::string& assetPath) {
  // The asset's own extension isn't removed, so for the Alone types the bundle's follows it.
  return GetStem(assetPath) + AppConst::ABExtName;
}

}  // namespace velomir
