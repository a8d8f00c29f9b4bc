// Checks the configuration tables and writes them as the game and its server read them.

#include <fmt/format.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "document.h"
#include "framework/core/base64.h"
#include "framework/core/cipher.h"

namespace velomir {
namespace {

// The version that the game is built for.
constexpr const char* documentName = "Data/Config/20210402120838.bytes";
constexpr const char* serverName = "tables.json";

std::string ReadFile(const std::string& path) {
  std::ostringstream text;
  text << std::ifstream(path).rdbuf();
  return text.str();
}

void WriteFile(const std::filesystem::path& path, const std::string& text) {
  std::filesystem::create_directories(path.parent_path());
  std::ofstream file(path, std::ios::binary);
  file << text;
  if (!file.flush()) throw std::runtime_error(fmt::format("{} can't be written", path.string()));
}

int Run(const std::string& tables, const std::string& settings, const std::filesystem::path& output) {
  const Document document(tables);
  for (const std::string& complaint : document.complaints) fmt::print(stderr, "{}\n", complaint);
  if (!document.complaints.empty()) return 1;

  const Json cipher = ParseJson(ReadFile(settings));
  const std::string text = ToJsonText(document.json);
  const std::string bytes = AESEncryptUtil::Encrypt(text, cipher.at("cipherKey").get<std::string>(),
                                                    cipher.at("cipherVector").get<std::string>());
  WriteFile(output / documentName, Base64EncodeUtil::Base64Encode(bytes));
  WriteFile(output / serverName, text);
  return 0;
}

}  // namespace
}  // namespace velomir

int main(int count, char** arguments) {
  if (count != 4) {
    fmt::print(stderr, "tables <folder of sheets> <settings> <folder of assets>\n");
    return 2;
  }
  try {
    return velomir::Run(arguments[1], arguments[2], arguments[3]);
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
