#include "framework/ui/base_ui.h"

#include "framework/res/asset_loader.h"
#include "framework/ui/ui_mgr.h"

namespace velomir {

void BaseUI::OnMade() {
  SetUIInfo(uiInfo);
  if (uiName.empty()) {
    uiName = TypeName(typeid(*this));
    uiName.erase(0, uiName.rfind(':') + 1);
  }
  OnInit();
}

DynamicAssetLoader& BaseUI::Loader() {
  if (!loader_) loader_.reset(new DynamicAssetLoader);
  return static_cast<DynamicAssetLoader&>(*loader_);
}

void BaseUI::Open(const Payload& args) {
  UIMgr::Instance()->OpenUI(*this, args);
}
void BaseUI::Close() {
  UIMgr::Instance()->CloseUI(*this);
}
void BaseUI::CloseAtOnce() {
  UIMgr::Instance()->CloseUI(*this, true);
}
void BaseUI::Display(const Payload& args) {
  UIMgr::Instance()->DisplayUI(*this, args);
}
void BaseUI::Hide() {
  UIMgr::Instance()->HideUI(*this);
}
bool BaseUI::IsOpen() const {
  return UIMgr::Instance()->IsOpen(*this);
}

}  // namespace velomir
