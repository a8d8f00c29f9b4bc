#pragma once

#include <string>

namespace velomir {

// A row of a configuration table. Its class names the table and lists the columns.
struct BaseVO {
  virtual ~BaseVO() = default;
  virtual const char* VOName() const = 0;

  int index = 0;  // position in the table; names the row to the server
  int id = 0;
  std::string key;
};

}  // namespace velomir
