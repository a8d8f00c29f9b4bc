/*
 * Puts a path below a root directory that the build supplies as a string literal.
 */
#include "places/places.h"

namespace velomir {

std::string InSource(const std::string& path) {
  return VELOMIR_SOURCE "/" + path;
}

std::string InAssets(const std::string& path) {
  return VELOMIR_ASSETS "/" + path;
}

}  // namespace velomir
