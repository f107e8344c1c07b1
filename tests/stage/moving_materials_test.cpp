// Sheets of pictures that play, and textures that scroll.
#include "stage/materials/animation_uv.h"
#include "stage/materials/material_anim_manager.h"
#include "ui/script_side.h"

namespace dance {
namespace {

// Sets the game clock by hand, steps the animation manager and reads the picture shown back from
// the material's scale and offset; scrolling textures run through whole frames instead. `sheet`
// makes a material whose uniforms give the layout and the speed. The manager is one object for all
// tests, so each works with materials of its own and starts with a fresh clock.
constexpr const char* shade = "vec4 shade() { return texture(mainTexture, uv) * _AnimFPS * _AnimCountXY.x; }";

class LightBand : public Widget {
  PLAIN_CLASS(LightBand, Widget)
 public:
  void OnFill(Points, TexturePoints, Colors) override {}
};
MemberList LightBand::members() { return {}; }

struct MovingMaterials : ScriptSide {
  MaterialAnimManager& manager = *MaterialAnimManager::GetInstance();
  void SetUp() override {
    ScriptSide::SetUp();
    gameClock = {};
    setGlobal("m", &manager);
  }
  // `counts` holds the columns, the rows and the number of pictures, which may be fewer than the
  // sheet has room for.
  static Shared<Material> sheet(Vector4 counts, float fps, bool canEnd = true) {
    auto made = make<Material>("uniform vec4 _AnimCountXY;\nuniform float _AnimFPS;\n" +
                               std::string(canEnd ? "uniform float _AnimLoop;\n" : "") + shade);
    made->SetVector("_AnimCountXY", counts);
    made->SetFloat("_AnimFPS", fps);
    return made;
  }
  /// Returns the picture shown at each time, by its column and row.
  std::string play(Material& material, std::initializer_list<double> times) {
    std::string seen;
    for (const double time : times) {
      gameClock.time = time;
      manager.UpdateAnimation();
      const glm::vec2 size = material.scale, at = material.offset;
      // The offset counts from the bottom, but rows are told from the top: with two rows of 0.5, a
      // y of 0.5 is row 0 and a y of 0 is row 1.
      seen += std::to_string(std::lround(at.x / size.x)) + std::to_string(std::lround((1 - at.y) / size.y) - 1) + " ";
    }
    return seen;
  }
};

TEST_F(MovingMaterials, PlayTheirSheet) {
  const auto once = sheet({4, 2, 8, 0}, 8), partly = sheet({4, 2, 6, 0}, 8), always = sheet({4, 2, 8, 0}, 8, false);
  EXPECT_TRUE(manager.PlayMaterialAnimation(once, 0));
  // At 8 pictures a second, 0.5 is picture 4, the first of the second row, and 0.95 is 7.6, so
  // picture 7, the last.
  EXPECT_EQ(play(*once, {0, 0.5, 0.95}), "00 01 31 ");
  EXPECT_FALSE(manager.IsMaterialAnimPlaying(once));
  EXPECT_TRUE(manager.GetMaterialAnim(once)) << "until the next step";
  EXPECT_EQ(play(*once, {1.1}), "31 ");
  EXPECT_FALSE(manager.GetMaterialAnim(once));

  gameClock.time = 0;
  manager.PlayMaterialAnimation(partly, 2), manager.PlayMaterialAnimation(always, 0);
  EXPECT_EQ(play(*partly, {0.7, 0.8}), "11 00 ") << "it never sees the sheet's last picture";
  gameClock.time = 0.9;
  EXPECT_TRUE(manager.PlayMaterialAnimation(always, 2));
  EXPECT_EQ(play(*always, {1.01}), "00 ") << "neither begun anew nor ended";
  // 100000.55 * 8 is 800004.4, which is picture 4 counted from time 0. Had the second call at 0.9
  // begun anew, it would be picture 5.
  EXPECT_EQ(play(*always, {100000.55}), "01 ") << "as smoothly after a day";
  manager.StopMaterialAnimation(always, true), manager.StopMaterialAnimation(partly, false);
  EXPECT_EQ(always->offset, (Vector2{0, 0.5f}));
  EXPECT_FALSE(manager.IsMaterialAnimPlaying(always));
}

TEST_F(MovingMaterials, AreRefusedWithoutASheet) {
  setGlobal("plain", make<Material>());
  EXPECT_EQ(lua("return m:PlayMaterialAnimation(nil), m:PlayMaterialAnimation(plain), plain.scale.x"), "false false 1.0");
  for (const auto& bad : {sheet({4, 2, 8, 0}, 0), sheet({0.9f, 2, 8, 0}, 8), sheet({4, 2, -1, 0}, 8)}) {
    EXPECT_FALSE(manager.PlayMaterialAnimation(bad, 0));
    EXPECT_EQ(bad->scale, (Vector2{1, 1}));
  }
  auto gone = sheet({4, 2, 8, 0}, 8);
  manager.PlayMaterialAnimation(gone, 1);
  const Handle<Material> seen = gone.get();
  gone = nullptr;
  EXPECT_FALSE(seen) << "playing doesn't hold it";
  manager.UpdateAnimation();

  const auto odd = make<MaterialAnimManager::MaterialAnim>();  // scripts can make one like this
  const auto shown = make<Material>();
  odd->Material = shown.get();
  odd->Playing = true;
  // Time multiplied by this is far outside an int, where a plain conversion is undefined in C++.
  odd->FPS = -1e30f;
  odd->ColCount = odd->RowCount = odd->TotalCell = -1;
  gameClock.time = 1;
  manager.CalcAnimation(odd);
  EXPECT_EQ(odd->IndexU, -1);
}

TEST_F(MovingMaterials, ScrollTheirTexture) {
  auto& water = SceneObject::create("Water").add<MeshRenderer>();
  const auto shared = make<Material>();
  shared->offset = {0.5f, 0.25f};
  water.sharedMaterial = shared;
  auto& scrolls = water.owner().add<AnimationUV>();
  scrolls.moveX = true, scrolls.speedX = 2;
  // A frame lasts 0.125 seconds, so 0.5 + 2 * 0.125 = 0.75, and the next one reaches 1, which is 0
  // again.
  wait(1);
  EXPECT_EQ(water.get_material()->offset, (Vector2{0.75f, 0.25f}));
  wait(1);
  EXPECT_EQ(water.get_material()->offset, (Vector2{0, 0.25f})) << "begins again";
  EXPECT_EQ(shared->offset.x, 0.5f) << "others with that material stand still";

  auto& light = water.owner().add<LightBand>();
  light.set_material(make<Material>());
  auto& both = water.owner().add<AnimationUV>();
  // From here just `both` moves. It takes the renderer's (0, 0.25) as its start, and -1 * 0.125
  // leaves 0.125.
  scrolls.set_enabled(false);
  both.moveY = true, both.speedY = -1;
  wait(1);
  EXPECT_EQ(light.get_material()->offset, (Vector2{0, 0.125f})) << "the renderer's at the start, the widget's from then on";
}

}  // namespace
}  // namespace dance
