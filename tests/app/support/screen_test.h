#pragma once

#include <gtest/gtest.h>

#include <stdexcept>

#include "app/session/info_model.h"
#include "app/session/login_model.h"
#include "engine/base/make.h"
#include "engine/frame/engine.h"
#include "framework/core/dispatcher_mgr.h"
#include "framework/core/global_mgr.h"
#include "framework/core/module_mgr.h"
#include "framework/core/timer_mgr.h"
#include "framework/ui/ui_mgr.h"
#include "screens/all.h"

namespace velomir {

// Screens and their controllers, without a window and without the rest of the game. The player is unknown.
class ScreenTest : public testing::Test, public Tracked {
 protected:
  ScreenTest() {
    for (IMgr* manager :
         std::initializer_list<IMgr*>{DispatcherMgr::Instance(), TimerMgr::Instance(), UIMgr::Instance()}) {
      GlobalMgr::Instance()->AddMgr(manager);
    }
    GlobalMgr::Instance()->StartUp();
    BindAllItems();
    ModuleMgr::Instance()->Add<LoginModel>();
    ModuleMgr::Instance()->Add<InfoModel>();
  }
  ~ScreenTest() override {
    UIMgr::Instance()->DisposeAllUI();
    ctrls_.clear();
    Globals::Clear();
  }

  template<class T>
  T& Add() {
    return Make<T>([this](Owned<T> ctrl) { ctrls_.emplace_back(std::move(ctrl)); });
  }
  void Pass(float seconds) {
    for (float left = seconds; left > 0.001f; left -= 0.05f) Engine::Get().Step(std::min(left, 0.05f));
  }
  template<class Component>
  Component& Shown(const char* uiName) {
    const BaseUI* const ui = UIMgr::Instance()->GetDynamicUI(uiName);
    if (!ui) throw std::runtime_error(std::string(uiName) + " isn't open");
    return dynamic_cast<Component&>(*ui->baseUI);
  }
  static void Click(UiObject& part) { part.onClick(part); }

 private:
  std::vector<Owned<BaseCtrl>> ctrls_;
};

}  // namespace velomir
