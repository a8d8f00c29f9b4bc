/*
 * Replaces files by way of two folders inside the target. Files are written below `Waiting`,
 * `Commit` renames that folder to `Committed` in one step, and `Finish` moves its files home one
 * by one, which can be repeated after an interruption.
 */
#include "framework/res/staged_files.h"

#include <vector>

#include "engine/files/files.h"

namespace velomir {
namespace fs = std::filesystem;

fs::path StagedFiles::PlaceFor(const std::string& name) const {
  const fs::path place = PlaceBelow(Waiting(), name);
  fs::create_directories(place.parent_path());
  return place;
}

void StagedFiles::Discard() const {
  fs::remove_all(Waiting());
}

void StagedFiles::Commit() const {
  // Whoever finds the folder under its new name must find all of its files.
  for (const auto& entry : fs::recursive_directory_iterator(Waiting())) SyncToDisk(entry.path());
  SyncToDisk(Waiting());
  // Fails while an earlier committed folder still has files in it, so `Finish` must have run
  // before.
  fs::rename(Waiting(), Committed());
  SyncToDisk(target_);
  Finish();
}

void StagedFiles::Finish() const {
  if (!fs::exists(Committed())) return;
  // Listed in full first, as moving files would disturb a running iterator. A folder comes before
  // its contents, so it exists when they arrive.
  const std::vector<fs::directory_entry> entries{fs::recursive_directory_iterator(Committed()), {}};
  for (const auto& entry : entries) {
    const fs::path home = target_ / entry.path().lexically_relative(Committed());
    // A file can't be renamed over a folder, nor a folder created over a file, so the old one goes
    // first.
    if (fs::exists(home) && fs::is_directory(home) != entry.is_directory()) fs::remove_all(home);
    if (entry.is_directory()) {
      fs::create_directories(home);
    } else {
      fs::rename(entry.path(), home);
      SyncToDisk(home.parent_path());
    }
  }
  fs::remove_all(Committed());
}

}  // namespace velomir
