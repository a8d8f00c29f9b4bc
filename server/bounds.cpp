#include "server/bounds.h"

#include "server/game.h"

namespace velomir::server {

bool IsTooLarge(std::string_view message) {
  int depth = 0, values = 0;
  bool isQuoted = false;
  for (size_t i = 0; i < message.size(); ++i) {
    const char sign = message[i];
    if (isQuoted && sign == '\\') ++i;
    if (sign == '"') isQuoted = !isQuoted;
    if (isQuoted) continue;
    const bool begins = sign == '[' || sign == '{';
    depth += begins - (sign == ']' || sign == '}');
    values += begins || sign == ',';
    if (depth > Most::depth || values > Most::values) return true;
  }
  return false;
}

void CheckRoom(int64_t count, int64_t most) {
  if (count > most) throw Refusal("Record_Full");
}

}  // namespace velomir::server
