#pragma once

#include "server/request.h"

// What a login tells of newer versions, of the game and of its tables.

namespace velomir::server {

// The version of the game that its player is offered, or has to have before anything else: `operation.json`
// says which one. Null for those who have it.
Json UpdateOf(const Request& request);

// Where games find the current tables if they have others. Behind TLS they get them right here.
Json TablesFor(const Request& request);
// Below the server's web address.
std::string PathOf(const Tables& tables);

}  // namespace velomir::server
