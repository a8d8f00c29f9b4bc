#pragma once

#include <string>

#include "framework/core/module.h"

namespace velomir {

// The logic of one feature: it listens to events and to the server, and changes the feature's model.
class BaseCtrl : public Module {
 public:
  std::string ctrlName;

  // When it is registered, after its listeners.
  virtual void OnInit() {}
  virtual void OnDispose() {}
  virtual void AddListener() {}
  virtual void AddServerListener() {}
  virtual void RemoveListener() { StopListening(); }

  virtual void OnMade();
  virtual void Dispose();
};

// The logic of one screen: it decides when the screen opens and closes.
class BaseUICtrl : public BaseCtrl {
 public:
  virtual void OpenUI(const Payload& args) = 0;
  virtual void CloseUI(const Payload& args) = 0;
};

}  // namespace velomir
