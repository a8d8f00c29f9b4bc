#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "app/protocol/preferences.h"
#include "framework/core/module.h"

namespace velomir {

struct KeptPreferences;
struct S2C_except;

// The player's record, as plain values that everybody reads and changes in place:
//   auto& prefs = *PreferencesMgr::Instance();
//   prefs.magicCount += 1;
//   prefs.daily["Watch_N_videos"] += 1;
// After each frame it finds out what has changed, tells the listeners of those keys (`ListenPreference`) and
// keeps the new values on the device until the server has them.
class PreferencesMgr : public Listening<BaseMgr<PreferencesMgr>>, public Preferences {
 public:
  static constexpr float AutoDelaySaveTimeInterval = 5;

  void Init() override;
  void StartUp() override;
  void DisposeBefore() override;

  // What the server hasn't confirmed before the last end of the game. It can be a guest's who has become part
  // of an account since.
  static KeptPreferences ReadKept();
  static void ForgetKept();

  // Takes the record of the login over, with what the server doesn't have yet on top.
  void InitPreferences();
  bool IsInited() const { return isInited_; }
  // What is done after each frame, for those who can't wait for its end.
  void NoticeChanges();
  // Sends everything that the server doesn't have yet.
  void SendSavePreferences();
  // Stores and sends what was changed just now too, with the requests that belong to it.
  void ImmediatelySendSave();

  // An upload isn't answered. It has arrived when a later message is: the heartbeat asks before and tells
  // after.
  void OnHeartbeatSent() { askedBatch_ = batch_; }
  void OnHeartbeatAnswered();

 private:
  struct Unconfirmed {
    AnyJson value;
    int storedWith = 0;  // the change of the stored values that holds it
    int batch = 0;       // 0 until it is sent
  };

  template<class T>
  bool Notice(const Field& field);
  template<class... Types>
  void NoticeAll();
  void OnDisconnect();
  void OnExcept(const S2C_except&) { OnDisconnect(); }
  void Keep();
  void TakeKept();

  Preferences noticed_;               // as the listeners know it
  std::set<std::string> unreadable_;  // never uploaded: somebody may yet mend what the server has there
  std::map<std::string, Unconfirmed> unconfirmed_;
  int version_ = 0;  // of the server's record, as it was taken over
  int batch_ = 0;
  int askedBatch_ = 0;
  bool isInited_ = false;
  bool hasNews_ = false;
};

// The record of this run, for those who outlive a restart inside the program.
struct PrefsLink {
  PreferencesMgr* operator->() const { return PreferencesMgr::Instance(); }
  PreferencesMgr& operator*() const { return *PreferencesMgr::Instance(); }
};

}  // namespace velomir
