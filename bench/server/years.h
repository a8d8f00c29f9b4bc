#pragma once

namespace velomir::server {

// What a regular player leaves in the database each year, and how long a server takes that has run for years:
// to start, and for what players ask most.
void MeasureYears();

}  // namespace velomir::server
