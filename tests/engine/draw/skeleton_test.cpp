#include "engine/draw/skeleton.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/draw/particles.h"
#include "places/places.h"
#include "support/expect_error.h"

namespace velomir {
namespace {

using testing::ElementsAre;

SkeletonData MakeData() {
  SkeletonData data;
  data.bones = {{.name = "root"}, {.name = "arm", .parent = "root", .pose = {.x = 10}}};
  data.slots = {{.name = "hand", .bone = "arm"}};
  SkeletonData::Animation wave{.duration = 1};
  wave.bones["arm"] = {{.time = 0}, {.time = 1, .pose = {.x = 20}}};
  wave.events = {{.time = 0, .name = "begin"}, {.time = 0.5f, .name = "half"}, {.time = 1, .name = "end"}};
  data.animations = {{"wave", wave}, {"rest", {.duration = 2, .sounds = {{.time = 0.1f, .name = "swish"}}}}};
  return data;
}

class SkeletonTest : public testing::Test, public Tracked {
 protected:
  SkeletonTest() : skeleton(std::make_shared<SkeletonData>(MakeData())) {
    skeleton.onStart.Add(Note("start "));
    skeleton.onComplete.Add(Note("complete "));
    skeleton.onEnd.Add(Note("end "));
    skeleton.onEvent.Add(Note(""));
    skeleton.onSound.Add(Note("sound "));
  }
  Callback<std::string> Note(std::string what) {
    return {this, [this, what](const std::string& name) { told.push_back(what + name); }};
  }
  std::vector<std::string> TakeTold() { return std::exchange(told, {}); }

  Skeleton skeleton;
  std::vector<std::string> told;
};

TEST_F(SkeletonTest, MovesItsBonesAndKeepsTheLastPose) {
  skeleton.Play("wave");
  EXPECT_EQ(skeleton.GetBonePlace("arm").tx, 10);
  skeleton.Update(0.5f);
  EXPECT_NEAR(skeleton.GetBonePlace("arm").tx, 20, 0.01);
  skeleton.Update(5);
  EXPECT_EQ(skeleton.GetBonePlace("arm").tx, 30);
  skeleton.ClearAll();
  skeleton.ToSetupPose();
  EXPECT_EQ(skeleton.GetBonePlace("arm").tx, 10);
}

TEST_F(SkeletonTest, GlidesOverToTheNextAnimation) {
  skeleton.Play("wave");
  skeleton.Update(1);
  skeleton.FadeFromHere(0.5f);
  skeleton.Play("rest");
  for (const float place : {30, 20, 10, 10}) {
    EXPECT_NEAR(skeleton.GetBonePlace("arm").tx, place, 0.01);
    skeleton.Update(0.25f);
  }
}

TEST_F(SkeletonTest, TellsEachEventOnceHoweverTimeIsCut) {
  skeleton.Play("wave");
  skeleton.Queue("rest");
  for (int i = 0; i < 3; ++i) skeleton.Update(0);
  EXPECT_THAT(TakeTold(), ElementsAre("start wave"));
  skeleton.Update(0.5f);
  EXPECT_THAT(TakeTold(), ElementsAre("begin"));
  skeleton.Update(1);
  EXPECT_THAT(TakeTold(),
              ElementsAre("half", "end", "complete wave", "end wave", "start rest", "sound swish"));
  EXPECT_FLOAT_EQ(skeleton.GetPlaying()->time, 0.5f) << "the rest of the step counts";
  skeleton.Update(9);
  skeleton.Update(9);
  EXPECT_THAT(TakeTold(), ElementsAre("complete rest"));
  skeleton.Queue("wave");
  skeleton.Update(0.1f);
  EXPECT_THAT(TakeTold(), ElementsAre("end rest", "start wave", "begin"));
}

TEST_F(SkeletonTest, LoopsUntilTheNextOneIsQueued) {
  skeleton.Play("wave", true);
  skeleton.Update(2.25f);
  EXPECT_THAT(TakeTold(), ElementsAre("start wave", "begin", "half", "end", "complete wave", "begin", "half",
                                      "end", "complete wave", "begin"));
  skeleton.Queue("rest");
  skeleton.Update(1);
  EXPECT_EQ(skeleton.GetPlaying()->name, "rest");
}

TEST_F(SkeletonTest, RefusesWhatItDoesNotKnow) {
  ExpectError("no animation dance");
  EXPECT_EQ(skeleton.Play("dance"), nullptr);
  SkeletonData data = MakeData();
  data.bones.push_back({.name = "leg", .parent = "hip"});
  data.slots.push_back({.name = "shoe", .bone = "leg"});
  EXPECT_EQ(data.Mend().size(), 2u);
  EXPECT_EQ(data.bones.size(), 2u);
  EXPECT_EQ(data.slots.size(), 1u);
}

// Whatever a designer adds has to be whole.
TEST(Skeletons, OfTheAssetsAreSound) {
  Painter painter;
  for (const auto& file : std::filesystem::directory_iterator(InAssets("skeletons"))) {
    const auto data = SkeletonData::Load(file.path().stem().string());
    ASSERT_FALSE(data->animations.empty()) << file.path();
    for (const auto& [skin, attachments] : data->skins) {
      for (const auto& [name, attachment] : attachments)
        EXPECT_TRUE(Pictures::Has(attachment.picture)) << name;
    }
    for (const auto& [name, animation] : data->animations) {
      Skeleton skeleton(data);
      skeleton.Play(name);
      skeleton.Update(animation.duration);
      skeleton.Draw(painter, {});
    }
  }
}

TEST(Particles, EndWhenTheLastOneHasFaded) {
  Particles burst(ParticleStyle::Burst({})), rain(ParticleStyle::Rain({}, {720, 1280}));
  burst.Update(0.5f);
  rain.Update(100);
  EXPECT_FALSE(burst.IsOver());
  EXPECT_FALSE(rain.IsOver());
  burst.Update(2);
  rain.Stop();
  EXPECT_TRUE(burst.IsOver());
  EXPECT_FALSE(rain.IsOver()) << "what falls falls on";
  rain.Update(10);
  EXPECT_TRUE(rain.IsOver());
  burst.Play();
  EXPECT_FALSE(burst.IsOver());
}

}  // namespace
}  // namespace velomir
