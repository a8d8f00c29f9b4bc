#include "engine/draw/painter.h"

#include <GLES2/gl2.h>
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/draw/atlas.h"
#include "engine/draw/device.h"
#include "engine/draw/display.h"
#include "engine/draw/texture.h"
#include "engine/files/files.h"
#include "places/places.h"
#include "support/expect_error.h"

namespace velomir {
namespace {

// Draws for real, in a window that nobody sees.
class PainterTest : public testing::Test {
 protected:
  PainterTest() {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    if (!Display::Open("test", {720, 1280})) ADD_FAILURE() << Display::GetError();
    painter = std::make_unique<Painter>();
    painter->Begin();
  }
  ~PainterTest() override {
    painter.reset();
    unsetenv("SDL_VIDEODRIVER");
  }

  // 0xRRGGBB, of what has been drawn so far.
  std::string PixelAt(int x, int y) {
    painter->End();
    std::uint8_t rgb[4];
    Device::Get().gpu->Read({x, y, 1, 1}, rgb, 3);
    return fmt::format("{:02x}{:02x}{:02x}", rgb[0], rgb[1], rgb[2]);
  }

  std::unique_ptr<Painter> painter;
};

constexpr Color kRed = Color::Rgb(0xff0000), kBlue = Color::Rgb(0x0000ff);

Picture MakePicture(int width, int height, std::uint32_t abgr) {
  const std::vector<std::uint32_t> pixels(static_cast<std::size_t>(width) * height, abgr);
  return Pictures::FromPixels(width, height, pixels.data(), "test");
}

TEST_F(PainterTest, DrawsBackToFrontThroughClipsAndTransforms) {
  const Picture green = MakePicture(10, 10, 0xff00ff00);
  painter->FillRect({0, 0, 100, 100}, {}, kRed);
  painter->DrawPicture(green, {2, 0, 0, 2, 50, 50});
  painter->PushClip({0, 0, 60, 60});
  painter->PushClip({40, 0, 60, 60});
  painter->FillRect({0, 0, 100, 100}, {}, kBlue);
  painter->PopClip();
  painter->PopClip();
  painter->FillRect({90, 90, 10, 10}, {}, kBlue);
  EXPECT_EQ(PixelAt(39, 10), "ff0000");
  EXPECT_EQ(PixelAt(41, 10), "0000ff");
  EXPECT_EQ(PixelAt(61, 10), "ff0000");
  EXPECT_EQ(PixelAt(69, 69), "00ff00");
  EXPECT_EQ(PixelAt(95, 95), "0000ff");
  EXPECT_EQ(PixelAt(105, 95), "000000");
}

TEST_F(PainterTest, ForgetsWhatIsCoveredAsAWhole) {
  painter->FillRect({0, 0, 100, 100}, {}, kRed);
  painter->FillRect({0, 0, 720, 1280}, {}, kBlue);
  painter->FillRect({0, 0, 10, 10}, {}, kRed);
  painter->FillRect({0, 0, 720, 1280}, {}, {0, 0, 0, 0.5f});
  EXPECT_EQ(PixelAt(5, 5), "7f0000");
  EXPECT_EQ(PixelAt(50, 50), "00007f");
}

TEST_F(PainterTest, KeepsThePictureWhileThereIsNothingToDraw) {
  painter->FillRect({0, 0, 100, 100}, {}, kRed);
  painter->End();
  painter->Begin();
  EXPECT_EQ(PixelAt(5, 5), "ff0000");
}

TEST_F(PainterTest, CoversTintsAndGlowsInOneBatch) {
  const Picture half = MakePicture(4, 4, 0x80ffffff);
  painter->FillRect({0, 0, 100, 100}, {}, kRed);
  painter->DrawPicture(half, {1, 0, 0, 1, 0, 0});
  painter->DrawPicture(half, {1, 0, 0, 1, 10, 0}, kBlue);
  painter->DrawPicture(half, {1, 0, 0, 1, 20, 0}, kBlue, Blend::Add);
  painter->DrawPicture(half, {1, 0, 0, 1, 30, 0}, {1, 1, 1, 0});
  EXPECT_EQ(PixelAt(2, 2), "ff8080");
  EXPECT_EQ(PixelAt(12, 2), "7f0080");
  EXPECT_EQ(PixelAt(22, 2), "ff0080");
  EXPECT_EQ(PixelAt(32, 2), "ff0000");
}

TEST_F(PainterTest, FillsAPictureInItsShape) {
  std::uint32_t pixels[16] = {};
  std::fill_n(pixels, 8, 0xff0000ff);  // the upper half is red, the lower one empty
  const Picture picture = Pictures::FromPixels(4, 4, pixels, "half");
  painter->DrawPicture(picture, {10, 0, 0, 10, 0, 0});
  painter->DrawPicture(picture, {10, 0, 0, 10, 0, 0}, {0, 0, 1, 0.5f}, Blend::Shape);
  painter->DrawPicture(picture, {10, 0, 0, 10, 50, 0});
  EXPECT_EQ(PixelAt(20, 10), "7f0080");
  EXPECT_EQ(PixelAt(20, 35), "000000");
  EXPECT_EQ(PixelAt(70, 10), "ff0000");
}

TEST_F(PainterTest, StretchesOnlyTheInnerPartOfASlicedPicture) {
  // Red rim, blue middle.
  std::vector<std::uint32_t> pixels(12 * 12, 0xff0000ff);
  for (int i = 0; i < 4 * 4; ++i) pixels[(4 + i / 4) * 12 + 4 + i % 4] = 0xffff0000;
  Picture frame = Pictures::FromPixels(12, 12, pixels.data(), "frame");
  frame.inner = {4, 4, 4, 4};
  painter->DrawSliced(frame, {100, 50}, {});
  painter->DrawSliced(frame, {4, 50}, {1, 0, 0, 1, 200, 0});
  EXPECT_EQ(PixelAt(2, 25), "ff0000");
  EXPECT_EQ(PixelAt(20, 25), "0000ff");
  EXPECT_EQ(PixelAt(80, 25), "0000ff");
  EXPECT_EQ(PixelAt(97, 25), "ff0000");
  EXPECT_EQ(PixelAt(202, 25), "ff0000") << "a rim without room for the middle";
  EXPECT_EQ(PixelAt(205, 25), "000000");
}

TEST_F(PainterTest, GivesBackThePagesThatNobodyShows) {
  const Picture shown = Pictures::Get("scene/sky");
  const unsigned kept = shown.texture->Get(), idle = Pictures::Get("theme/ground_1").texture->Get();
  Atlas::Get().UnloadUnused();
  EXPECT_TRUE(glIsTexture(kept));
  EXPECT_FALSE(glIsTexture(idle));
  EXPECT_TRUE(glIsTexture(Pictures::Get("theme/ground_1").texture->Get())) << "it is read again";
}

TEST_F(PainterTest, RestsWhileAFrameLooksLikeTheLast) {
  Device& device = Device::Get();
  const Picture picture = MakePicture(10, 10, 0xff00ff00);
  const auto isShown = [&](float x, Color background = kRed) {
    painter->Begin(background);
    painter->DrawPicture(picture, {1, 0, 0, 1, x, 0});
    painter->End();
    return device.gpu->Show(device.window);
  };
  painter->End();
  EXPECT_TRUE(isShown(0));
  EXPECT_FALSE(isShown(0));
  EXPECT_FALSE(isShown(0));
  EXPECT_EQ(PixelAt(5, 5), "00ff00") << "though it is in the window only";
  EXPECT_TRUE(isShown(1));
  EXPECT_TRUE(isShown(1, kBlue));
  EXPECT_FALSE(isShown(1, kBlue));

  std::vector<std::uint32_t> white(10 * 10, ~0u);
  picture.texture->Write(0, 0, 10, 10, white.data());
  EXPECT_TRUE(isShown(1, kBlue));
  EXPECT_EQ(PixelAt(5, 5), "ffffff");
  isShown(1, kBlue);
  device.gpu->Forget();  // the window was covered
  EXPECT_TRUE(isShown(1, kBlue));
}

// What moves lies over glass, which lies over what rests.
TEST_F(PainterTest, DrawsTheSameWhenOnlyTheUpperPartsMove) {
  Device& device = Device::Get();
  const Picture half = MakePicture(10, 10, 0x80ffffff);
  const auto draw = [&](float x, Color table) {
    painter->Begin(kRed);
    for (const Rect& rect : {Rect{0, 0, 720, 1280}, Rect{20, 20, 720, 1260}, Rect{100, 100, 500, 900}}) {
      painter->FillRect(rect, {}, table);
    }
    painter->PushClip({0, 0, 300, 1280});
    painter->DrawPicture(half, {30, 0, 0, 30, x, 200});
    painter->PopClip();
    painter->DrawPicture(half, {2, 0, 0, 2, 400 + x, 200});
    painter->End();
  };
  const auto drawAll = [&](bool isAnew) {
    std::vector<std::vector<std::uint8_t>> frames;
    for (int frame = 0; frame < 12; ++frame) {
      if (isAnew) device.gpu->Forget();
      draw(static_cast<float>(frame), {0, 0, 1, frame < 8 ? 0.4f : 0.6f});
      frames.emplace_back(720 * 1280 * 3);
      device.gpu->Read({0, 0, 720, 1280}, frames.back().data(), 720 * 3);
      device.gpu->Show(device.window);
    }
    return frames;
  };
  for (const float detail : {1.f, 0.5f}) {
    device.gpu->SetDetail(detail);
    EXPECT_EQ(drawAll(false) == drawAll(true), true) << detail;
  }
}

TEST_F(PainterTest, KeepsLettersRightWhenTheirPageStartsOver) {
  // The first letter of a frame must survive that thousands of others follow it.
  TextBlock text;
  text.SetStyle({.font = "Lato-Black", .size = 100, .color = kRed});
  text.SetText("I");
  painter->DrawText(text, {});
  for (int size = 40; size < 140; ++size) {
    TextBlock other;
    other.SetStyle({.size = static_cast<float>(size)});
    other.SetText("Sphinx of black quartz");
    painter->DrawText(other, {1, 0, 0, 1, 0, 400});
  }
  painter->DrawText(text, {1, 0, 0, 1, 0, 200});
  const Vec2 middle = text.GetTextSize() * 0.5f;
  EXPECT_EQ(PixelAt(static_cast<int>(middle.x), static_cast<int>(middle.y)), "ff0000");
  EXPECT_EQ(PixelAt(static_cast<int>(middle.x), static_cast<int>(middle.y) + 200), "ff0000");
}

TEST_F(PainterTest, PutsAnOutlineEvenlyAroundItsLetter) {
  TextBlock text;
  text.SetStyle({.font = "Lato-Black", .size = 200, .color = kRed, .outline = 10, .outlineColor = kBlue});
  text.SetText("H");
  painter->DrawText(text, {1, 0, 0, 1, 50, 50});
  std::vector<int> blue;  // the columns where the stroke is seen, left and right of the letter
  const int y = 50 + static_cast<int>(text.GetTextSize().y * 0.35f);
  for (int x = 0; x < 250; ++x) {
    if (PixelAt(x, y) == "0000ff") blue.push_back(x);
  }
  // Two bars, each with a stroke on both sides.
  EXPECT_NEAR(static_cast<double>(blue.size()), 40, 5);
}

TEST(Pictures, StandInForWhatIsMissingOrBroken) {
  ExpectError("there is no picture no/such");
  EXPECT_TRUE(Pictures::Get("no/such"));
  EXPECT_EQ(&Pictures::Get("no/such"), &Pictures::Get("no/such")) << "and it is logged once";
  EXPECT_FALSE(Pictures::Has("no/such"));
  EXPECT_EQ(Pictures::Get("Atlas/Cards1/img_clubs_a1").size, (Vec2{100, 148}));
}

TEST(Pictures, DecodeOnlyWhatIsNoTrap) {
  const std::string png = "\x89PNG\r\n\x1a\n";
  const std::string header = png + std::string("\0\0\0\rIHDR", 8);
  std::string scans;  // more than any photograph has
  for (int i = 0; i < 101; ++i) scans += std::string("\xff\xda\0\2", 4);
  const struct {
    std::string bytes;
    const char* reason;
  } cases[] = {
      {"", "no PNG"},
      {"GIF89a", "no PNG"},
      {header + std::string("\0\1\0\0\0\0\0\1", 8), "1073741824"},
      {header + std::string("\0\0\x10\0\0\0\0\1", 8), "4096 x 1"},
      {header + std::string("\0\0\0\1\0\0\0\1", 8), "can't decode"},
      // The library would read on for good behind the end.
      {header + std::string("\0\0\0\1\0\0\0\1\x08\2\0\0\0\0\0\0\0\0\0\0\x10IDAT", 25), "it isn't whole"},
      {"\xff\xd8\xff\xc0", "can't decode"},
      // Markers without a length, and the size behind them.
      {std::string("\xff\xd8\xff\x01\xff\xd0\xff\xc0\0\x11\x08\x20\0\x20\0", 15), "8192 x 8192"},
      {std::string("\xff\xd8\xff\xc0\0\x09\x08\0\1\0\1\0\0", 13) + scans, "no PNG"},
  };
  for (const auto& c : cases) {
    ExpectError(c.reason);
    EXPECT_FALSE(Pictures::FromBytes(c.bytes, "test"));
  }
  const auto page = ReadFile(InAssets("pictures/1/page0.png"));
  ASSERT_TRUE(page);
  EXPECT_TRUE(Pictures::FromBytes(*page, "page", 4096));
}

}  // namespace
}  // namespace velomir
