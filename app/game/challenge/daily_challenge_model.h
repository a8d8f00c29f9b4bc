#pragma once

#include <string>

#include "app/protocol/preferences.h"
#include "framework/core/base_model.h"

namespace velomir {

struct DailyChallengeCoefficientVO;

// The challenges of the calendar: each date since the player came has one, for this month and the last. Dates
// are those of the server's clock where the player is, written "yyyyMMdd".
class DailyChallengeModel : public BaseModel {
 public:
  struct State {
    enum : int { open, won, taken };  // of a record
  };
  struct Reward {
    const DailyChallengeCoefficientVO& row;
    std::string column;
    int amount;
  };

  static std::string GetToday();
  // Makes those of new dates and forgets the old ones, but none whose reward waits and not the one that is
  // played.
  void RefreshChallengeRecords();
  // None for a date without a challenge.
  static DailyChallengeRecord* GetRecord(const std::string& date);
  // The first date whose reward waits; empty when none does.
  static std::string FindWaiting();
  // A challenge that is made up for later pays less.
  static Reward GetReward(const std::string& date);

  // --- The challenge that is played: the one begun last. Each keeps the rounds that were won for it.
  void Play(const std::string& date);
  // Its date; empty when there is none, or when its reward was taken before this start of the game.
  std::string GetPlayingDay();
  void CountWin();
  // Rounds that are still to be won.
  static int GetMissingWins(const std::string& date);
  // When no more are.
  void FinishPlayed();

 private:
  // On this phone; the account may play another one elsewhere.
  struct Begun {
    std::string day;
    FIELDS(Begun, day)
  };
  std::string playingDay_;
};

}  // namespace velomir
