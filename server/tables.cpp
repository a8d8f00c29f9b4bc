#include "server/tables.h"

#include <algorithm>

#include "server/text.h"

namespace velomir::server {

using Json = nlohmann::json;

namespace {

// What stands for the gap "0" or "0:day|days".
std::string Fill(const std::string& gap, const std::vector<std::string>& parts) {
  const size_t part = std::atoi(gap.c_str()), words = gap.find(':'), others = gap.find('|');
  if (part >= parts.size()) return "{" + gap + "}";
  if (words == gap.npos || others == gap.npos) return parts[part];
  return parts[part] == "1" ? gap.substr(words + 1, others - words - 1) : gap.substr(others + 1);
}

}  // namespace

const Json& TableRow::Cell(const std::string& column) const {
  static const Json none;
  auto cell = cells_.find(column);
  return cell == cells_.end() ? none : *cell;
}

double TableRow::Number(const std::string& column) const {
  const Json& cell = Cell(column);
  return cell.is_number() ? cell.get<double>() : 0;
}

std::string TableRow::Text(const std::string& column) const {
  const Json& cell = Cell(column);
  return cell.is_string() ? cell.get<std::string>() : "";
}

std::pair<double, double> TableRow::Range(const std::string& column) const {
  const Json& cell = Cell(column);
  bool range = cell.is_array() && cell.size() == 2 && cell[0].is_number() && cell[1].is_number();
  return range ? std::pair(cell[0].get<double>(), cell[1].get<double>()) : std::pair(0.0, 0.0);
}

Tables::Tables(const Json& document) : document_(document.dump()) {
  for (const auto& [name, rows] : document.items())
    for (const Json& row : rows) tables_[name].emplace_back(tables_[name].size(), row);
}

const std::string& Tables::Packed() const {
  if (packed_.empty()) packed_ = ToBase64(Compress(document_));
  return packed_;
}

std::string Tables::Version() const {
  const Table& rows = Rows("Version");
  return rows.empty() ? "" : rows[0].Text("key");
}

const Table& Tables::Rows(const std::string& table) const {
  static const Table none;
  auto found = tables_.find(table);
  return found == tables_.end() ? none : found->second;
}

const TableRow* Tables::FindIndex(const std::string& table, int64_t index) const {
  const Table& rows = Rows(table);
  return index < 0 || index >= static_cast<int64_t>(rows.size()) ? nullptr : &rows[index];
}

const TableRow* Tables::FindId(const std::string& table, int64_t id) const {
  for (const TableRow& row : Rows(table))
    if (row.Id() == id) return &row;
  return nullptr;
}

std::string Tables::Write(const std::string& key, const std::vector<std::string>& parts) const {
  const Table& texts = Rows("QMLanguage");
  const auto row = std::ranges::find(texts, key, [](const TableRow& one) { return one.Text("key"); });
  if (row == texts.end()) return key;
  const std::string text = row->Text("en");
  std::string written;
  size_t from = 0;
  for (size_t gap; (gap = text.find('{', from)) != text.npos;) {
    const size_t end = text.find('}', gap);
    if (end == text.npos) break;
    written += text.substr(from, gap - from) + Fill(text.substr(gap + 1, end - gap - 1), parts);
    from = end + 1;
  }
  return written + text.substr(from);
}

double Tables::Constant(std::string_view key) const {
  for (const TableRow& row : Rows("Common"))
    if (row.Text("key") == key) return row.Number("value");
  return 0;
}

}  // namespace velomir::server
