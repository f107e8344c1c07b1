// Layouts recorded for displays of several shapes, and put back.
#include "engine/drawing/particles/particle_system.h"
#include "engine/engine.h"
#include "engine/scene_file.h"
#include "engine/system_facts.h"
#include "foundation/events/event_mgr.h"
#include "heard_log.h"
#include "script.h"
#include "ui/layout/root/ui_auto_align_root.h"
#include "ui/layout/snapshots/auto_align.h"
#include "ui/layout/snapshots/state_records.h"
#include "ui/motion/tweens/transform_tweens.h"

namespace dance {
namespace {

using Shape = UIAutoAlign::AlignResolution;

// The tests start on a 1920 x 1080 display, and the script chunks reach the engine through the two
// globals H and Shape that are set here.
struct Snapshots : testing::Test {
  void SetUp() override {
    vm::close();
    lua("H = Host  Shape = H.UIAutoAlign.AlignResolution");
    display(1920, 1080);
    // The event manager is one shared instance, so a handler left by an earlier test could still
    // be called. The list is emptied before anything new registers.
    EventMgr::get_Instance()->GetEventItem(EEventType::UpdateUIAlign)->m_Handle.clear();
  }
  // The objects go first, so the new size is matched when no layout of this test is left.
  void TearDown() override { Engine::clear(), display(320, 180); }
  // The result of the match is dropped. The call is made with true for its effect: the chosen
  // shape has to follow the size that was just written.
  static void display(int width, int height) {
    systemFacts.screenWidth = width, systemFacts.screenHeight = height;
    UIAutoAlignRoot::GetMatchAlignIndex(true);
  }
  // The holder is inactive before the inner object and its layout are made, so the layout doesn't
  // wake yet. A test can record shapes and spoil the values first, and see the record applied on
  // waking. Scripts find the inner object as o.
  static SceneObject& sleeping(const char* name) {
    auto& object = SceneObject::create("holder");
    object.SetActive(false);
    auto& inner = SceneObject::create(name, &object);
    setGlobal("o", &inner);
    inner.add<UIAutoAlign>();
    return inner;
  }
  // The object wakes while it is still below its holder, and moves to the top only then.
  static void wake(SceneObject& object) { object.parent()->SetActive(true), object.setParent(nullptr, false); }
};

// Each shape is recorded with its own number as x, so the x found after waking tells which record
// was used. A display of 960 x 640 has the ratio 1.5: of 4:3 (about 1.33) and 16:9 (about 1.78)
// the first is nearer and is shown. With 16:9 alone the difference of about 0.28 is too much, and
// the object stays where it was.
TEST_F(Snapshots, TheNearestRecordedShapeIsShown) {
  const struct {
    int width, height;
    std::vector<Shape> recorded;
    float shown;  // the number of the shape whose record is shown, or -1 when none fits
  } cases[] = {{1920, 1080, {Shape::RES_4P3, Shape::RES_16P10}, 3}, {1600, 960, {Shape::RES_16P9, Shape::RES_3P2}, 2},
               {960, 640, {Shape::RES_16P9}, -1},                   {960, 640, {Shape::RES_4P3, Shape::RES_16P9}, 1},
               {2048, 1536, {Shape::RES_4P3}, 1}};
  for (auto& c : cases) {
    display(c.width, c.height);
    auto& object = sleeping("o");
    auto& layout = *object.component<UIAutoAlign>();
    for (const Shape shape : c.recorded) {
      object.get_transform()->set_localPosition({float(shape), 0, 0});
      layout.RecordAlignData(shape);
    }
    // No shape has this number, so -1 survives only if no record is applied.
    object.get_transform()->set_localPosition({-1, 0, 0});
    wake(object);
    EXPECT_EQ(object.get_transform()->get_localPosition().x, c.shown) << c.width << " x " << c.height;
    Engine::clear();
  }
}

// The object stays asleep throughout. The 5 can come back only if the call, which is given the
// parent, also reaches layouts on inactive children.
TEST_F(Snapshots, EffectsHaveTheLayoutsBelowThemApplied) {
  auto& object = sleeping("o");
  object.get_transform()->set_localPosition({5, 0, 0});
  object.component<UIAutoAlign>()->RecordAllMode();
  object.get_transform()->set_localPosition({});
  EXPECT_EQ(lua("H.EffectTools.Instance:InitChildEffectAutoAligh(o.transform.parent) return o.transform.localPosition.x"), "5.0");
}

TEST_F(Snapshots, EveryKindOfComponentComesBack) {
  auto& object = sleeping("o");
  for (const char* name : {"SceneCameraSetting", "BoxCollider", "Panel", "UIGrid", "ParticleSystem"})
    setGlobal(name, object.add(*ClassRegistry::find(name)));
  // Two tweens of one class sit on the same object and get the same group, 3, below. They share
  // one entry in the record, so AlignTweenScale.Count is 1.
  for (const char* name : {"one", "two"}) setGlobal(name, &object.add<TweenScale>());
  // The values are set, recorded and then overwritten, so what is read after waking can come only
  // from the record. RES_MAX has no record and gives nil.
  EXPECT_EQ(lua(R"(
    local a = o:GetComponent(H.UIAutoAlign)
    camera, box, panel, grid, sparks = SceneCameraSetting, BoxCollider, Panel, UIGrid, ParticleSystem
    camera.CameraFOV, box.size, panel.clipping, panel.clipRange = 33, H.Vector3(2, 3, 4), H.PanelClipping.HardClip, H.Vector4(1, 2, 3, 4)
    grid.maxPerLine, sparks.startSize, one.tweenGroup, two.tweenGroup, one.to = 7, 9, 3, 3, H.Vector3(5, 5, 5)
    a:RecordAlignData(Shape.RES_16P9)
    camera.CameraFOV, box.size, panel.clipRange, grid.maxPerLine, sparks.startSize = 1, H.Vector3(), H.Vector4(), 1, 1
    one.to = H.Vector3()
    local record = a.m_Align_16P9
    return record.AlignTweenScale.Count, record.GridAlign.iMaxPerLine, record.IsValid, a:GetRecordAlignData(Shape.RES_MAX) == nil)"),
            "1 7 1 true");
  wake(object);
  // The shared entry goes back to the first tween, whose target returns to 5. The target of the
  // second was not assigned by the script and still reads 1.
  EXPECT_EQ(lua("return camera.CameraFOV, box.size.y, panel.clipRange.w, grid.maxPerLine, sparks.startSize, one.to.x, two.to.x"),
            "33.0 3.0 4.0 7 9.0 5.0 1.0");
}

TEST_F(Snapshots, ClonesKeepWhatTheyWereGivenWhateverScriptsChangeElsewhere) {
  auto& object = sleeping("o");
  object.get_transform()->set_localPosition({10, 0, 0});
  object.component<UIAutoAlign>()->RecordAllMode();
  // This copy is taken before the script changes the record. It must own its record, or the 20
  // written to the original would show up here instead of 10.
  setGlobal("early", &object.clone(object.parent()));
  EXPECT_EQ(lua(R"(
    kept = o:GetComponent(H.UIAutoAlign).m_Align_16P9
    kept.TranPos = H.Vector3(20, 0, 0)
    return early:GetComponent(H.UIAutoAlign).m_Align_16P9.TranPos.x, o:GetComponent(H.UIAutoAlign).m_Align_16P9.TranPos.x)"),
            "10.0 20.0");
  // A copy made after the change starts from what the script wrote, 20. The later 30 goes to the
  // original alone.
  auto& late = object.clone(object.parent());
  setGlobal("late", &late);
  EXPECT_EQ(lua("kept.TranPos = H.Vector3(30, 0, 0) return late:GetComponent(H.UIAutoAlign).m_Align_16P9.TranPos.x"), "20.0");
  // A script may still hold a part of a record that nobody else keeps.
  lua("grid = late:GetComponent(H.UIAutoAlign).m_Align_16P9.GridAlign collectgarbage() collectgarbage()");
  // The script still holds the grid part of the record of late, after two collections and another
  // clone. Writing 9 through it must reach late, while last has a part of its own and keeps 0.
  setGlobal("last", &late.clone(object.parent()));
  EXPECT_EQ(lua(R"(
    grid.iMaxPerLine = 9
    local function of(object) return object:GetComponent(H.UIAutoAlign).m_Align_16P9.GridAlign.iMaxPerLine end
    return of(late), of(last))"),
            "9 0");
}

// The placing is called directly, without a scene. An end that lies far enough out moves 124 away
// from the middle, to the side it is on: 150 becomes 274 and -200 becomes -324, while 100 stays.
TEST_F(Snapshots, OuterPartsMoveOutWithAWideDisplay) {
  const auto expansion = make<UIAutoAlign::ExpandAlignSetting>();
  expansion->XAdd = 124;
  using Force = UIAutoAlign::ForceExpandType;
  // A forced side moves even an inner place: 100 goes to -24 on the left and to 224 on the right.
  // A way from -400 to 100 keeps both ends, although -400 would move if the other end were far out
  // too.
  const struct {
    float from, to;
    Force toward;
    float movedFrom, movedTo;
  } cases[] = {{300, 300, Force::None, 424, 424},    {-200, -200, Force::None, -324, -324}, {100, 100, Force::None, 100, 100},
               {150, 150, Force::None, 274, 274},    {100, 100, Force::AlignLeft, -24, -24}, {100, 100, Force::AlignRight, 224, 224},
               {-400, -200, Force::None, -524, -324}, {-400, 100, Force::None, -400, 100}};
  for (auto& c : cases) {
    // The heights 1 and 2 differ so that the checks show the 10 being added to each end by itself.
    Vector3 from{c.from, 1, 0}, to{c.to, 2, 0};
    AlignPlacing{expansion, c.toward, false, 10}.put(from, to);
    EXPECT_EQ(from, Vector3(c.movedFrom, 11, 0)) << c.from;
    EXPECT_EQ(to, Vector3(c.movedTo, 12, 0)) << c.to;
  }
}

TEST_F(Snapshots, OnAWideDisplayAllStandWhereTheyBelong) {
  display(2340, 1080);
  // The text breaks off before the position, so each use adds its own place and closes the
  // brackets.
  const std::string aligned = R"("components": [{"class": "UIAutoAlign", "m_Align_16P9": {"class": "UIAutoAlign.AutoAlign", "IsValid": 1,
    "TranScale": [1, 1, 1], "TranPos": )";
  ASSERT_TRUE(buildScene("wide", R"({"objects": [{"name": "UI", "components": [{"class": "UIAutoAlignRoot", "ExpandAlignList": [
    {"class": "UIAutoAlign.ExpandAlignSetting", "BaseAlign": "RES_16P9", "AspectRateMax": 3}]}], "children": [
      {"name": "a", )" + aligned + "[-400, 0, 0]}}]}, {\"name\": \"b\", " + aligned + "[-400, 0, 0]}}]}]}]}", nullptr));
  const auto expansion = UIAutoAlignRoot::GetMatchExpandSetting();
  ASSERT_TRUE(expansion);
  // The shift is taken from the setting that was matched, so the expected place doesn't depend on
  // how XAdd is worked out.
  setGlobal("out", -400 - expansion->XAdd);
  setGlobal("a", SceneObject::find("/UI/a"));
  EXPECT_EQ(lua("return a.transform.localPosition.x == out, a.transform.parent:GetChild(1).localPosition.x == out"), "true true");
  // The outer object has already been moved by XAdd. Adding it to the inner one as well would
  // count it twice, so that one gets the plain -400.
  EXPECT_EQ(lua("return H.WidgetTools.AddChild(a, a.transform.parent:GetChild(1).sceneObject).transform.localPosition.x"), "-400.0")
      << "inside another it moves with that one, and it wakes there";

  auto& hidden = SceneObject::create("hidden", SceneObject::find("/UI"));
  hidden.SetActive(false);
  auto& late = SceneObject::find("/UI/a")->clone(&hidden);
  // The layout is applied while the display is still wide. The -400 after waking shows that the
  // place is worked out again from the record and keeps nothing of the earlier shift.
  UIAutoAlign::applyTo(late);
  display(1920, 1080);
  hidden.SetActive(true);
  EXPECT_EQ(late.get_transform()->get_localPosition().x, -400) << "the same record on a display that isn't as wide";
}

