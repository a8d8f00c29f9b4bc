#pragma once

#include <string>

namespace velomir {

// Announces an error that the test is about to cause. It must be logged before the test ends and hold this
// text; any other logged error fails the test.
void ExpectError(std::string part);

}  // namespace velomir
