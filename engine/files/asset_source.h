#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/global.h"

namespace velomir {

// Where assets come from that take the place of the game's own, such as downloaded ones. T is a Picture, a
// Ref<AudioClip>, a Ref<Font> or the text of a skeleton, none for what the game has to bring itself. Whoever
// reads an asset asks here first, and each is looked for once.
template<class T>
class AssetSource {
 public:
  static void Set(std::function<T(const std::string& path)> find) {
    Globals::Get<AssetSource>() = AssetSource(std::move(find));
  }

  static const T& Find(std::string_view path) {
    static const T none;
    AssetSource& source = Globals::Get<AssetSource>();
    if (!source.find_) return none;
    if (const auto found = source.found_.find(path); found != source.found_.end()) return found->second;
    const std::string name(path);
    return source.found_.emplace(name, source.find_(name)).first->second;
  }

  AssetSource() = default;

 private:
  explicit AssetSource(std::function<T(const std::string& path)> find) : find_(std::move(find)) {}

  std::function<T(const std::string& path)> find_;
  std::map<std::string, T, std::less<>> found_;
};

// What a file holds, byte for byte.
using TextAsset = std::shared_ptr<const std::string>;

}  // namespace velomir