TEST_F(Snapshots, SceneFilesHoldThemAndANewDisplayAppliesThemAgain) {
  ASSERT_TRUE(buildScene("layout", R"({"objects": [{"name": "o", "components": [{"class": "UIAutoAlign",
    "m_Align_16P9": {"class": "UIAutoAlign.AutoAlign", "IsValid": 1, "TranPos": [7, 0, 0], "TranScale": [1, 1, 1]},
    "m_Align_4P3": {"class": "UIAutoAlign.AutoAlign", "IsValid": 1, "TranPos": [8, 0, 0], "TranScale": [1, 1, 1]}}]}]})", nullptr));
  const auto x = [] { return SceneObject::find("/o")->get_transform()->get_localPosition().x; };
  EXPECT_EQ(x(), 7);
  auto& hidden = SceneObject::create("hidden");
  hidden.SetActive(false);
  auto& late = SceneObject::find("/o")->clone(&hidden);
  auto& changed = SceneObject::find("/o")->clone(&hidden);
  // Both copies already carry the 16:9 layout while they are hidden, so waking can't rely on
  // nothing having been applied yet.
  for (auto* object : {&late, &changed}) UIAutoAlign::applyTo(*object);
  setGlobal("changed", changed.component<UIAutoAlign>());
  lua("changed.m_Align_16P9.TranPos = H.Vector3(9, 0, 0)");
  // Leaving the hidden parent wakes the copy. The shape is still the one applied before, but its
  // record now says 9, and that has to count.
  changed.setParent(nullptr);
  EXPECT_EQ(changed.get_transform()->get_localPosition().x, 9) << "given another layout while it was hidden";
  display(1024, 768);
  // The object in view is told of the new shape by this event. The hidden copy takes it up when it
  // is shown.
  EventMgr::get_Instance()->FireEvent(EEventType::UpdateUIAlign, Shape::RES_4P3);
  EXPECT_EQ(x(), 8);
  hidden.SetActive(true);
  EXPECT_EQ(late.get_transform()->get_localPosition().x, 8) << "laid out for the old display while it was hidden";
}

