#pragma once

#include "document.h"

namespace velomir {

// What many typical players earned on average, from their first day on.
struct Income {
  double diamonds = 0;
  double dollars = 0;
  double videos = 0;
};
struct Forecast {
  Income day;
  Income week;
  Income month;
  int daysToFirstCard = 0;  // half of the players need no more
};

Forecast Simulate(const Document& document);

}  // namespace velomir
