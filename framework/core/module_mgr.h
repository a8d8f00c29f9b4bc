#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/make.h"
#include "framework/core/base_ctrl.h"
#include "framework/core/base_model.h"
#include "framework/core/singleton.h"

namespace velomir {

// All models, controllers and screen controllers, by their classes.
class ModuleMgr : public BaseMgr<ModuleMgr> {
 public:
  // Makes a module, registers it and then runs its hooks. A second one of the same class takes the first
  // one's place.
  template<class T>
  T& Add() {
    const std::string name = NameOf(typeid(T));
    return Make<T>([&](Owned<T> module) {
      if constexpr (std::is_base_of_v<BaseModel, T>) {
        module->modelName = name;
        Store<BaseModel>(modelDict_, name, std::move(module));
      } else {
        module->ctrlName = name;
        if constexpr (std::is_base_of_v<BaseUICtrl, T>) {
          Store<BaseUICtrl>(uiCtrlDict_, name, std::move(module));
        } else {
          Store<BaseCtrl>(ctrlDict_, name, std::move(module));
        }
      }
    });
  }

  // None, and one logged error, for a name that isn't registered.
  BaseModel* GetModel(std::string_view modelName) const { return Get(modelDict_, modelName, "Model"); }
  BaseCtrl* GetCtrl(std::string_view ctrlName) const { return Get(ctrlDict_, ctrlName, "Ctrl"); }
  BaseUICtrl* GetUICtrl(std::string_view ctrlName) const { return Get(uiCtrlDict_, ctrlName, "UICtrl"); }

  // In the order in which they were made.
  std::vector<BaseUICtrl*> GetUICtrls() const;

  void ResetModel(std::string_view modelName);
  void ResetAllModel();
  // Tells every model that the configuration tables are there.
  void ModuleReadData();

  void DisposeAllModel() { DisposeAll(modelDict_); }
  void DisposeAllCtrl();
  void DisposeAllModule();

  static const std::string& NameOf(const std::type_info& type);

 private:
  template<class M>
  using List = std::vector<std::pair<std::string, Owned<M>>>;

  template<class M>
  static void Store(List<M>& list, const std::string& name, Owned<M> module) {
    for (auto& entry : list) {
      if (entry.first == name) return entry.second = std::move(module), void();
    }
    list.emplace_back(name, std::move(module));
  }
  template<class M>
  static M* Get(const List<M>& list, std::string_view name, const char* kind);
  template<class M>
  static void DisposeAll(List<M>& list);

  List<BaseModel> modelDict_;
  List<BaseCtrl> ctrlDict_;
  List<BaseUICtrl> uiCtrlDict_;
};

// The module of that class. One that isn't registered is none: that is logged, and using it throws.
//   Find<LoginModel>()->isNewPlayer
template<class T>
Ref<T> Find() {
  const std::string& name = ModuleMgr::NameOf(typeid(T));
  const ModuleMgr& modules = *ModuleMgr::Instance();
  if constexpr (std::is_base_of_v<BaseModel, T>) {
    return dynamic_cast<T*>(modules.GetModel(name));
  } else if constexpr (std::is_base_of_v<BaseUICtrl, T>) {
    return dynamic_cast<T*>(modules.GetUICtrl(name));
  } else {
    return dynamic_cast<T*>(modules.GetCtrl(name));
  }
}

}  // namespace velomir
