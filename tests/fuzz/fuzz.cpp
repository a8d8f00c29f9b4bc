// Feeds one reader with more and more unlikely inputs.

#include <cstdio>
#include <cstdlib>
#include <exception>

#include "engine/base/log.h"
#include "fuzz/readers.h"

static const velomir::Reader& ChosenReader() {
  const char* name = std::getenv("READER");
  for (const auto& reader : velomir::Readers()) {
    if (name && std::string_view(name) == reader.name) return reader;
  }
  std::fprintf(stderr, "READER names one of:");
  for (const auto& reader : velomir::Readers()) std::fprintf(stderr, " %s", reader.name);
  std::fprintf(stderr, "\n");
  std::_Exit(2);
}

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* bytes, std::size_t size) {
  static const velomir::Reader& reader = ChosenReader();
  velomir::LogUtil::SetPrinting(false);
  try {
    reader.read({reinterpret_cast<const char*>(bytes), size});
  } catch (const std::exception&) {
  }
  return 0;
}
