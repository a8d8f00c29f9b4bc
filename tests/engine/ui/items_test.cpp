/*
 * Tests how designed items are built from XML, first with deliberate mistakes and then with the
 * real assets. BadItems writes small broken designs and checks that mistakes are reported while
 * the rest of the item still stands. AllItems opens the items of the listed packages at several
 * display sizes and on the pages of their controllers, and asks the PointerSystem whether buttons
 * and inputs can be reached. Its last test opens and closes a panel many times and compares the
 * number of tracked objects before and after.
 */
#include "engine/ui/items.h"

#include <fmt/format.h>

#include "places/places.h"
#include "screens/all.h"
#include "ui_test.h"

namespace velomir {
namespace {

class BadItems : public UiTest {
 protected:
  // Register ties this class to the design at kAddress, and TakeParts links the members to parts
  // and controllers by name.
  struct Dialog : UiComponent {
    static constexpr const char* kAddress = "ui://test/dialog";
    Ref<UiText> title;
    Ref<UiButton> close;
    Ref<UiController> state;
    void TakeParts() override {
      Take(title, "title");
      Take(close, "close");
      Take(state, "state");
    }
  };
};

TEST_F(BadItems, MistakesAreNamedByFileAndLineAndTheRestStands) {
  Write("test/broken", R"(<component width="100" height="100">
    <controller name="state" pages="a b"/>
    <text name="title" color="pink">Title</text>
    <sparkle/>
    <image width="wide"/>
    <box show="c" width="10" height="10"/>
    <text><image/></text>
    <text fill="1"/>
    <box witdh="10"/>
  </component>)");
  ExpectError("assets/screens/test/broken.xml:3: color=\"pink\": expected a colour of the palette");
  // An unknown tag is looked up as an item of the common package, which is why sparkle turns up as
  // an address. It is reported twice, once with its place and once without.
  ExpectError("broken.xml:4: there is no item 'ui://common/sparkle'");
  ExpectError("There is no designed item 'ui://common/sparkle'");
  ExpectError("broken.xml:5: width=\"wide\": expected a number");
  ExpectError("broken.xml:6: no controller has a page 'c'");
  ExpectError("broken.xml:7: a <text> can't hold a <image>");
  ExpectError("broken.xml:8: this <text> can't have 'fill'");
  ExpectError("broken.xml:9: <box> has no attribute 'witdh'");
  auto& item = Open("test/broken");
  // The seven children all count, the faulty ones too: a mistake costs an attribute or a nested
  // part, and even the unknown sparkle leaves a part in its place.
  EXPECT_EQ(item.GetPartCount(), 7);
  EXPECT_EQ(static_cast<UiText*>(item.FindPart("title"))->GetText(), "Title");

  Write("test/torn", "<component>\n<text");
  ExpectError("torn.xml:2: ");
  EXPECT_EQ(Open("test/torn").GetPartCount(), 1);

  // The item uses itself, so building has to stop at the repetition instead of recursing without
  // end; the inner use still counts as one part.
  Write("test/endless", R"(<component><use item="endless"/></component>)");
  ExpectError("test/endless.xml: the item holds itself");
  EXPECT_EQ(Open("test/endless").GetPartCount(), 1);
}

TEST_F(BadItems, WhoPlacesAnItemSaysWhatItsPartsShow) {
  Write("test/row", R"(<component width="100" height="20">
    <controller name="state" pages="open done"/>
    <group><text name="amount"/></group>
    <progress name="bar" width="100" height="10"/>
  </component>)");
  // Besides attributes, a use accepts a controller's name with a page, a text's name with its
  // words, and a part's attribute written with a dot. The item row is found in the same package,
  // and the part amount is found although it lies in a group.
  Write("test/list", R"(<component>
    <use item="row" name="row" state="done" amount="50" bar.value="40"/>
    <use item="row" amuont="50"/>
    <use item="row" bar.value="much"/>
    <use item="row" bar.hue="1"/>
    <use item="row" state="closed"/>
  </component>)");
  ExpectError("test/list.xml:3: 'ui://test/row' has no attribute, controller or part 'amuont'");
  ExpectError("test/list.xml:4: bar.value=\"much\": expected a number");
  ExpectError("test/list.xml:5: 'ui://test/row' has no attribute, controller or part 'bar.hue'");
  ExpectError("test/list.xml:6: state=\"closed\": no such page");
  // The cast is to a reference, so a part of the wrong kind throws instead of giving null.
  auto& row = dynamic_cast<UiComponent&>(*Open("test/list").FindPart("row"));
  EXPECT_EQ(row.FindController("state")->GetPageName(), "done");
  EXPECT_EQ(dynamic_cast<UiText&>(*row.FindPart("amount")).GetText(), "50");
  EXPECT_EQ(dynamic_cast<UiProgress&>(*row.FindPart("bar")).GetValue(), 40);
}

TEST_F(BadItems, CodeGetsStandInsForWhatADesignHasLost) {
  UiItems::Register<Dialog>();
  Write("test/dialog", R"(<component><box name="close" width="10" height="10"/></component>)");
  ExpectError("test/dialog.xml: 'title' is missing");
  // The part close exists but is a box and not a button, so it is reported much like a lost one.
  ExpectError("test/dialog.xml: 'close' is missing or of another kind");
  ExpectError("test/dialog.xml: 'state' is missing");
  auto& dialog = Open<Dialog>("test/dialog");
  // None of the three was found, yet the members can be used without null checks, because each got
  // a substitute of its own kind.
  dialog.title->SetText("Still here");
  dialog.close->SetEnabled(false);
  dialog.state->Select(0);
}

class AllItems : public UiTest {
 protected:
  AllItems() {
    // Set before the items are bound; the 1 replaces a value the variable already had.
    setenv("VELOMIR_ASSETS", InAssets("").c_str(), 1);
    BindAllItems();
  }

