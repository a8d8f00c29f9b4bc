#pragma once

#include <string_view>

namespace velomir {

// Whether a text has the form of an e-mail address.
bool IsEmail(std::string_view text);

}  // namespace velomir
