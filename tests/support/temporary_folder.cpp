#include "support/temporary_folder.h"

#include <stdlib.h>

namespace velomir {
namespace fs = std::filesystem;

// Inside one that holds what is put beside it.
static fs::path MakeFolder() {
  std::string name = fs::temp_directory_path() / "velomir-test-XXXXXX";
  if (!mkdtemp(name.data())) throw std::runtime_error("can't make " + name);
  const fs::path folder = name + "/data";
  fs::create_directory(folder);
  return folder;
}

TemporaryFolder::TemporaryFolder() : path(MakeFolder()) {}
TemporaryFolder::~TemporaryFolder() {
  std::error_code ignored;
  fs::remove_all(path.parent_path(), ignored);
}

}  // namespace velomir
