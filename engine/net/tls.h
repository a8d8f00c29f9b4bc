#pragma once

#include <string_view>

namespace velomir {

// Certificates are checked against those that the system trusts. This adds another authority, as PEM text,
// for a server of one's own. It counts for connections that start later.
void TrustAuthority(std::string_view pem);

}  // namespace velomir
