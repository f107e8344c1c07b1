// What the shop, the wardrobe, presents and the player's card do besides calling their scripts.
#include "engine/engine.h"
#include "luahost/lua_mgr.h"
#include "script.h"
#include "ui/input/ui_input.h"
#include "widgets/gestures/gestures.h"
#include "widgets/gestures/joystick.h"

namespace dance {
namespace {

/// Script classes here have every function, and write down each call.
struct ShopParts : testing::Test {
  void SetUp() override {
    vm::close();
    LuaBehaviourMgr::get_Instance()->m_IsInit = true;
    lua(R"(heard = ''
      function say(...) for _, value in ipairs{...} do heard = heard .. tostring(value) .. ' ' end end
      local instance = {__index = function(_, name) return function(_, ...) say(name, ...) end end}
      setmetatable(_G, {__index = function(_, name)
        return name:find('^%u') and setmetatable({}, {__call = function() return setmetatable({}, instance) end}) or nil
      end}))");
  }
  void TearDown() override {
    Engine::clear();
    vm::close();
  }
  /// Creates an object with components. All become globals: the object by its name, and a UILabel as `theUILabel`.
  static SceneObject& open(const char* name, std::vector<const char*> types, SceneObject* parent = nullptr) {
    auto& object = SceneObject::create(name, parent);
    setGlobal(name, &object);
    for (auto* type : types) setGlobal((std::string("the") + type).c_str(), object.add(*ClassRegistry::find(type)));
    return object;
  }
  static std::string take() { return lua("local all = heard heard = '' return all"); }
};

TEST_F(ShopParts, CartLinesHearTheirField) {
  auto& row = SceneObject::create("Row", &SceneObject::create("Cart"));
  auto& line = open("line", {"UIInput", "ShoppingCartEvent"}, &row);
  Engine::runFrame(0.01);
  EXPECT_EQ(take().find("Start"), std::string::npos);
  EXPECT_EQ(lua("return theShoppingCartEvent:GetGameObjName()"), "Cart");
  auto& field = *line.component<UIInput>();
  field.onFocus(true, u"2");
  EXPECT_EQ(take(), "OnInputFocus ");
  SceneObject::destroyAtOnce(line.component<LuaBehaviour>());
  take();
  field.onFocus(false, u"3");
  EXPECT_EQ(lua("theShoppingCartEvent:OnInputFocus(true, '3') return heard"), "");
  open("alone", {"ShoppingCartEvent"});
  Engine::runFrame(0.01);
  EXPECT_EQ(lua("return theShoppingCartEvent:GetGameObjName()"), "");
}

TEST_F(ShopParts, ArrowsPointWhereTheJoystickIsPushed) {
  open("skill", {"Gestures", "AvtSkillEasyTouchEvent"});
  open("stick", {"Joystick"});
  open("arrow", {});
  open("axis", {});
  lua("part = theAvtSkillEasyTouchEvent Host.replace(Host.AvtSkillEasyTouchEvent, 'CheckCanUse', nil)"
      " axis.transform.eulerAngles = Host.Vector3(10, 30, 0)"
      " part.m_CanUse, part.m_skillJoystick, part.m_CameraAxis, part.m_attackArrow = true, theJoystick, axis.transform, arrow");
  const struct {
    const char *before, *joystick;
    Vector2 axis;
    const char* seen;  // the arrow's rotation relative to the camera, and in the world
  } cases[] = {
      {"part.m_CanUse = false", "AvtSkillJoystick", {1, 0}, "0 0"},
      {"part.m_CanUse = true", "avtSkillJoystick", {1, 0}, "0 0"},
      {"", "AvtSkillJoystick", {1, 0}, "90 120"},
      {"", "AvtSkillJoystick", {-1, 0}, "270 300"},
      {"", "AvtSkillJoystick", {0, -1}, "180 210"},
      {"", "AvtSkillJoystick", {0, 1}, "360 30"},
      {"", "AvtSkillJoystick", {0, 0}, "360 30"},
      {"Host.AvtSkillEasyTouchEvent.JoystickObjName = 'Aim'", "Aim", {0.1f, 0.1f}, "45 75"},
      {"part.m_attackArrow = nil", "Aim", {1, 0}, "90 75"},
      {"part.m_CameraAxis = nil", "Aim", {-1, 0}, "90 75"},
  };
  for (auto& each : cases) {
    lua(each.before);
    const auto move = make<JoystickMove>();
    move->name = each.joystick, move->axis = each.axis;
    Gestures::tell("On_JoystickMove", Any(move));
    EXPECT_EQ(lua("return ('%.0f %.0f'):format(part.m_Rotation.y, arrow.transform.eulerAngles.y)"), each.seen)
        << each.before << each.joystick << each.axis.x << each.axis.y;
  }
  lua("Host.AvtSkillEasyTouchEvent.JoystickObjName = 'AvtSkillJoystick'");
  EXPECT_EQ(lua("part.m_CameraScale = theJoystick part:SetCameraEnable(false) return theJoystick.enabled"), "false");
}

TEST_F(ShopParts, PresentsFillTheirWidgets) {
  auto& present = open("present", {});
  open("Desc", {"UILabel"}, &present);
  lua("desc = theUILabel");
  open("Val", {"UILabel"}, &present);
  open("Icon", {"Sprite"}, &open("inner", {}, &present));  // not a direct child, so it isn't filled
  setGlobal("part", present.add(*ClassRegistry::find("PresentEffectSummary")));
  lua("part:SetValue(-520, 'rose', 'A rose')");
  EXPECT_EQ(lua("return desc.text, theUILabel.text, theSprite.spriteName, heard"), "A rose -520  ");

  open("list", {"PresentSendListPanel"});
  open("back", {"DragContents", "UIDraggablePanel"});
  lua("part = thePresentSendListPanel Host.replace(Host.PresentSendListPanel, 'get_Visible', nil)"
      " part.dragBack, part.dragPanel = theDragContents, theUIDraggablePanel");
  EXPECT_EQ(lua("part.Visible = false return part.Visible, theDragContents.draggablePanel"), "false nil");
  EXPECT_EQ(lua("part.Visible = true return part.Visible, theDragContents.draggablePanel"), "true UIDraggablePanel");
}

TEST_F(ShopParts, PhotosAreShownInTheNextStep) {
  open("card", {"GroupPhotoWidget"});
  open("photo", {"UITexture"});
  lua(R"(Host.replace(Host.GroupPhotoWidget, 'DelayShowWidget', function(_, photo)
      say('show', photo)
      photo.sceneObject:SetActive(true)
    end)
    heard = ''
    theGroupPhotoWidget:OnLoadCallBack(nil, nil, nil)
    theGroupPhotoWidget:OnLoadCallBack(theUITexture, nil, nil))");
  EXPECT_EQ(lua("return photo.activeSelf, heard"), "false ");
  EXPECT_EQ(lua("Host.EventMgr.Instance:Update() return photo.activeSelf, heard"), "true show UITexture ");
}

/// What scripts read from these components, and what reaches their replacements.
TEST_F(ShopParts, AnswerTheirScripts) {
  const struct {
    const char *screen, *code, *result;
  } cases[] = {
      {"ShopMainUIEvent", "part.mLv3 = 120 return part.ListSelectIndex, part:GetmLv3(), part:GetmSort()", "-1 120 0"},
      {"StorageBoxUIEvent", "part.thirdTab = Host.EThirdCategory.ItemHorn return part:GetmthirdTab()", "15"},
      {"UIPlayerTitle", "return part:GetType(), part.Type", "1 OneLine"},
      {"VipHeadIcon", "replace('Reset', function(_, id) say(id) end) part:Reset() part:Reset(3) return heard", "-1 3 "},
      {"GroupPresentWidget", "part:ShowDetail(12345) return heard", "ShowDetail "},
      {"GroupSendPresentWidget", "return Host.GroupSendPresentWidget.MAX_SHOW_WIDGET_COUNT", "3"},
      {"PublicUIEvent", "replace('CheckCanOpenRecharge', function() end) part:OnRecharge() return heard", "OnRecharge "},
  };
  for (auto& each : cases) {
    setGlobal("part", open("screen", {each.screen}).component<LuaBehaviour>());
    lua(std::string("function replace(...) Host.replace(Host.") + each.screen + ", ...) end");
    take();
    EXPECT_EQ(lua(each.code), each.result) << each.screen;
  }
}

}  // namespace
}  // namespace dance
