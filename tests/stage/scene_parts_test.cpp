// Small components that designers put on the objects of a scene.
#include <fstream>
#include <thread>

#include "engine/drawing/picture_files.h"
#include "engine/drawing/renderer.h"
#include "engine/scene_file.h"
#include "engine/system_facts.h"
#include "temp_folder.h"
#include "ui/script_side.h"

namespace dance {
namespace {

// Builds one object from a piece of scene file, lets it run and looks at what its components did.
// The system facts are global and a test may change them, so they are copied when the fixture is
// made and put back in TearDown.
struct SceneParts : ScriptSide {
  SystemFacts before = systemFacts;
  void TearDown() override {
    systemFacts = before;
    ScriptSide::TearDown();
  }
  /// Makes an object "Part" with these components, which are given in a scene file's form.
  static SceneObject& part(const std::string& components) {
    // The text lands inside a list, so it may hold several components with commas between them.
    // The object is found again by its name, which is why the tests that build several parts
    // destroy one before they make the next.
    buildScene("parts", R"({"objects": [{"name": "Part", "components": [)" + components + "]}]}", {});
    return *SceneObject::find("Part");
  }
};

// The rate is width by height. 1280 / 720 is about 1.78 and fits both entries, so the first one
// wins. 1280 / 800 = 1.6 fits neither and leaves the object alone. 1800 / 1000 = 1.8 is the first
// entry's MaxRate, which no longer belongs to it, so the second entry applies.
TEST_F(SceneParts, StagesStandByTheDisplaysShape) {
  const struct {
    int width, height;
    Vector3 place, scale;
  } cases[] = {{1280, 720, {1, 0, 0}, {1, 1, 1}}, {1280, 800, {}, {1, 1, 1}}, {1800, 1000, {2, 0, 0}, {3, 3, 3}}};
  for (auto& c : cases) {
    systemFacts.screenWidth = c.width;
    systemFacts.screenHeight = c.height;
    auto& stage = part(R"({"class": "StageAlign", "AlignList": [
      {"class": "StageAlign.StageAlignTransform", "MinRate": 1.7, "MaxRate": 1.8, "Pos": [1, 0, 0]},
      {"class": "StageAlign.StageAlignTransform", "MinRate": 1.7, "MaxRate": 2.2, "Pos": [2, 0, 0], "Scale": [3, 3, 3]}]})");
    EXPECT_EQ(stage.get_transform()->get_localPosition(), c.place) << c.width;
    EXPECT_EQ(stage.get_transform()->get_localScale(), c.scale) << c.width;
    SceneObject::destroyAtOnce(&stage);
  }
}

// Nine frames of 0.1 seconds at a speed of 20 turn by 18 degrees backwards, hence 342. The axis
// (0, 0, 2) gives the same 18 degrees, so its length must not count. ResRotate moves the object a
// quarter circle round its parent and leaves its own angles at 0.
TEST_F(SceneParts, TurnByThemselves) {
  const struct {
    const char* component;
    Vector3 angles, place;  // after 0.9 seconds; at first it is one metre to the parent's right
  } cases[] = {
      {R"({"class": "AutoRotation", "Speed": 20})", {0, 342, 0}, {1, 0, 0}},
      {R"({"class": "AutoRotation", "Speed": 20, "RotationAxes": [0, 0, 2]})", {0, 0, 342}, {1, 0, 0}},
      {R"({"class": "SelfRotate", "speed": 9})", {0, 0, 337.5f}, {1, 0, 0}},
      {R"({"class": "ResRotate"})", {0, 0, 0}, {0, 0, -1}},
  };
  for (auto& c : cases) {
    auto& object = part(c.component);
    auto& parent = SceneObject::create("Parent");
    // Away from the origin, so that a circle round the world's centre instead of the parent would
    // show.
    parent.get_transform()->set_localPosition({5, 5, 5});
    object.setParent(&parent, false);
    object.get_transform()->set_localPosition({1, 0, 0});
    for (int i = 0; i < 9; ++i) Engine::runFrame(0.1);
    const glm::vec3 turn = object.get_transform()->get_localEulerAngles(), place = object.get_transform()->get_localPosition();
    // Brings the difference into the range from -180 to 180 before it is measured. An angle of
    // 359.995 where 0 is expected gives 539.995, then 179.995, then -0.005, and not almost a full
    // turn.
    EXPECT_LT(glm::length(glm::mod(turn - glm::vec3(c.angles) + 180.f, 360.f) - 180.f), 0.01f) << c.component;
    EXPECT_LT(glm::distance(place, glm::vec3(c.place)), 1e-4f) << c.component;
    SceneObject::destroyAtOnce(&parent);
  }
  // Without a parent there is nothing to circle round, so the object has to stay where it is.
  auto& alone = part(R"({"class": "ResRotate"})");
  alone.get_transform()->set_localPosition({1, 0, 0});
  wait(1);
  EXPECT_EQ(alone.get_transform()->get_localPosition(), Vector3(1, 0, 0));
}

// The third case is switched off by others and must still come on, so the time has to run on for
// an inactive object. In the last case 0.005 seconds are over within the first frame and yet the
// object stays on: so short a time counts as none.
TEST_F(SceneParts, SwitchTheirObjectsOnAndOff) {
  const struct {
    const char* component;
    bool atFirst, off, later;  // on in the first frame; switched off then by others; on after a second
  } cases[] = {
      {R"({"class": "MakeitDisable"})", false, false, false},
      {R"({"class": "AutoActive", "mTime": 0.5})", true, false, false},
      {R"({"class": "AutoActive", "mTime": 0.5, "mActive": true})", true, true, true},
      {R"({"class": "AutoActive", "mTime": 0.005})", true, false, true},
  };
  for (auto& c : cases) {
    auto& object = part(c.component);
    wait(1);
    EXPECT_EQ(object.get_activeSelf(), c.atFirst) << c.component;
    if (c.off) object.SetActive(false);
    wait(7);
    EXPECT_EQ(object.get_activeSelf(), c.later) << c.component;
    SceneObject::destroyAtOnce(&object);
  }
}

