#include "framework/core/module_mgr.h"

#include <algorithm>

#include "engine/base/guard.h"
#include "framework/core/app.h"

namespace velomir {

void BaseModel::OnMade() {
  AddListener();
  OnInit();
}

void BaseModel::Dispose() {
  RemoveListener();
  OnDispose();
}

void BaseModel::Reset() {
  RemoveListener();
  OnDispose();
  AddListener();
  OnInit();
}

const std::string& BaseModel::GetLocalStorageKey() {
  if (localStorageKey_.empty()) {
    if (!App::UserInfo())
      throw std::logic_error(modelName + " used its storage before anybody had logged in");
    localStorageKey_ = "M_" + modelName + "_" + App::UserInfo()->userId;
  }
  return localStorageKey_;
}

void BaseCtrl::OnMade() {
  AddListener();
  AddServerListener();
  OnInit();
}

void BaseCtrl::Dispose() {
  RemoveListener();
  OnDispose();
}

template<class M>
M* ModuleMgr::Find(const List<M>& list, std::string_view name, const char* kind) const {
  for (const auto& [key, module] : list) {
    if (key == name) return module.get();
  }
  if (std::find(announced_.begin(), announced_.end(), name) == announced_.end()) {
    Log::Error("[ModuleManager]No Have This {} {}", kind, name);
  }
  return nullptr;
}

BaseModel* ModuleMgr::GetModel(std::string_view modelName) const {
  return Find(models_, modelName, "Model");
}
BaseCtrl* ModuleMgr::GetCtrl(std::string_view ctrlName) const {
  return Find(ctrls_, ctrlName, "Ctrl");
}
BaseUICtrl* ModuleMgr::GetUICtrl(std::string_view ctrlName) const {
  return Find(uiCtrls_, ctrlName, "UICtrl");
}

void ModuleMgr::ResetModel(std::string_view modelName) {
  if (BaseModel* model = GetModel(modelName)) model->Reset();
}

void ModuleMgr::ResetAllModel() {
  for (std::size_t i = 0; i < models_.size(); ++i) models_[i].second->Reset();
}

void ModuleMgr::ModuleReadData() {
  for (std::size_t i = 0; i < models_.size(); ++i) {
    Guarded(models_[i].first + ".OnReadData", [&] { models_[i].second->ReadData(); });
  }
}

void ModuleMgr::DisposeAllModel() {
  for (auto& model : models_) Guarded(model.first + ".Dispose", [&] { model.second->Dispose(); });
  models_.clear();
}

void ModuleMgr::DisposeAllCtrl() {
  for (auto& ctrl : ctrls_) Guarded(ctrl.first + ".Dispose", [&] { ctrl.second->Dispose(); });
  ctrls_.clear();
  for (auto& ctrl : uiCtrls_) Guarded(ctrl.first + ".Dispose", [&] { ctrl.second->Dispose(); });
  uiCtrls_.clear();
}

void ModuleMgr::DisposeAllModule() {
  DisposeAllModel();
  DisposeAllCtrl();
}

}  // namespace velomir
