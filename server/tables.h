#pragma once

#include <cstdint>
#include <nlohmann/json.hpp>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace velomir::server {

// One line of a table.
class TableRow {
 public:
  TableRow(size_t index, nlohmann::json cells) : index_(index), cells_(std::move(cells)) {}

  size_t Index() const { return index_; }  // the position in the table, which names the row in messages
  int64_t Id() const { return Whole("id"); }

  // 0 or an empty text for a cell that is missing or holds something else.
  double Number(const std::string& column) const;
  int64_t Whole(const std::string& column) const { return static_cast<int64_t>(Number(column)); }
  std::string Text(const std::string& column) const;
  // The two ends of a range.
  std::pair<double, double> Range(const std::string& column) const;
  const nlohmann::json& Cell(const std::string& column) const;  // null when missing

 private:
  size_t index_;
  nlohmann::json cells_;
};

using Table = std::vector<TableRow>;

// The tables from which the game's packaged document is made.
class Tables {
 public:
  explicit Tables(const nlohmann::json& document);

  // The build names each content of the tables; games and their claims say by it which ones they have.
  std::string Version() const;
  // As it was given, and as a login brings it.
  const std::string& Document() const { return document_; }
  const std::string& Packed() const;

  const Table& Rows(const std::string& table) const;  // none for an unknown table
  const TableRow* FindIndex(const std::string& table, int64_t index) const;
  const TableRow* FindId(const std::string& table, int64_t id) const;
  // The `value` of the row of "Common" with this key.
  double Constant(std::string_view key) const;
  // The text of that key in "QMLanguage", with the parts in its gaps as the game fills them: {0} is the first
  // one, {0:day|days} the word that goes with it. A key without a text stands for itself.
  std::string Write(const std::string& key, const std::vector<std::string>& parts = {}) const;

 private:
  std::string document_;
  mutable std::string packed_;  // once somebody has asked for it: past tables never are
  std::map<std::string, Table> tables_;
};

}  // namespace velomir::server
