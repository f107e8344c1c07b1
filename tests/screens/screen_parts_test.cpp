// Parts of screens that do more than call their scripts: the carousel of modes, the size of heads, waits and birthdays.
#include "engine/clock.h"
#include "engine/engine.h"
#include "engine/physics/collider.h"
#include "engine/scene_file.h"
#include "luahost/lua_mgr.h"
#include "script.h"
#include "ui/input/ui_input.h"
#include "ui/motion/tweens/transform_tweens.h"

namespace dance {
namespace {

struct ScreenParts : testing::Test {
  void SetUp() override { vm::close(); }
  void TearDown() override {
    Engine::clear();
    vm::close();
  }
  static SceneObject& object(const char* name, Vector3 place = {}, SceneObject* parent = nullptr) {
    auto& made = SceneObject::create(name, parent);
    made.get_transform()->set_localPosition(place);
    setGlobal(name, &made);
    return made;
  }
  static Component& add(SceneObject& to, const char* type) {
    Component* part = to.add(*ClassRegistry::find(type));
    setGlobal("part", part);
    return *part;
  }
};

struct ModeCarousel : ScreenParts {
  SceneObject& panel = SceneObject::create("Panel");
  void SetUp() override {
    ScreenParts::SetUp();
    object("Mode10", {300, 0, 0}, &panel);
    object("Mode2", {200, 0, 0}, &panel).add<BoxCollider>().size = {5, 5, 5};
    object("Mode1", {100, 0, 0}, &panel).get_transform()->set_localScale({2, 2, 2});
    object("Mode3", {}, &panel).SetActive(false);
    add(panel, "SelectModePannel");
  }
  void drag(float x, int times) {
    while (times--) panel.send("OnDrag", Vector2{x, 0});
  }
  /// Returns where the buttons are, and where they are going.
  static std::string seen() {
    return lua(R"(local all = ''
      for i = 0, #part.m_MoveObjAttributeLst - 1 do
        local each = part.m_MoveObjAttributeLst[i]
        all = all .. ('%s %.0f>%.0f '):format(each.Obj.sceneObject.name, each.Obj.localPosition.x, each.nextPos.x)
      end
      return all)");
  }
};

TEST_F(ModeCarousel, DriftsToTheNextPlaceAndTurnsBack) {
  panel.send("OnPress", false);
  EXPECT_FALSE(panel.children()[0]->component<TweenPosition>()) << "nothing was dragged yet";
  drag(5, 1);
  EXPECT_EQ(seen(), "Mode1 110>200 Mode2 210>300 Mode10 280>100 ");
  EXPECT_EQ(lua("return Mode10.transform.localScale.x, Mode1.transform.localScale.x, Mode2:GetComponent(Host.BoxCollider).size.x"), "2.0 1.0 5.0");
  drag(5, 21);
  EXPECT_EQ(seen(), "Mode1 190>300 Mode2 290>100 Mode10 120>200 ") << "one arrived, and all go on";
  drag(0, 1);
  EXPECT_EQ(seen(), "Mode1 201>300 Mode2 271>100 Mode10 128>200 ") << "a new direction counts with the next arrival";
  drag(0, 20);
  EXPECT_EQ(seen(), "Mode1 278>200 Mode2 141>300 Mode10 181>100 ") << "back by one place";
  panel.send("OnPress", false);
  Engine::runFrame(0.3);
  Engine::runFrame(0.3);
  EXPECT_EQ(lua("return Mode10.transform.localPosition.x"), "100.0");
}

TEST_F(ScreenParts, HeadsKeepTheirSize) {
  auto& head = object("head");
  add(head, "HeadBoneScale");
  const auto sizeAfter = [&](const char* code) {
    lua(code);
    Engine::runFrame(0.01);
    return head.get_transform()->get_localScale().y;
  };
  EXPECT_EQ(sizeAfter("part:SetScaleValue(2) head.transform.localScale = Host.Vector3(9, 9, 9)"), 2);
  EXPECT_EQ(sizeAfter("Host.HeadBoneScale.SetGlobalScale(3)"), 3);
  lua("Host.replace(Host.HeadBoneScale, 'Awake', function() end) Host.HeadBoneScale.m_bUseGlobalScale = false");
  EXPECT_EQ(sizeAfter(""), 2);
}

TEST_F(ScreenParts, WaitsEndByTheirKindOfTime) {
  lua("ended = 0 wait = Host.PlayWait.Instance Kind = Host.PlayWait.EWAITUI_TYPE"
      " Host.replace(Host.PlayWait, 'Destroy', function() ended = ended + 1 end)");
  const struct {
    const char* kind;
    float timeOut;
    double now;
    bool ends;
  } cases[] = {{"TIME_OUT", 5, 104.9, false}, {"TIME_OUT", 5, 105, true},  {"TIME_OUT", 0.05f, 200, false}, {"TIME_OUT", 0.1f, 200, true},
               {"SEX", 105, 104.9, false},    {"SEX", 105, 105, true},     {"SEX", 0.1f, 200, false},       {"NORMAL", 5, 200, false}};
  const double before = gameClock.realTime;
  for (auto& each : cases) {
    gameClock.realTime = each.now;
    setGlobal("timeOut", each.timeOut);
    EXPECT_EQ(lua(std::string("ended = 0 wait.m_fStartTime, wait.m_fTimeOut, wait.m_eWaitType = 100, timeOut, Kind.") + each.kind +
                  " wait:Update() return ended"),
              each.ends ? "1" : "0")
        << each.kind << ' ' << each.timeOut << " at " << each.now;
  }
  gameClock.realTime = before;
}

TEST_F(ScreenParts, DelayedClosingHearsItsOwnSwitches) {
  LuaBehaviourMgr::get_Instance()->m_IsInit = true;
  lua(R"(heard = ''
    function CloseDelay()
      return {OnInitLuaMono = function(self)
        for _, each in ipairs {'OnEnable', 'OnDisable'} do self[each] = function() heard = heard .. each .. ' ' end end
      end}
    end)");
  add(object("Box"), "CloseDelay").owner().SetActive(false);
  EXPECT_EQ(lua("return heard"), "OnEnable OnDisable ");
}

TEST_F(ScreenParts, BirthdaysHearTheFocusOfTheirFields) {
  LuaBehaviourMgr::get_Instance()->m_IsInit = true;
  lua("heard = '' local functions = {OnFocusYear = function(_, on, text) heard = heard .. tostring(on) .. text end}"
      " BirthdayCtrl = setmetatable({}, {__call = function() return setmetatable({}, {__index = functions}) end})");
  ASSERT_TRUE(buildScene("profile", R"({"objects": [
    {"name": "Year", "components": [{"class": "UIInput"}]},
    {"name": "Birthday", "components": [{"class": "BirthdayCtrl", "txtYear": "@/Year:UIInput"}]}]})", [](auto&) { return Bytes(); }));
  Engine::runFrame(0.01);
  auto& year = *SceneObject::find("/Year")->component<UIInput>();
  year.onFocus = nullptr;  // this callback belongs to the scripts
  year.focusWatch(true, u"1999");
  SceneObject::destroyAtOnce(SceneObject::find("/Birthday"));
  year.focusWatch(false, u"2000");
  EXPECT_EQ(lua("return heard"), "true1999");
}

}  // namespace
}  // namespace dance
