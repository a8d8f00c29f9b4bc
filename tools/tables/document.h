#pragma once

#include <map>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

#include "engine/base/json.h"
#include "framework/core/base_vo.h"
#include "sheet.h"

namespace velomir {

// All tables, read from their sheets, and every complaint about them, each with file, line and column.
class Document {
 public:
  explicit Document(std::string folder);

  template<class Row>
  std::vector<Row> Rows() const {
    std::vector<Row> rows;
    FromJson(json.at(Row::voName), rows);
    for (int i = 0; Row & row : rows) row.index = i++;
    return rows;
  }
  void Complain(const BaseVO& row, const std::string& column, const std::string& text);
  // About a table as a whole.
  void Complain(const std::string& table, const std::string& text);

  Json json = Json::object();
  std::vector<std::string> complaints;

 private:
  std::string File(const std::string& table) const { return folder_ + "/" + table + ".csv"; }
  void ReadTable(const std::string& table, const TypeInfo& type);
  Json ReadRow(const std::string& table, const TypeInfo& type, const std::vector<std::string>& columns,
               const SheetLine& line);

  std::string folder_;
  std::map<std::string, std::vector<int>> lines_;  // of each row
};

}  // namespace velomir
