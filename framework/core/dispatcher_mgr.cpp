#include "framework/core/dispatcher_mgr.h"

#include "framework/core/dispatcher.h"
#include "framework/core/red_dot_dispatcher.h"
#include "framework/core/ws_net_dispatcher.h"

namespace velomir {
namespace {

template<class Hub>
void Clear() {
  if (Hub::HasInstance()) Hub::Instance()->Clear();
}

template<class... Hubs>
void ClearAll() {
  (Clear<Hubs>(), ...);
}

}  // namespace

void DispatcherMgr::ClearAllDispatcher() {
  ClearAll<AppDispatcher, ChannelDispatcher, CtrlDispatcher, GamePlayDispatcher, MainThreadDispatcher,
           ModelDispatcher, RedDotDispatcher, UICtrlDispatcher, WSNetDispatcher>();
}

void DispatcherMgr::Dispose() {
  BaseMgr::Dispose();
  ClearAllDispatcher();
}

}  // namespace velomir
