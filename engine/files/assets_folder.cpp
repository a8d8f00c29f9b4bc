#include "engine/files/assets_folder.h"

#include <cstdlib>

namespace velomir {
namespace fs = std::filesystem;

fs::path AssetsFolder() {
  if (const char* folder = std::getenv("VELOMIR_ASSETS"); folder && *folder) return folder;
  static const fs::path program = fs::read_symlink("/proc/self/exe");
  return program.parent_path().parent_path() / "assets";
}

}  // namespace velomir
