/*
 * Reports a receiver that asked for a type other than the stored one; Payload::Find calls it on a
 * mismatch.
 */
#include "engine/base/payload.h"

#include "engine/base/log.h"

namespace velomir {

void Payload::LogMismatch(const std::type_info& wanted) const {
  LogUtil::LogError("[Payload]event {} carries {}, its receiver expects {}", event, TypeName(value_.type()),
                    TypeName(wanted));
}

}  // namespace velomir
