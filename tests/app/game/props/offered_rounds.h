#pragma once

#include <map>

#include "app/game/table/table_player.h"
#include "app/support/screen_test.h"
#include "screens/G003_playInterface.h"

namespace velomir {

// Rounds on the table with all that they offer for videos, and somebody who plays them at random.
class OfferedRounds : public ScreenTest {
 public:
  OfferedRounds();

  // Plays one whose videos are watched, closed or missing. Returns what went wrong.
  std::string PlayRound(std::uint32_t seed, const std::string& videos);
  // How many there were, by their screens.
  std::map<std::string, int> offers;

  TablePlayer player;

 protected:
  static int ReadAmount(std::string text);
  static int ReadSeconds(const std::string& sentence);
  PlayInterfaceCom& Table() { return Shown<PlayInterfaceCom>("GamePlayUI"); }

 private:
  struct Offer;
  // Takes a gift box or asks for a prop now and then.
  void Ask(int step);
  // Takes or leaves what lies over the table. Returns what is wrong with it.
  std::string Answer(const std::string& videos);
  std::string Answer(const Offer& offer, const std::string& videos);
  int GetPromise(const Offer& offer);
  int GetBalance(const Offer& offer);

  int movesAtLast_ = 0;  // when an offer came by itself
};

}  // namespace velomir
