#include "engine/files/files.h"

#include <SDL_filesystem.h>
#include <SDL_stdinc.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <fstream>

#include "engine/base/log.h"

namespace velomir {
namespace fs = std::filesystem;
namespace {

fs::path chosenFolder;

fs::path SystemFolder() {
  char* path = SDL_GetPrefPath("", "velomir");
  const fs::path folder = path ? path : ".";
  SDL_free(path);
  return folder;
}

// Writes to the disk, not only to the system's memory. Leaves the reason of a failure in errno.
bool WriteToDisk(const fs::path& file, std::string_view content) {
  const int handle = open(file.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
  if (handle < 0) return false;
  bool isWritten = true;
  while (isWritten && !content.empty()) {
    const ssize_t count = write(handle, content.data(), content.size());
    if (count > 0) content.remove_prefix(count);
    isWritten = count > 0 || errno == EINTR;
  }
  isWritten = isWritten && fsync(handle) == 0;
  const int reason = errno;
  close(handle);
  errno = reason;
  return isWritten;
}

}  // namespace

fs::path DataFolder() {
  if (!chosenFolder.empty()) return chosenFolder;
  if (const char* folder = std::getenv("VELOMIR_DATA"); folder && *folder) return folder;
  static const fs::path systemFolder = SystemFolder();
  return systemFolder;
}

void SetDataFolder(fs::path folder) {
  chosenFolder = std::move(folder);
}

std::optional<std::string> ReadFile(const fs::path& file) {
  std::error_code error;
  if (!fs::is_regular_file(file, error)) return std::nullopt;
  // The size is that of the opened file: another one may take its place meanwhile.
  std::ifstream stream(file, std::ios::binary | std::ios::ate);
  if (!stream) return std::nullopt;
  std::string content(stream.tellg(), '\0');
  if (!stream.seekg(0).read(content.data(), static_cast<std::streamsize>(content.size())))
    return std::nullopt;
  return content;
}

void SyncToDisk(const fs::path& path) {
  const int handle = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (handle < 0) return;
  fsync(handle);
  close(handle);
}

bool WriteFile(const fs::path& file, std::string_view content) {
  std::error_code error;
  fs::create_directories(file.parent_path(), error);
  const fs::path fresh = file.string() + ".new";
  if (WriteToDisk(fresh, content) && std::rename(fresh.c_str(), file.c_str()) == 0) {
    SyncToDisk(file.parent_path());
    return true;
  }
  LogUtil::LogError("[Files]can't write {}: {}", file.string(), std::strerror(errno));
  fs::remove(fresh, error);
  return false;
}

fs::path PlaceBelow(const fs::path& folder, std::string name) {
  std::replace(name.begin(), name.end(), '\\', '/');
  const fs::path path = name;
  if (path.is_absolute() || std::find(path.begin(), path.end(), "..") != path.end()) {
    throw std::invalid_argument("leads outside its folder: " + name);
  }
  return folder / path;
}

void IOUtil::DeleteTargetFolderTheAllFileAndFolder(const fs::path& folder) {
  if (!fs::exists(folder)) return;
  const fs::path root = fs::canonical(DataFolder());
  const fs::path target = fs::canonical(folder);
  const fs::path inside = target.lexically_relative(root);
  if (inside.empty() || *inside.begin() == ".." || inside == ".") {
    throw std::invalid_argument("won't empty a folder outside the game's own: " + folder.string());
  }
  for (const auto& entry : fs::directory_iterator(target)) fs::remove_all(entry.path());
}

}  // namespace velomir
