#pragma once

#include <stdexcept>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "framework/core/base_vo.h"
#include "framework/core/json_config_parser.h"
#include "framework/core/singleton.h"

namespace velomir {

class IVOModel {
 public:
  virtual ~IVOModel() = default;
  virtual void Init() = 0;
  virtual void Dispose() = 0;
};

// One configuration table: the rows of a class that names its table as `voName`, in the order of the file.
//   const auto* row = BaseVOModel<SpinVO>::Instance()->GetVO(3);
// A row class may have a static function `InitVOStatic(const std::vector<V>&)`, for values that it derives,
// and `needsRows`, if the game can't do without any: a document without them is refused.
template<class V>
class BaseVOModel : public Singleton<BaseVOModel<V>>, public IVOModel {
 public:
  void Init() override {
    voList_ = JsonConfigParser::ParseConfig<V>(V::voName);
    if constexpr (requires { V::needsRows; }) {
      if (voList_.empty()) throw std::out_of_range("no rows");
    }
    idDict_.clear();
    keyDict_.clear();
    for (std::size_t i = 0; i < voList_.size(); ++i) {
      voList_[i].index = static_cast<int>(i);
      idDict_[voList_[i].id] = i;
      if (!voList_[i].key.empty()) keyDict_[voList_[i].key] = i;
    }
    if constexpr (requires { V::InitVOStatic(voList_); }) V::InitVOStatic(voList_);
  }

  int GetCount() const { return static_cast<int>(voList_.size()); }
  const std::vector<V>& GetList() const { return voList_; }
  // None when there is no such row.
  const V* GetVOByIndex(int index) const {
    return index >= 0 && index < GetCount() ? &voList_[index] : nullptr;
  }
  const V* GetVO(int id) const { return At(idDict_, id); }
  const V* GetVO(const std::string& key) const { return At(keyDict_, key); }
  const V* GetFirstVO() const { return GetVOByIndex(0); }
  const V* GetLastVO() const { return GetVOByIndex(GetCount() - 1); }
  int GetFirstVOId() const { return voList_.front().id; }
  int GetLastVOId() const { return voList_.back().id; }

  void Dispose() override { Singleton<BaseVOModel<V>>::Dispose(); }

 private:
  template<class Key>
  const V* At(const std::unordered_map<Key, std::size_t>& map, const Key& key) const {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &voList_[found->second];
  }

  std::vector<V> voList_;
  std::unordered_map<int, std::size_t> idDict_;
  std::unordered_map<std::string, std::size_t> keyDict_;
};

// Reads all tables when the game's first scene asks for it, and tells every model then.
class ConfigMgr : public BaseMgr<ConfigMgr> {
 public:
  template<class V>
  void Add() {
    AddConfigVOModel(V::voName, BaseVOModel<V>::Instance());
  }
  // A name can be registered once.
  void AddConfigVOModel(const std::string& configName, IVOModel* model);
  // From the document that the server sent last, or else from the one that the game was built with.
  void ParseAllConfig();
  // The one that the game was built with.
  static std::string ReadBuiltInDocument();
  void Dispose() override;

 private:
  bool ParseDownloaded();
  // All tables of a document, with what it lacks of the game's own. False, and one line in the log, when any
  // can't be read.
  bool Parse(const std::string& document, const std::string& ownDocument = "");

  std::vector<std::pair<std::string, IVOModel*>> configVOModelDict_;
};

}  // namespace velomir