  // What can be touched lies on the display, and nothing lies over it.
  void ExpectInReach(const UiGroup& group, const std::string& where) {
    for (int i = 0; i < group.GetPartCount(); ++i) {
      const UiObject& part = group.GetPart(i);
      // Scrolls are skipped together with their contents, which may lie outside the display until
      // someone scrolls to them.
      if (!part.IsShown() || part.GetTouch() == Touch::None || dynamic_cast<const UiScroll*>(&part)) continue;
      // Buttons and inputs are checked as a whole and not entered, while other groups are searched
      // further down.
      if (dynamic_cast<const UiButton*>(&part) || dynamic_cast<const UiInput*>(&part)) {
        const Rect at = part.GetDisplayRect();
        const Vec2 size = Display::GetSize();
        // Each edge may reach less than one pixel beyond the display, which leaves room for
        // rounding.
        EXPECT_TRUE(at.x > -1 && at.y > -1 && at.Right() < size.x + 1 && at.Bottom() < size.y + 1)
            << where << ": " << part.name << " reaches from " << at.x << " " << at.y << " to " << at.Right()
            << " " << at.Bottom();
        EXPECT_TRUE(IsTouched(part, {at.x + at.w / 2, at.y + at.h / 2}))
            << where << ": " << part.name << " is covered";
        // Takes points a tenth in from each corner, such as 10 and 90 on a width of 100. Any
        // button or input will do here, so a neighbouring button may cover a corner but a plain
        // part may not.
        for (const Vec2 share : {Vec2{0.1f, 0.1f}, {0.9f, 0.1f}, {0.1f, 0.9f}, {0.9f, 0.9f}})
          EXPECT_TRUE(IsButton({at.x + at.w * share.x, at.y + at.h * share.y}))
              << where << ": something lies over a corner of " << part.name;
      } else if (const auto* inner = dynamic_cast<const UiGroup*>(&part)) {
        ExpectInReach(*inner, where);
      }
    }
  }
  // Neighbours may overlap a little.
  static bool IsButton(Vec2 point) {
    const auto hits = PointerSystem::Get().PickAll(point);
    // Looks at the front hit alone and climbs through its parents, so a picture inside a button
    // counts as the button. With no hit the loop doesn't start.
    for (Ref<PointerTarget> hit = hits.empty() ? nullptr : hits.front(); hit; hit = hit->GetPointerParent()) {
      if (dynamic_cast<UiButton*>(hit.Get()) || dynamic_cast<UiInput*>(hit.Get())) return true;
    }
    return false;
  }
  bool IsTouched(const UiObject& part, Vec2 point) {
    const auto hits = PointerSystem::Get().PickAll(point);
    // Climbs the same way as IsButton but wants this very part, so another button lying over it
    // makes the check fail.
    for (Ref<PointerTarget> hit = hits.empty() ? nullptr : hits.front(); hit; hit = hit->GetPointerParent()) {
      if (hit == &part) return true;
    }
    return false;
  }

