/*
 * Keeps the answer as one preference and writes it when it differs from what IsGiven reads.
 */
#include "framework/platform/consent.h"

#include "framework/core/prefs_util.h"

namespace velomir {
namespace {

constexpr const char* kKey = "Consent_isGiven";

}  // namespace

bool Consent::IsGiven() {
  return PrefsUtil::ReadBool(kKey);
}

void Consent::Set(bool isGiven) {
  if (isGiven != IsGiven()) PrefsUtil::WriteBool(kKey, isGiven);
}

}  // namespace velomir
