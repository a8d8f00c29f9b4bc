#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/json.h"

namespace velomir {

// The document of all configuration tables: Base64 of an enciphered JSON object that holds the rows of each
// table under its name. It is decoded once and shared by all tables.
class JsonConfigParser {
 public:
  // Throws when it can't be read, and keeps the one before.
  static void Load(std::string_view document);
  // Tables that were made for an older game lack texts and constants of this one: rows with a key that they
  // don't have are taken from its own document.
  static void AddMissing(std::string_view ownDocument);
  static bool IsLoaded();
  // What these tables are called: others have another name, whatever the file's.
  static std::string GetVersion();
  static std::string VersionOf(const Json& tables);

  // Throws when the document has no such table, or one with a value that doesn't fit its column.
  template<class Row>
  static std::vector<Row> ParseConfig(const std::string& configName) {
    std::vector<Row> rows;
    if (!FromJson(GetTable(configName), rows)) throw std::invalid_argument("a value doesn't fit its column");
    return rows;
  }

  // For documents that are about to be stored: throws unless they can be read.
  static Json Decode(std::string_view document);

 private:
  static const Json& GetTable(const std::string& configName);
};

}  // namespace velomir
