#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <set>
#include <string>

#include "engine/ui/design.h"

namespace velomir {

// All designed items, by address.
using Items = std::map<std::string, std::unique_ptr<ItemDesign>>;

// Makes the C++ classes of one package: a header and its source.
class PackageWriter {
 public:
  // With all pictures of the art.
  PackageWriter(const Items& items, const std::set<std::string>& pictures, std::string package);

  // What is wrong with the package as seen from C++; each was logged.
  int GetMistakes() const { return mistakes_; }
  void Write(const std::filesystem::path& folder) const;

 private:
  void AddClass(const ItemDesign& item);
  void AddMember(const ItemDesign& item, const std::string& type, const std::string& name, int line);
  void AddParts(const ItemDesign& item, const PartDesign& group);
  void AddPages(const ItemDesign& item, const ControllerDesign& controller);
  void CheckPictures(const ItemDesign& item, const PartDesign& part);
  void CheckPicture(const ItemDesign& item, int line, const std::string& picture);
  void CheckName(const ItemDesign& item, const std::string& name, int line);
  std::string TypeOfPart(const ItemDesign& item, const PartDesign& part);
  const ItemDesign* FindItem(const ItemDesign& item, const PartDesign& part, const std::string& address);
  void CheckChoices(const ItemDesign& item, const PartDesign& part, const ItemDesign& placed);
  void Mistake(const ItemDesign& item, int line, const std::string& text);

  const Items& items_;
  const std::set<std::string>& pictures_;
  std::string package_;
  std::set<std::string> classes_, packages_;
  std::string header_, source_, registrations_;
  std::string binds_;              // of the class at hand
  std::set<std::string> members_;  // of the class at hand
  int mistakes_ = 0;
};

void WriteIfChanged(const std::filesystem::path& file, const std::string& text);
std::string BinderOf(const std::string& package);

}  // namespace velomir
