#include "server/handlers.h"

namespace velomir {

const std::unordered_map<std::string, Work> handlers = {
    {"C2S_reg_login", {Login}},
    {"C2S_heartbeat", {Heartbeat}},
    {"C2S_preferences", {SavePreferences, false}},
    {"C2S_get_preference", {GetPreferences}},
    {"C2S_info", {Info}},
    {"C2S_set_personal", {SetPersonal}},
    {"C2S_update_credit", {UpdateCredit}},
    {"C2S_update_usd", {UpdateUsd}},
    {"C2S_update_spec_coin", {UpdateSpecCoin}},
};

}  // namespace velomir
