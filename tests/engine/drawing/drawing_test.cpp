// Draws scenes offscreen and looks at the picture.
#include <SDL.h>
#include <dlfcn.h>
#include <imgui.h>

#include <cstring>
#include <deque>

#include "engine/drawing/camera.h"
#include "engine/drawing/fog.h"
#include "engine/drawing/input.h"
#include "engine/drawing/lightmaps.h"
#include "engine/drawing/window.h"
#include "engine/engine.h"
#include "engine/system_facts.h"
#include "engine/text_entry/input_method.h"
#include "engine/text_entry/screen_keyboard.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/physics/pointed.h"
#include "engine/ui/slider.h"
#include "heard_log.h"
#include "script.h"

/// The window gets these events before SDL's own. SDL_PushEvent can't take texts where SDL 2 runs on SDL 3.
static std::deque<SDL_Event> happened;
// Defined in the program itself, this takes the place of SDL's function for callers that link to
// it dynamically, and dlsym with RTLD_NEXT finds the real one. Queued events go out first, one a
// call; once the queue is empty, SDL's own follow.
extern "C" int SDL_PollEvent(SDL_Event* event) {
  static const auto next = reinterpret_cast<decltype(&SDL_PollEvent)>(dlsym(RTLD_NEXT, "SDL_PollEvent"));
  if (happened.empty()) return next(event);
  *event = happened.front();
  happened.pop_front();
  return 1;
}

static int endings = 0;  // how often the input method was ended
// Counts the call and then passes it on, so the input method really ends. TheWindowHearsThePlayer
// compares the count before and after two frames.
extern "C" void SDL_StopTextInput() {
  ++endings;
  reinterpret_cast<decltype(&SDL_StopTextInput)>(dlsym(RTLD_NEXT, "SDL_StopTextInput"))();
}

namespace dance {
namespace {

class TestConsole : public Component {
  PLAIN_CLASS(TestConsole, Component)
 public:
  void OnGUI() override {
    ImGui::SetNextWindowPos({10, 10});
    ImGui::Begin("Console 日志");
    ImGui::Text("fps 60 你好");
    if (ImGui::Button("Clear")) ++clicks;
    button = ImGui::GetItemRectMin();
    // Thrown between Begin and End, so ImGui's window is still open when the engine gets control
    // back, and the next frame has to draw all the same.
    if (fails) throw std::runtime_error("an accident");
    ImGui::End();
  }
  bool fails = false;
  int clicks = 0;
  ImVec2 button;
};
MEMBERS(TestConsole) { return {}; }

class Drawing : public testing::Test {
 protected:
  static void SetUpTestSuite() { window::open(320, 180, false); }
  void SetUp() override {
    systemFacts.screenWidth = 320;
    systemFacts.screenHeight = 180;
  }
  // Scene objects and touches must not reach the next test. The fog and window::mayClose are not
  // reset here, so a test that sets them has to put them back itself.
  void TearDown() override {
    Engine::clear();
    input = {};
  }

