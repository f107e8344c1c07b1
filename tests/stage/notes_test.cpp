// The components on and around notes: what reaches their scripts, and what they answer themselves.
#include "engine/drawing/camera.h"
#include "engine/drawing/input.h"
#include "luahost/lua_mgr.h"
#include "stage/notes/multiple_progress_bar_mgr.h"
#include "stage/notes/pool_component_list.h"
#include "ui/script_side.h"

namespace dance {
namespace {

struct Notes : ScriptSide {
  void SetUp() override {
    ScriptSide::SetUp();
    gameClock = {};
    LuaBehaviourMgr::get_Instance()->m_IsInit = true;
    // `__index` is asked just for globals that don't exist, so a class appears when its name is
    // first looked up. Calls that begin with On and one of P, H, C, T or D are said with their
    // argument; others, such as OnEnable, are nil to the caller and leave no word.
    lua(R"(
      H = Host
      setmetatable(_G, {__index = function(_, name)  -- every script class says what it hears
        if not name:find('Event$') and name ~= 'PoolComponentList' and name ~= 'MultipleProgressBarMgr' then return end
        return function() return setmetatable({}, {__index = function(_, call)
          if call:find('^On[PHCTD]') then return function(self, value) say(call .. '=' .. tostring(value)) end end
        end}) end
      end}))");
    input = {};
  }
  void show(const char* name) { setGlobal("c", SceneObject::create(name).add(*ClassRegistry::find(name))); }
};

TEST_F(Notes, TellTheirScripts) {
  const struct {
    const char *name, *code, *heard;
  } cases[] = {
      {"DynHitEvent", "c:OnPress(true) c:OnPress(false)", "OnPress=true OnPress=false"},
      {"DynHoldEvent", "c:OnPress(true) c:ProceInput(true) c:TutoUpdate()", "OnPress=true"},
      {"DynDJEvent", "c:OnHover(true) c.SocringPoint = 2 say(c.m_ScoringPoint)", "OnHover=true 2.0"},
      {"DynChangeShaderEvent", "c:OnTweenColorFinish(7)", "OnTweenColorFinish=7"},
      {"VOSModeEvent", "c.enabled = false", "OnDisable=nil"},
      {"TraditionModeEvent", "c:SimulateKey() say(tostring(c.BtnType))", "OnPress=true EKeyType_Max"},
      {"PetTrackInputEvent", "c:OnPress(true) c:OnPress(false) say(H.PetTrackInputEvent.m_fStayTime > 0)",
       "OnConfirm=nil OnConfirm=nil true"},
  };
  for (auto& [name, code, heard] : cases) {
    SCOPED_TRACE(name);
    show(name);
    // Some cases say numbers, so all words are made strings before they are taken.
    lua(code + std::string(" for i, word in ipairs(heard) do heard[i] = tostring(word) end"));
    EXPECT_EQ(take(), heard);
  }
}

TEST_F(Notes, KnowHowFarAndWhereToAFingerSlid) {
  show("DynSliderChildEvent");
  const auto slid = [](int angle, const char* to) {
    return lua("c:SetBeginVector(" + std::to_string(angle) + ") return c:CheckAngle(H.Vector2(" + to + "))");
  };
  // Angles count counterclockwise from straight up: 45 is up and to the left, which accepts (-10,
  // 10) and refuses (10, 10), and 270 is to the right.
  EXPECT_EQ(slid(45, "-10, 10"), "true");
  EXPECT_EQ(slid(45, "10, 10"), "false");
  EXPECT_EQ(slid(270, "3, 0"), "true");
  EXPECT_EQ(slid(0, "0, 0"), "true") << "not moved";
  EXPECT_EQ(slid(360, "5, 5"), "true") << "no direction";
  EXPECT_EQ(slid(-45, "5, 5"), "true");

  // The interface's camera shows two units per pixel.
  EXPECT_EQ(lua("c.m_MaxDisplacement = 20 return c:IsSliderEnd(H.Vector2(99, 0))"), "false") << "there is no camera";
  systemFacts.screenWidth = 320, systemFacts.screenHeight = 180;
  auto& camera = SceneObject::create("UICamera", &SceneObject::create("UI Root (2D)")).add<Camera>();
  camera.orthographic = true;
  camera.orthographicSize = 180;
  // The camera shows 2 * 180 units on 180 pixels. Ten pixels are 20 units and reach the limit of
  // 20, while nine are 18 and don't.
  EXPECT_EQ(lua("return c:IsSliderEnd(H.Vector2(10, 0)), c:IsSliderEnd(H.Vector2(0, 9))"), "true false");
}

TEST_F(Notes, AreRememberedAsTheyWere) {
  auto& note = SceneObject::create("note");
  auto& part = SceneObject::create("part", &note);
  part.get_transform()->set_localPosition({1, 2, 3});
  part.add<FilledSprite>().set_fillAmount(0.25f);
  part.SetActive(false);
  setGlobal("note", &note);
  lua("H.PoolComponentList.SaveParam(note)");
  // The part goes back to zero after the first save. Both snapshots must still answer 2 for its y:
  // the clone's, although the clone was made from the moved part, and the note's own, although the
  // note is saved again.
  part.get_transform()->set_localPosition({});
  setGlobal("copy", note.clone().component<NoteSnapshot>());
  lua("H.PoolComponentList.SaveParam(note)");
  EXPECT_EQ(note.components().size(), 3u) << "each has a component of its own";
  setGlobal("saved", note.component<NoteSnapshot>());
  for (const char* name : {"saved", "copy"})
    EXPECT_EQ(lua("local s = " + std::string(name) + R"(
      local part = s.TransformList[1]
      return s.TransformList.Count, s.localPositionParamDic[part].y, s.ActiveParamDic:get_Item(part),
        s.UIFilledSprite_FillAmountParamDic[s.UISpriteList[0]], #s.UISprite_ColorParamDic)"),
              "2 2.0 false 0.25 1");
}

TEST_F(Notes, BarsFillOneAfterTheOther) {
  show("MultipleProgressBarMgr");
  std::vector<UIFilledSprite_MoveProgress*> bars;
  for (int i = 0; i < 5; ++i) {
    bars.push_back(&SceneObject::create("bar").add<UIFilledSprite_MoveProgress>());
    bars.back()->set_fillAmount(0);
    // With steps of 0.125 seconds a bar moves by 4 * 0.125 = 0.5, so it fills in two updates.
    bars.back()->moveSpeed = 4;
    setGlobal("bar", bars.back());
    lua("c.spriteArray[" + std::to_string(i) + "] = bar");
  }
  const auto after = [&](int steps) {
    std::string seen;
    gameClock.delta = 0.125f;
    while (steps--)
      for (auto* bar : bars) bar->OnUpdate();
    for (auto* bar : bars) seen += std::to_string(int(100 * bar->get_fillAmount())) + " ";
    return seen;
  };
  // Half of five bars is 2.5, so two fill up and the third stops at 50, each waiting for the one
  // before it.
  lua("c:SetProgress(0.5)");
  EXPECT_EQ(after(1), "50 0 0 0 0 ");
  EXPECT_EQ(after(9), "100 100 50 0 0 ");
  lua("c:SetProgress(0.1)");
  // Before any step, the bars beyond the new end are empty already, while the first still has to
  // sink from 100 to 0.1 * 5 = 0.5.
  EXPECT_EQ(after(0), "100 0 0 0 0 ");
  EXPECT_EQ(after(9), "50 0 0 0 0 ");
  // While locked the bars stay where they are. `RefreshProgress` then moves them, and 1.7 has been
  // cut to 1.
  lua("c.isLock = true c:SetProgress(1.7)");
  EXPECT_EQ(after(9), "50 0 0 0 0 ");
  EXPECT_EQ(lua("c:RefreshProgress() return c.curValue"), "1.0");
  EXPECT_EQ(after(20), "100 100 100 100 100 ");
}

TEST_F(Notes, AnOutsideControllerTellsItsLetters) {
  // Buttons are numbered from 0 for "a", so 3 is "d". `hear` is kept in a local because removing
  // needs the same function that was added. The second press must add nothing, and button numbers
  // out of range give 0.
  EXPECT_EQ(lua(R"(
    local C, hear = H.iCadeInput, function(letter) say(string.char(letter)) end
    C.AddICadeButtonDownCallback(hear)
    C.EngineButtonDownCallBack(3)
    C.RemoveICadeButtonDownCallback(hear)
    C.EngineButtonDownCallBack(3)
    return C.GetButton(0), C.GetButton(0x1000), C.CheckKeyCode(('w'):byte(), 273), C.CheckKeyCode(('e'):byte(), 273))"),
            "0 0 true false");
  EXPECT_EQ(take(), "d");
}

TEST_F(Notes, AShakenPhoneIsReported) {
  show("ShakePhoneInput");
  lua("c:add_shakePhoneEvent(function(force) say(tostring(force)) end)");
  const auto shaken = [](float y) {
    // The force is the change of y and not its value: from 0 to -1 is -1, and from -1 to 1 is 2.
    // It is told once, although nine frames pass.
    input.acceleration.y = y;
    wait(9);
    return take();
  };
  EXPECT_EQ(shaken(-1), "-1.0");
  EXPECT_EQ(shaken(-1), "");
  EXPECT_EQ(shaken(1), "2.0");
}

}  // namespace
}  // namespace dance
