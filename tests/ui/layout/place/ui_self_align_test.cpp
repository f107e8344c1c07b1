// Objects that align themselves with the edges of the screen.
#include "ui/layout/place/ui_self_align.h"

#include "engine/preferences.h"
#include "ui/layout/place/children.h"

namespace dance {
namespace {

// Checks objects that place themselves at the edges of the screen, alone or together with a
// movement. DoUpdateAlign works out the place from the side, the offset and the notch preferences,
// and shifts the ends of a TweenPosition or UIAnimation on the same object. The tests let a frame
// do this or call it directly. Places are in the units of a parent scaled by half, so the screen's
// edges lie at 320 and 180.
struct Edges : Children {
  void SetUp() override {
    Children::SetUp();
    lua("parent.transform.localScale = V(0.5, 0.5, 1)");
  }
  void TearDown() override {
    // Left in place, the notch would shift the edges in every later test.
    for (const char* key : {"TOLV_Force_Notch_Screen_Switch", "TOLV_Force_Notch_Screen_Size"}) preferences::remove(key);
    Children::TearDown();
  }
};

// The notch takes 60 from the left and right edges: 320 - 3 = 317 becomes 257. At the bottom it
// applies iPhoneXCustomMove instead, from -180 to -170. EnableNotchNode = false turns both off.
// Each component disables itself once it has aligned.
TEST_F(Edges, AreFoundWithAndWithoutANotch) {
  const struct {
    const char *side, *fields;
    float x, y, notchX, notchY;
  } cases[] = {{"Right", "Offset = V2(-3, 1)", 317, 1, 257, 1},
               {"TopLeft", "", -320, 180, -260, 180},
               {"Bottom", "iPhoneXCustomMove = 10", 0, -180, 0, -170},
               {"BottomRight", "EnableNotchNode = false, iPhoneXCustomMove = 10", 320, -180, 320, -180},
               {"Center", "", 0, 0, 0, 0}};
  for (const bool notch : {false, true}) {
    preferences::set("TOLV_Force_Notch_Screen_Switch", int(notch));
    preferences::set("TOLV_Force_Notch_Screen_Size", 60.f);
    for (auto& c : cases) {
      lua("a, o = child(H.UISelfAlign, {side = H.UISelfAlign.Side." + std::string(c.side) + ", " + c.fields + "})");
      wait(1);
      EXPECT_EQ(lua("local p = o.transform.localPosition return p.x, p.y, a.enabled"),
                lua("return " + std::to_string(notch ? c.notchX : c.x) + ", " + std::to_string(notch ? c.notchY : c.y) + ", false"))
          << c.side << notch;
    }
  }
  // An unknown side must do no harm. Side 5 is the right edge, still with the notch of the last
  // round: 320 - 60 = 260, and z stays as it was.
  lua("a.side = 77 a:DoUpdateAlign() o.transform.localPosition = V(5, 5, 5) a.side = 5 a:DoUpdateAlign()");
  EXPECT_EQ(lua("return o.transform.localPosition.x, o.transform.localPosition.z"), "260.0 5.0") << "a disabled one still answers";
}

// Without a height there is no aspect ratio to work with, so the object stays where it is, and the
// camera answers with a point on its own axis.
TEST_F(Edges, AScreenWithoutHeightHasNone) {
  lua("a, o = child(H.UISelfAlign, {side = 5}) o.transform.localPosition = V(1, 2, 3)");
  systemFacts.screenHeight = 0;
  EXPECT_EQ(lua("a:DoUpdateAlign() local p = o.transform.localPosition return p.x, p.y, p.z"), "1.0 2.0 3.0");
  EXPECT_EQ(Camera::get_main()->ScreenToWorld({160, 90, 5}), Vector3(0, 0, -95));
  // These facts are global, and the other tests count on a height of 180.
  systemFacts.screenHeight = 180;
}

// The place is 320 - 20 = 300. The direction says which end of the movement lands there, and the
// other end keeps its distance of 100: To gives 200 to 300, From gives 300 to 400. The object then
// goes to the nearer of the new ends, so 290 becomes 300 and 90 becomes 200.
TEST_F(Edges, AMovementGoesAlongWithItsObject) {
  const struct {
    const char* direction;
    float now, from, to, place;
  } cases[] = {{"MoveTarget_X_To", 290, 200, 300, 300}, {"MoveTarget_X_To", 90, 200, 300, 200}, {"MoveTarget_X_From", 10, 300, 400, 300}};
  // The movements are disabled so that only the alignment changes the place.
  for (const std::string kind : {"TweenPosition", "UIAnimation"})
    for (auto& c : cases)
      EXPECT_EQ(lua("local moving, o = child(H." + kind + ", {enabled = false}) "
                    "local from, to = 'from', 'to' "
                    "if H." + kind + " == H.UIAnimation then from, to, moving.Style = 'fromParam', 'toParam', H.UIAnimation.UIAnimationStyle.Move end "
                    "moving[from], moving[to] = V(), V(100, 0, 0) "
                    "local a = H.WidgetTools.EnsureComponent(o, H.UISelfAlign) "
                    "a.side, a.Offset, a.tweenMoveDirection = 5, V2(-20, 50), H.UISelfAlign.TweenMoveDirection." + c.direction +
                    " o.transform.localPosition = V(" + std::to_string(c.now) + ", 0, 0) a:DoUpdateAlign() "
                    "return moving[from].x, moving[to].x, moving[from].y, o.transform.localPosition.x, o.transform.localPosition.y"),
                lua("return " + std::to_string(c.from) + ", " + std::to_string(c.to) + ", 50.0, " + std::to_string(c.place) + ", 50.0"))
          << kind << c.direction << c.now;
}

TEST_F(Edges, AMenuThatHasSlidOutStaysOut) {
  // The menu rests 20 from the left edge, and slides out by 100 to the left.
  lua(R"(
    menu = H.WidgetTools.AddChild(parent)
    menu:SetActive(false)
    local moving, align = H.WidgetTools.EnsureComponent(menu, H.UIAnimation), H.WidgetTools.EnsureComponent(menu, H.UISelfAlign)
    moving.Style, moving.fromParam, moving.toParam = H.UIAnimation.UIAnimationStyle.Move, V(-100, 0, 0), V()
    align.side, align.Offset = H.UISelfAlign.Side.Left, V2(20, 0)
    menu:SetActive(true)
    function at() return menu.transform.localPosition.x end
    function align() menu:GetComponent(H.UISelfAlign):DoUpdateAlign() end)");
  wait(4);
  // At rest the menu is at -320 + 20 = -300, and 100 further left once it has slid out.
  EXPECT_EQ(lua("return at()"), "-300.0");
  // Aligning halfway or at the end must change neither end of the movement, or the menu would come
  // back in or drift with each round.
  for (const int eighths : {1, 4}) {  // while it slides out, and once it is out
    lua("menu:GetComponent(H.UIAnimation):Play(false)");
    wait(eighths);
    lua("align()");
    wait(4);
    EXPECT_EQ(lua("return at()"), "-400.0") << eighths;
    lua("menu:GetComponent(H.UIAnimation):Play(true)");
    wait(4);
    EXPECT_EQ(lua("return at()"), "-300.0") << eighths;
  }
}

}  // namespace
}  // namespace dance
