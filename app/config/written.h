#pragma once

#include <cstdint>
#include <string>

#include "framework/core/date_time_mgr.h"

namespace velomir {

// How players read figures: everything that a screen says about amounts, chances, dates and durations is
// written here. Times that run are "03:05", by DateTimeMgr::GetTimeLeftText.
std::string WriteNumber(double number);                              // 3,000
std::string WriteProgress(double reached, double goal);              // 0/3,000
std::string WriteFactor(int factor);                                 // ×3
std::string WritePercent(double share);                              // 0.25 is 25%, 0.002 is 0.2%
std::string WriteMoney(double dollars);                              // $1 and $1.50
std::string WriteMoney(const std::string& currency, double amount);  // €1 and €1.50; also for "EUR"
std::string WriteBalance(double dollars);                            // $1.00: as wide while it counts up
std::string WriteCents(double amount);                               // 1.00
std::string WriteDuration(std::int64_t seconds);                     // 5 min, 2 hours 5 min, 14 days
std::string WriteDay(const DateTime& date);                          // 9 June, or 9 June 2027 in another year
std::string WriteDay(std::int64_t time);                             // the same, where the player is
std::string WriteTime(std::int64_t time);                            // 14:05
std::string WriteDayTime(std::int64_t time);                         // 9 June, 14:05

}  // namespace velomir
