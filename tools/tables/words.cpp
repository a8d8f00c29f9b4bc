#include <fmt/format.h>

#include <filesystem>
#include <map>
#include <regex>

#include "app/config/constant_tables.h"
#include "checks.h"
#include "engine/files/files.h"

namespace velomir {
namespace {

struct Use {
  int parts = 0;  // that the code gives to the text
  std::string file;
};

// The arguments of a call, from behind its opening bracket on.
std::vector<std::string> ReadArguments(std::string_view code) {
  std::vector<std::string> arguments(1);
  int depth = 0;
  bool isQuoted = false;
  for (std::size_t i = 0; i < code.size(); ++i) {
    const char sign = code[i];
    if (sign == '"' && code[i - 1] != '\\') isQuoted = !isQuoted;
    if (!isQuoted) {
      if (sign == '(' || sign == '{') ++depth;
      if ((sign == ')' || sign == '}') && --depth < 0) break;
      if (sign == ',' && depth == 0) {
        arguments.emplace_back();
        continue;
      }
    }
    arguments.back() += sign;
  }
  return arguments;
}

// By key. Texts whose keys the code puts together are left out.
std::map<std::string, Use> FindUses(const std::filesystem::path& folder) {
  static const std::regex key(R"re("(\w+)")re");
  constexpr std::string_view kCall = "GetText(";
  std::map<std::string, Use> uses;
  for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
    if (file.path().extension() != ".cpp") continue;
    const std::string code = ReadFile(file.path()).value();
    for (auto at = code.find(kCall); at != code.npos; at = code.find(kCall, at + 1)) {
      if (code[at - 1] == '>' || code[at - 1] == '.') continue;  // what a part shows
      const auto arguments = ReadArguments(std::string_view(code).substr(at + kCall.size()));
      if (arguments[0].find('+') != code.npos) continue;
      for (std::sregex_iterator found(arguments[0].begin(), arguments[0].end(), key), end; found != end;
           ++found)
        uses[(*found)[1]] = {static_cast<int>(arguments.size()) - 1, file.path().filename()};
    }
  }
  return uses;
}

}  // namespace

void CheckWords(Document& document, const std::string& code) {
  auto uses = FindUses(code);
  for (const QMLanguageVO& row : document.Rows<QMLanguageVO>()) {
    const auto use = uses.find(row.key);
    if (use == uses.end()) continue;
    for (int i = 0; i < use->second.parts; ++i) {
      if (row.en.find(fmt::format("{{{}}}", i)) != row.en.npos) continue;
      if (row.en.find(fmt::format("{{{}:", i)) != row.en.npos) continue;
      document.Complain(row, "en", fmt::format("{{{}}} is missing: {} fills it in", i, use->second.file));
    }
    uses.erase(use);
  }
  for (const auto& [key, use] : uses)
    document.Complain(QMLanguageVO::voName, fmt::format("the key {} is missing: {} needs it", key, use.file));
}

}  // namespace velomir
