#pragma once

#include "app/protocol/login.h"

namespace velomir {

// Who logs in, and from what kind of device. Nothing here tells who its owner is; a random name tells the
// phones of friends apart.
void FillLoginData(C2S_reg_login_data& request);
// The server's name for the player and the secret that proves it, for the next logins.
void SaveLocalUid(const S2C_reg_login_data& reply);
// What the phone's services need to know of a login.
void TellHost(const S2C_reg_login_data& reply);

}  // namespace velomir
