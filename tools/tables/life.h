#pragma once

#include <string>
#include <vector>

#include "document.h"
#include "simulation.h"

namespace velomir {

// A kind of player.
struct Kind {
  Habit habit;
  int age = 30;
  bool isAbroad = false;  // where there are no gift cards
};

// What the game has promised so far, and what the server has paid of it by its own rules.
struct Life {
  struct Purse {
    double promised = 0;  // in dollars; nothing where nobody could exchange it
    double paidOut = 0;
  };
  Purse cash, diamonds;
  double videos = 0;

  // For each cash card whose money was there: after how many days, and for how many more it was refused.
  struct Card {
    int earned;
    int refused = 0;
    std::string reason = "";
  };
  std::vector<Card> cards;
};

constexpr int kYear = 365;  // days

// Of somebody who orders whatever they can.
Life Live(const Document& document, const Json& operation, const Kind& kind, int days);

}  // namespace velomir
