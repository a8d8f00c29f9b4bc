#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/make.h"
#include "framework/core/base_ctrl.h"
#include "framework/core/base_model.h"
#include "framework/core/singleton.h"

namespace velomir {

// All models, controllers and screen controllers by their names, which are those of their classes.
class ModuleMgr : public BaseMgr<ModuleMgr> {
 public:
  // Makes a module, registers it and then runs its hooks. A second one of the same name takes the first one's
  // place.
  template<class T>
  T& AddModel(const std::string& modelName) {
    return Add<T>(models_, modelName, &BaseModel::modelName);
  }
  template<class T>
  T& AddCtrl(const std::string& ctrlName) {
    return Add<T>(ctrls_, ctrlName, &BaseCtrl::ctrlName);
  }
  template<class T>
  T& AddUICtrl(const std::string& ctrlName) {
    return Add<T>(uiCtrls_, ctrlName, &BaseCtrl::ctrlName);
  }

  // None, and one logged error, for a name that isn't registered. A module that was announced but isn't built
  // yet is looked up in silence.
  BaseModel* GetModel(std::string_view modelName) const;
  BaseCtrl* GetCtrl(std::string_view ctrlName) const;
  BaseUICtrl* GetUICtrl(std::string_view ctrlName) const;
  void Announce(std::string name) { announced_.push_back(std::move(name)); }

  void ResetModel(std::string_view modelName);
  void ResetAllModel();
  // Tells every model that the configuration tables are there.
  void ModuleReadData();

  void DisposeAllModel();
  void DisposeAllCtrl();
  void DisposeAllModule();

 private:
  template<class M>
  using List = std::vector<std::pair<std::string, Owned<M>>>;

  template<class T, class M, class Base>
  T& Add(List<M>& list, const std::string& name, std::string Base::*nameMember) {
    return Make<T>([&](Owned<T> module) {
      (*module).*nameMember = name;
      Store(list, name, Owned<M>(module.release()));
    });
  }
  template<class M>
  static void Store(List<M>& list, const std::string& name, Owned<M> module) {
    for (auto& [key, old] : list) {
      if (key == name) return old = std::move(module), void();
    }
    list.emplace_back(name, std::move(module));
  }
  template<class M>
  M* Find(const List<M>& list, std::string_view name, const char* kind) const;

  List<BaseModel> models_;
  List<BaseCtrl> ctrls_;
  List<BaseUICtrl> uiCtrls_;
  std::vector<std::string> announced_;
};

// The module of that class, or none when it isn't registered:
//   if (auto* login = Find<LoginModel>()) …
template<class T>
T* Find() {
  std::string name = TypeName(typeid(T));
  name.erase(0, name.rfind(':') + 1);
  ModuleMgr& modules = *ModuleMgr::Instance();
  if constexpr (std::is_base_of_v<BaseModel, T>) {
    return dynamic_cast<T*>(modules.GetModel(name));
  } else if constexpr (std::is_base_of_v<BaseUICtrl, T>) {
    return dynamic_cast<T*>(modules.GetUICtrl(name));
  } else {
    return dynamic_cast<T*>(modules.GetCtrl(name));
  }
}

}  // namespace velomir
