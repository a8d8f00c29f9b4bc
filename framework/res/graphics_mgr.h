#pragma once

#include <map>
#include <string>

#include "engine/draw/font.h"
#include "framework/core/singleton.h"

namespace velomir {

// The fonts that are kept for the whole run. The window has its shaders ready from its first frame on, and
// there are no materials.
class GraphicsMgr : public BaseMgr<GraphicsMgr> {
 public:
  // Takes them from the permanent assets, which are loaded by then.
  void InitPermanentGraphics();
  // By its path, such as "DynamicFont/Lato-Bold". None, and a line in the log, for one that isn't permanent.
  Ref<Font> GetFont(const std::string& path) const;

 private:
  std::map<std::string, Ref<Font>> fontCacheDict_;
};

}  // namespace velomir
