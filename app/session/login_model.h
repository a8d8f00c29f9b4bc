#pragma once

#include <optional>

#include "app/protocol/login.h"
#include "framework/core/base_model.h"

namespace velomir {

// What the last login said.
class LoginModel : public BaseModel {
 public:
  std::optional<S2C_reg_login_data> loginData;  // none before the first login
  bool isNewPlayer = false;                     // nobody had come to the table with their record before
};

}  // namespace velomir
