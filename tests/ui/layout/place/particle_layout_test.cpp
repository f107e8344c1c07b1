// Particles that stay within their list's window, and follow the scale of their object.
#include "heard_log.h"
#include "ui/layout/place/children.h"

namespace dance {
namespace {

// Checks that particles are clipped to the window of the list above them and sized by the scale of
// their object. The tests change panels, transforms and the screen size from Lua, let frames pass
// with wait, and then read back the material's _ClipRange or the particle system's startSize.
struct EffectLayout : Children {};

TEST_F(EffectLayout, ParticlesEndWhereTheirListDoes) {
  EXPECT_EQ(lua(R"(
    panel, list = child(H.Panel, {clipping = H.PanelClipping.HardClip, clipRange = H.Vector4(0, 0, 512, 320)})
    material = H.Material() material.shaderName = 'Particles/Clipped'
    local object = H.WidgetTools.AddChild(list)
    H.WidgetTools.EnsureComponent(object, H.ParticleSystem).sharedMaterial = material
    part = H.Material() part.shaderName = 'Particles/Clipped'
    H.WidgetTools.EnsureComponent(object, H.MeshRenderer).partMaterials = {part}
    clip = H.WidgetTools.EnsureComponent(object, H.UIParticleClip)
    plain = child(H.UIParticleClip)
    function range() local r = material:GetVector('_ClipRange') return r.x .. ' ' .. r.y .. ' ' .. r.z .. ' ' .. r.w end)"),
            "");
  wait(1);
  // The second renderer's partMaterials get the range too, while the clip that has no list above
  // it switches itself off.
  EXPECT_EQ(lua("return range(), part:GetVector('_ClipRange').x, clip.enabled, plain.enabled"),
            "-0.5 -0.5 0.5 0.5 -0.5 true false");
  // The list goes up by 90 and its range down by 90, so the window stays put; the zeros written
  // here survive only if an unchanged window is not written again.
  lua("material:SetVector('_ClipRange', H.Vector4()) list.transform.localPosition, panel.clipRange = V(0, 90, 0), H.Vector4(0, -90, 512, 320)");
  wait(1);
  EXPECT_EQ(lua("return range()"), "0.0 0.0 0.0 0.0") << "the window has not moved, only what it shows";
  lua("panel.clipRange = H.Vector4(160, -90, 512, 320)");
  wait(1);
  // The centre, 160, is the right edge of the screen and so 1; the half width is 512 / 1024 = 0.5.
  EXPECT_EQ(lua("return range()"), "0.5 -0.5 1.5 0.5");
  lua("child(H.UIRoot)");
  wait(1);
  lua("H.UIRoot.ScreenSize = H.Vector2(2048, 640)");  // a display that shows more than the design
  wait(1);
  // The half width is now 512 / 2048 = 0.25 around the same centre. ScreenSize is static, so it is
  // reset before the result is returned.
  EXPECT_EQ(lua("H.UIRoot.ScreenSize = H.Vector2() return range()"), "0.75 -0.5 1.25 0.5");
}

TEST_F(EffectLayout, ParticlesAreAsLargeAsTheScaleOfTheirObject) {
  HeardLog log;
  lua("sparks, o = child(H.ParticleSystem, {startSize = 2}) H.WidgetTools.EnsureComponent(o, H.UIParticleAlign)");
  // Sizes 2 and 1 are logged; a change of 0.005 is too small to count, and a scale that is not a
  // number leaves the size at 1.
  for (const char* scale : {"1", "0.5", "0.505", "0/0"}) {
    lua("o.transform.localScale = V(" + std::string(scale) + ", 1, 1)");
    wait(2);
  }
  EXPECT_EQ(lua("return sparks.startSize"), "1.0");
  EXPECT_EQ(log.lines, "UIParticleAlign!!!   2\nUIParticleAlign!!!   1\n");
}

}  // namespace
}  // namespace dance
