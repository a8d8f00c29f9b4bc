/*
 * Holds the permanent fonts by path, so GetFont is a mere lookup. Before InitPermanentGraphics has
 * run, it finds none.
 */
#include "framework/res/graphics_mgr.h"

#include "framework/res/res_mgr.h"

namespace velomir {

void GraphicsMgr::InitPermanentGraphics() {
  for (const AssetId& id : ResMgr::Instance()->permanentAssets) {
    // Permanent assets of other types are passed over.
    if (id.type == UAssetType::Font) fontCacheDict_[id.path] = ResMgr::Loader().GetCache<Ref<Font>>(id.path);
  }
}

Ref<Font> GraphicsMgr::GetFont(const std::string& path) const {
  const auto found = fontCacheDict_.find(path);
  if (found != fontCacheDict_.end()) return found->second;
  LogUtil::LogError("[GraphicsMgr]No permanent font {}", path);
  return {};
}

}  // namespace velomir
