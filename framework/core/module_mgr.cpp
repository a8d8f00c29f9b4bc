#include "framework/core/module_mgr.h"

#include <typeindex>
#include <unordered_map>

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

const std::string& ModuleMgr::NameOf(const std::type_info& type) {
  static std::unordered_map<std::type_index, std::string> names;
  std::string& name = names[type];
  if (name.empty()) {
    name = TypeName(type);
    name.erase(0, name.rfind(':') + 1);
  }
  return name;
}

template<class M>
M* ModuleMgr::Get(const List<M>& list, std::string_view name, const char* kind) {
  for (const auto& entry : list) {
    if (entry.first == name) return entry.second.get();
  }
  LogUtil::LogError("[ModuleManager]No Have This {} {}", kind, name);
  return nullptr;
}
template BaseModel* ModuleMgr::Get(const List<BaseModel>&, std::string_view, const char*);
template BaseCtrl* ModuleMgr::Get(const List<BaseCtrl>&, std::string_view, const char*);
template BaseUICtrl* ModuleMgr::Get(const List<BaseUICtrl>&, std::string_view, const char*);

std::vector<BaseUICtrl*> ModuleMgr::GetUICtrls() const {
  std::vector<BaseUICtrl*> ctrls;
  for (const auto& entry : uiCtrlDict_) ctrls.push_back(entry.second.get());
  return ctrls;
}

template<class M>
void ModuleMgr::DisposeAll(List<M>& list) {
  for (auto& entry : list) Guarded(entry.first + ".Dispose", [&] { entry.second->Dispose(); });
  list.clear();
}
template void ModuleMgr::DisposeAll(List<BaseModel>&);

void ModuleMgr::ResetModel(std::string_view modelName) {
  if (BaseModel* model = GetModel(modelName)) model->Reset();
}

void ModuleMgr::ResetAllModel() {
  for (std::size_t i = 0; i < modelDict_.size(); ++i) modelDict_[i].second->Reset();
}

void ModuleMgr::ModuleReadData() {
  for (std::size_t i = 0; i < modelDict_.size(); ++i) {
    Guarded(modelDict_[i].first + ".OnReadData", [&] { modelDict_[i].second->ReadData(); });
  }
}

void ModuleMgr::DisposeAllCtrl() {
  DisposeAll(ctrlDict_);
  DisposeAll(uiCtrlDict_);
}

void ModuleMgr::DisposeAllModule() {
  DisposeAllModel();
  DisposeAllCtrl();
}

}  // namespace velomir