TEST_F(Snapshots, ScriptsPutThingsBackWhereTheyStood) {
  auto& parent = SceneObject::create("parent");
  auto& eye = SceneObject::create("eye", &parent).add<Camera>();
  setGlobal("eye", &eye);
  setGlobal("elsewhere", SceneObject::create("elsewhere").get_transform());
  // A group restores the records it was given at the start as well as those added later. The
  // record made for nothing raises an error when used. The parentheses around pcall keep only its
  // first result.
  EXPECT_EQ(lua(R"(
    eye.fieldOfView, eye.transform.localPosition = 40, H.Vector3(1, 2, 3)
    local all = H.RecordMutil({H.RecordCamera(eye)})
    all:AddRange{H.RecordTransform(eye.transform)}
    eye.fieldOfView, eye.transform.localPosition = 50, H.Vector3(9, 9, 9)
    all:SetToInit()
    local empty = H.RecordTransform()
    empty:InitRecord(nil)
    return eye.fieldOfView, eye.transform.localPosition.z, (pcall(empty.DoRecord, empty)))"),
            "40.0 3.0 false");
  // Each group holds the other, so walking through them would not end. Both calls must fail with
  // an error that a script can catch, and work again once the circle is broken.
  EXPECT_EQ(lua(R"(
    local outer, inner = H.RecordMutil(), H.RecordMutil()
    outer:AddRange{inner} inner:AddRange{outer}
    local failed = not pcall(outer.DoRecord, outer) and not pcall(outer.SetToInit, outer)
    inner.RecordInfos:Clear()
    return failed, (pcall(outer.DoRecord, outer)))"),
            "true true")
      << "one that holds itself";
}

