#pragma once

#include <string>
#include <vector>

#include "engine/base/json.h"

namespace velomir {

// What the server is run with, operation.json. Complains about whatever it couldn't be run with, each with
// its line.
Json ReadOperation(const std::string& file, std::vector<std::string>& complaints);
double DiamondsOfDollar(const Json& operation);

}  // namespace velomir
