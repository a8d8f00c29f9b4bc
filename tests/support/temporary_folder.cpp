#include "support/temporary_folder.h"

#include <stdlib.h>

namespace velomir {
namespace fs = std::filesystem;

static fs::path MakeFolder() {
  std::string name = fs::temp_directory_path() / "velomir-test-XXXXXX";
  if (!mkdtemp(name.data())) throw std::runtime_error("can't make " + name);
  return name;
}

TemporaryFolder::TemporaryFolder() : path(MakeFolder()) {}
TemporaryFolder::~TemporaryFolder() {
  std::error_code ignored;
  fs::remove_all(path, ignored);
}

}  // namespace velomir
