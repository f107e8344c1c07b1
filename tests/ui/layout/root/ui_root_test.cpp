// How the interface fits displays of all shapes.
#include "ui/layout/root/ui_root.h"

#include "engine/engine.h"
#include "engine/preferences.h"
#include "engine/system_facts.h"
#include "foundation/state/global_value.h"
#include "script.h"
#include "ui/layout/place/ui_self_align.h"
#include "ui/layout/root/ui_auto_align_root.h"

namespace dance {
namespace {

// Checks how the root of the interface picks a design for the display, how large the interface
// then is, and what follows for edges, notches and masks. Most tests call show, which clears the
// engine, sets the size of the display, builds a root and runs one frame. They then read the
// component it returns and the static answers of UIAutoAlignRoot and UIRoot. The display's size,
// the preferences and ScreenSize are global, so they are put back after each test.
struct Layout : testing::Test {
  using Resolution = UIAutoAlignRoot::Resolution;
  void TearDown() override {
    preferences::remove("TOLV_Force_Notch_Screen_Switch");
    Engine::clear();
    systemFacts.screenWidth = 320;
    systemFacts.screenHeight = 180;
    UIRoot::ScreenSize = {};  // or the letters of later tests would be drawn for that size
  }
  // The object stays inactive until the expand setting is in its list, so waking already sees it.
  // The reference holds until the next call, which clears the engine.
  static UIAutoAlignRoot& show(int width, int height, float expandTo = 0) {
    Engine::clear();
    systemFacts.screenWidth = width;
    systemFacts.screenHeight = height;
    auto& object = SceneObject::create("UI Root (2D)");
    object.SetActive(false);
    auto& root = object.add<UIAutoAlignRoot>();
    // Stretches the 16:9 design to displays up to this aspect ratio; with 0 the list stays empty.
    if (expandTo > 0) {
      auto setting = make<UIAutoAlign::ExpandAlignSetting>();
      setting->BaseAlign = Resolution::RES_16P9;
      setting->AspectRateMax = expandTo;
      root.ExpandAlignList.push_back(setting);
    }
    object.add<UIRoot>();
    object.SetActive(true);
    Engine::runFrame(0.016);
    return root;
  }
};

// Sizes are rounded up: 1280 x 1024 keeps the width of 1024 and needs 819.2, hence 820. At 2340 x
// 1080 only the expand setting makes the match perfect; the design, the difference and the size
// stay the same.
TEST_F(Layout, MatchesTheDisplay) {
  using enum UIAutoAlign::AlignResolution;
  const struct {
    int width, height;
    float expandTo;
    Resolution match;
    bool perfect;
    float difference;
    Vector2 size;
  } cases[] = {
      {1920, 1080, 0, RES_16P9, true, -0.00555f, {1138, 640}}, {2048, 1536, 0, RES_4P3, true, 0, {1024, 768}},
      {2560, 1600, 0, RES_16P10, true, 0, {1024, 640}},        {1600, 960, 0, RES_16P9_6, true, -0.00208f, {1067, 640}},
      {960, 640, 0, RES_3P2, true, 0, {960, 640}},             {1550, 1000, 0, RES_3P2, false, -0.1f, {992, 640}},
      {1280, 1024, 0, RES_4P3, false, 0.166667f, {1024, 820}}, {2340, 1080, 0, RES_16P9, false, -0.783333f, {1387, 640}},
      {2340, 1080, 3, RES_16P9, true, -0.783333f, {1387, 640}},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(std::to_string(c.width) + " x " + std::to_string(c.height));
    auto& root = show(c.width, c.height, c.expandTo);
    EXPECT_EQ(root.m_AlignMode, c.match);
    EXPECT_EQ(UIAutoAlignRoot::get_PerfectMatchAlign(), c.perfect);
    // Twice the design's ratio less the display's. The 16:9 design is 1136 x 640, or 1.775, so
    // 2340 x 1080 gives 2 * (1.775 - 2.16667) = -0.78333.
    EXPECT_NEAR(root.owner().component<UIRoot>()->difference, c.difference, 1e-4);
    EXPECT_EQ(UIRoot::ScreenSize, c.size);
  }
}

TEST_F(Layout, WideDisplaysMoveTheOuterPartsOutAndKeepClearOfNotches) {
  // The display is 1.25 times as wide as 16:9, and half of the extra quarter of 1136 goes to each
  // side: 142.
  EXPECT_EQ(show(2400, 1080, 3).ExpandAlignList[0]->XAdd, 142);
  EXPECT_FLOAT_EQ(UIAutoAlignRoot::GetMatchExpandSetting()->XScale, 1.25f);
  preferences::set("TOLV_Force_Notch_Screen_Switch", 1);
  EXPECT_FLOAT_EQ(show(2400, 1080, 3).ExpandAlignList[0]->XAdd, 85.2f);
  // The comma runs show first and then asks for the setting, which is absent when the ratio equals
  // AspectRateMax.
  EXPECT_FALSE((show(2340, 1080, 2340 / 1080.f), UIAutoAlignRoot::GetMatchExpandSetting())) << "the upper end is not included";
  show(1280, 720);
  // The frame has to keep the earlier match, as no ratio can be formed from a height of zero.
  systemFacts.screenHeight = 0;
  Engine::runFrame(0.016);
  EXPECT_EQ(UIAutoAlignRoot::GetMatchAlignIndex(true), int(Resolution::RES_16P9)) << "a window without height changes nothing";
}

// The device's brand and model fit the last entry of the list, beta with x18. When the height
// changes from 720 to 800, listeners hear the new mode, RES_16P10, and then the second event,
// which carries no value.
TEST_F(Layout, ListedDevicesAreLaidOutAnewWhenTheDisplayChanges) {
  vm::close();
  setGlobal("root", &show(1280, 720));
  EXPECT_EQ(lua("root.m_AlignMode = 5 return pcall(root.GetRootWidth, root)"), "false no screens are designed for RES_MAX");
  lua(R"(
    package.preload['Lua.Loader.LuaClassMgr'] = function()
      local loader = {GetDefaultIniString = function() return 'alpha&#k10,,beta,beta&#x&#18,beta&#x18' end}
      LuaClassMgr = {GetDataLoader = function() return loader end}
    end
    Host.replace(Host.PlatformControl, {GetAndroidDeviceBrand = function() return 'beta' end,
                                        GetAndroidDeviceModel = function() return 'beta x1809' end})
    heard = ''
    for _, event in ipairs{EEventType.UpdateUIAlign, EEventType.Chat_ChangeDpiRecord} do
      Host.EventMgr.Instance:RegisterEvent(event, function(mode) heard = heard .. tostring(mode) .. ' ' end)
    end)");
  systemFacts.screenHeight = 800;
  Engine::runFrame(0.016);
  Engine::runFrame(0.016);
  EXPECT_EQ(lua("return heard"), "RES_16P10 nil ");
  // The preloaded loader and the replaced device answers belong to this test alone.
  vm::close();
}

// The root, its camera and the corner wake together and get a single frame. The corner ends at
// half of 1024 x 768, so the root must have been fitted before the corner looks for its edge.
TEST_F(Layout, EdgesAreFoundInTheFirstFrame) {
  systemFacts.screenWidth = 1024, systemFacts.screenHeight = 768;
  auto& root = SceneObject::create("UI Root (2D)");
  root.SetActive(false);
  root.add<UIAutoAlignRoot>(), root.add<UIRoot>();
  auto& eye = SceneObject::create("UICamera", &root).add<Camera>();
  eye.orthographic = true, eye.orthographicSize = 1;
  auto& corner = SceneObject::create("Corner", &eye.owner());
  corner.add<UISelfAlign>().side = UISelfAlign::Side::TopRight;
  root.SetActive(true);
  Engine::runFrame(0.016);
  EXPECT_EQ(corner.get_transform()->get_localPosition(), Vector3(512, 384, 0));
}

// The interface is 1387 wide and the design 1136, which leaves 125.5 at each side, rounded up to a
// mask of 126. Its centre is at 568 + 63 = 631.
TEST_F(Layout, MasksCoverWhatTheDesignLeavesFree) {
  show(2340, 1080);
  SceneObject* object = SceneObject::find("/UI Root (2D)");
  // Each pass creates a child of the last object, so the names form one path down to UIAlignMask,
  // where the loop leaves the pointer.
  for (const char* name : {"UICamera", "Anchor", "UIRootPanel", "UIAlignMask"}) object = &SceneObject::create(name, object);
  for (const char* side : {"Left", "Right"}) SceneObject::create("UIMask", &SceneObject::create(side, object));
  // Four parents up is the root again. The frame in show ran before there were masks; this second
  // UIRoot starts with them in place.
  object->parent()->parent()->parent()->parent()->add<UIRoot>();
  Engine::runFrame(0.016);
  EXPECT_TRUE(object->get_activeSelf()) << "from the first frame on";
  EXPECT_EQ(object->child("Left/UIMask")->get_transform()->get_localPosition(), Vector3(-631, 0, 0));
  EXPECT_EQ(object->child("Right/UIMask")->get_transform()->get_localScale().x, 126);
}

}  // namespace
}  // namespace dance
