// Checks the configuration tables and writes them as the game and its server read them.

#include <fmt/format.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "checks.h"
#include "document.h"
#include "economy.h"
#include "framework/core/base64.h"
#include "framework/core/cipher.h"
#include "operation.h"
#include "pack/pages.h"
#include "server/text.h"

namespace velomir {
namespace {

// The version that the game is built for.
constexpr const char* kDocumentName = "Data/Config/20210402120838.bytes";
// The same as plain JSON, for tests and tools.
constexpr const char* kPlainName = "tables.json";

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

struct Options {
  std::string tables;
  std::string settings;
  std::filesystem::path output;
};

void WriteDocument(const Document& document, const Options& options) {
  const Json cipher = ParseJson(ReadFile(options.settings));
  // Named after what they hold, so that games and servers know whether they have the same.
  Json tables = document.json;
  tables["Version"] = {{{"id", 1}, {"key", server::Sha256(SerializeUtil::ToJson(tables)).substr(0, 16)}}};
  const std::string text = SerializeUtil::ToJson(tables);
  const std::string bytes = AESEncryptUtil::Encrypt(text, cipher.at("cipherKey").get<std::string>(),
                                                    cipher.at("cipherVector").get<std::string>());
  WriteFile(options.output / kDocumentName, Base64EncodeUtil::Base64Encode(bytes));
  WriteFile(options.output / kPlainName, text);
}

// Each kind of check relies on those before it.
void Check(Document& document, const Options& options) {
  const std::filesystem::path assets = std::filesystem::path(options.tables + "/..").lexically_normal();
  const auto isSound = [&] { return document.complaints.empty(); };
  if (isSound()) CheckShape(document);
  if (isSound()) CheckPromises(document);
  if (!isSound()) return;
  CheckPictures(document, pack::ListPictures(assets / "art"));
  CheckWords(document, assets / "../app");
  const Json operation = ReadOperation(assets / "operation.json", document.complaints);
  if (!isSound()) return;
  if (options.output.empty()) PrintEconomy(document, operation);
  CheckEconomy(document, operation);
}

int Run(const Options& options) {
  Document document(options.tables);
  Check(document, options);
  for (const std::string& complaint : document.complaints) fmt::print(stderr, "{}\n", complaint);
  if (!document.complaints.empty()) return 1;
  if (!options.output.empty()) WriteDocument(document, options);
  return 0;
}

}  // namespace
}  // namespace velomir

int main(int count, char** arguments) {
  if (count != 2 && count != 4) {
    fmt::print(
        stderr,
        "tables <folder of sheets>                              checks them and says what players earn\n"
        "tables <folder of sheets> <settings> <folder of assets>  checks them and writes the document\n");
    return 2;
  }
  try {
    velomir::Options options{arguments[1]};
    if (count == 4) options = {arguments[1], arguments[2], arguments[3]};
    return velomir::Run(options);
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
