#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>

namespace velomir::pack {

// Reads pages.txt: which page the pictures of a folder belong to.
class PageRules {
 public:
  explicit PageRules(const std::filesystem::path& art);

  // "none" for parts that only other drawings use.
  std::string Find(const std::string& picture) const;

 private:
  std::string file_;
  std::map<std::string, std::string> pages_;
};

// What the game can ask for, such as "icon/gem".
std::set<std::string> ListPictures(const std::filesystem::path& art);

}  // namespace velomir::pack
