#include "framework/core/json_config_parser.h"

#include <nlohmann/json.hpp>
#include <set>
#include <stdexcept>

#include "engine/base/global.h"
#include "framework/core/base64.h"
#include "framework/core/cipher.h"

namespace velomir {
namespace {

struct Document {
  Json tables;
};

std::string KeyOf(const Json& row) {
  return row.is_object() ? row.value("key", "") : "";
}

}  // namespace

Json JsonConfigParser::Decode(std::string_view document) {
  Json tables = ParseJson(AESEncryptUtil::Decrypt(Base64EncodeUtil::Base64Decode(document)));
  if (!tables.is_object() || tables.empty()) throw std::invalid_argument("no document of tables");
  return tables;
}

void JsonConfigParser::Load(std::string_view document) {
  Globals::Get<Document>().tables = Decode(document);
}

void JsonConfigParser::AddMissing(std::string_view ownDocument) {
  Json& tables = Globals::Get<Document>().tables;
  const Json own = Decode(ownDocument);
  for (const auto& [name, ownRows] : own.items()) {
    const auto table = tables.find(name);
    if (name == "Version" || table == tables.end() || !table->is_array()) continue;
    std::set<std::string> keys{""};
    for (const Json& row : *table) keys.insert(KeyOf(row));
    for (const Json& row : ownRows) {
      if (keys.insert(KeyOf(row)).second) table->push_back(row);
    }
  }
}

bool JsonConfigParser::IsLoaded() {
  return Globals::Get<Document>().tables.is_object();
}

std::string JsonConfigParser::GetVersion() {
  return IsLoaded() ? VersionOf(Globals::Get<Document>().tables) : "";
}

std::string JsonConfigParser::VersionOf(const Json& tables) {
  return tables.value(Json::json_pointer("/Version/0/key"), "");
}

const Json& JsonConfigParser::GetTable(const std::string& configName) {
  const Json& tables = Globals::Get<Document>().tables;
  const auto table = tables.find(configName);
  if (table == tables.end() || !table->is_array()) throw std::out_of_range("no table " + configName);
  return *table;
}

}  // namespace velomir
