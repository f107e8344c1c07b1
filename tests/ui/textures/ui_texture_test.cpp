// Pictures as scripts use them.
#include "../script_side.h"
#include "heard_log.h"
#include "ui/textures/ui_filled_texture.h"

namespace dance {
namespace {

// Gives the scripts one object, o, that carries a plain texture t and a filled texture ring, plus
// two pictures and a shader cached under the name in round.
struct Textures : ScriptSide {
  void SetUp() override {
    ScriptSide::SetUp();
    auto& object = SceneObject::create("Picture");
    setGlobal("o", &object);
    setGlobal("t", &object.add<UITexture>());
    setGlobal("ring", &object.add<UIFilledTexture>());
    lua(R"(
      photo, mask = Picture(256, 128), Picture(4, 4)
      round = 'Unlit/Transparent Colored Circle'
      GlobalFunction.CashShader(round, Host.Shader.Find(round)))");
  }
};

TEST_F(Textures, HaveAMaterialOfTheirOwnUntilTheyAreGivenOne) {
  // The cases run in this order on the same t, and own stays a global between them. With photo 256
  // wide, a uvRect of half the width gives a pixel-perfect scale of 128. A material that is handed
  // over takes on the current picture and ends the dynamic one; nil brings a new dynamic one with
  // the same picture.
  const struct {
    const char *code, *answer;
  } cases[] = {
      {"return t.material, t.hasDynamicMaterial", "nil false"},
      {"t.mainTexture = photo own = t.material return own.texture == photo, t.hasDynamicMaterial",
       "true true"},
      {"t.uvRect = Host.Rect(0, 0, 0.5, 1) t:MakePixelPerfect() return o.transform.localScale.x", "128.0"},
      {"t.UseCenterCircle = true t.UseCircleCorner = true return t:GetUseCircleStyle(), own.shaderName == "
       "round",
       "1 true"},
      {"return own:GetVector('_CircleRadius').y, own:GetTexture('_MainTexAlpha') == photo", "80.0 true"},
      {"t.mainTextureAlpha = mask return own:GetTexture('_MainTexAlpha') == mask", "true"},
      {"t.mainTextureAlpha = nil return own:GetTexture('_MainTexAlpha') == photo", "true"},
      {"shared = Material() t.material = shared return t.hasDynamicMaterial, shared.texture == photo",
       "false true"},
      {"t.material = nil return t.hasDynamicMaterial, t.material ~= shared, t.mainTexture == photo",
       "true true true"},
  };
  for (auto& each : cases) EXPECT_EQ(lua(each.code), each.answer) << each.code;
}

TEST_F(Textures, ShowIconsThroughTheScripts) {
  // Takes the loader away but keeps it in preload, so that it can be put back below.
  lua("preload, package.preload['Lua.Loader.LuaClassMgr'] = package.preload['Lua.Loader.LuaClassMgr'], nil");
  const HeardLog log;
  EXPECT_EQ(lua("t:SetIcon('sun') return t.iconShow"), "nil")
      << "without the scripts' part it stays as it is";
  EXPECT_TRUE(log.has("icon sun"));
  lua(R"(
    package.preload['Lua.Loader.LuaClassMgr'] = preload
    local icons = {SetBaseIconDisplay = function(display, widget, name)
                     say(name)
                     if name ~= 'same' then return {shown = name, before = display and display.shown} end
                   end,
                   DeleteBaseIcon = function(display) say('no ' .. display.shown) end}
    require 'Lua.Loader.LuaClassMgr'
    LuaClassMgr.GetLuaMgrInstance = function() return icons end)");
  // The function gets the display it returned before, hence before is sun when moon is shown. For
  // same it returns nothing, and the moon display stays.
  EXPECT_EQ(
      lua("t:SetIcon('sun') t:SetIcon('moon') t:SetIcon('same') return t.iconShow.shown, t.iconShow.before"),
      "moon sun");
  // Destroying the widget has to hand its last display to DeleteBaseIcon.
  lua("WidgetTools.Destroy(t)");
  wait(1);
  EXPECT_EQ(take(), "sun moon same no moon");
}

TEST_F(Textures, AreShownInPart) {
  // `points` are the corners, clockwise from the upper right one.
  const struct {
    const char *setup, *points;
  } cases[] = {
      {"ring.fillDirection = 'Horizontal' ring.fillAmount = 0.25", "0.25,0 0.25,-1 0,-1 0,0"},
      {"ring.invert = true", "1,0 1,-1 0.75,-1 0.75,0"},
      {"ring.fillDirection = 'Vertical'", "1,0 1,-0.25 0,-0.25 0,0"},
      {"ring.fillDirection = 'Radial90'", "1,0 1,-1 0.586,-1 0.586,-1"},
      {"ring.invert = false", "1,0 1,-0.414 1,-0.414 0,0"},
      {"ring.fillAmount = 0.0005", ""},
      {"ring.fillAmount = 0 / 0", ""},
      {"ring.fillAmount = 7", "1,0 1,-1 0,-1 0,0"},
      {"ring.fillDirection = 'Radial360' ring.fillAmount = 0.25", "0.5,0 0.5,-0.5 0,-0.5 0,0"},
  };
  // Settings stay from case to case, so invert still holds for Vertical and the first Radial90.
  // There a quarter of 90 degrees is 22.5, whose tangent 0.414 puts the cut at 1 - 0.414 = 0.586
  // on the lower edge. An amount of 0.0005 or NaN gives no corners, and 7 counts as a full
  // picture.
  for (auto& each : cases) {
    lua(each.setup);
    auto& ring = *SceneObject::find("/Picture")->component<UIFilledTexture>();
    const Points points = make<List<Vector3>>();
    ring.OnFill(points, make<List<Vector2>>(), make<List<Color>>());
    std::string seen;
    for (auto& p : points->items) {
      char text[32];
      // Adding 0.0 turns a y of -0 into 0, which would otherwise print as -0 and not match.
      std::snprintf(text, sizeof text, "%s%.3g,%.3g", seen.empty() ? "" : " ", double(p.x),
                    double(p.y) + 0.0);
      seen += text;
    }
    EXPECT_EQ(seen, each.points) << each.setup;
  }
  EXPECT_EQ(lua("return select(2, pcall(function() ring.fillDirection = 9 end)):match('[^:]*$')"), " FillMethod has no member 9");
  // The refused 9 has left the direction as it was.
  EXPECT_EQ(lua("return ring.fillDirection, pcall(ring.Rotate, ring, {}, 1)"),
            "Radial360 false a picture has four corners");
}

}  // namespace
}  // namespace dance
