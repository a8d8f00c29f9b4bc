#include "server/files.h"

#include <fstream>
#include <iterator>

namespace velomir::server {

std::string ReadFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw std::runtime_error("Can't read " + path);
  return {std::istreambuf_iterator<char>(file), {}};
}

nlohmann::json ReadJsonFile(const std::string& path) {
  try {
    return nlohmann::json::parse(ReadFile(path));
  } catch (const nlohmann::json::exception& error) {
    throw std::runtime_error(path + ": " + error.what());
  }
}

}  // namespace velomir::server
