#include "drawing.h"

#include <gmock/gmock.h>

#include <fstream>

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
  Write("open.svg", "<g>\n<path/>\n");
  Write("lost.svg", "<use href='nowhere.svg'/>");
  Write("unknown.svg", "<use href='#nothing'/>");
  Write("slice.svg", "", "data-inner='4 4 eight'");
  EXPECT_THAT(Complaint("open"), HasSubstr("art/open.svg:4: "));
  EXPECT_EQ(Complaint("lost"), "art/lost.svg: uses nowhere.svg, which doesn't exist");
  EXPECT_EQ(Complaint("unknown"), "art/unknown.svg: uses #nothing, which doesn't exist");
  EXPECT_EQ(Complaint("slice"), "art/slice.svg: data-inner isn't \"x y width height\"");
}

}  // namespace
}  // namespace velomir::pack
