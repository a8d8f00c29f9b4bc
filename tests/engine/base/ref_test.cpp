#include "engine/base/ref.h"

#include <gtest/gtest.h>

#include "engine/base/callback.h"

namespace velomir {
namespace {

struct Thing : Tracked {
  int calls = 0;
  int score = 0;
  void OnCall() { ++calls; }
  void OnScore(int value) { score = value; }
};

struct Watcher : Tracked {
  Ref<Thing>* watched = nullptr;
  bool wasNone = false;
};

struct Dying : Thing {
  Ref<Thing>* self = nullptr;
  bool* readAsNone = nullptr;
  ~Dying() override { *readAsNone = !*self; }
};

TEST(Ref, ReadsAsNoneBeforeTheDestructorStarts) {
  bool readAsNone = false;
  Ref<Thing> ref;
  {
    Owned<Dying> thing(new Dying);
    thing->self = &ref;
    thing->readAsNone = &readAsNone;
    ref = thing.get();
    EXPECT_TRUE(ref);
  }
  EXPECT_TRUE(readAsNone);
  EXPECT_THROW(ref->OnCall(), DeadReference);
}

TEST(Ref, ACopyOfAnObjectHasALifeOfItsOwn) {
  Owned<Thing> first(new Thing);
  Ref<Thing> ref = first.get();
  Thing second = *first;
  first.reset();
  EXPECT_FALSE(ref);
  EXPECT_TRUE(Ref<Thing>(&second));
}

TEST(Callback, EqualWhenMadeFromTheSameObjectAndMethod) {
  Thing a, b;
  using Call = Callback<const Payload&>;
  EXPECT_EQ(Call(&a, &Thing::OnCall), Call(&a, &Thing::OnCall));
  EXPECT_FALSE(Call(&a, &Thing::OnCall) == Call(&b, &Thing::OnCall));
  EXPECT_FALSE(Call(&a, &Thing::OnCall) == Call(&a, &Thing::OnScore));
}

TEST(Callback, GivesTheMethodTheTypeThatItNames) {
  Thing thing;
  Callback<const Payload&> call(&thing, &Thing::OnScore);
  call(Payload(7L));
  EXPECT_EQ(thing.score, 7);
  call(Payload());
  EXPECT_EQ(thing.score, 7);
}

TEST(Callback, NeverCallsADeadObject) {
  Owned<Thing> thing(new Thing);
  int calls = 0;
  Callback<> method(thing.get(), &Thing::OnCall);
  Callback<> lambda(thing.get(), [&calls] { ++calls; });
  lambda();
  thing.reset();
  method();
  lambda();
  EXPECT_EQ(calls, 1);
  EXPECT_FALSE(method);
}

}  // namespace
}  // namespace velomir
