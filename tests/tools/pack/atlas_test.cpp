#include "atlas.h"

#include <gmock/gmock.h>

namespace velomir::pack {
namespace {

constexpr std::uint32_t kRed = 0xFF0000FF;

// A red rectangle with a transparent rim of three pixels.
Sprite Rimmed(const Drawing& drawing, int width, int height) {
  Sprite sprite{&drawing, Image(width + 6, height + 6), {}, {}};
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) sprite.image.At(x + 3, y + 3) = kRed;
  }
  return sprite;
}

bool AreApart(const Area& a, const Area& b) {
  return a.x + a.width + 2 <= b.x || b.x + b.width + 2 <= a.x || a.y + a.height + 2 <= b.y ||
         b.y + b.height + 2 <= a.y;
}

TEST(AtlasTest, FindsAPlaceOfItsOwnForEveryPicture) {
  Drawing drawing;
  Page page;
  page.glyphs = {0, 0, 100, 100};
  for (int i = 0; i < 60; ++i) page.sprites.push_back(Rimmed(drawing, 10 + i * 7 % 40, 10 + i * 11 % 50));
  LayOut(page);

  std::vector<Area> places = {page.glyphs};
  for (const Sprite& sprite : page.sprites) places.push_back(sprite.place);
  for (std::size_t i = 0; i < places.size(); ++i) {
    EXPECT_LE(places[i].x + places[i].width, page.width);
    EXPECT_LE(places[i].y + places[i].height, page.height);
    for (std::size_t k = 0; k < i; ++k) EXPECT_TRUE(AreApart(places[i], places[k])) << i << " and " << k;
  }
  EXPECT_EQ(page.sprites[0].place.width, 10) << "the rim is cut off";
}

TEST(AtlasTest, PixelsBesideAPictureTakeItsColourButStayTransparent) {
  Drawing drawing;
  Page page;
  page.sprites = {Rimmed(drawing, 8, 8), Rimmed(drawing, 8, 4)};
  LayOut(page);
  Image image = Paint(page);
  const Area& place = page.sprites[1].place;
  EXPECT_EQ(image.At(place.x, place.y + 3), kRed);
  EXPECT_EQ(image.At(place.x, place.y + 5), kRed & 0x00FFFFFF);
}

}  // namespace
}  // namespace velomir::pack
