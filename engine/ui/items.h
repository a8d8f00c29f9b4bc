#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/component.h"

namespace velomir {

// The designed items of all packages: assets/screens/<package>/<item>.xml is "ui://<package>/<item>". A
// design is read when it is first needed and kept for the next time.
class UiItems {
 public:
  using Maker = Owned<UiComponent> (*)();
  // Items of that address are built as a class of their own. Those made by the build register themselves with
  // the function of their package.
  static void Register(std::string_view address, Maker maker);
  template<class T>
  static void Register() {
    Register(T::kAddress, [] { return Owned<UiComponent>(new T); });
  }

  // Never none: an item that doesn't exist is logged and gives a visible stand-in.
  static Owned<UiComponent> Create(std::string_view address);
  template<class T>
  static Owned<T> Create() {
    return Owned<T>(static_cast<T*>(Create(T::kAddress).release()));
  }

  static bool Has(std::string_view address);
  // None, after one line in the log, when there is no good one.
  static std::shared_ptr<const ItemDesign> GetDesign(std::string_view address);

  static std::vector<std::string> GetPackages();
  static std::vector<std::string> GetItems(std::string_view package);  // addresses, sorted
  static bool HasPackage(std::string_view package);
  // Reads all its designs now, so that opening a screen doesn't have to.
  static void LoadPackage(std::string_view package);
  // Designs in place of the game's own: by item, what its file would hold.
  static void AddPackage(std::string_view package, const std::map<std::string, std::string>& designs);
  // Forgets the designs; what is built of them stays as it is.
  static void UnloadPackages();
};

}  // namespace velomir
