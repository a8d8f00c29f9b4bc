#pragma once

#include <string_view>

namespace velomir {

// Certificates are checked against those that the system trusts. This adds another authority, as PEM text,
// for a server of one's own. It counts for connections that start later.
void TrustAuthority(std::string_view pem);

// Whether the last certificate was of another time: mostly it is the device's clock that is wrong.
bool IsDateDoubtful();

}  // namespace velomir
