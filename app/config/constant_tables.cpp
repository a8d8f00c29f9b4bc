#include "app/config/constant_tables.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/base/json.h"

namespace velomir {
namespace {

// The value may stand in the table as it is or as its text: 5, "5", [1,2] and "[1,2]".
template<class Holder, class Row>
void ReadConstants(const std::vector<Row>& rows) {
  Holder holder;
  int id = 0;
  for (const Field& field : Holder::Fields()) {
    ++id;
    const auto row = std::find_if(rows.begin(), rows.end(), [&](const Row& row) { return row.id == id; });
    if (row == rows.end()) throw std::out_of_range(std::string("no constant ") + field.name);
    Json json = ParseJson(row->staticValue.text);
    if (json.is_string()) json = ParseJson(json.template get<std::string>());
    if (!ReadValue(json, field.type(), reinterpret_cast<char*>(&holder) + field.offset)) {
      throw std::invalid_argument(std::string("no value for ") + field.name);
    }
  }
  Holder::Get() = std::move(holder);
}

}  // namespace

void CommonVO::InitVOStatic(const std::vector<CommonVO>& rows) {
  CommonVOStatic holder;
  for (const Field& field : CommonVOStatic::Fields()) {
    const auto row =
        std::find_if(rows.begin(), rows.end(), [&](const CommonVO& row) { return row.key == field.name; });
    if (row == rows.end()) throw std::out_of_range(std::string("no constant ") + field.name);
    ReadValue(row->value, field.type(), reinterpret_cast<char*>(&holder) + field.offset);
  }
  CommonVOStatic::Get() = holder;
}

void AppCommonVO::InitVOStatic(const std::vector<AppCommonVO>& rows) {
  ReadConstants<AppCommonVOStatic>(rows);
}
void PpCardConstVO::InitVOStatic(const std::vector<PpCardConstVO>& rows) {
  ReadConstants<PpCardConstVOStatic>(rows);
}
void QMGpCardConstVO::InitVOStatic(const std::vector<QMGpCardConstVO>& rows) {
  ReadConstants<QMGpCardConstVOStatic>(rows);
}

}  // namespace velomir
