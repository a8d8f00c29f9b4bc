#pragma once

#include <nlohmann/json.hpp>
#include <string>

namespace velomir::server {

// Both throw with the file's name when it can't be read.
std::string ReadFile(const std::string& path);
nlohmann::json ReadJsonFile(const std::string& path);

}  // namespace velomir::server
