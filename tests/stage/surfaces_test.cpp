// Screens in a scene that show the stage, the scene's fog, and pictures laid over what a camera shows.
#include "engine/layers.h"
#include "foundation/scene/shader_cache.h"
#include "heard_log.h"
#include "small_screen.h"
#include "stage/surfaces/image_effects.h"
#include "stage/surfaces/screen_texture.h"
#include "ui/script_side.h"

namespace dance {
namespace {

// Tests in which components added to objects of a small scene change what its camera draws. SetUp
// opens a small window and gives the main camera a blue background, so walls, pictures and tints
// can be told apart by the colour of single pixels. A test sets fields on its components, lets
// frames pass with wait where something has to be drawn, and then reads pixels with at or looks at
// the components' own state. The picture of the screen textures and the fog are shared by the
// whole scene, so switching one component off shows in others.
struct Surfaces : ScriptSide {
  void SetUp() override {
    ScriptSide::SetUp();
    openSmallScreen();
    camera = Camera::get_main();
    camera->color = {0, 0, 1, 1};
  }
  /// Makes a wall, 40 pixels wide and high, which is white until its material shows a picture.
  static SceneObject& wall(const char* name, float x) {
    auto& object = SceneObject::create(name);
    object.get_transform()->set_localPosition({x, 0});
    object.get_transform()->set_localScale({40, 40, 1});
    auto& shown = object.add<MeshRenderer>();
    shown.mesh = &Mesh::square();
    shown.sharedMaterial = make<Material>(Shader::Find("Unlit"));
    return object;
  }
  // Counts from the middle of the window, as the walls' positions do: a wall at x = -100 is read
  // at pixel 60.
  static Color at(int x) { return window::picture()->GetPixel(160 + x, 90); }

