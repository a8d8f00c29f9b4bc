#pragma once

#include <gtest/gtest.h>

#include "app/session/info_model.h"
#include "app/session/login_model.h"
#include "app/session/preferences_mgr.h"
#include "app/support/shown_screens.h"
#include "engine/host/desktop_host.h"
#include "framework/core/module_mgr.h"

namespace velomir {

// Features without a window and without a server: with the game's tables, a player who is known by nothing
// and may be counted, and the desktop's phone, on which videos are watched. Their first test:
//   struct RankTest : ScreenTest { RankTest() { Add<RankModel>(); Add<RankUICtrl>(); } };
class ScreenTest : public testing::Test, public Tracked {
 protected:
  explicit ScreenTest(Owned<DesktopHost> phone = Owned<DesktopHost>(new DesktopHost));
  ~ScreenTest() override;

  // Models first, as the game makes them.
  template<class T>
  T& Add() {
    return ModuleMgr::Instance()->Add<T>();
  }
  void Pass(float seconds);

  // Comes as from the server; the answer to a request of value if one of its kind is on its way.
  template<class Message>
  void Receive(const std::string& data, const std::string& error = "") {
    Receive(std::make_shared<Message>(), data, error);
  }

  // From now on `celebrated` is what was last seen on its way to a balance.
  void WatchCelebrations();

  DesktopHost& phone;
  PreferencesMgr& prefs;
  double celebrated = 0;

 private:
  void Receive(std::shared_ptr<BaseS2CJsonProto> message, const std::string& data, const std::string& error);
};

}  // namespace velomir
