#include "reserve/core/analyze_util.h"

#include <boost/stacktrace.hpp>

#include "engine/base/log.h"

namespace velomir {

void AnalyzeUtil::PrintExtractStackTrace() {
  LogUtil::Log("[AnalyzeUtil]PrintExtractStackTrace:\n{}", to_string(boost::stacktrace::stacktrace()));
}

void AnalyzeUtil::PrintCurrStackTrace(std::source_location caller) {
  const char *file = caller.file_name(), *function = caller.function_name();
  LogUtil::Log(
      "[AnalyzeUtil]PrintCurrStackTrace:\n当前堆栈跟踪级别:{} {}:{}\n文件:{}\n方法:{}\n行号:{}\n列号:{}",
      function, file, caller.line(), file, function, caller.line(), caller.column());
}

}  // namespace velomir