  Handle<Camera> camera;
};

TEST_F(Surfaces, ShareOnePictureThatIsMadeAnewForEachSize) {
  auto& filled = camera->owner().add<ScreenToTexture>();
  auto &one = wall("One", -100).add<ScreenToObject>(), &other = wall("Other", 0).add<ScreenToObject>();
  auto& further = wall("Further", 100).add<UseScreenTexture>();
  one.m_TextureSize = 300;
  one.m_UpdateTime1 = 3;
  wait(2);
  // The blue background has no green and white has all of it, so a sum of 0 means that no wall is
  // white.
  EXPECT_EQ(at(-100).g + at(0).g + at(100).g, 0) << "none is white: they show a picture, in which nothing is yet";
  EXPECT_EQ(one.m_TextureSize, 512);
  EXPECT_EQ(ScreenToObject::GetRenderTexture()->get_width(), 256) << "the last that was drawn";
  EXPECT_EQ(filled.TargetObject, &other.owner());
  EXPECT_EQ(filled.TargetTexture, ScreenToObject::GetRenderTexture());

  // One component going off drops the picture for all of them, though the other two are still on.
  // It also clears the targets of the camera's component, whose frame time is by then 3 - 0.1 =
  // 2.9, from the update time set on `one`.
  one.set_enabled(false);
  EXPECT_FALSE(ScreenToObject::GetRenderTexture());
  EXPECT_FALSE(filled.TargetObject || filled.TargetTexture);
  EXPECT_EQ(filled.fFrameTime, 3 - 0.1f);
  wait(1);
  EXPECT_TRUE(further.m_RenderTarget) << "the next one that is drawn makes another";
  // With `one` off and `other` gone, nothing is left that makes a picture, as `further` uses what
  // others made. Its wall turns white again.
  SceneObject::destroyAtOnce(&other.owner());
  wait(1);
  EXPECT_FALSE(further.m_RenderTarget);
  EXPECT_EQ(at(100).g, 1);
}

TEST_F(Surfaces, MakePicturesOfAnySizeThatIsAskedFor) {
  auto& screen = wall("Screen", 0).add<ScreenToObject>();
  // Sizes go up to the next power of two, so 300 becomes 512 while 256 stays. Zero and negative
  // sizes become 1, and huge ones end at the largest side a texture may have.
  for (const auto& [asked, made] : {std::pair{256, 256}, {300, 512}, {0, 1}, {-7, 1}, {1 << 30, Texture::largestSide}}) {
    screen.m_TextureSize = asked;
    screen.CreateRenderTarget();
    EXPECT_EQ(ScreenToObject::GetRenderTexture()->get_height(), made) << asked;
  }
}

TEST_F(Surfaces, FogKeepsItsValuesWhereThePhoneIsTooSlowForIt) {
  // Stands in for the game's script module. The function reads the global `slow` whenever it is
  // called, so a later change counts without loading the module again.
  lua("package.preload['Lua.Loader.LuaClassMgr'] = function()"
      "  LuaClassMgr = {GetPerformance = function() return {IsLowPerformance = function() return slow end} end} end slow = true");
  auto& settings = SceneObject::create("Scene").add<ImageEffectsSetting>();
  settings.m_EnableFog = true;
  settings.m_FogMode = FogMode::Exponential;
  settings.ApplyFog();
  EXPECT_FALSE(fog.on);
  EXPECT_EQ(fog.mode, FogMode::Exponential);
  lua("slow = false");
  settings.ApplyFog();
  EXPECT_TRUE(fog.on);
  settings.set_enabled(false);
  EXPECT_FALSE(fog.on);
}

TEST_F(Surfaces, OverlaysTintTheCameraOfTheirLayer) {
  constexpr const char* shader = "Hidden/BlendModesOverlayOnly";
  auto& interface = SceneObject::create("UICamera", &SceneObject::create("UI Root (2D)")).add<Camera>();
  // This camera clears nothing and comes after the main one, so what the main camera drew stays
  // beneath it.
  interface.clear = CameraClear::Nothing;
  interface.depth = 1;
  interface.area = {0, 0, 0.1f, 0.1f};
  auto red = make<Picture>();
  red->SetPixel(0, 0, {1, 0, 0, 1});
  const auto overlay = [&](const char* layer) -> ImageEffectsSetting& {
    auto& made = SceneObject::create("Effects").add<ImageEffectsSetting>();
    made.owner().set_layer(layerByName(layer));
    made.m_EnableOverlay = true;
    made.m_AlphaIntensity = 0.25f;
    made.m_OverlayTexture = red;
    made.ApplyOverlay();
    return made;
  };
  HeardLog log;
  auto& stage = overlay("Default");
  wait(2);
  EXPECT_EQ(log.lines, "/Camera: the image effect ScreenOverlayCS is switched off, its shader is missing\n");
  EXPECT_FALSE(camera->owner().component<ScreenOverlayCS>()->get_enabled());

  // The effect takes its shader from this cache. Once it is there, applying the overlay again
  // brings back the effect that had switched itself off.
  ShaderCache::CashShader(shader, Shader::Find(shader));
  stage.ApplyOverlay();
  wait(1);
  // A quarter of red over blue leaves 0.25 red and 0.75 blue.
  EXPECT_NEAR(at(0).r, 0.25f, 0.02f);
  EXPECT_NEAR(at(0).b, 0.75f, 0.02f);
  auto& screen = overlay("UI2DLayer");
  stage.ApplyOverlay();  // making `screen` has switched off the main camera's overlay
  wait(1);
  // Both cameras tint now, one after the other, and each tint leaves three quarters of the blue:
  // 0.5625.
  EXPECT_NEAR(at(0).b, 0.75f * 0.75f, 0.02f) << "all of the picture, whatever part of it the camera fills";
  screen.set_enabled(false);
  wait(1);
  EXPECT_NEAR(at(0).b, 0.75f, 0.02f) << "the main camera's went off, the interface's stays";
}

}  // namespace
}  // namespace dance
