/*
 * Drives routines and tweens through hand-made frames and reads most results from a log of
 * letters. Owner supplies the coroutines and callbacks, and it is also the object the routines are
 * bound to, so they end with it. Step plays one frame: the clock, ordinary routines, tweens, and
 * last the routines that wait for the end of the frame.
 */
#include <gtest/gtest.h>

#include <string>

#include "engine/base/global.h"
#include "engine/time/routine.h"
#include "engine/time/time.h"
#include "engine/time/tween.h"

namespace velomir {
namespace {

class TimeTest : public testing::Test {
 protected:
  // TearDown runs before the members are destroyed, so an owner the test hasn't reset still exists
  // while the globals are cleared.
  void TearDown() override { Globals::Clear(); }

  void Step(float seconds) {
    Time& time = Time::Get();
    time.Advance(seconds);
    Routine::StepAll(false);
    Tween::StepAll(time.delta, time.realDelta);
    Routine::StepAll(true);
  }

  struct Owner : Tracked {
    std::string log;
    void Add(char c) { log += c; }
    void AddX() { Add('x'); }

    Routine Count() {
      Add('a');
      co_await Seconds(0.2f);
      Add('b');
      co_await Inner();
      Add('d');
      co_await WaitForEndOfFrame();
      Add('e');
    }
    Routine Inner() {
      co_await WaitForNextFrame();
      Add('c');
    }
    Routine Fail() {
      co_await WaitForNextFrame();
      throw std::runtime_error("on purpose");
    }
    Routine Catch() {
      try {
        co_await Fail();
      } catch (const std::exception&) {
        Add('!');
      }
    }
    // Takes a pointer to the handle because the handle is filled only after Start returns. Start
    // runs the body up to its first wait, so that wait has to come before the handle is used.
    Routine StopItself(Ref<Routine::Run>* self) {
      co_await WaitForNextFrame();
      (*self)->Stop();
      Add('1');
      co_await WaitForNextFrame();
      Add('2');
    }
  };
  Owned<Owner> owner{new Owner};
};

TEST_F(TimeTest, ARoutineGoesOnAfterEachWait) {
  Routine::Start(owner.get(), owner->Count());
  EXPECT_EQ(owner->log, "a");
  Step(0.1f);
  EXPECT_EQ(owner->log, "a");
  // 0.1 + 0.15 passes the 0.2 of the first wait.
  Step(0.15f);
  EXPECT_EQ(owner->log, "ab");
  // One step covers c, d and e: Inner ends, Count goes on in the same frame, and its wait for the
  // end of the frame is served by the last call in Step.
  Step(0.1f);
  EXPECT_EQ(owner->log, "abcde");
  Step(0.1f);
  EXPECT_EQ(Routine::Count(), 0);
}

// Takes the pointer by value, so the coroutine's frame holds a share and the use count tells
// whether that frame was freed.
Routine CountFrames(std::shared_ptr<int> frames) {
  for (;; ++*frames) co_await WaitForNextFrame();
}

TEST_F(TimeTest, ARoutineDiesWithItsOwner) {
  const auto frames = std::make_shared<int>(0);
  Routine::Start(owner.get(), CountFrames(frames));
  Step(0.1f);
  EXPECT_EQ(*frames, 1);
  owner.reset();
  EXPECT_EQ(Routine::Count(), 0);
  Step(0.1f);
  EXPECT_EQ(*frames, 1);
  EXPECT_EQ(frames.use_count(), 1) << "what it held is free";
}

TEST_F(TimeTest, AFailureReachesTheRoutineThatWaits) {
  // The exception thrown in Fail comes out of the co_await in Catch, one frame after the start.
  Routine::Start(owner.get(), owner->Catch());
  Step(0.1f);
  EXPECT_EQ(owner->log, "!");
}

TEST_F(TimeTest, ARoutineThatStopsItselfEndsAtItsNextWait) {
  Ref<Routine::Run> run;
  run = Routine::Start(owner.get(), owner->StopItself(&run));
  Step(0.1f);
  Step(0.1f);
  // Stop doesn't cut off running code: 1 is still written, and the routine ends at the wait after
  // it, before 2.
  EXPECT_EQ(owner->log, "1");
  EXPECT_FALSE(run);
}

TEST_F(TimeTest, TweensOfOneFrameEndInTheOrderOfTheirStart) {
  for (char c = 'a'; c < 'f'; ++c) {
    Tween::Wait(owner.get(), 0.24f, {owner.get(), [this, c] { owner->Add(c); }});
  }
  for (int i = 0; i < 20; ++i) Step(0.016f);
  EXPECT_EQ(owner->log, "abcde");
}

TEST_F(TimeTest, ATweenKilledByAnothersCompletionDoesNotComplete) {
  Ref<Tween> second;
  // Captures second by reference, as it is assigned only on the next line. Both fall due in the
  // same frame, so the second is killed when its own time is already up.
  Tween::Wait(owner.get(), 0.1f, {owner.get(), [&] { second->Kill(); }});
  second = Tween::Wait(owner.get(), 0.1f, {owner.get(), &Owner::AddX});
  Step(0.1f);
  Step(0.1f);
  EXPECT_EQ(owner->log, "");
  EXPECT_EQ(Tween::Count(), 0);
}

TEST_F(TimeTest, LoopsAndEasesEndWhereTheyShould) {
  float value = -1;
  const auto set = [&](float v) { value = v; };
  // Three runs back and forth end at 10, two end at 0. BackOut overshoots on its way, yet the last
  // value has to be the target.
  Tween::To(owner.get(), 0.f, 10.f, 0.1f, set)->SetLoops(3, true)->SetEase(Ease::BackOut);
  for (int i = 0; i < 5; ++i) Step(0.1f);
  EXPECT_FLOAT_EQ(value, 10);
  Tween::To(owner.get(), 0.f, 10.f, 0.1f, set)->SetLoops(2, true)->SetEase(Ease::Linear);
  for (int i = 0; i < 5; ++i) Step(0.1f);
  EXPECT_FLOAT_EQ(value, 0);
}

TEST_F(TimeTest, ASequenceRunsItsPartsInOrderAndAgain) {
  float value = 0;
  const auto get = [&] { return value; };
  const auto set = [&](float v) { value = v; };
  const auto say = [&](char c) { return Callback<>(owner.get(), [this, c] { owner->Add(c); }); };
  Sequence::Start(owner.get())
      ->Append(Tween::To(owner.get(), get, 4.f, 0.2f, set))
      ->Call(say('a'))
      ->Wait(0.1f)
      ->Append(Tween::Wait(owner.get(), 0.1f, say('b')))
      ->Join(Tween::Wait(owner.get(), 0.2f, say('c')))
      ->SetLoops(2)
      ->OnComplete(say('.'));
  // One pass lasts 0.2 + 0.1 + 0.2 seconds, as the joined c starts together with b and outlasts
  // it. Two passes make 1 second, which 16 steps of 0.0625 reach without rounding.
  for (int i = 0; i < 16; ++i) Step(0.0625f);
  EXPECT_EQ(owner->log, "abcabc.");
  EXPECT_FLOAT_EQ(value, 4);
}

TEST_F(TimeTest, GameTimeStandsStillWhileRealTimeGoesOn) {
  Time::Get().scale = 0;
  Tween::Wait(owner.get(), 0.1f, {owner.get(), [this] { owner->Add('g'); }});
  // At a scale of 0 the game's delta is 0, so only the tween set to real time gets on.
  Tween::Wait(owner.get(), 0.1f, {owner.get(), [this] { owner->Add('r'); }})->SetRealTime();
  Step(0.1f);
  Step(0.2f);
  EXPECT_EQ(owner->log, "r");
}

}  // namespace
}  // namespace velomir
