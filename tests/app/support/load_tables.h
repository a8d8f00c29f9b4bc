#pragma once

namespace velomir {

// Reads the tables of the build as the game reads them.
void LoadTables();

}  // namespace velomir
