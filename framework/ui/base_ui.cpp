#include "framework/ui/base_ui.h"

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
