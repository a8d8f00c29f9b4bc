#include "framework/core/json_config_parser.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/base/global.h"
#include "framework/core/base64.h"
#include "framework/core/cipher.h"

namespace velomir {
namespace {

struct Document {
  Json tables;
};

}  // namespace

Json JsonConfigParser::Decode(std::string_view document) {
  Json tables = ParseJson(AESEncryptUtil::Decrypt(Base64EncodeUtil::Base64Decode(document)));
  if (!tables.is_object() || tables.empty()) throw std::invalid_argument("no document of tables");
  return tables;
}

void JsonConfigParser::Load(std::string_view document) {
  Globals::Get<Document>().tables = Decode(document);
}

bool JsonConfigParser::IsLoaded() {
  return Globals::Get<Document>().tables.is_object();
}

std::string JsonConfigParser::GetVersion() {
  return VersionOf(Globals::Get<Document>().tables);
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
