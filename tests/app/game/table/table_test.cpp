#include <gtest/gtest.h>

#include <functional>
#include <numeric>

#include "app/base/events/round.h"
#include "app/game/table/hint_system.h"
#include "app/game/table/reward_covers.h"
#include "app/game/table/shuffle_system.h"
#include "app/game/table/table_player.h"
#include "app/session/player_game_data.h"
#include "engine/draw/display.h"
#include "engine/frame/engine.h"
#include "engine/input/pointer_system.h"
#include "engine/sound/audio_source.h"
#include "framework/media/audio_mgr.h"
#include "framework/ui/camera_mgr.h"

namespace velomir {
namespace {

class TableTest : public testing::Test {
 protected:
  TableTest() { EXPECT_TRUE(player.Wait()); }
  ~TableTest() override { EXPECT_EQ(player.FindFault(), ""); }

  std::string Column(int index) const { return player.Names(*world.displays[index]); }
  std::string Foundation(int index) const { return player.Names(*world.foundations[index]); }
  std::string Waste() const { return player.Names(*world.stockWaster); }
  void Tap(const std::string& card) {
    player.Tap(player.Card(card));
    EXPECT_TRUE(player.Wait());
  }
  void TapStock() {
    player.TapStock();
    EXPECT_TRUE(player.Wait());
  }

