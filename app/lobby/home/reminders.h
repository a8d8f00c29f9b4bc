#pragma once

namespace velomir {

// What calls players back while they are away.
struct Reminders {
  static void SchedulePushReminders();
  static void ClearPushReminders();
};

}  // namespace velomir
