// What scripts do with scene objects through plain numbers.
#include "engine/animation/animation.h"
#include "engine/animation/animator.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/input.h"
#include "engine/drawing/picture_files.h"
#include "engine/engine.h"
#include "engine/physics/character_controller.h"
#include "engine/physics/queries.h"
#include "engine/system_facts.h"
#include "engine/ui/image.h"
#include "media/pictures/texture_trandform_render.h"
#include "script.h"

namespace dance {
namespace {

class TestReceiver : public Component {
  PLAIN_CLASS(TestReceiver, Component)
 public:
  void hear() { heard += "()"; }
  void hearText(std::string text) { heard += "(" + text + ")"; }
  static inline std::string heard;
};
MEMBERS(TestReceiver) { return {HIDDEN(hear), HIDDEN(hearText)}; }

class SceneFacades : public testing::Test {
 protected:
  void SetUp() override {
    vm::close();
    auto& a = SceneObject::create("A");
    auto& b = SceneObject::create("B", &a);
    auto& gone = SceneObject::create("Gone");
    setGlobal("a", &a);
    setGlobal("b", &b);
    setGlobal("gone", &gone);
    SceneObject::destroyAtOnce(&gone);
    lua("T, O = LuaTransformUtility, LuaGameObjectUtility\n"
        "function near(...) local t = {} for i, v in ipairs({...}) do t[i] = string.format('%.3f', v):gsub('^%-(0%.0+)$', '%1') end return table.concat(t, ' ') end");
  }
  void TearDown() override {
    Engine::clear();
    vm::close();
  }
};

TEST_F(SceneFacades, TransformsAsNumbers) {
  const struct {
    const char *code, *want;
  } cases[] = {
      {"return O.IsNull(nil), O.IsNull(gone), O.IsNull(a), O.Equality(a, a), O.Equality(nil, gone), O.Equality(a, b)", "1 1 0 1 1 0"},
      {"return O.GetWorldRotation(a)", "0.0 0.0 0.0 1.0"},
      {"O.SetLocalPosition(a, 1, 2, 3) O.SetLocalPosition(b, 0, 0, 5) return T.GetWorldPosition(b.transform)", "1.0 2.0 8.0"},
      {"O.SetWorldEulerAngles(a, 0, 90, 0) return near(O.GetWorldPosition(b))", "6.000 2.000 3.000"},
      {"return near(O.Forward(a)), near(O.Right(a)), near(O.Up(b))", "1.000 0.000 0.000 0.000 0.000 -1.000 0.000 1.000 0.000"},
      {"O.Translate2(a, 1, 0, 0, 0) O.Translate1(a, 1, 0, 0) return near(O.GetWorldPosition(a))", "2.000 2.000 2.000"},
      {"O.Translate3(b, 0, 0, 1, a.transform) O.Translate3(b, 0, 1, 0, nil) return near(O.GetLocalPosition(b))", "0.000 1.000 6.000"},
      {"O.SetLocalScale(a, 2, 3, 4) return near(O.LossyScale(a)), O.LossyScale_y(a) == select(2, O.LossyScale(a))", "2.000 3.000 4.000 true"},
      {"return near(O.InverseTransformPoint(b, O.TransformPoint(b, 1, 2, 3))), near(T.InverseTransformVector(b.transform, T.TransformVector(b.transform, 1, 2, 3)))",
       "1.000 2.000 3.000 1.000 2.000 3.000"},
      {"return near(O.TransformDirection(a, 0, 0, 7))", "7.000 0.000 0.000"},
      {"O.SetLocalScale(a, 1, 1, 1) local x, y, z = O.GetWorldPosition(b) T.SetParent(b.transform, nil) return near(O.GetWorldPosition(b)) == near(x, y, z), b.transform.parent",
       "true nil"},
      {"O.SetWorldPosition(b, 0, 0, 0) O.LookAt1(b, 5, 0, 0) return near(O.GetWorldEulerAngles(b)), near(T.GetLocalEulerAnglesY(b.transform))", "0.000 90.000 0.000 90.000"},
      {"O.Rotate3(b, 0, 1, 0, 90) return near(O.GetWorldEulerAngles(b))", "0.000 180.000 0.000"},
      {"O.Rotate1(b, 0, 90, 0) O.Rotate2(b, 0, 0, 90, 0) return near(O.Right(b))", "0.000 0.000 1.000"},
      {"O.SetWorldPosition(b, 2, 0, 0) O.RotateAround(b, 1, 0, 0, 0, 1, 0, 180) return near(O.GetWorldPosition(b))", "0.000 0.000 0.000"},
      {"T.SetForward(b.transform, 0, -3, 0) return near(O.Forward(b))", "0.000 -1.000 0.000"},
      {"return pcall(O.GetWorldPosition, nil)", "false there is no SceneObject"},
      {"return pcall(O.GetWorldPosition, gone)", "false there is no SceneObject"},
      {"return pcall(T.GetWorldPosition, a)", "false Transform expected, got SceneObject"},
      {"O.SetLocalPosition(a, 4) return O.GetLocalPosition(a)", "4.0 0.0 0.0"},  // a missing number reads as 0
      {"O.SetLocalRotation(a, 0, 0, 0, 2) return O.GetLocalRotation(a)", "0.0 0.0 0.0 1.0"},
      {"O.SetLocalScale(a, 2, 1, 1) O.SetWorldEulerAngles(b, 0, 0, 90) O.SetLocalScale(b, 1, 1, 1) T.SetParent(b.transform, a.transform)"
       " return near(O.TransformVector(b, 1, 0, 0)), near(O.TransformVector(b, 0, 1, 0))", "0.000 1.000 0.000 -1.000 0.000 0.000"},
      {"O.SetLocalScale(a, -1, 1, 1) O.SetWorldPosition(b, 0, 0, 0) O.LookAt1(b, 5, 0, 5) return near(O.InverseTransformPoint(b, 5, 0, 5)), near(O.GetWorldEulerAngles(b))",
       "0.000 0.000 7.071 0.000 45.000 0.000"},
      {"O.SetLocalScale(a, 1, 1, 1) O.SetLocalEulerAngles(b, 89.8, 30, 40) local x = near(O.Right(b)) O.SetLocalEulerAngles(b, O.GetLocalEulerAngles(b)) return x == near(O.Right(b))", "true"},
      // An object may be flat for a moment, and its children still have a place.
      {"T.SetParent(b.transform, a.transform) O.SetLocalScale(a, 1, 0, 1) O.SetWorldPosition(b, 7, 5, 3) O.SetLocalScale(a, 1, 1, 1) return near(O.GetWorldPosition(b))", "7.000 0.000 3.000"},
      {"return O() ~= nil, T().GetWorldPosition == T.GetWorldPosition", "true true"},
  };
  for (auto& c : cases) EXPECT_EQ(lua(c.code), c.want) << c.code;
}

TEST_F(SceneFacades, ReplacementsGetAndGiveNumbers) {
  lua("Host.replace(O, 'GetWorldPosition', function(go, extra) return go == a and 5 or 6, 7, extra end)"
      "Host.replace(O, 'SetLocalPosition', function(go, x, y, z) seen = tostring(go) .. x .. y .. z end)");
  EXPECT_EQ(lua("O.SetLocalPosition(nil, 1, 2) return seen, O.GetWorldPosition(a)"), "nil1.02.00.0 5.0 7.0 0.0");
  EXPECT_EQ(lua("return near(T.GetWorldPosition(a.transform))"), "0.000 0.000 0.000");
}

TEST_F(SceneFacades, EngineValuesAsNumbers) {
  auto& wall = SceneObject::create("Wall").add<BoxCollider>();
  wall.get_transform()->set_localPosition({0, 0, 10});
  wall.size = {4, 4, 2};
  auto& hidden = SceneObject::create("Hidden").add<BoxCollider>();
  hidden.get_transform()->set_localPosition({0, 0, 5});
  hidden.owner().set_layer(physics::ignoreRaysLayer);
  setGlobal("wall", &wall);
  setGlobal("m", make<Material>());
  setGlobal("walker", &SceneObject::create("Walker").add<CharacterController>());
  input.pointer = {3, 4};
  const struct {
    const char *code, *want;
  } cases[] = {
      {"E = LuaEngineUtility return E.IsNull_Material(nil), E.IsNull_Material(m), E.IsNull_Renderer(nil)", "1 0 1"},
      {"return pcall(E.IsNull_Animator, m)", "false Animator expected, got Material"},
      {"return E.GetInput_mousePosition()", "3.0 4.0 0.0"},
      {"box = Bounds(Vector3(0, 2, 0), Vector3(2, 2, 2)) return E.GetBounds_max_y(box), E.GetBounds_min(box)", "3.0 -1.0 1.0 -1.0"},
      {"E.SetBounds_max(box, 3, 3, 3) return E.GetBounds_size(box)", "4.0 2.0 4.0"},
      {"return pcall(E.GetBounds_max, nil)", "false there is no Bounds"},
      {"return E.Physics_Raycast(0, 0, 0, 0, 0, 1, 100), E.Physics_Raycast(0, 0, 0, 0, 0, 1, 8)", "true false"},
      {"return E.RaycastOutPoint(0, 1, 0, 0, 0, 2, 100, 1)", "0.0 1.0 9.0 1"},
      {"return E.RaycastOutPoint(0, 1, 0, 0, 0, 2, 100, 0)", "0.0 0.0 0.0 0"},
      {"return E.RaycastOutPoint(0, 1, 0, 0, 0, 2, 100, 1 << 31)", "0.0 0.0 0.0 0"},
      {"local met, hit = E.RaycastOutHitInfo(0, 0, 0, 0, 0, 1, 100, -1) return met, hit.distance, E.GetRaycastHit_point(hit)", "true 4.5 0.0 0.0 4.5"},
      {"local all = E.OverlapSphere(0, 0, 8, 1, -1) return #all, all[0] == wall, #E.OverlapSphere(0, 0, 8, 0.9, -1)", "1 true 0"},
      {"E.SetBoxCollider_size(wall, 1, 2, 3) return E.GetBoxCollider_size(wall)", "1.0 2.0 3.0"},
      {"E.SetMaterial_mainTextureOffset(m, 0.5, 0.25) return E.GetMaterial_mainTextureOffset(m)", "0.5 0.25"},
      {"return E.SetCharacterController_Move(walker, 1, 0, 0), pcall(E.SetCharacterController_Move, nil, 1, 0, 0)", "0 false there is no CharacterController"},
      {"V, Q = LuaVector3Utility, LuaQuaternionUtility return near(V.Angle(1, 0, 0, 0, 1, 0)), V.Angle(1, 2, 3, 1, 2, 3)", "90.000 0.0"},
      {"return near(V.Slerp(2, 0, 0, 0, 4, 0, 0.5)), near(V.Slerp(1, 0, 0, -1, 0, 0, 1))", "2.121 2.121 0.000 -1.000 0.000 0.000"},
      {"return near(Q.AngleAxis(90, 0, 1, 0))", "0.000 0.707 0.000 0.707"},
      {"return near(Q.EulerAngles(Q.LookRotation1(1, 0, 0))), near(Q.EulerAngles(Q.LookRotation2(0, 0, 1, 1, 0, 0)))", "0.000 90.000 0.000 0.000 0.000 270.000"},
      {"local x, y, z, w = Q.AngleAxis(90, 0, 1, 0) return near(Q.Slerp(0, 0, 0, 1, x, y, z, w, 1.5)), near(Q.EulerAngles(Q.RotateTowards(0, 0, 0, 1, x, y, z, w, 30)))",
       "0.000 0.707 0.000 0.707 0.000 30.000 0.000"},
      {"local x, y, z, w = Q.AngleAxis(0.1, 0, 1, 0) return near(Q.EulerAngles(Q.RotateTowards(0, 0, 0, 1, x, y, z, w, 0.02))), near(Q.EulerAngles(0, 3, 0, 3))",
       "0.000 0.020 0.000 0.000 90.000 0.000"},
      {"local x, y, z, w = Q.AngleAxis(90, 1, 0, 0) local a = {Q.AngleAxis(90, 0, 1, 0)} return near(Q.MulQuat(a[1], a[2], a[3], a[4], x, y, z, w)), "
       "near(Q.MulQuat(x, y, z, w, a[1], a[2], a[3], a[4]))", "0.500 0.500 -0.500 0.500 0.500 0.500 0.500 0.500"},
      {"return LuaVector2Utility() ~= nil and LuaVector4Utility() ~= nil", "true"},
      {"local function all() O.SetWorldPosition(a, O.GetWorldPosition(b)) O.SetLocalRotation(a, Q.Slerp(0, 0, 0, 1, 1, 0, 0, 0, 0.5))"
       "  E.GetBounds_size(box) E.RaycastOutPoint(0, 1, 0, 0, 0, 2, 100, 1) E.SetCharacterController_Move(walker, 0, 0, 0) end "
       "all() collectgarbage('stop') local before = collectgarbage('count') for i = 1, 10 do all() end "
       "local garbage = collectgarbage('count') - before collectgarbage('restart') return garbage", "0.0"},
  };
  for (auto& c : cases) EXPECT_EQ(lua(c.code), c.want) << c.code;
  input = {};
}

TEST_F(SceneFacades, EngineOperations) {
  auto& receiver = SceneObject::find("/A/B")->add<TestReceiver>();
  setGlobal("r", &receiver);
  setGlobal("at", SceneObject::find("/A")->get_transform());
  auto& animation = SceneObject::find("/A")->add<Animation>();
  animation.clips = {make<AnimationClip>(), make<AnimationClip>()};
  animation.clips[0]->name = "wave";
  setGlobal("animation", &animation);
  const struct {
    const char *code, *want, *heard;
  } cases[] = {
      {"X, S = EngineEx, SendMessageOptions X.SendMessage(r, 'hear')", "", "()"},
      {"X.SendMessage(r, 'hearText', 'a') X.SendMessage(r, 'hearText', 'b', S.DontRequireReceiver)", "", "(a)(b)"},
      {"X.SendMessage(r, 'hear', S.DontRequireReceiver) X.SendMessage(r, 'hear', nil, S.RequireReceiver) X.SendMessage(r, nil, 'a')", "", "()"},
      {"return pcall(X.SendMessage, r, 'hear', 'a', 1)", "false the last argument of a message must be one of SendMessageOptions", ""},
      {"X.BroadcastMessage(at, 'hear') X.SendMessage(at, 'hear', S.DontRequireReceiver)", "", "()"},
      {"X.SetActive(a, false) return a.activeSelf, b.activeSelf, pcall(X.SetActive, nil, true)", "false false false there is no SceneObject", ""},
      {"X.SetActive(a, true) return b.activeInHierarchy", "true", ""},
      {"return X.GetAnimationState(animation, 'wave').name, X.GetAnimationState(animation, 'x'), X.GetAnimationState(nil, 'x'), #X.GetAnimitaionStateList(animation)", "wave nil nil 2", ""},
      {"local c, clip, other = OverrideController(), AnimationClip(), AnimationClip() clip.name = 'AnimState1_3' c.clips = {clip}"
       "local same = X.ComparaAnimatorOverrideControllerClip local before = same(c, 1, 3, clip) X.SetAnimatorOverrideController(c, 1, 3, other)"
       "X.SetAnimatorOverrideController(nil, 1, 3, other) return before, same(c, 1, 3, other), same(c, 1, 3, clip), same(c, 1, 1, other), same(nil, 1, 3, other)",
       "true true false false false", ""},
      {"local m = Material() m.color = Color(0, 1, 0, 1) return X.MaterialByMateral(m).color.g, X.MaterialByShader(Shader.Find('Lit')).shaderName, pcall(X.MaterialByShader, nil)",
       "1.0 Lit false there is no Shader", ""},
      {"local box = Bounds(Vector3(0, 0, 0), Vector3(2, 2, 2)) local new = X.Encapsulate1(box, Vector3(3, 0, 0)) return new.max.x, new.min.x, box.max.x, X.Encapsulate2(box, new) == new",
       "3.0 -1.0 1.0 true", ""},
      {"at:LookAtLua(Vector3(1, 0, 0), Vector3(0, 1, 0)) return near(O.GetWorldEulerAngles(a))", "0.000 90.000 0.000", ""},
      {"P = PlatformDependent Host.replace(P, 'MusicProject', function() return 'replaced' end) local on = {}"
       " for name, ask in pairs(P) do if ask() then on[#on + 1] = name end end table.sort(on) return P() ~= nil, table.concat(on, ' ')",
       "true ENGINE_ANDROID MusicProject", ""},
      {"return X.LoadLocalMaterial(), X.Raycast9(Ray(Vector3(0, 0, 0), Vector3(0, 0, 1)))", "nil false ((0, 0, 0), (0, 0, 0), 0, nil)", ""},
  };
  for (auto& c : cases) {
    TestReceiver::heard.clear();
    EXPECT_EQ(lua(c.code), c.want) << c.code;
    EXPECT_EQ(TestReceiver::heard, c.heard) << c.code;
  }
}

TEST_F(SceneFacades, BuildSymbolsFollowThePlatform) {
  const SystemFacts before = systemFacts;
  const std::pair<RunningPlatform, const char*> cases[] = {
      {RunningPlatform::IPhone, "ENGINE_IOS ENGINE_IPHONE"},
      {RunningPlatform::Windows, "ENGINE_STANDALONE ENGINE_STANDALONE_WIN"},
      {RunningPlatform::Editor, "ENGINE_EDITOR ENGINE_EDITOR_LINUX"},
  };
  for (auto& [platform, symbols] : cases) {
    systemFacts.platform = platform;
    EXPECT_EQ(lua("local on = {} for name, ask in pairs(PlatformDependent) do if ask() then on[#on + 1] = "
                  "name end end"
                  " table.sort(on) return table.concat(on, ' ')"),
              symbols);
  }
  systemFacts = before;
}

TEST_F(SceneFacades, PicturesCrossAsFiles) {
  auto source = make<Picture>(4, 2, PictureFormat::RGB24);
  source->SetPixels(0, 0, 4, 1, std::vector<Color>(4, {1, 0, 0}));
  source->Apply();
  const Bytes png = encodePng(*source);
  setGlobal("png", png);
  setGlobal("source", source);
  EXPECT_EQ(lua("p = Picture(1, 1) EngineEx.LoadImage(p, png) EngineEx.LoadImage(p, 'broken') return p.width, p.height, p:GetPixel(0, 0).r, p:GetPixel(0, 1).r"), "4 2 1.0 0.0");
  EXPECT_EQ(lua("local s = EngineEx.GetStreamBuffer(p, 90) return s:byte(1), s:byte(2), s:byte(-2), s:byte(-1)"), "255 216 255 217");

  auto& render = SceneObject::create("Render").add<TextureTrandformRender>();
  setGlobal("render", &render);
  EXPECT_EQ(lua("return EngineEx.CSDoRender(render, source, 8, 8)"), "nil") << "no camera yet";
  auto& camera = render.owner().add<Camera>();
  camera.orthographic = true;
  camera.orthographicSize = 50;
  setGlobal("camera", &camera);
  EXPECT_EQ(lua("local all = camera.layers camera.layers = 1 << 31 return all, camera.layers == -1 << 31"), "-1 true");
  camera.layers = 1 << 9;
  render.m_RenderCamera = &camera;
  render.ColorMaterial = make<Material>(Shader::Find("Unlit"));
  auto& sheet = SceneObject::create("Sheet").add<Image>();
  sheet.owner().set_layer(9);
  sheet.get_transform()->set_localPosition({0, 0, 1});
  sheet.set_material(render.ColorMaterial);
  EXPECT_EQ(lua("local t = EngineEx.CSDoRender(render, source, 8, 6) return t.width, t.height, t.format, t:GetPixel(4, 0).r, t:GetPixel(4, 5).r"), "8 6 RGB24 1.0 0.0");
  EXPECT_FALSE(camera.get_enabled());
}

TEST_F(SceneFacades, PixelsAndFilesStayUnderNumbers) {
  auto shown = make<Picture>(3, 2);
  shown->SetPixel(2, 1, {0, 1, 0, 1});
  shown->DropPixels();
  setGlobal("shown", shown);
  const struct {
    const char *code, *want;
  } cases[] = {
      {"U, p = LuaTextureUtility, Picture(4, 2, PictureFormat.ARGB32, true) return U.PixelsIsNull(7), U.BytesIsNull(7), U.GetPixels(7), U.GetBytes(7), U.RemoveBytes(99, false)", "true true nil nil"},
      {"U.GetPixels_3(7, p) U.SetPixels(7, 6, 1, 0, 0, 1) U.SetPixels(7, 8, 1, 1, 1, 1) U.SetPixels_4(7, p) return #U.GetPixels(7), U.GetPixel(p, 2, 1)", "8 1.0 0.0 0.0 1.0"},
      {"return (pcall(U.SetPixels, 7, -1, 1, 0, 0, 1)), (pcall(U.SetPixels, 8, 0, 1, 0, 0, 1)), (pcall(U.SetBytes, 7, 0, 1)), U.BytesIsNull(7)", "false false false true"},
      {"U.GetPixels_1(8, p, 1) U.GetPixels_2(9, p, 2, 1, 2, 1) return #U.GetPixels(8), #U.GetPixels(9), U.GetPixels(9)[0].r, (pcall(U.GetPixels_1, 8, p, 99)), (pcall(U.GetPixels_4, 8, p, 0, 0, 4, 2, 1))", "2 2 1.0 false false"},
      {"U.EncodeToPNG(7, p) q = Picture(1, 1) U.LoadImage_2(7, q) return q.width, q.height, U.GetPixel(q, 2, 1)", "4 2 1.0 0.0 0.0 1.0"},
      {"U.RemovePixels(7) return U.PixelsIsNull(7), U.GetBytes(7):sub(2, 4), U.SetBytes(7, 1, 256 + 65), U.GetBytes(7):sub(2, 4)", "true PNG nil ANG"},
      {"U.AddBytes(7, 'abc') U.SetBytes(7, 3, 1) return U.GetBytes(7), (pcall(U.SetBytes, 7, -1, 1)), (pcall(U.LoadImage_2, 7, q)), (pcall(U.LoadImage_2, 1, q)), q.width", "abc false true false 4"},
      {"U.AddPixels(7, {Color(0, 0, 1, 1)}) U.SetPixels_1(7, p, 0, 0, 1, 1) return U.GetPixel(p, 0, 0), (pcall(U.SetPixels_4, 7, p)), (pcall(U.SetPixels_4, 1, p))", "0.0 false false"},
      {"U.m_ByteDic = {[5] = 'xyz'} U.SetBytes(5, 0, 65) return U.GetBytes(5), U.BytesIsNull(7), #U.m_PixelDic", "Ayz true 3"},
      {"return (pcall(U.GetPixel, shown, 2, 1)), U.GetPixel(U.GeneralTexture2D(shown), 2, 1)", "false 0.0 1.0 0.0 1.0"},
      {"local t, before = RenderTarget(2, 2), RenderTarget.active RenderTarget.active = t U.ReadPixels(q, 0, 0, 1, 1, 2, 1) local same = U.GeneralTexture2D(t).width == 2 and RenderTarget.active == t "
       "RenderTarget.active = before return same, U.GetPixel(q, 2, 1)", "true 0.0 0.0 0.0 0.0"},
      {"c = Picture(3, 3) for i = 0, 8 do c:SetPixel(i % 3, i // 3, Color(1, 1, 1, 1)) end t = RenderTarget(2, 2) RenderTarget.active = t "
       "c:ReadTarget(-1, 1, 3, 2) RenderTarget.active = nil s = '' for i = 0, 8 do s = s .. U.GetPixel(c, i % 3, i // 3) // 1 .. ' ' end return s",
       "1.0 0.0 0.0 1.0 1.0 1.0 1.0 1.0 1.0 "},
      {"U.m_PixelDic, U.m_ByteDic = {}, {} Host.replace(U, 'AddPixels', function(guid, all) kept = guid + #all end) U.GetPixels_3(1, p) return kept, U.PixelsIsNull(1)", "9 true"},
  };
  for (auto& c : cases) EXPECT_EQ(lua(c.code), c.want) << c.code;
}

}  // namespace
}  // namespace dance
