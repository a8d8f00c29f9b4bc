#pragma once

#include <filesystem>
#include <string>

namespace velomir {

// New files for a folder, which take the place of old ones all together. They wait in a folder of their own
// until `Commit`; killed before that, the old files stand, killed after it, the next `Finish` brings the rest
// home.
class StagedFiles {
 public:
  explicit StagedFiles(std::filesystem::path target) : target_(std::move(target)) {}

  // Where the new file of that name is to be written. Throws for a name that leads outside.
  std::filesystem::path PlaceFor(const std::string& name) const;
  // Gives up what wasn't committed.
  void Discard() const;
  void Commit() const;
  // To be called before the target is used. Throws when a file can't be moved; the target is a mixture then.
  void Finish() const;

 private:
  std::filesystem::path Waiting() const { return target_ / "update"; }
  std::filesystem::path Committed() const { return target_ / "update.ready"; }

  std::filesystem::path target_;
};

}  // namespace velomir