  void ExpectScreenInReach(const std::string& address) {
    const auto design = UiItems::GetDesign(address);
    // The designed size, a taller shape and two wider ones; the screen is built anew for each,
    // after the stage has been fitted.
    for (const Vec2 size : {Vec2{720, 1280}, Vec2{1080, 2400}, Vec2{768, 1024}, Vec2{640, 960}}) {
      Display::SetSize(size);
      stage->Fit();
      UiComponent& screen = stage->Show(UiItems::Create(address), *layer);
      const std::string where = address + fmt::format(" on {} x {}", size.x, size.y);
      ExpectInReach(screen, where);
      for (const auto& controller : design->root.controllers) {
        for (const std::string& page : controller.pages) {
          // Pages aren't set back, so a later controller is checked with the earlier ones on their
          // last page. The half second gives movements started by the page time to finish.
          screen.FindController(controller.name)->Select(page);
          Pass(0.5f);
          ExpectInReach(screen, where + ", " + page);
        }
      }
      screen.Dispose();
      Disposed::Free();
    }
  }
};

TEST_F(AllItems, AreBuiltWithoutAMistakeAndInReachOnEveryDisplay) {
  int count = 0;
  for (const std::string& package : UiItems::GetPackages()) {
    for (const std::string& address : UiItems::GetItems(package)) {
      ExpectScreenInReach(address);
      ++count;
    }
  }
  // Without this, a run that finds no items at all would pass.
  EXPECT_GT(count, 10);
}

TEST_F(AllItems, LeaveNothingBehind) {
  // A weak pointer doesn't keep the texture alive, so it can show at the end whether something
  // else still does.
  std::weak_ptr<Texture> texture;
  const auto openAndClose = [&] {
    UiComponent& panel = layer->Add(UiItems::Create("ui://common/panel"));
    const std::uint32_t pixel = ~0u;
    const Picture picture = Pictures::FromPixels(1, 1, &pixel, "portrait");
    panel.Add(Owned<UiImage>(new UiImage)).SetPicture(picture);
    texture = picture.texture;
    auto& button = static_cast<UiButton&>(panel.Add(UiItems::Create("ui://common/primary")));
    button.SetText("Close");
    // The handler disposes of the panel that holds the button, so both references are dead after
    // the click and must not be used again.
    button.onClick.Add({&panel, [&panel](UiObject&) { panel.Dispose(); }});
    Click({20, 20});
    Time::Get().Advance(0.4f);
    Disposed::Free();
  };
  // One round and a pause come before the count, so that what is made once and kept doesn't look
  // like a leak. After that, one object lost per round would show up as 10000.
  openAndClose();
  Pass(1);
  const int count = Tracked::GetCount();
  for (int i = 0; i < 10000; ++i) openAndClose();
  Pass(1);  // their movements end with a frame
  EXPECT_EQ(Tracked::GetCount(), count);
  EXPECT_TRUE(texture.expired());
  EXPECT_EQ(layer->GetPartCount(), 0);
  Pass(1);
  EXPECT_EQ(Tween::Count(), 0);
}

}  // namespace
}  // namespace velomir
