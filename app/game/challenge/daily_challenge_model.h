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
  // Makes those of new dates and forgets the old ones, but none whose reward waits and not the one on the
  // table.
  void RefreshRecords();
  // None for a date without a challenge.
  static DailyChallengeRecord* GetRecord(const std::string& date);
  // The first date whose reward waits; empty when none does.
  static std::string FindWaiting();
  // A challenge that is made up for later pays less.
  static Reward GetReward(const std::string& date);

  // --- The challenge that is played: won rounds count for it until it is won, or another one is begun.
  void Play(const std::string& date);
  std::string GetPlayedDate() { return GetProgress().date; }
  // Whether the rounds on the table are those of the challenge. It stays so when the game is closed.
  void SetOnTable(bool isOnTable);
  // The date of the challenge on the table, perhaps won by now; empty for other rounds.
  std::string GetDateOnTable();
  // It isn't won yet.
  bool IsOnTable();
  void CountWin();
  // Rounds that are still to be won.
  int GetMissingWins(const std::string& date);
  // When no more are.
  void FinishPlayed();

 private:
  struct Progress {
    std::string date;
    int wins = 0;
    bool isOnTable = false;
    FIELDS(Progress, date, wins, isOnTable)
  };
  Progress GetProgress() { return ReadLocalStorage<Progress>().value_or(Progress()); }
};

}  // namespace velomir
