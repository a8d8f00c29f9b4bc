#pragma once

#include <istream>
#include <optional>
#include <random>
#include <string>

#include "app/game/table/find_way_system.h"
#include "app/game/table/game_play_world.h"
#include "app/game/table/map_entity.h"
#include "app/game/table/save_system.h"
#include "app/game/table/stock_entity.h"

namespace velomir {

// A card table without a window, that of the running game if there is one, and a player who taps and drags on
// it.
class TablePlayer : public Tracked {
 public:
  explicit TablePlayer(Vec2 display = {720, 1280});
  ~TablePlayer() override;

  // A new round; each seed has its own.
  void Deal(std::uint32_t seed);

  // Lays the table anew: "display0: -5c kh qs; stockWaster0: 7d" puts three cards on the first column, the
  // lowest face down, and one on the waste. Stock and waste have 24 together, and the rest lies hidden in the
  // last columns.
  void Lay(const std::string& table);
  // By its name, as above.
  CardEntity& Card(const std::string& name) const;
  std::string Names(const MapEntity& map) const;

  // --- What a finger can do.
  void Tap(const CardEntity& card);
  void TapStock();
  // Drags a card so that its middle comes to a place of the world.
  void DragTo(const CardEntity& card, Vec3 place);
  void Drag(const CardEntity& card, const MapEntity& to);

  // Lets time pass until the table is ready again or the round is over. False when that takes longer than it
  // ever may.
  bool Wait(float step = 0.25f);
  // One step of somebody who mostly does what makes sense.
  void PlayOn();
  // Asks for a hint and does what it shows.
  void FollowHint();
  // The hints of this round that moved cards.
  struct Hinted {
    const CardEntity* card;
    const MapEntity *from, *to;
    bool isSearchedFor;  // on a way to win, since nothing useful lay open
    bool turnsUp;        // the card below
    bool TakesBack(const Hinted& last) const {
      return card == last.card && from == last.to && to == last.from && !last.turnsUp;
    }
  };
  std::vector<Hinted> hints;
  // Does what looks useful, or else turns the stock, until the round ends or a whole pass brings nothing.
  void PlayUntilStuck();
  // Follows the hints until the round ends. Returns the seconds since a card was moved last, or none when it
  // doesn't end.
  std::optional<double> FollowHints();
  // Plays to the end of the round or for so many steps, and takes some of them back. Returns what went wrong.
  static constexpr int kMostSteps = 500;
  std::string PlayRound();
  int steps = 0;
  // Plays a round again from the lines that it left in the log. False at a step that can't be done.
  bool Replay(const std::string& record);
  // The lines that this player has left there.
  std::string record;
  // What is wrong with the table at rest; empty when nothing is.
  std::string FindFault() const;

  Ref<GamePlayWorld> world;
  bool isWon = false;
  bool isLost = false;
  bool IsOver() const { return isWon || isLost; }

 private:
  Vec2 GetTouch(const CardEntity& card) const;
  Vec2 ToDisplay(Vec3 place) const;
  bool PlaySensibly();
  void PlayAnything();
  int Draw(int count) { return static_cast<int>(dice_() % count); }
  void OnWin() { isWon = true; }
  void OnLoss() { isLost = true; }

  bool ReplayStep(const std::string& line);
  bool ReplayMove(const CardEntity& card, const std::string& map);
  void ReplayDeal(std::istream& numbers);

  double movedAt_ = 0;
  std::mt19937 dice_;
  int logSink_;
};

}  // namespace velomir