  TablePlayer player;
  GamePlayWorld& world = *player.world;
};

TEST_F(TableTest, ATappedCardGoesToTheFirstPlaceThatTakesIt) {
  player.Lay(
      "foundation0: as; foundation1: ah 2h; display0: 4s; display1: -9c 3h; display2: ks; display3: -8c kd;"
      "display5: qc;"
      "display6: 3d 2c");
  Tap("3h");
  EXPECT_EQ(Foundation(1), "ah 2h 3h");
  EXPECT_EQ(Column(1), "9c") << "the card below is turned up";
  Tap("3d");
  EXPECT_EQ(Column(0), "4s 3d 2c") << "with what lies on it";
  Tap("kd");
  EXPECT_EQ(Column(4), "kd") << "a king goes to an empty column";
  Tap("qc");
  EXPECT_EQ(Column(4), "kd qc");
  ASSERT_EQ(Column(5), "");
  Tap("ks");
  EXPECT_EQ(Column(2), "ks") << "this one would only change places";
}

TEST_F(TableTest, CardsThatLieOnOneAnotherGoTogether) {
  player.Lay("display0: -2c 9s 8d 7c; display1: th; display2: -3c 9d");
  Tap("8d");
  EXPECT_EQ(Column(0), "-2c 9s 8d 7c") << "no black nine is free";
  player.Drag(player.Card("9s"), *world.displays[1]);
  EXPECT_TRUE(player.Wait());
  EXPECT_EQ(Column(1), "th 9s 8d 7c");
  EXPECT_EQ(Column(0), "2c");
}

TEST_F(TableTest, ARefusedDropLeavesNoStep) {
  player.Lay("display0: 9s; display1: ts; display2: -5c td");
  player.Drag(player.Card("9s"), *world.displays[1]);
  EXPECT_TRUE(player.Wait());
  EXPECT_EQ(Column(0), "9s");
  EXPECT_EQ(world.saveSystem->GetStepCount(), 0);
  // Laid back a little beside, it stays there, though the neighbours would take it.
  player.Lay("display0: th; display1: -4c 9s; display2: -5c td");
  for (const float way : {-0.45f, 0.45f}) {
    player.DragTo(player.Card("9s"), player.Card("9s").GetObject().GetPosition() + Vec3(way, 0));
    Engine::Get().Step(0.25f);
    EXPECT_TRUE(player.Wait());
    EXPECT_EQ(Column(1), "-4c 9s");
  }
  player.DragTo(player.Card("9s"), world.displays[2]->GetObject().GetPosition() + Vec3(-0.4f, -0.8f));
  EXPECT_TRUE(player.Wait());
  EXPECT_EQ(Column(2), "-5c td 9s");
  EXPECT_EQ(world.saveSystem->GetStepCount(), 1);
}

TEST_F(TableTest, ACardMayBeDroppedALittleTooLow) {
  player.Lay("display0: -5c th; display1: 9s");
  player.DragTo(player.Card("9s"), player.Card("th").GetObject().GetPosition() + Vec3(0.1f, -1.1f));
  EXPECT_TRUE(player.Wait());
  EXPECT_EQ(Column(0), "-5c th 9s");
}

TEST_F(TableTest, ATapMaySlipALittle) {
  player.Lay("display0: -5c ah; display1: -6c ad; display2: -7c as");
  player.DragTo(player.Card("ah"), player.Card("ah").GetObject().GetPosition() + Vec3(0.2f, -0.2f));
  EXPECT_TRUE(player.Wait());
  EXPECT_EQ(Foundation(0), "ah");
  const auto hold = [&](const char* name, float seconds) {
    const Vec2 place =
        CameraMgr::Instance()->mainCamera->WorldToDisplay(player.Card(name).GetObject().GetPosition());
    PointerSystem::Get().Press(0, place);
    PointerSystem::Get().Move(0, place + Vec2{20, 0});
    for (int i = 0; i < 4; ++i) Engine::Get().Step(seconds / 4);
    PointerSystem::Get().Release(0, place + Vec2{20, 0});
    EXPECT_TRUE(player.Wait());
  };
  hold("ad", 0.4f);
  EXPECT_EQ(Foundation(1), "ad") << "old hands tap slowly";
  hold("as", 0.8f);
  EXPECT_EQ(Column(2), "-7c as") << "put back where it was";
}

TEST_F(TableTest, NobodyWaitsForFlyingCards) {
  player.Lay(
      "display0: -5c ah; display1: -6c ad; display2: 9c; display3: td; display4: -2s th; display5: kc");
  player.Tap(player.Card("ah"));
  Engine::Get().Step(0.05f);
  player.Tap(player.Card("ad"));
  EXPECT_EQ(Column(0) + "|" + Column(1), "5c|-6c") << "the first card is turned up, the second tap done";
  player.Drag(player.Card("9c"), *world.displays[4]);
  EXPECT_EQ(Column(4), "-2s th 9c") << "where it was dropped, not the first that takes it";
  EXPECT_TRUE(player.Wait());
  EXPECT_EQ(world.saveSystem->GetStepCount(), 3);
}

TEST_F(TableTest, AMovedCardFliesAboveAllOthers) {
  player.Lay("stockWaster0: 2c 3c 4c 9c; display0: td");
  player.Tap(player.Card("9c"));
  Engine::Get().Step(0.05f);
  const auto orderOf = [](const CardEntity& card) { return card.GetRenderer().sortingOrder; };
  for (const auto& card : world.cardList)
    EXPECT_LE(orderOf(*card), orderOf(player.Card("9c"))) << card->GetLogName();
  EXPECT_TRUE(player.Wait());
}

TEST_F(TableTest, CardsFlyAboveThoseThatWaitToLeave) {
  player.Lay("stockWaster0: 2c qs 8h ks; display0: -5c kh");
  const Cards stock = world.stock->GetCards(), waiting = {&player.Card("qs"), &player.Card("ks")};
  world.saveSystem->CollectAndWin();
  int seen = 0;
  for (int frame = 0; frame < 600; ++frame) {
    Engine::Get().Step(0.01f);
    for (const CardEntity* card : stock) {
      for (const CardEntity* below : waiting) {
        if (card->IsStillToLeave() || !card->IsMoving() || !below->IsStillToLeave()) continue;
        EXPECT_GT(card->GetRenderer().sortingOrder, below->GetRenderer().sortingOrder);
        ++seen;
      }
    }
  }
  EXPECT_GT(seen, 0);
}

TEST_F(TableTest, AWonRoundTakesOnlyCardsThatLieOpen) {
  player.Lay(
      "foundation0: ac 2c; foundation1: as 2s; foundation2: ad 2d; foundation3: ah 2h; display0: -5c jd;"
      "display1: kh qs; display2: qh js td 9c 8d; display3: ks qd jc th 9s 8h 7c; display4: kc;"
      "display5: kd qc jh ts 9d 8c 7h 6s; display6: 9h 8s 7d; stockWaster0: 3c 4c 6c 7s 5s 3d 3h 4h");
  player.Tap(player.Card("jd"));
  std::vector<Cards> columns;
  for (const auto& column : world.displays) columns.push_back(column->GetCards());
  while (world.GetRoundType() != RoundType::Complete) Engine::Get().Step(0.01f);
  while (!player.isWon) {
    Engine::Get().Step(0.01f);
    for (const Cards& column : columns)
      EXPECT_TRUE(std::ranges::is_partitioned(column, std::mem_fn(&CardEntity::IsStillToLeave)));
  }
}

TEST_F(TableTest, CardsThatTurnOverTogetherChangeTheirOrderEdgeOn) {
  player.Lay("display0: -2c 3c");
  PlayerGameData::Instance()->gameMode = GameMode::ThirCards;
  const auto isAbove = [&](const char* card, const char* other) {
    return player.Card(card).GetRenderer().sortingOrder > player.Card(other).GetRenderer().sortingOrder;
  };
  const auto play = [](float seconds) {
    for (float t = 0; t < seconds; t += 0.02f) Engine::Get().Step(0.02f);
  };
  player.TapStock();
  play(0.08f);
  EXPECT_TRUE(isAbove("ks", "qs") && isAbove("qs", "js")) << "as they lay on the stock";
  play(0.06f);
  EXPECT_TRUE(isAbove("js", "qs") && isAbove("qs", "ks")) << "as they will lie on the waste";
  EXPECT_TRUE(player.Wait());

  // One that goes back below others slides under them.
  player.Lay("display0: -ac -5d kd");
  Raise(GamePlayMsg_Logic::GamePlayUIEvent_TryMagic);
  EXPECT_TRUE(player.Wait());
  Raise(GamePlayMsg_Logic::GamePlayUIEvent_PlayUndo);
  play(0.16f);
  EXPECT_TRUE(isAbove("kd", "ac"));
  EXPECT_TRUE(player.Wait());
}

// Somebody plays quickly, and takes back, and begins anew.
TEST_F(TableTest, NoCardJumpsOrVanishes) {
  struct Sight {
    Vec3 place, way;
  };
  std::vector<Sight> last(world.cardList.size());
  const auto look = [&](bool isFirst) {
    for (const auto& card : world.cardList) {
      const SceneObject& object = card->GetObject();
      const auto hidesIt = [&](const auto& other) {
        return other->GetRenderer().IsEnabled() && other->GetObject().GetPosition() == object.GetPosition();
      };
      EXPECT_TRUE(std::ranges::any_of(world.cardList, hidesIt)) << card->GetLogName() << " vanishes";
      auto& [place, way] = last[card->cardID];
      const Vec3 newWay = object.GetPosition() - place;
      // No more than flights of this table's width gain in a frame.
      EXPECT_TRUE(isFirst || (newWay - way).Length() < 0.25f) << card->GetLogName() << " jumps";
      place = object.GetPosition();
      way = isFirst ? Vec3() : newWay;
    }
  };
  const GamePlayEvent wishes[] = {
      GamePlayMsg_Logic::GamePlayEvent_PlayHint, GamePlayMsg_Logic::GamePlayUIEvent_TryMagic,
      GamePlayMsg_Logic::GamePlayUIEvent_PlayUndo, GamePlayMsg_Logic::GameControlUIEvent_Start};
  look(true);
  for (int step = 0; step < 600 && !HasFailure(); ++step) {
    const auto moves = world.hintSystem->BuildHints(HintType::hint);
    if (step % 7 == 0) {
      Raise(wishes[step / 7 % 4]);
    } else {
      moves.empty() || step % 2 ? player.TapStock() : player.Tap(*moves.front().card);
    }
    for (int frame = 0; frame < step % 17; ++frame) {
      Engine::Get().Step(1 / 60.f);
      look(false);
    }
  }
  EXPECT_TRUE(player.Wait());
}

TEST_F(TableTest, CardsAreHeardWhenTheyLeaveAndTheSameSoundOnceAFrame) {
  const auto countSounds = [] {
    const SceneObject* sources = AudioMgr::Instance()->GetObject().Find("DynamicAudioSource");
    return std::ranges::count_if(sources->GetAll<AudioSource>(), &AudioSource::IsPlaying);
  };
  const auto play = [](float seconds) {
    for (float t = 0; t < seconds; t += 0.05f) Engine::Get().Step(0.05f);
  };
  play(2);
  player.Deal(1);
  play(FightConst::MOVE_ANIM_TIME + FightConst::DEAL_WAIT_TIME + 0.05f);
  EXPECT_NEAR(static_cast<double>(countSounds()), 1, 1) << "of 28 cards";
  EXPECT_TRUE(player.Wait());

  player.Lay("display0: -5c ah");
  play(2);
  player.Tap(player.Card("ah"));
  play(FightConst::MOVE_ANIM_TIME + 0.05f);
  EXPECT_EQ(countSounds(), 1) << "of the move and of the card that it turns up";
  EXPECT_TRUE(player.Wait());
}

TEST_F(TableTest, ADisplayThatChangesItsSizeTakesTheCardFromTheHand) {
  player.Lay("display0: -5c 9s; display1: td");
  const auto where = [&] {
    return CameraMgr::Instance()->mainCamera->WorldToDisplay(player.Card("9s").GetObject().GetPosition());
  };
  PointerSystem::Get().Press(0, where());
  PointerSystem::Get().Move(0, where() + Vec2{50, 300});
  Display::SetSize({1080, 2400});
  EXPECT_TRUE(player.Wait());
  EXPECT_EQ(player.FindFault(), "");
  PointerSystem::Get().Move(0, {300, 1900});
  EXPECT_LT((where() - Vec2{300, 1900}).Length(), 300) << "it comes back to the finger";
  PointerSystem::Get().Release(0, {300, 1900});
  EXPECT_TRUE(player.Wait());

  player.Lay("stockWaster0: 9s; display1: td");
  PointerSystem::Get().Press(0, where());
  PointerSystem::Get().Move(0, where() + Vec2{50, 300});
  Display::SetSize({720, 1280});
  EXPECT_TRUE(player.Wait());
  EXPECT_EQ(player.FindFault(), "") << "nor does it hang beside the waste";
  PointerSystem::Get().CancelAll();
}

TEST_F(TableTest, ATouchedCardLiesDownAgainThoughAnotherFingerDrags) {
  player.Lay("display0: 9s; display1: 5d");
  const auto where = [&](const char* name) {
    return CameraMgr::Instance()->mainCamera->WorldToDisplay(player.Card(name).GetObject().GetPosition());
  };
  PointerSystem& pointers = PointerSystem::Get();
  pointers.Press(0, where("9s"));
  pointers.Press(1, where("5d"));
  pointers.Move(1, where("5d") + Vec2{50, 300});
  const Vec2 held = where("5d");
  pointers.Move(0, where("9s") + Vec2{100, 0});
  EXPECT_EQ(where("5d"), held) << "the first finger doesn't move it";
  pointers.Release(0, where("9s"));
  pointers.Release(1, where("5d"));
  EXPECT_TRUE(player.Wait());
  EXPECT_FLOAT_EQ(player.Card("9s").GetObject().GetLocalScale().x, 1);

  pointers.Press(0, where("9s"));
  pointers.Move(0, where("9s") + Vec2{50, 300});
  const Vec2 place = where("9s");
  pointers.Press(1, place);
  for (const float way : {100.f, 150.f}) pointers.Move(1, place + Vec2{way, 0});
  EXPECT_EQ(where("9s"), place) << "nor does a second one on the same card";
  for (const int finger : {1, 0}) pointers.Release(finger, place);
  EXPECT_TRUE(player.Wait());
}

TEST_F(TableTest, ADraggedCardLiesDownAgainThoughItsReleaseIsLost) {
  player.Lay("display0: 9s; display1: td");
  const auto& card = player.Card("9s");
  const Vec2 place = CameraMgr::Instance()->mainCamera->WorldToDisplay(card.GetObject().GetPosition());
  PointerSystem::Get().Press(0, place);
  PointerSystem::Get().Move(0, place + Vec2{50, 300});
  player.TapStock();
  EXPECT_TRUE(player.Wait());
  EXPECT_EQ(player.FindFault(), "");
  player.Tap(card);
  EXPECT_TRUE(player.Wait());
  EXPECT_EQ(player.Names(*player.world->displays[1]), "td 9s");
}

TEST_F(TableTest, EachQuickTapOnTheStockTurnsACard) {
  player.Lay("display0: -2c 3c; display1: qd");
  for (int i = 0; i < 6; ++i) {
    player.TapStock();
    for (int frame = 0; frame < 8; ++frame) Engine::Get().Step(0.016f);
  }
  EXPECT_TRUE(player.Wait());
  EXPECT_EQ(Waste(), "ks qs js ts 9s 8s") << "the jack isn't touched as it flies past";
}

TEST_F(TableTest, QuickTapsInOnePlaceCountForEachCardOnce) {
  player.Lay("foundation0: ac; foundation1: ad; display0: -5c 3c 2d 2c; display1: 9s 8d; display2: 9c");
  const Vec2 place = CameraMgr::Instance()->mainCamera->WorldToDisplay(player.Card("2d").GetRestingPlace());
  for (const char* left : {"-5c 3c 2d", "-5c 3c", "-5c"}) {
    PointerSystem::Get().Press(0, place);
    PointerSystem::Get().Release(0, place);
    Engine::Get().Step(0.1f);
    EXPECT_EQ(Column(0), left);
  }
  for (int i = 0; i < 2; ++i) player.Tap(player.Card("8d"));
  EXPECT_TRUE(player.Wait());
  EXPECT_EQ(Column(1) + "|" + Column(2), "9s|9c 8d") << "a second tap means the first";
}

TEST_F(TableTest, TapsAreKeptWhileTheWandWorksAndForgottenWithTheRound) {
  player.Lay("display0: -5c ah; display1: -6c ad; display2: -7c as; display3: -ac kc");
  Raise(GamePlayMsg_Logic::GamePlayUIEvent_TryMagic);
  player.Tap(player.Card("ad"));
  player.Tap(player.Card("as"));
  EXPECT_EQ(Column(2), "-7c as");
  EXPECT_TRUE(player.Wait());
  EXPECT_EQ(Column(1) + "|" + Column(2), "6c|7c");

  player.Lay("display0: -5c ah; display3: -2c ad kc");
  Raise(GamePlayMsg_Logic::GamePlayUIEvent_TryMagic);
  player.Tap(player.Card("ah"));
  player.TapStock();
  Raise(GamePlayMsg_Logic::GameControlUIEvent_Start);
  EXPECT_TRUE(player.Wait());
  Engine::Get().Step(0.25f);
  EXPECT_EQ(world.saveSystem->GetStepCount(), 0);
}

TEST_F(TableTest, ADragThatEndsWhileTheWandWorksTakesTheCardFromWhereItLies) {
  for (const auto& [to, column] : {std::pair{1, "6s 5h"}, {2, "6s"}}) {
    player.Lay("display0: 5h; display1: 6s; display2: 9c; display3: -ac kc");
    Raise(GamePlayMsg_Logic::GamePlayUIEvent_TryMagic);
    const CardEntity& card = player.Card("5h");
    const Vec3 home = card.GetObject().GetPosition();
    player.Drag(card, *world.displays[to]);
    Vec3 last = home;
    float longest = 0;
    for (int i = 0; i < 60; ++i) {
      Engine::Get().Step(1 / 30.f);
      const Vec3 place = card.GetObject().GetPosition();
      longest = std::max(longest, (place - std::exchange(last, place)).Length());
    }
    EXPECT_EQ(Column(1), column);
    EXPECT_LT(longest, 0.5f) << "it jumps";
  }
}

TEST_F(TableTest, TheStockTurnsOneOrThreeCardsAndBeginsAgain) {
  player.Lay("display0: -2c 3c");
  const std::string stock = player.Names(*world.stock);
  ASSERT_EQ(stock.substr(stock.size() - 11), "-js -qs -ks");
  TapStock();
  EXPECT_EQ(Waste(), "ks");
  PlayerGameData::Instance()->gameMode = GameMode::ThirCards;
  TapStock();
  EXPECT_EQ(Waste(), "ks qs js ts");
  EXPECT_EQ(world.stockWaster->GetCard(0).GetObject().GetLocalPosition(), Vec3(-0.9f, 0));
  player.Tap(player.Card("js"));
  EXPECT_EQ(Waste(), "ks qs js ts") << "only the top card can be taken";
  while (!world.stock->IsEmpty()) TapStock();
  TapStock();
  EXPECT_TRUE(world.stockWaster->IsEmpty());
  EXPECT_EQ(player.Names(*world.stock), stock);
}

TEST_F(TableTest, ALongColumnStaysAboveTheControls) {
  player.Lay("display0: -2c -2d -2h -2s -3c -3d ks qh js th 9s 8h 7s 6h 5s 4h 3s");
  const Vec3 last = player.Card("3s").GetObject().GetPosition();
  const Vec2 lowest =
      CameraMgr::Instance()->mainCamera->WorldToDisplay(last - Vec3(0, FightConst::CARD_HEIGHT / 2));
  EXPECT_LE(lowest.y, 1000);
  const float step = player.Card("4h").GetObject().GetPosition().y - last.y;
  EXPECT_GE(step, FightConst::DISPLAY_TIGHT_SPACING - 0.001f);
}

TEST_F(TableTest, AHintChangesNothingAndATouchEndsIt) {
  player.Lay("display0: -5c ah; display1: -6c 9c; display2: td");
  Raise(GamePlayMsg_Logic::GamePlayEvent_PlayHint);
  Engine::Get().Step(0.25f);
  Engine::Get().Step(0.25f);
  EXPECT_NE(player.Card("ah").GetObject().GetPosition().y,
            world.displays[0]->GetObject().GetPosition().y - 0.2f);
  EXPECT_EQ(Column(0), "-5c ah");
  Tap("9c");
  EXPECT_EQ(Column(2), "td 9c");
  EXPECT_EQ(Column(0), "-5c ah");
}

TEST_F(TableTest, ATapOnAHintPlaysWhatItShows) {
  player.Lay("display0: td; display1: th; display2: -5c 9c; display3: -ac kc");
  for (const char* goal : {"display0", "display1"}) {
    Raise(GamePlayMsg_Logic::GamePlayEvent_PlayHint);
    Engine::Get().Step(0.25f);
    EXPECT_EQ(world.hintSystem->GetShown(player.Card("9c")).destParent->GetObject().name, goal);
  }
  Tap("9c");
  EXPECT_EQ(Column(1) + "|" + Column(2), "th 9c|5c");

  // So does a tap where the card lies, as long as no other can be taken there.
  player.Lay("display0: td; display1: th; display2: -5c 9c 8d; display3: 9s; display4: -ac kc");
  const auto tapAtHome = [&](const char* name) {
    const CardEntity& card = player.Card(name);
    const Vec2 home = CameraMgr::Instance()->mainCamera->WorldToDisplay(card.GetRestingPlace());
    Raise(GamePlayMsg_Logic::GamePlayEvent_PlayHint);
    Engine::Get().Step(0.25f);
    EXPECT_EQ(world.hintSystem->GetShown(card).card, &card);
    PointerSystem::Get().Press(0, home);
    PointerSystem::Get().Release(0, home);
    EXPECT_TRUE(player.Wait());
  };
  tapAtHome("9c");
  EXPECT_EQ(Column(0) + "|" + Column(2), "td 9c 8d|5c");
}

TEST_F(TableTest, AHintAfterAnUndoKnowsNothingOfWhatWasTakenBack) {
  player.Lay("foundation0: ah; display0: -5c 2h; display1: 9c; display2: td; display3: th; display4: -ac kc");
  Tap("2h");
  Raise(GamePlayMsg_Logic::GamePlayEvent_PlayHint);
  EXPECT_TRUE(world.hintSystem->GetShown(player.Card("9c")).card);
  Raise(GamePlayMsg_Logic::GamePlayUIEvent_PlayUndo);
  EXPECT_TRUE(player.Wait());
  Raise(GamePlayMsg_Logic::GamePlayEvent_PlayHint);
  EXPECT_TRUE(world.hintSystem->GetShown(player.Card("2h")).card);
  EXPECT_TRUE(player.Wait());
}

TEST_F(TableTest, NewPlayersWhoWaitGetAHint) {
  player.Lay("display0: -5c ah; display1: 9c; display2: td");
  const auto wait = [](int seconds) {
    for (int i = 0; i < seconds * 4; ++i) Engine::Get().Step(0.25f);
  };
  wait(15);
  EXPECT_EQ(world.GetRoundType(), RoundType::Peace) << "not before the first move";
  PlayerGameData::Instance()->roundMoves = 1;
  Tap("9c");
  wait(9);
  Tap("td");
  wait(9);
  EXPECT_EQ(world.GetRoundType(), RoundType::Peace) << "who taps in vain is still trying";
  wait(1);
  EXPECT_EQ(world.GetRoundType(), RoundType::FadeLight);
  wait(2);
  EXPECT_EQ(world.GetRoundType(), RoundType::Peace);

  Raise(GamePlayMsg_Logic::GameControlUIEvent_Start);
  wait(20);
  EXPECT_EQ(world.GetRoundType(), RoundType::Peace) << "the last round's wait is over";
  PlayerGameData::Instance()->prefs->gamesTotal = 4;
  PlayerGameData::Instance()->roundMoves = 1;
  TapStock();
  wait(12);
  EXPECT_EQ(world.GetRoundType(), RoundType::Peace) << "they know how to play";
}

TEST_F(TableTest, ARoundCanBeginAgainAtAnyMoment) {
  const int objects = world.GetObject().GetChildCount();
  const GamePlayEvent wishes[] = {GamePlayMsg_Logic::GamePlayEvent_PlayHint,
                                  GamePlayMsg_Logic::GamePlayUIEvent_TryMagic,
                                  GamePlayMsg_Logic::GamePlayUIEvent_PlayUndo};
  for (int frames = 0; frames < 60; ++frames) {
    player.PlayOn();
    if (frames % 2) Raise(wishes[frames % 3]);
    for (int i = 0; i < frames; ++i) Engine::Get().Step(0.016f);
    Raise(GamePlayMsg_Logic::GameControlUIEvent_Start);
    ASSERT_TRUE(player.Wait(0.016f));
    ASSERT_EQ(player.FindFault(), "") << "after " << frames << " frames";
    ASSERT_EQ(world.stock->GetCount(), 24);
    ASSERT_EQ(world.saveSystem->GetStepCount(), 0);
    ASSERT_EQ(world.GetObject().GetChildCount(), objects) << "an effect is left";
  }
}

TEST_F(TableTest, AHopelessRoundIsLost) {
  // All that could lie on the columns is below them.
  player.Lay(
      "display0: -ac -4d 2c; display1: -ad -4h 2d; display2: -ah -4c 2h; display3: -as -4s 2s; display4: 5c;"
      "display5: 5s; display6: 5d");
  // Who takes the move back as soon as the search for a way to win begins isn't told what it would find.
  player.TapStock();
  while (world.GetRoundType() != RoundType::Peace) Engine::Get().Step(0.016f);
  Raise(GamePlayMsg_Logic::GamePlayUIEvent_PlayUndo);
  for (int i = 0; i < 200; ++i) Engine::Get().Step(0.016f);
  EXPECT_FALSE(player.isLost);
  EXPECT_TRUE(world.stockWaster->IsEmpty());

  for (const bool hasWand : {false, true}) {
    if (hasWand) world.saveSystem->SaveStep(true);
    world.saveSystem->deadEnd.Forget();
    player.isLost = false;
    for (int i = 0; i < 200 && !player.IsOver(); ++i) TapStock();
    EXPECT_TRUE(player.isLost);
    EXPECT_NE(world.saveSystem->deadEnd.IsDealLost(), hasWand) << "undos also lead back to before the wand";
  }
}

// --- Deals and covers

TEST(ShuffleTest, AFixedDealPlacesTheCardsThatItNames) {
  Deck deck;
  std::iota(deck.begin(), deck.end(), 0);
  ShuffleSystem::ApplyFixedDeal(deck, {40, 99, 3});
  EXPECT_EQ(deck[2], 39) << "the first number comes last";
  EXPECT_EQ(deck[0], 2);
  EXPECT_EQ(deck[51], 51) << "the others stay where they are";

  std::vector<int> numbers(52);
  for (int i = 0; i < 52; ++i) numbers[i] = i + 1;
  ShuffleSystem::ApplyFixedDeal(deck, numbers);
  for (int i = 0; i < 52; ++i) EXPECT_EQ(deck[51 - i], i);
}

TEST(RewardCoversTest, CoveredCardsAreNeverNeighbours) {
  for (int round = 0; round < 200; ++round) {
    std::vector<int> slots = RewardCovers::PickSlots(21, 10);
    EXPECT_GE(slots.size(), 7u);
    std::sort(slots.begin(), slots.end());
    for (std::size_t i = 1; i < slots.size(); ++i) EXPECT_GT(slots[i], slots[i - 1] + 1);
  }
}

}  // namespace
}  // namespace velomir
