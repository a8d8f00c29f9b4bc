#include "drawing.h"

#include <gmock/gmock.h>

#include <fstream>

#include "raster.h"
#include "support/temporary_folder.h"

namespace velomir::pack {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

class DrawingTest : public testing::Test {
 protected:
  void Write(const std::string& file, const std::string& content, const std::string& attributes = "") {
    std::filesystem::path path = art_ / file;
    std::filesystem::create_directories(path.parent_path());
    std::ofstream(path) << "<svg width='64' height='64' " << attributes << ">\n" << content << "</svg>";
  }
  std::string Svg(const std::string& path) const { return Art(art_).Compose(path).svg; }
  std::string Complaint(const std::string& path) const {
    try {
      Art(art_).Compose(path);
    } catch (const ArtError& error) {
      return error.what();
    }
    return "";
  }

  TemporaryFolder folder_;
  std::filesystem::path art_ = folder_.path / "art";
};

TEST_F(DrawingTest, BracesInANameStandForManyPictures) {
  Write("deck/{heart,club}_{9..11}.svg", "<text>{2} of {1}s</text>");
  EXPECT_THAT(Art(art_).Paths(), ElementsAre("deck/club_10", "deck/club_11", "deck/club_9", "deck/heart_10",
                                             "deck/heart_11", "deck/heart_9"));
  EXPECT_THAT(Svg("deck/club_10"), HasSubstr("10 of clubs"));
}

TEST_F(DrawingTest, BringsInWhatItUsesWithoutMixingUpIds) {
  Write("icon/gem.svg", "<linearGradient id='light'/><path id='edge' fill='url(#light)'/>", "color='red'");
  Write("icon/gems.svg", "<use href='gem.svg'/><use href='gem.svg'/>");
  Write("card/gem.svg", "<path id='light'/><use href='../icon/gems.svg'/><use href='../icon/gem.svg#edge'/>");
  std::string svg = Svg("card/gem");
  EXPECT_THAT(svg, HasSubstr(R"(<path id="light"/>)"));
  EXPECT_THAT(svg, HasSubstr(R"-(<path id="icon-gem-edge" fill="url(#icon-gem-light)"/>)-"));
  EXPECT_THAT(svg, HasSubstr(R"(<use href="#icon-gem-edge"/>)"));
  EXPECT_EQ(svg.find("icon-gem-light\""), svg.rfind("icon-gem-light\"")) << "brought in twice";
  EXPECT_THAT(svg, Not(HasSubstr("red"))) << "the colour belongs to whoever uses it";
}

TEST_F(DrawingTest, SaysWhereADrawingIsBroken) {
  const struct {
    const char *content, *complaint, *attributes = "";
  } cases[] = {
      {"<g>\n<path/>\n", ":4: Start-end tags mismatch"},
      {"<use href='nowhere.svg'/>", ":2: uses nowhere.svg, which doesn't exist"},
      {"<use href='#nothing'/>", ":2: uses #nothing, which doesn't exist"},
      {"<use href='part.svg#none'/>", ":2: uses part#none, which doesn't exist"},
      {"<path id='a'/>\n<path style='clip-path:url(#a);fill:url(#light)'/>", ":3: uses #light, which"},
      {"<image href='data:image/png;base64,AAAA'/>", ":2: holds a photo: draw it with shapes"},
      {"<flowRoot/>", ":2: text that flows isn't drawn: turn it into paths"},
      {"", ":1: data-inner isn't \"x y width height\"", "data-inner='4 4 eight'"},
  };
  Write("part.svg", "");
  for (const auto& test : cases) {
    Write("broken.svg", test.content, test.attributes);
    EXPECT_THAT(Complaint("broken"), HasSubstr(std::string("art/broken.svg") + test.complaint));
  }
  for (const char* size : {"width='17mm' height='17mm'", "width='100%' height='100%'", ""}) {
    std::ofstream(art_ / "broken.svg") << "<svg " << size << "/>";
    EXPECT_THAT(Complaint("broken"), HasSubstr("art/broken.svg:1: needs width and height in pixels"));
  }
  Write("broken.svg", "<use href='lost.svg'/>");
  Write("lost.svg", "\n<path fill='url(#light)'/>");
  EXPECT_EQ(Complaint("broken"), (art_ / "lost.svg").string() + ":3: uses #light, which doesn't exist");
}

TEST_F(DrawingTest, TwoNamesCanDrawTheSameAtTheSameTime) {
  Write("card_{1..8}.svg", "<circle r='20'/>");
  const Raster raster(folder_.path / "drawn");
  const auto paths = Art(art_).Paths();
  InParallel(paths.size(), [&](std::size_t i) { raster.Draw(Art(art_).Compose(paths[i]), 1); });
}

}  // namespace
}  // namespace velomir::pack
