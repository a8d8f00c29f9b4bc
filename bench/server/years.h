#pragma once

namespace velomir::server {

// What a regular player leaves in the database each year, and how long a server takes that has run for years:
// to start, for what players ask most, and for the dearest that programs can ask.
void MeasureYears();

}  // namespace velomir::server
