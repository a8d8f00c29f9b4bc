#pragma once

#include <string>

#include "engine/base/make.h"
#include "engine/ui/items.h"
#include "framework/core/base_ctrl.h"
#include "framework/ui/darkness.h"
#include "framework/ui/ui_info.h"

namespace velomir {

class DynamicAssetLoader;

// One screen. It lives as long as its controller; its designed component is made anew with every opening.
class BaseUI : public Module {
 public:
  std::string uiName;
  UIInfo uiInfo;
  bool isClose = true;
  Ref<UiComponent> baseUI;
  Ref<UIMask> uiMask;

  void Open(const Payload& args = {});
  void Close();
  void CloseAtOnce();  // without its animation
  void Display(const Payload& args = {});
  void Hide();
  // False as soon as it is on its way out.
  bool IsOpen() const;
  long GetOpenedInFrame() const { return openedInFrame_; }

  // --- Hooks, in the order in which they run.
  virtual void SetUIInfo(UIInfo&) = 0;
  virtual void OnInit() {}
  virtual void OnBind() {}
  virtual void OnOpenBefore(const Payload&) {}
  virtual void AddListener() {}
  virtual void OnOpen(const Payload&) {}
  // Writes what may change while it is open: as it opens, and once a second from then on. So no screen has to
  // know who changes it.
  virtual void Refresh() {}
  // What it has to know from the server: as it opens, and anew after each lost connection.
  virtual void Ask() {}
  virtual void OnOpenUIAnimEnd() {}
  virtual void Update() {}
  virtual void OnHide() {}
  virtual void OnDisplay(const Payload&) {}
  virtual void RemoveListener() { StopListening(); }
  virtual void OnClose() {}
  virtual void OnCloseUIAnimEnd() {}
  virtual void OnDestroy() {}
  virtual void CtrlCloseUI() {}
  // What the phone's back key presses, if it has one.
  virtual UiObject* GetCloseButton() const { return baseUI->FindPart("btn_close"); }

  // For what it needs while it is open.
  DynamicAssetLoader& Loader();

  void OnMade();
  std::string GetUIPackagePath() const { return "UI/" + uiInfo.packageName; }

 protected:
  friend class UIMgr;
  BaseUICtrl* baseUICtrl = nullptr;
  template<class View>
  friend class ScreenCtrl;

 private:
  long openedInFrame_ = 0;
  bool isNew_ = false;  // nobody has seen it yet
  Ref<Tween> leaving_;  // its way out
  Owned<Tracked> loader_;
};

// A screen over an item that the build made a class of:
//   class StatisticsUI : public Screen<StatisticsBinding> {
//     void OnOpen(const Payload&) override { Com().text_wins->SetText("12"); }
//   };
template<class Component, class Base = BaseUI>
class Screen : public Base {
 protected:
  Component& Com() const { return dynamic_cast<Component&>(*this->baseUI); }
  void SetUIInfo(UIInfo& info) override {
    const std::string address = Component::kAddress;  // ui://package/item
    const std::size_t slash = address.rfind('/');
    info.packageName = address.substr(5, slash - 5);
    info.assetName = address.substr(slash + 1);
    info.isNeedUIAnimation = info.isNeedUIMask = info.isClosetWorldRaycast = true;
  }
};

// A controller with one screen, which it opens and closes. It listens to what opens it in its `AddListener`.
// A request while the screen is open changes nothing.
template<class View>
class ScreenCtrl : public BaseUICtrl {
 public:
  void OpenUI(const Payload& args) override {
    if (IsOpen()) return;
    if (!ui) {
      Make<View>([this](Owned<View> made) {
        made->baseUICtrl = this;
        ui = std::move(made);
      });
    }
    ui->Open(args);
  }
  void CloseUI(const Payload&) override {
    if (ui) ui->Close();
  }
  void OnDispose() override {
    if (ui) ui->CloseAtOnce();
    ui.reset();
  }
  bool IsOpen() const { return ui && ui->IsOpen(); }

 protected:
  Owned<View> ui;
};

// A screen over the others, with a way out: most are this. Clicks are bound in `OnBind`, what is shown is set
// in `OnOpen`, or in `Refresh` when it may change.
//   class RankUI : public Dialog<RankingCom> { … };
template<class Component, UILayerType layer = UILayerType::Top>
class Dialog : public Screen<Component> {
 protected:
  void SetUIInfo(UIInfo& info) override {
    Screen<Component>::SetUIInfo(info);
    info.layerType = layer;
  }
  void OnBind() override {
    if constexpr (requires(Component & com) { com.btn_close; }) {
      this->Com().btn_close->onClick.Add({this, &BaseUI::Close});
    }
  }
};

// Its controller, with the events that open and close it.
//   using RankUICtrl = …; or, with more to do, class RankUICtrl : public DialogCtrl<RankUI, …Open, …Close>
template<class View, auto open, auto close>
class DialogCtrl : public ScreenCtrl<View> {
 protected:
  void AddListener() override {
    this->Listen(open, &DialogCtrl::OpenUI);
    this->Listen(close, &DialogCtrl::CloseUI);
  }
};

}  // namespace velomir