TEST_F(Snapshots, ThePlayersCameraGoesWhereItStoodAtFirst) {
  auto& screen = SceneObject::create("screen");
  setGlobal("renderer", screen.add(*ClassRegistry::find("UI3DPlayerRenderer")));
  setGlobal("eye", &SceneObject::create("eye").add<Camera>());
  // The function is global because it is called twice more, while the record and the camera stay
  // the same.
  EXPECT_EQ(lua(R"(
    eye.transform.localPosition = H.Vector3(1, 2, 3)
    record = H.RecordTransform(eye.transform)
    function back()
      eye.transform.localPosition = H.Vector3()
      record:SetToInit()
      return eye.transform.localPosition.x
    end
    return back())"),
            "1.0");
  // Putting a transform back must not create the player renderer just to ask whether the camera is
  // its own.
  EXPECT_FALSE(SceneObject::find("UI3DPlayerRenderer")) << "nobody asked for one";
  EXPECT_EQ(lua("return H.UI3DPlayerRenderer.instance.Player3DCameraTrans, back()"), "nil 1.0");
  // With get_instance replaced, the renderer made above is the one in use, and it names eye as its
  // camera. The record then gives way to m_InitPos, so x is 7 and not 1.
  EXPECT_EQ(lua(R"(
    H.replace(H.UI3DPlayerRenderer, 'get_instance', function() return renderer end)
    renderer.Player3DCamera, renderer.m_InitPos, renderer.m_InitSca = eye, H.Vector3(7, 0, 0), H.Vector3(1, 1, 1)
    return back())"),
            "7.0");
}

}  // namespace
}  // namespace dance
