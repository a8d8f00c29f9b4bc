#pragma once

#include <optional>
#include <string>

#include "framework/core/module.h"
#include "framework/core/prefs_util.h"

namespace velomir {

// The state of one feature and what it stores on the device.
class BaseModel : public Module {
 public:
  std::string modelName;

  // When it is registered, after its listeners.
  virtual void OnInit() {}
  virtual void OnDispose() {}
  virtual void OnReset() {}
  // Once all configuration tables can be read.
  virtual void OnReadData() {}
  virtual void AddListener() {}
  virtual void RemoveListener() { StopListening(); }

  void OnMade();
  void Dispose();
  void Reset();
  void ReadData() { OnReadData(); }

  // --- One record of its own in the stored settings, separate for each player.
  virtual void WriteLocalStorage() {}
  template<class T>
  void WriteLocalStorage(const T& data) {
    PrefsUtil::WriteObject(GetLocalStorageKey(), data);
  }
  template<class T>
  std::optional<T> ReadLocalStorage() {
    return PrefsUtil::ReadObject<T>(GetLocalStorageKey());
  }
  bool HasLocalStorage() { return PrefsUtil::HasKey(GetLocalStorageKey()); }
  void DeleteLocalStorage() { PrefsUtil::DeleteKey(GetLocalStorageKey()); }
  void SetCustomLocalStorageKey(const std::string& customSuffixKey) {
    localStorageKey_ = modelName + "_" + customSuffixKey;
  }

 private:
  const std::string& GetLocalStorageKey();
  std::string localStorageKey_;
};

}  // namespace velomir
