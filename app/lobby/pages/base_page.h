#pragma once

#include "app/config/item_tables.h"
#include "app/lobby/pages/back_toolbar.h"
#include "app/session/preferences_mgr.h"
#include "framework/ui/base_ui.h"

namespace velomir {

// What is opened by path, on the canvas above the screens: see QmUIToolCtrl. Each opening makes a new one.
// Its class names its path:
//   class PpCardTipsPrefab : public BaseDialog<PpCardTipsCom> {
//    public:
//     static constexpr const char* kPath = QmPrefabPathConst::QmPrefabPpCardPpCardPpCardTipsPrefab;
class BasePage : public BaseUI {
 public:
  bool isShowBannerAd = false;  // an advert at the lower edge may stay while this is in front
};

template<class Component>
class BaseDialog : public Screen<Component, BasePage> {
 protected:
  BaseDialog() { this->isShowBannerAd = true; }
  void SetUIInfo(UIInfo& info) override {
    Screen<Component, BasePage>::SetUIInfo(info);
    info.layerType = UILayerType::Canvas;
  }
  void OnBind() override {
    if constexpr (requires(Component & com) { com.btn_close; }) {
      this->Com().btn_close->onClick.Add({this, &BaseUI::Close});
    }
  }
};

// A page as large as the display, with a toolbar at its top. One that an event opens names its layer.
template<class Component, UILayerType layer = UILayerType::Canvas>
class BasePrefab : public Screen<Component, BasePage> {
 protected:
  void SetUIInfo(UIInfo& info) override {
    Screen<Component, BasePage>::SetUIInfo(info);
    info.layerType = layer;
    info.isNeedUIAnimation = info.isNeedUIMask = false;
  }
  void OnBind() override {
    this->Com().img_bg->SetPicture(GetBackgroundPicture(PreferencesMgr::Instance()->currentSkinBg));
    toolbar_ = MakeItemView<BackToolbar>(this->Com().toolbar.Get());
    toolbar_->component->btn_back->onClick.Add({this, &BaseUI::Close});
  }
  UiObject* GetCloseButton() const override { return this->Com().toolbar->btn_back.Get(); }

 private:
  Owned<BackToolbar> toolbar_;
};

}  // namespace velomir
