#pragma once

#include <string_view>

namespace velomir {

// Certificates are checked against those that the system trusts. This adds another authority, as PEM text,
// for a server of one's own. It counts for connections that start later.
void TrustAuthority(std::string_view pem);

// Whether the last connection failed because of its certificate's time: mostly it is the device's clock that
// is wrong.
bool IsDateDoubtful();

}  // namespace velomir
