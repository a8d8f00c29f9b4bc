#include "app/support/load_tables.h"

#include "app/config/registry.h"
#include "engine/base/json.h"
#include "engine/files/files.h"
#include "framework/core/cipher.h"
#include "framework/core/json_config_parser.h"
#include "places/places.h"

namespace velomir {
namespace {

struct CipherSettings {
  std::string cipherKey;
  std::string cipherVector;
  FIELDS(CipherSettings, cipherKey, cipherVector)
};

}  // namespace

void LoadTables() {
  CipherSettings cipher;
  SerializeUtil::ToObject(ReadFile(InSource("assets/settings.json")).value(), cipher);
  EncryptConst::Get() = {cipher.cipherKey, cipher.cipherVector};
  JsonConfigParser::Load(ReadFile(InAssets("Data/Config/20210402120838.bytes")).value());
  for (const TableType& table : Tables()) table.model()->Init();
}

}  // namespace velomir
