#pragma once

#include "app/config/activity_tables.h"

namespace velomir {

// Only a video has to be watched before.
enum class CheckInAdType { Null = 1, interstitial, Video };

// What the calendar of check-ins stands at: the server's last word, read with the table.
struct CheckInHelper {
  static int GetDayCount();       // of the whole calendar
  static int GetDisplayedDays();  // taken, today's included
  // Whether there is nothing to take today.
  static bool IsTodayChecked();
  // The day that is today's, taken or not. None when the calendar was over before.
  static const CheckInVO* GetToday();
  static const CheckInVO* GetTomorrow();
  // The next day after today that gives more than usual.
  static const CheckInVO* GetNextBonus();
  static bool IsBonus(const CheckInVO& day);
  // What today's takes.
  static CheckInAdType GetNextDayAdType();
};

}  // namespace velomir
