#pragma once

#include <random>

#include "app/game/table/layout.h"

namespace velomir {

// How a deal goes for people who play without planning ahead.
struct CasualPlay {
  double wins = 0;   // the share of their rounds
  double moves = 0;  // in a round, taps on the stock included
};

CasualPlay PlayCasually(const Layout& deal, int rounds, std::mt19937& dice);

}  // namespace velomir
