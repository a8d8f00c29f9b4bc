#pragma once

#include <string>
#include <unordered_map>

#include "server/request.h"

namespace velomir {

// Works a request and returns the answer's data. Refusals are thrown; they undo what the handler stored.
using Handler = Json (*)(const Request&);

struct Work {
  Handler handle;
  bool answered = true;  // whether the message has an S2C_ twin
};

extern const std::unordered_map<std::string, Work> handlers;

Json Login(const Request& request);
Json Heartbeat(const Request& request);

Json SavePreferences(const Request& request);
Json GetPreferences(const Request& request);

Json Info(const Request& request);
Json SetPersonal(const Request& request);

Json UpdateCredit(const Request& request);
Json UpdateUsd(const Request& request);
Json UpdateSpecCoin(const Request& request);

}  // namespace velomir