// Number 3 is a real picture 5 wide, 4 a file that is no picture, 5 has no file, and -1 must not
// even ask for a path. The file names end in ASSET_EXT because the replaced function appends the
// text of the kind it is given.
TEST_F(SceneParts, ShowDownloadedPictures) {
  const TempFolder folder;
  const auto save = [&](const char* name, const Bytes& bytes) {
    std::ofstream(folder / name, std::ios::binary) << std::string(bytes.begin(), bytes.end());
  };
  save("ShowPicture_3ASSET_EXT", encodePng(*make<Picture>(5, 7)));
  save("ShowPicture_4ASSET_EXT", {1, 2, 3});
  setGlobal("folder", "file://" + folder.path + "/");
  lua(R"(Host.replace(Host.AssetPath, 'GetAssetDownloadWWWPath', function(_, name, kind)
    say(name)
    return folder .. name .. tostring(kind)
  end))");
  const struct {
    int number, width;
    const char* asks;
  } cases[] = {{-1, 0, ""}, {3, 5, "ShowPicture_3"}, {4, 0, "ShowPicture_4"}, {5, 0, "ShowPicture_5"}};
  for (auto& c : cases) {
    auto& frame = part(R"({"class": "MeshRenderer", "sharedMaterial": {"class": "Material"}},
                          {"class": "PlayShowPicture", "PictureNameIndex": )" + std::to_string(c.number) + "}");
    const auto shown = [&] { return frame.component<MeshRenderer>()->sharedMaterial->texture; };
    // A picture that should arrive gets up to 5000 frames and ends the loop as soon as it is
    // there. The others get 50, since their loop has nothing to stop for.
    for (int i = 0; i < (c.width ? 5000 : 50) && !shown(); ++i) {
      Engine::runFrame(0.01);
      // Loading takes real time, which the engine's simulated seconds don't provide.
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(take(), c.asks);
    EXPECT_EQ(shown() ? shown()->get_width() : 0, c.width) << c.number;
    // This reference outlasts the component. The check below therefore shows that the texture
    // itself was destroyed, not just taken off the material.
    const Shared<Texture> texture = shown();
    SceneObject::destroyAtOnce(frame.component(*ClassRegistry::find("PlayShowPicture")));
    EXPECT_FALSE(texture) << "it ends with the component";
    SceneObject::destroyAtOnce(&frame);
  }
}

// The first entry names no renderer and must be passed over without keeping the second from the
// wall.
TEST_F(SceneParts, SurfacesTakeTheirPaintedLight) {
  buildScene("hall", R"({"objects": [
    {"name": "Wall", "components": [{"class": "MeshRenderer"}]},
    {"name": "Light", "components": [{"class": "SceneLightMapInfo", "m_LightMapInfo": [
      {"class": "SceneLightMapInfo.SaveLightMapInfo", "LightMapIndex": 1},
      {"class": "SceneLightMapInfo.SaveLightMapInfo", "TheRenderer": "@/Wall:MeshRenderer", "LightMapIndex": 2,
       "LightMapScaleOffset": [0.5, 0.25, 0, 0.75]}]}]}]})", {});
  wait(1);
  const auto& wall = *SceneObject::find("Wall")->component<MeshRenderer>();
  EXPECT_EQ(wall.lightmap, 2);
  EXPECT_EQ(wall.lightmapPlace, Vector4(0.5f, 0.25f, 0, 0.75f));
}

// Body brings 2 parts, Hair 1 and Shoes 3, which makes 6 parts of 3 indices each. Spare is
// inactive and stays out, and Hat has no mesh to give. The result is shown by Body, while Hair and
// Shoes are switched off.
TEST_F(SceneParts, AvatarsBecomeOneMesh) {
  auto& avatar = part(R"({"class": "MeshCombineEditorView"})");
  const auto add = [&](const char* name, std::vector<int> parts) -> SceneObject& {
    auto& object = SceneObject::create(name, &avatar);
    auto& mesh = *(object.add<MeshRenderer>().mesh = make<Mesh>());
    mesh.vertices = {{0, 0, 0}, {0, 1, 0}, {1, 1, 0}};
    // A mesh with an empty list of parts still gets one triangle and has to count as one part when
    // the meshes are joined.
    for (int i = 0; i < std::max(1, int(parts.size())); ++i) mesh.triangles.insert(mesh.triangles.end(), {0, 1, 2});
    mesh.parts = std::move(parts);
    return object;
  };
  SceneObject::create("Hat", &avatar).add<MeshRenderer>();  // its mesh hasn't been loaded yet
  auto &body = add("Body", {3, 3}), &hair = add("Hair", {}), &shoes = add("Shoes", {3, 3, 3}), &spare = add("Spare", {3});
  spare.SetActive(false);
  // Keeps the old mesh alive for the comparison below: Body must get a new mesh, and the old one
  // must keep its 2 parts.
  const auto before = body.component<MeshRenderer>()->mesh;
  wait(1);
  const auto& whole = *body.component<MeshRenderer>()->mesh;
  EXPECT_EQ(whole.parts, std::vector<int>(6, 3));
  EXPECT_EQ(before->parts.size(), 2) << "others may show it";
  EXPECT_TRUE(body.get_activeSelf());
  EXPECT_FALSE(hair.get_activeSelf() || shoes.get_activeSelf());
}

}  // namespace
}  // namespace dance
