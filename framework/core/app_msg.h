/*
 * Numbers the framework's events, with one enum for each dispatcher. The enums are scoped, so
 * App_Quit and App_Focus_True are both 1 and still can't be mixed up. Groups begin at explicit
 * values and count up from there, so an entry put in the middle renumbers those after it in its
 * group.
 */
#pragma once

#include <cstdint>

namespace velomir {

// Application-wide events of the framework, on the AppDispatcher.
enum class AppMsg : std::uint32_t {
  // Losing the focus and pausing are here, their opposites in MainThreadMsg: a listener for both
  // sides needs both enums.
  App_Quit = 1,
  App_Focus_False,
  App_Pause_True,

  System_AssetsInitComplete = 100,
  System_PermanentAssetsInitComplete,
  System_ConfigInitComplete,
  System_ConfigInitError,

  UI_DisplayLoadingUI = 200,
  UI_HideLoadingUI,
  UI_SetLoadingUIInfo,
  UI_SetLoadingUIProgress,
  UI_LoadingUIProgressComplete,
  UI_DisplayWaitTimeUI,
  UI_DisplayWaitUI,
  UI_HideWaitUI,
  UI_ShowTipsUI,
  UI_ShowAffirmUI,
  UI_ShowPlatformTipsUI,

  TcpServer_ConnectNoNetwork = 1000,
  TcpServer_ConnectStart,
  TcpServer_ConnectSucceed,
  TcpServer_ConnectFailed,
  TcpServer_Disconnect,
  TcpServer_Exception,
  TcpServer_HeatBeatOverTime,

  // Runs parallel to the TcpServer group, 100 higher: ConnectFailed is 1003 there and 1103 here.
  WebSocketServer_ConnectNoNetwork = 1100,
  WebSocketServer_ConnectStart,
  WebSocketServer_ConnectSucceed,
  WebSocketServer_ConnectFailed,
  WebSocketServer_Disconnect,
  WebSocketServer_Exception,
  WebSocketServer_HeatBeatOverTime,
  WebSocket_PreferencesParseError,
  // Counts on from the WebSocket entries, which makes it 1108.
  Http_RequestConfiging,

  UIEvent_UIOpen = 2000,
  UIEvent_UIClose,
  UIEvent_UIDisplay,
  UIEvent_UIHide,
  // Same order as the four plain click events, each 4 lower.
  UIEvent_Click_Before,
  UIEvent_DblClick_Before,
  UIEvent_ClickDown_Before,
  UIEvent_ClickUp_Before,
  UIEvent_Click,
  UIEvent_DblClick,
  UIEvent_ClickDown,
  UIEvent_ClickUp,

  KeyCode_Home = 3000,
  KeyCode_Escape,

  Scene_Switch = 4000,

  WorldRaycast_EnableChange = 6000,
};

// Events that reach their listeners with the next frame, on the MainThreadDispatcher.
enum class MainThreadMsg : std::uint32_t { App_Focus_True = 1, App_Pause_False };

// What the phone around the game reports, on the ChannelDispatcher.
enum class ChannelRawMsg : std::uint32_t {
  OnAccountKitMobile = 1,
  OnLoginBindToken,
  ShareSuccess = 100,
  NetworkStatusChanged_True,
  NetworkStatusChanged_False,
  SendAdwords,
  OnInterstitialAdClose = 200,
  OnVideoAdLoadStart,
  OnVideoAdLoaded,
  OnVideoAdFaiToLoaded,
  OnVideoAdOpen,
  OnVideoAdClick,
  OnVideoAdRewarded,
  OnVideoAdClosed,
  OnAdEvent,
  OnHandlePurchase = 300,
};

}  // namespace velomir
