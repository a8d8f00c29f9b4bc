#pragma once

#include <memory>

#include "engine/base/math.h"

// What the whole card table shares.

namespace velomir {

enum class CardColor { clubs, diamonds, hearts, spades };
enum class CardValue { Ace = 1, Two, Three, Four, Five, Six, Seven, Eight, Nine, Ten, Jack, Queen, King };
// The motions of a card. It can have one of each kind at a time, though not two that change its size or its
// place.
enum class CardAnimType { grow, shrink, move, rotate, shake };

// The kinds of piles: stock, waste, foundations and columns.
enum class MapType { stock, stockWaster, foundation, display };

enum class HintType { hint, magic, complete };
enum class Direction { down = -1, up = 1 };

// What the table is doing. The player's wishes are fulfilled in Peace.
enum class RoundType { Deal = 1, Peace, Action, Rotate, FadeLight, Complete };

// The moves that score: what was turned up or where a card went.
enum class StepType {
  DisplayOpen = 0,
  Waste2Foundation = 1,
  Display2Foundation = 2,
  Waste2Display = 3,
  WasteOpen = 4,
  Foundation2Display = 999
};

// A move that scores, as the table reports it with UIEvent_UpdateScore. What it earned is filled in before it
// comes back with GameControlUIEvent_RaiseUpScore, for the table to show it.
struct ScoreStep {
  StepType id = StepType::DisplayOpen;
  int cardID = 0;
  Vec3 position;  // in the world
  bool isDouble = false;

  bool hasStarDust = false;
  int diamonds = 0;
};

// Diamonds fly from a place of the display to the balance, which shows them when nobody holds them any more.
struct DiamondFlight {
  Vec2 from;
  std::shared_ptr<void> held;
};

// Where a reward in diamonds comes from: a gift box, a combo or a covered card. Goes with Ctrl_RewardOpen.
enum class DiamondRewardType { lihe, combo, card };

// Lengths are in world units of 100 pixels, times in seconds.
struct FightConst {
  static constexpr int NUMBER_OF_DISPLAY = 7;
  static constexpr int CARDS_IN_DECK = 52;
  static constexpr int CARDS_IN_COLOR = 13;
  static constexpr int CARDS_COLORS = 4;

  static constexpr float DISPLAY_BACK_SPACING = 0.2f;  // below a card that lies face down
  static constexpr float DISPLAY_SPACING = 0.45f;      // below one that lies face up
  static constexpr float DISPLAY_TIGHT_SPACING = 0.3f;
  static constexpr float WASTER_SPACING = 0.45f;
  static constexpr float CARD_WIDTH = 1;
  static constexpr float CARD_HEIGHT = 1.48f;

  static constexpr float DEAL_WAIT_TIME = 0.48f;
  static constexpr float DEAL_ANIM_TIME = 0.07f;   // from one card to the next
  static constexpr float STOCK_ANIM_TIME = 0.11f;  // half of a card's turning over
  static constexpr float MOVE_ANIM_TIME = 0.24f;
  static constexpr float SHAKE_ANIM_TIME = 0.25f;
  static constexpr float CARD_SIZE_ANIM_SPEED = 0.15f;
  static constexpr float CARD_ZOOM = 1.1f;
};

struct FightAudioConst {
  static constexpr const char* ShuffleCardAudio = "ShuffleCardAudio";
  static constexpr const char* CollectCardAudio = "CollectCardAudio";
  static constexpr const char* GameSettleAudio = "GameSettleAudio";
  static constexpr const char* ButtonAudio = "ui_ButtonDefault";
};

}  // namespace velomir