  /// Makes a camera that shows layer 5, one unit to the pixel, with the origin at its centre.
  static Camera& screenCamera() {
    auto& camera = SceneObject::create("Camera").add<Camera>();
    camera.get_transform()->set_localPosition({0, 0, -100});
    camera.orthographic = true;
    // This is half the height of the view: 90 units up and 90 down fill 180 pixels. An element at
    // (x, y) therefore appears around pixel (160 + x, 90 + y), counted from the lower left.
    camera.orthographicSize = 90;
    camera.layers = 1 << 5;
    camera.depth = 1;
    return camera;
  }
  template <class T>
  static T& element(Vector3 place, SceneObject* parent = nullptr) {
    auto& object = SceneObject::create(std::string(classOf<T>().name), parent);
    object.set_layer(5);
    object.get_transform()->set_localPosition(place);
    return object.add<T>();
  }
  static std::string at(int x, int y) {
    const Color c = window::picture()->GetPixel(x, y);
    char text[16];
    // Adding 0.5 rounds to the nearest step: 0.5 * 255 + 0.5 is 128, which is written as 80.
    std::snprintf(text, sizeof text, "%02x%02x%02x", int(c.r * 255 + 0.5f), int(c.g * 255 + 0.5f), int(c.b * 255 + 0.5f));
    return text;
  }
  static void frame() { Engine::runFrame(0.016); }
  /// Makes a white surface, 10 units ahead of the camera.
  static MeshRenderer& surface(Vector2 size) {
    auto& shown = element<MeshRenderer>({0, 0, -90});
    shown.get_transform()->set_localScale({size.x, size.y, 1});
    shown.mesh = &Mesh::square();
    shown.get_material()->set_shaderName("Unlit");
    return shown;
  }
};

TEST_F(Drawing, CamerasShowTheirLayersInOrder) {
  auto& view = SceneObject::create("View").add<Camera>();
  view.color = {0, 0, 1, 1};
  // Bit 0 alone: the floor, which is given no layer, is shown here, while the elements on layer 5
  // are left to the other camera.
  view.layers = 1;
  view.get_transform()->set_localPosition({0, 2, -6});
  auto& floor = SceneObject::create("Floor").add<MeshRenderer>();
  floor.mesh = make<Mesh>();
  floor.mesh->vertices = {{-40, 0, -4}, {-40, 0, 40}, {40, 0, 40}, {40, 0, -4}};
  floor.mesh->uv = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
  floor.mesh->triangles = {0, 1, 2, 0, 2, 3};
  auto halves = make<Picture>(2, 1, PictureFormat::RGB24);
  halves->smooth = false;
  halves->SetPixels(0, 0, 2, 1, {{1, 0, 0}, {0, 1, 0}});
  halves->Apply();
  floor.get_material()->set_shaderName("Unlit");
  floor.get_material()->texture = halves;

  auto& screen = screenCamera();
  // Keeps the colours that the first camera drew and clears only the depth, so the floor can't
  // hide the interface.
  screen.clear = CameraClear::DepthOnly;
  auto& title = element<Label>({0, 70});
  title.text = "舞蹈";
  title.fontSize = 40;
  auto& bar = element<Slider>({0, -60});
  bar.width = 200;
  bar.height = 10;
  bar.color = {0, 0, 0, 1};
  bar.barColor = {1, 1, 0, 1};
  // The bar spans x from 60 to 260, so a quarter fills it up to 110: pixel 80 is yellow and pixel
  // 140 is black.
  bar.set_value(0.25f);
  frame();
  EXPECT_EQ(at(160, 120), "0000ff") << "background";
  EXPECT_EQ(at(100, 60) + at(220, 60), "ff000000ff00") << "the floor's left and right half";
  EXPECT_EQ(at(80, 30) + at(140, 30), "ffff00000000") << "the bar's full and empty part";
  int lit = 0;
  const auto picture = window::picture();
  for (const Color& c : picture->GetPixels(120, 140, 80, 40)) lit += c.r > 0.9f && c.g > 0.9f;
  EXPECT_GT(lit, 300) << "two characters in white";
  screen.owner().SetActive(false);
  floor.owner().set_layer(1);
  frame();
  EXPECT_EQ(at(100, 60) + at(80, 30), "0000ff0000ff");
}

TEST_F(Drawing, NearerPicturesCoverFartherOnesAndLaterOnesEqualOnes) {
  screenCamera();
  element<Image>({0, 0, 5}).color = {1, 0, 0, 1};
  element<Image>({20, 0, 0}).color = {0, 1, 0, 1};
  element<Image>({40, 0, 5}).color = {0, 0, 1, 1};
  element<Image>({0, 40, 0}).color = {1, 1, 1, 0.5f};
  frame();
  // Here only the red picture and the half transparent white one overlap: 0.5 * 1 + 0.5 * 0 gives
  // 80 for green and blue.
  EXPECT_EQ(at(115, 90), "ff8080");
  EXPECT_EQ(at(145, 60), "00ff00");
  EXPECT_EQ(at(240, 60), "0000ff");
}

TEST_F(Drawing, TargetsShowWhatTheirCamerasSawLast) {
  screenCamera();
  auto& view = screenCamera();
  // With the smaller depth this camera draws first, so the screen shows its picture of the same
  // frame. It sees layer 5 too, and so the mirror itself, which can then only hold the picture of
  // the frame before.
  view.depth = 0;
  view.color = {1, 0, 0, 1};
  view.target = make<RenderTarget>(32, 18);
  auto& mirror = element<Image>({0, 0});  // half as bright, in the middle of the view that it shows
  mirror.picture = view.target;
  mirror.color = {0.5f, 0.5f, 0.5f, 1};
  frame();
  EXPECT_EQ(at(115, 90) + at(160, 90), "800000800000");
  frame();
  // The target is now red at its edge and half red in the middle, where the mirror was drawn with
  // the first picture. Halved again on the screen, that gives 80 and 40.
  EXPECT_EQ(at(115, 90) + at(160, 90), "800000400000") << "the view's own last picture is in it";
  view.set_enabled(false);
  view.target->Resize(16, 9);
  frame();
  EXPECT_EQ(at(115, 90), "000000") << "clear after a change of size";
}

TEST_F(Drawing, TargetsWithoutAPictureLeaveTheRestOfTheViewAsItIs) {
  screenCamera();
  // No camera draws into this target. It lies farther away than the green image, so its turn comes
  // first, and passing over it must not end the drawing.
  element<Image>({-50, 0, 1}).picture = make<RenderTarget>(32, 18);
  auto& later = element<Image>({50, 0, 0});
  later.color = {0, 1, 0, 1};
  frame();
  EXPECT_EQ(at(210, 90), "00ff00");
}

TEST_F(Drawing, FogHidesWhatIsFarAwayButNotTheInterface) {
  screenCamera().color = {0, 0, 1, 1};
  auto& shown = surface({100, 100});
  // The surface is white and 10 units away, and the fog adds no green, so the green channel is the
  // share that the fog leaves. Linear from 5 to 15 leaves (15 - 10) / 10 = 0.5. Where start equals
  // end there is no range to divide by, and the fog begins as a wall behind or before the surface.
  // The other two give exp(-0.693) and exp(-0.833 * 0.833), both about 0.5.
  const struct {
    Fog fog;
    float seen;
  } cases[] = {
      {{}, 1},
      {{true, {}, FogMode::Linear, 9, 5, 15}, 0.5f},
      {{true, {}, FogMode::Linear, 9, 12, 12}, 1},
      {{true, {}, FogMode::Linear, 9, 8, 8}, 0},
      {{true, {}, FogMode::Exponential, 0.0693f}, 0.5f},
      {{true, {}, FogMode::ExponentialSquared, 0.0833f}, 0.5f},
  };
  for (auto& each : cases) {
    fog = each.fog;
    frame();
    EXPECT_NEAR(window::picture()->GetPixel(160, 90).g, each.seen, 0.01f) << nameOf(fog.mode) << fog.start;
  }
  // This fog hides everything from distance 2 on, but the interface's shader takes no part in it.
  fog = {true, {}, FogMode::Linear, 1, 1, 2};
  shown.get_material()->set_shaderName("Unlit/Transparent Colored");
  frame();
  EXPECT_EQ(at(160, 90), "ffffff");
  fog = {};
}

TEST_F(Drawing, PaintedLightFallsOntoMeshesFromTheirPartOfIt) {
  screenCamera();
  auto halves = make<Picture>(2, 1);
  halves->smooth = false;
  halves->SetPixels(0, 0, 2, 1, {{1, 0, 0}, {0, 1, 0}});
  auto& lightmaps = SceneObject::create("Hall").add<Lightmaps>();
  lightmaps.pictures = {nullptr, halves};
  auto& shown = surface({100, 100});
  const auto seen = [&](int lightmap, Vector4 place) {
    shown.lightmap = lightmap;
    shown.lightmapPlace = place;
    frame();
    return at(120, 90) + " " + at(200, 90);
  };
  EXPECT_EQ(seen(1, {1, 1, 0, 0}), "ff0000 00ff00");
  // The place holds a scale in x and y and an offset in z and w. Here u becomes 0.5 * u + 0.5, so
  // the left pixel moves from about 0.1 to 0.55 and both read the green half.
  EXPECT_EQ(seen(1, {0.5f, 1, 0.5f, 0}), "00ff00 00ff00");
  for (const int missing : {-1, 0, 2}) EXPECT_EQ(seen(missing, {1, 1, 0, 0}), "ffffff ffffff") << missing;
  lightmaps.set_enabled(false);
  EXPECT_EQ(seen(1, {1, 1, 0, 0}), "ffffff ffffff");
}

TEST_F(Drawing, JoinedMeshesHaveAMaterialForEachPart) {
  screenCamera();
  auto& shown = surface({20, 20});
  const auto joined = make<Mesh>();
  // Each entry becomes a part, even one without a mesh or one that asks for a part its source
  // lacks, so the last square is part 3.
  joined->Join({{.mesh = &Mesh::square(), .position = {-2, 0}}, {}, {.mesh = &Mesh::square(), .part = 1}, {.mesh = &Mesh::square()}});
  Mesh* const itself = joined;
  // The mesh is joined from itself, so its old parts have to be read before the new ones replace
  // them.
  joined->Join({{.mesh = itself}, {.mesh = itself, .part = 3}, {.mesh = itself, .part = 3, .position = {2, 0}, .scale = {2, 1, 1}}});
  ASSERT_EQ(joined->get_partCount(), 3);
  EXPECT_EQ(joined->vertices.size(), 12) << "each part has what it needs";
  shown.mesh = joined;
  auto green = make<Material>(Shader::Find("Unlit"));
  green->color = {0, 1, 0, 1};
  shown.partMaterials = {green};
  frame();
  // At 20 pixels a unit the parts cover 110 to 130, 150 to 170 and 180 to 220. partMaterials
  // begins with part 1, which is green; part 2 has no entry and is white like part 0.
  EXPECT_EQ(at(120, 90) + at(140, 90) + at(160, 90) + at(185, 90) + at(215, 90), "ffffff00000000ff00ffffffffffff");
  joined->parts = {6, 60};
  joined->Apply();
  HeardLog log;
  frame();
  frame();
  EXPECT_EQ(log.lines, "/MeshRenderer (MeshRenderer): a part reaches beyond the triangles\n");
}

TEST_F(Drawing, ButtonsAnswerClicksUnlessCovered) {
  screenCamera();
  auto& button = element<Button>({0, 0});
  element<Label>({0, 0}, &button.owner()).text = "OK";
  int clicks = 0;
  button.clicked.add([&] { ++clicks; });
  const auto click = [](Vector2 down, Vector2 up) {
    input.press(1, down);
    frame();
    input.release(1, up);
    frame();
  };
  click({160, 90}, {170, 95});
  EXPECT_EQ(clicks, 1);
  click({160, 90}, {300, 90});
  click({300, 90}, {160, 90});
  EXPECT_EQ(clicks, 1) << "pressed or let go elsewhere";
  auto& box = element<Image>({0, 0, -1});
  click({160, 90}, {160, 90});
  EXPECT_EQ(clicks, 1) << "covered";
  box.owner().SetActive(false);
  // Both arrive before a frame has run, so the release must not wipe out the press.
  input.press(1, {160, 90});
  input.release(1, {160, 90});
  frame();
  frame();
  EXPECT_EQ(clicks, 2) << "within one frame";
  EXPECT_TRUE(input.touches.empty());
  // Adding 10 tells the buttons apart: 2 + 1 + 10 = 13 only if each finger worked its own button
  // once.
  element<Button>({100, 0}).clicked.add([&] { clicks += 10; });
  input.press(1, {160, 90});
  input.press(2, {260, 90});
  frame();
  input.release(1, {160, 90});
  input.release(2, {260, 90});
  frame();
  EXPECT_EQ(clicks, 13) << "two fingers";
}

TEST_F(Drawing, FingersMeetTheNearestColliderFirst) {
  auto& camera = screenCamera();
  const auto box = [](Vector3 place, int layer) {
    auto& object = SceneObject::create("Box");
    object.set_layer(layer);
    object.get_transform()->set_localPosition(place);
    object.add<BoxCollider>().size = {50, 50, 0};
    return &object;
  };
  auto *far = box({0, 0, 5}, 5), *near = box({10, 0, -5}, 5), *aside = box({100, 0}, 5);
  box({0, 0, -20}, 4);   // on a layer that the camera does not show
  box({0, 0, -200}, 5);  // behind the camera
  box({0, 0, -30}, 5)->get_transform()->set_localScale({0, 0, 1});  // scaled to nothing, so it can't be hit
  const auto met = [&](Vector2 place) {
    std::vector<SceneObject*> objects;
    for (auto& hit : pointed::colliders(camera, place)) objects.push_back(&hit.collider->owner());
    return objects;
  };
  EXPECT_EQ(met({160, 90}), std::vector({near, far}));
  EXPECT_EQ(met({260, 90}), std::vector({aside}));
  EXPECT_EQ(met({160, 10}), std::vector<SceneObject*>());
}

TEST_F(Drawing, ScreenPointsGoBothWays) {
  auto& camera = SceneObject::create("View").add<Camera>();
  camera.get_transform()->set_localPosition({1, 2, 3});
  camera.get_transform()->set_localEulerAngles({10, 20, 0});
  for (const bool orthographic : {false, true}) {
    camera.orthographic = orthographic;
    // screen.z carries the distance ahead of the camera, without which ScreenToWorld could not
    // find the same point again.
    const glm::vec3 screen = camera.WorldToScreen({2, 3, 20}), back = camera.ScreenToWorld(screen);
    EXPECT_LT(glm::distance(back, glm::vec3(2, 3, 20)), 1e-3f);
    const Ray ray = camera.ScreenRay(screen);
    const glm::vec3 to = glm::vec3(2, 3, 20) - glm::vec3(ray.origin);
    EXPECT_LT(glm::length(glm::cross(glm::normalize(to), glm::vec3(ray.direction))), 1e-3f);
  }
  auto& flat = SceneObject::create("Flat").add<Camera>();
  flat.orthographic = true;
  flat.orthographicSize = 90;  // a unit is a pixel
  // The comparison is exact, without a tolerance: x = 200 gives (40, -70, 0). The remainder runs
  // through all 180 rows as well.
  for (int x = 0; x < 320; ++x) EXPECT_EQ(flat.ScreenToWorld({float(x), float(x % 180), 0}), Vector3(x - 160, x % 180 - 90, 0)) << x;
  camera.orthographic = false;
  const glm::vec3 ahead = glm::vec3(1, 2, 3) + glm::vec3(glm::quat(camera.get_transform()->get_rotation()) * glm::vec3(0, 0, 7));
  const Vector3 middle = camera.WorldToScreen(ahead);
  EXPECT_NEAR(middle.x, 160, 1e-2);
  EXPECT_NEAR(middle.y, 90, 1e-2);
  EXPECT_NEAR(middle.z, 7, 1e-4);
}

TEST_F(Drawing, ConsolesDrawOverEverything) {
  auto& console = SceneObject::create("Console").add<TestConsole>();
  frame();
  HeardLog log;
  console.fails = true;  // and leaves its window open
  frame();
  console.fails = false;
  EXPECT_EQ(log.lines, "/Console (TestConsole): an accident\n");
  frame();
  EXPECT_NE(at(30, 165), "000000");
  // Input counts y from the bottom and ImGui from the top, hence 180 - y. The 5 pixels lead from
  // the corner into the button.
  input.press(-1, {console.button.x + 5, 180 - console.button.y - 5});
  frame();
  input.release(-1, {console.button.x + 5, 180 - console.button.y - 5});
  frame();
  frame();
  EXPECT_EQ(console.clicks, 1);
}

TEST_F(Drawing, TheWindowHearsThePlayer) {
  const auto happens = [](Uint32 type, const auto& fill) {
    SDL_Event event{};
    event.type = type;
    fill(event);
    happened.push_back(event);
  };
  // SDL gives fingers as shares of the window from its top left corner: y = 0.25 becomes 180 *
  // 0.75 = 135 from the bottom.
  happens(SDL_FINGERDOWN, [](SDL_Event& e) { e.tfinger.x = 0.5f, e.tfinger.y = 0.25f; });
  input.acceleration = {};
  const int up = SDL_GetDisplayOrientation(0) == SDL_ORIENTATION_LANDSCAPE ? 0 : 1;  // the axis, when it is held upright
  // A sensor at rest reports the push against gravity, so +g on the upright axis has to become (0,
  // -1, 0).
  happens(SDL_SENSORUPDATE, [=](SDL_Event& e) { e.sensor.data[up] = SDL_STANDARD_GRAVITY; });
  const auto key = [&](SDL_Keycode code, Uint16 with = 0) {
    happens(SDL_KEYDOWN, [=](SDL_Event& e) { e.key.keysym.sym = code, e.key.keysym.mod = with; });
  };
  SDL_SetClipboardText("one\r\ntwo");
  happens(SDL_TEXTINPUT, [](SDL_Event& e) { std::strcpy(e.text.text, "é"); });
  // Backspace takes away the whole é, though it has two bytes. A plain v types nothing, as text
  // comes with SDL_TEXTINPUT. Ctrl+V pastes, with the line break turned into one space, and Enter
  // finishes.
  key(SDLK_BACKSPACE), key(SDLK_v), key(SDLK_v, KMOD_LCTRL), key(SDLK_KP_ENTER);
  const auto keyboard = Keyboards::inUse->open(u"", {});
  frame();
  EXPECT_EQ(keyboard->text, u"one two");
  EXPECT_TRUE(keyboard->done);
  EXPECT_EQ(input.touches.size(), 1);
  EXPECT_EQ(input.pointer, (Vector2{160, 135}));
  EXPECT_EQ(input.acceleration, Vector3(0, -1, 0));
  happens(SDL_TEXTEDITING, [](SDL_Event& e) { std::strcpy(e.edit.text, "ni"); });
  frame();
  EXPECT_EQ(inputMethod.composed, u"ni");
  // SDL allocates the text of this event and leaves it to the receiver to free, so a literal would
  // not do here.
  happens(SDL_TEXTEDITING_EXT, [](SDL_Event& e) { e.editExt.text = SDL_strdup("ni hao"); });  // long texts come this way
  frame();
  EXPECT_EQ(std::exchange(inputMethod.composed, {}), u"ni hao");  // a field that takes the text clears it, too
  frame();
  const auto next = Keyboards::inUse->open(u"", {});
  // "ni " and "hao" make up the composed text that was just taken, so they are swallowed, and only
  // the third text is new.
  for (const char* text : {"ni ", "hao", "ni"}) happens(SDL_TEXTINPUT, [=](SDL_Event& e) { std::strcpy(e.text.text, text); });
  frame();
  EXPECT_EQ(next->text, u"ni") << "what the input method still writes of it would be there twice";
  const int before = endings;
  inputMethod = {};
  inputMethod.on = true;  // the player goes on in another field
  frame();
  frame();
  EXPECT_EQ(endings, before + 1) << "or what the input method hasn't shown the game would go there";
  next->active = false;
  for (const bool saved : {false, true}) {
    const auto before = std::exchange(window::mayClose, [=] { return saved; });
    happens(SDL_QUIT, [](SDL_Event&) {});
    frame();
    EXPECT_EQ(Engine::quitting(), saved);
    window::mayClose = before;
  }
}

TEST_F(Drawing, BadShadersAndMeshesAreReported) {
  EXPECT_THROW(make<Material>(std::string("vec4 shade() { return nothing; }")), std::invalid_argument);
  auto made = make<Material>(std::string("#pragma queue 3100\nvec4 shade() { return vec4(0, 1, 1, 1); }"));
  EXPECT_EQ(made->queue(), 3100);
  screenCamera();
  auto& broken = element<MeshRenderer>({0, 0});
  broken.mesh = make<Mesh>();
  // Indices without vertices have to be caught before they are drawn. The renderer is reported
  // once in two frames, and the image in the same place still appears.
  broken.mesh->triangles = {0, 1, 2};
  auto& good = element<Image>({0, 0});
  good.set_material(made);
  HeardLog log;
  frame();
  frame();
  EXPECT_EQ(log.lines, "/MeshRenderer (MeshRenderer): a triangle names vertex 0 of 0\n");
  EXPECT_EQ(at(160, 90), "00ffff");
}

}  // namespace
}  // namespace dance
