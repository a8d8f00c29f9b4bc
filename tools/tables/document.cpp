#include "document.h"

#include <fmt/format.h>

#include <charconv>
#include <fstream>
#include <sstream>

#include "app/config/registry.h"
#include "engine/base/utf8.h"

namespace velomir {
namespace {

// A column of remarks, which the game doesn't get.
constexpr std::string_view kNoteColumn = "note";
constexpr char kListSeparator = ';';

template<class Number>
Json ReadNumber(const std::string& cell, const char* what) {
  Number number = 0;
  const auto [end, error] = std::from_chars(cell.data(), cell.data() + cell.size(), number);
  if (error != std::errc() || end != cell.data() + cell.size()) {
    throw std::runtime_error(fmt::format("\"{}\" is no {}", cell, what));
  }
  return number;
}

Json ReadCell(const std::string& cell, const TypeInfo& type) {
  using Kind = TypeInfo::Kind;
  switch (type.kind) {
    case Kind::Text:
      if (!IsUtf8(cell))
        throw std::runtime_error("holds letters that aren't UTF-8: save the sheet as \"CSV UTF-8\"");
      return cell;
    case Kind::Whole:
      return ReadNumber<int>(cell, "whole number");
    case Kind::Real:
      return ReadNumber<double>(cell, "number");
    case Kind::Any: {
      Json json = ParseJson(cell);
      if (json.is_discarded()) throw std::runtime_error(fmt::format("\"{}\" is no JSON value", cell));
      return json;
    }
    default:
      break;
  }
  Json list = Json::array();
  std::istringstream parts(cell);
  for (std::string part; std::getline(parts, part, kListSeparator);) {
    list.push_back(ReadCell(part, type.element()));
  }
  return list;
}

}  // namespace

Document::Document(std::string folder) : folder_(std::move(folder)) {
  for (const TableType& table : Tables()) {
    json[table.name] = Json::array();
    try {
      ReadTable(table.name, table.row());
    } catch (const std::exception& error) {
      Complain(table.name, error.what());
    }
  }
}

void Document::ReadTable(const std::string& table, const TypeInfo& type) {
  std::ifstream file(File(table));
  if (!file) throw std::runtime_error("this table is missing");
  std::ostringstream text;
  text << file.rdbuf();
  const std::vector<SheetLine> sheet = ReadSheet(text.str());
  if (sheet.empty()) throw std::runtime_error("the line with the columns' names is missing");

  const std::vector<std::string>& columns = sheet[0].cells;
  if (columns.size() == 1 || !IsUtf8(columns[0]))
    throw std::runtime_error("needs commas between its cells, and UTF-8");
  for (const std::string& column : columns) {
    if (column != kNoteColumn && !FindField(type.fields(), column)) {
      throw std::runtime_error(fmt::format("there is no column \"{}\"", column));
    }
  }
  for (std::size_t i = 1; i < sheet.size(); ++i) {
    lines_[table].push_back(sheet[i].number);
    json[table].push_back(ReadRow(table, type, columns, sheet[i]));
  }
}

Json Document::ReadRow(const std::string& table, const TypeInfo& type,
                       const std::vector<std::string>& columns, const SheetLine& line) {
  const std::string place = fmt::format("{}:{}: ", File(table), line.number);
  if (line.cells.size() > columns.size()) complaints.push_back(place + "more cells than columns");
  Json row = Json::object();
  for (std::size_t i = 0; i < std::min(line.cells.size(), columns.size()); ++i) {
    const std::string& column = columns[i];
    if (column == kNoteColumn || line.cells[i].empty()) continue;
    try {
      row[column] = ReadCell(line.cells[i], FindField(type.fields(), column)->type());
    } catch (const std::exception& error) {
      complaints.push_back(place + column + ": " + error.what());
    }
  }
  return row;
}

void Document::Complain(const BaseVO& row, const std::string& column, const std::string& text) {
  const int line = lines_.at(row.VOName()).at(row.index);
  complaints.push_back(fmt::format("{}:{}: {}: {}", File(row.VOName()), line, column, text));
}

void Document::Complain(const std::string& table, const std::string& text) {
  complaints.push_back(fmt::format("{}: {}", File(table), text));
}

}  // namespace velomir
