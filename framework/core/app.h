#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/callback.h"
#include "engine/base/fields.h"

namespace velomir {

class TApplication;

struct UserInfo {
  std::string userId;
};

// What a sign-in through somebody else's account brings.
struct FirebaseUserInfo {
  bool isSuccess = false;
  std::string type, id, nick, icon, sex, mobile, email, firebase_token;
  FIELDS(FirebaseUserInfo, isSuccess, type, id, nick, icon, sex, mobile, email, firebase_token)
};

// Shows the wait screen, and runs the action when the time is over. A time of -1 has no end.
struct WaitTimeActionClass {
  float waitTime = -1;
  Callback<> action;
};

// A question with two answers.
struct AffirmRequest {
  std::string contentInfo, affirmInfo, cancelInfo;
  Callback<> affirmFunc, cancelFunc;
  std::string title;  // "One question" without one
  // The yes asks the server: the question stays until the answer is there, and what comes of it takes its
  // place.
  bool isAnswerAwaited = false;
};

// What the game fills in about itself before anything starts.
struct AppProjectInfo_Frame {
  std::string AppName, CompanyName, PackageName;
  std::string AESKey, AESIVector;
  std::vector<std::string> WebSocketUrls;
  std::string WebSocketUrl, WebSocketTestUrl;
  std::string Domain, SDKApiPrefix;
  std::string BuglyAppIDForAndroid, BuglyAppIDForiOS;
  static AppProjectInfo_Frame& Get();
};

// The application as the rest of the game sees it. Loading, waiting and tips are asked for by events: the
// game's own screens show them.
class App {
 public:
  static std::optional<velomir::UserInfo>& UserInfo();
  static TApplication* CurrApplication();

  static void InitApplication(TApplication& application);
  static void Restart();
  static void Quit();

  static void DisplayLoadingUI();
  static void HideLoadingUI(bool isDelay = false);
  static void SetLoadingUIInfo(const std::string& info);
  static void SetLoadingUIProgress(int progress, bool isDelay = false);
  static void SetLoadingUIProgressComplete(bool isDelay = false);
  static void SetLoadingUI(const std::string& info, int progress, bool isDelay = false);
  static void DisplayWaitTimeUI(float funcTime, Callback<> func);
  static void DisplayWaitUI();
  static void HideWaitUI();
  // Ends only the wait that would run this: others may go on.
  static void HideWaitUI(Callback<> func);
  static void ShowTipsUI(const std::string& text);
  static void ShowAffirmUI(AffirmRequest request);
  static void ShowPlatformTipsUI(const std::string& text);

  static const std::vector<std::string>& GetWebSocketUrls() {
    return AppProjectInfo_Frame::Get().WebSocketUrls;
  }
  static const std::string& GetWebSocketPort() { return AppProjectInfo_Frame::Get().WebSocketUrl; }
  static const std::string& GetWebSocketTestPort() { return AppProjectInfo_Frame::Get().WebSocketTestUrl; }
};

}  // namespace velomir
