#pragma once

namespace velomir {

// Makes every manager, scene, table, message and module, in the order in which they start and listen.
struct AppBaseRegister {
  static void Register();
};

}  // namespace velomir
