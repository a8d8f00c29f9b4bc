#pragma once

#include <source_location>

namespace velomir {

// For developers who want to know how a place in the code was reached. Both write to the log.
struct AnalyzeUtil {
  static void PrintExtractStackTrace();
  static void PrintCurrStackTrace(std::source_location caller = std::source_location::current());
};

}  // namespace velomir
