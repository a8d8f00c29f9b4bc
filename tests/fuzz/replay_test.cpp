#include <gtest/gtest.h>

#include "engine/base/log.h"
#include "engine/files/files.h"
#include "fuzz/readers.h"

namespace velomir {
namespace {

// What once broke a reader, or got further into it than anything else.
TEST(Readers, SurviveWhatFuzzingFound) {
  LogUtil::SetPrinting(false);
  for (const Reader& reader : Readers()) {
    const auto folder = std::filesystem::path(VELOMIR_FOUND) / reader.name;
    ASSERT_TRUE(std::filesystem::is_directory(folder)) << folder;
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
      SCOPED_TRACE(file.path().string());
      try {
        reader.read(*ReadFile(file.path()));
      } catch (const std::exception&) {
      }
    }
  }
}

}  // namespace
}  // namespace velomir
