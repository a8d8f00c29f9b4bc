#pragma once

#include <string>

#include "screens/common.h"

namespace velomir {

// The e-mail address that was typed into both. Empty when there is something wrong with it, which is shown.
std::string ReadEmail(InputFieldCom& field, InputFieldCom& again);

}  // namespace velomir
