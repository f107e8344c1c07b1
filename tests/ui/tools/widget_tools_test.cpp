// The interface's utilities, as scripts call them.
#include "engine/drawing/camera.h"
#include "engine/engine.h"
#include "engine/preferences.h"
#include "engine/system_facts.h"
#include "script.h"
#include "ui/lists/panel/ui_draggable_panel.h"
#include "ui/text/label/ui_label.h"
#include "widgets/panel.h"

namespace dance {
namespace {

// Builds the tree Root/Row/Cell and lets scripts change and search it through WidgetTools. The
// machine is closed at the start and the end, so that no globals come in from another test or go
// on to the next.
TEST(WidgetUtilities, AnswerScripts) {
  vm::close();
  auto& root = SceneObject::create("Root");
  auto& row = SceneObject::create("Row", &root);
  SceneObject::create("Cell", &row).set_layer(3);
  setGlobal("root", &root);
  lua("W, S = WidgetTools, Host");
  // The cases find the tree as the ones before left it, so their order matters. The three Add
  // calls at the top bring Root to four direct children, and to six transforms with Root itself
  // and Cell, which are the 6 and 4 counted later. The two sprites take depths 0 and 1, so the
  // next is 2.
  const struct {
    const char *code, *answer;
  } cases[] = {
      {"local c = W.AddChild(root) return c.transform.parent.childCount, W.GetHierarchy(c)",
       "2 \"Root/GameObject\""},
      {"local p = W.AddChild(root, S.Sprite) return p.sceneObject.name, p.depth", "Sprite 0"},
      {"local p = W.AddWidget(root, S.Sprite) return p.depth, p.transform.localScale.x, "
       "W.CalculateNextDepth(root)",
       "1 100.0 2"},
      {"W.SetLayer(root, 5) return W.FindChild(root, 'Row/Cell').layer, W.FindChild(root, ''), "
       "W.FindChild(nil, 'Row')",
       "5 nil nil"},
      {"return W.FindChildRecursively(root, 'Cell', true).name, W.FindChildRecursively(root, 'None', false)",
       "Cell nil"},
      {"return W.EnsureComponent(root, S.BoxCollider) == W.EnsureComponent(root, S.BoxCollider)", "true"},
      {"return W.FindInParents(W.FindChildRecursively(root, 'Cell', false), S.BoxCollider).sceneObject.name",
       "Root"},
      {"return #W.FindSelfAndChildComponentsRecursively(root, S.Transform), "
       "#W.FindSpecifiedLevelChildComponents(root, 1, S.Transform)",
       "6 4"},
      {"local b = W.AddWidgetCollider(root) return b.isTrigger, b.size.x, b.center.z", "true 100.0 -0.5"},
      {"W.SetActive(root, false) local r = W.FindChild(root, 'Row').activeSelf W.SetActive(root, true) "
       "return r, root.activeSelf",
       "false true"},
      {"return W.Round(Vector3(2.5, 3.5, -2.5)).x, W.Round(Vector3(2.5, 3.5, -2.5)).y, W.Round(Vector3(2.5, "
       "3.5, -2.5)).z",
       "2.0 4.0 -2.0"},
      {"return W.RandomRange(3, 3), W.RandomRange(5, 1), W.GetAtlasFolder(2), W.GetAtlasFolder(-1)",
       "3 5 Vietnamese "},
      {"W.soundVolume = 0.25 return W.soundVolume, W.PlaySound(nil), W.FindTTFFont('')", "0.25 nil nil"},
      {"local l = W.EnsureComponent(root, S.TweenColor).IgnoreChild l:Add('b') l:Add('a') l:Add('c') "
       "W.InsertionSort(l, function(x, y) return x < y and -1 or x > y and 1 or 0 end)"
       " return l[0], l[1], l[2]",
       "a b c"},
      {"W.TweenObjectScale(root, false, 0, true) return root.transform.localScale.x, W.EnsureComponent(root, "
       "S.BoxCollider).enabled",
       "0.0 true"},
      {"W.TweenObjectScale(root, true, 1, true) W.TweenObjectScale(root, false, 1, false) return W.EnsureComponent(root, S.TweenScale).to.x", "0.0"},
      {"local s, b = root, S.ButtonSound local none = W.GetPlaySound(s, 1) W.EnsureComponent(s, b) return none, W.GetPlaySound(s, 1).Group", "nil 1"},
      {"return W.AddChild(root, nil), W.AddChild(root, S.UITextureJoint):GetLocalToPanelMatrix() ~= nil",
       "nil true"},
      {"return select(2, pcall(W.EnsureComponent, root, nil))", "a class is needed"},
      {"S.replace(W, 'AddChild', function() end) return select(2, pcall(W.AddSprite, root, nil, ''))", "there is no Widget"},
  };
  // Halves are rounded to the even neighbour, 2.5 to 2 and 3.5 to 4, and a range whose end lies
  // below its start gives the start. The case that replaces AddChild comes last, because later
  // calls would meet the replacement; it shows that AddSprite goes through the function that
  // scripts put there.
  for (auto& c : cases) EXPECT_EQ(lua(c.code), c.answer) << c.code;
  // The volume set by a script also lands in the preferences, so the entry is removed again before
  // other tests can meet it.
  EXPECT_EQ(preferences::number("Sound"), 0.25f);
  preferences::remove("Sound");
  Engine::clear();
  vm::close();
}

TEST(WidgetUtilities, TakeWidgetsApart) {
  vm::close();
  systemFacts.screenWidth = 320;
  systemFacts.screenHeight = 180;
  const auto eye = [](const char* name) -> Camera& {
    auto& camera = SceneObject::create(name).add<Camera>();
    camera.orthographic = true;
    return camera;
  };
  auto& scene = eye("Scene");
  // The calls below name the widget camera but not this one, so it is marked as the main one.
  scene.isMain = true;
  scene.orthographicSize = 9;
  auto& screen = eye("Screen");
  // The two sizes fix the scale: 90 / 9 = 10, so the scene point 2,1 is expected at 20,10 for the
  // widget.
  screen.orthographicSize = 90;
  setGlobal("screen", &screen);
  auto& mark = SceneObject::create("Mark");
  mark.get_transform()->set_localPosition({1, 2, 3});
  setGlobal("mark", mark.get_transform());
  auto& list = SceneObject::create("List");
  setGlobal("panel", &list.add<Panel>());
  setGlobal("list", &list.add<UIDraggablePanel>());
  setGlobal("label", &SceneObject::create("Label", &list).add<UILabel>());
  // Prints whole numbers, so that small float errors of the projection don't count.
  lua("function where() local p = mark.position return string.format('%.0f %.0f %.0f', p.x, p.y, p.z) end");
  // The mark keeps its own z of 3 until the call with true gives it the 5, which then stays. A
  // point behind the scene camera goes to y 10000, and so does a call without a screen camera,
  // there with 7,8 added. The six numbers for the manual bounds are the lowest and highest corner:
  // 0 and 8 give a top of 8, where a centre and a size would give 4.
  const struct {
    const char *code, *answer;
  } cases[] = {
      {"U = LuaWidgetUtility U.SetClipRange(panel, 1, 2, 3, 4) return U.GetClipRange(panel)", "1.0 2.0 3.0 4.0"},
      {"U.SetColor_UILable(label, 1, 0.5, 0, 2) return U.GetColor_UILable(label)", "1.0 0.5 0.0 2.0"},
      {"U.SetText_UILabel(label, '你好') return U.GetText_UILabel(label)", "你好"},
      {"return (pcall(U.GetColor_UISprite, label)), (pcall(U.GetText_UILabel, nil))", "false false"},
      {"U.ScenePosToWidgetPos(2, 1, 5, mark, screen) return where()",
       "20 10 3"},
      {"U.ScenePosToWidgetPos(2, 1, 5, mark, screen, true) return where()",
       "20 10 5"},
      {"U.ScenePosToWidgetPos(0, 0, -5, mark, screen) return where()",
       "0 10000 5"},
      {"U.ScenePosToWidgetPos1(0, 0, 5, 7, 8, mark, nil) return where()",
       "7 10008 5"},
      {"U.ScenePosToWidgetPos1(0, 0, 5, 7, 8, nil, screen) list:SetBoundsCalcManual(true) "
       "U.SetUIDraggablePanel_BoundsManual(list, 0, 0, 0, 9, 8, 7) return list.bounds.max.y",
       "8.0"},
      {"U.SetUIDraggablePanel_MoveRelative(list, 0, 5, 0) return LuaTransformUtility.GetLocalPosition(list.transform)",
       "0.0 5.0 0.0"},
  };
  for (auto& c : cases) EXPECT_EQ(lua(c.code), c.answer) << c.code;
  Engine::clear();
  vm::close();
}

}  // namespace
}  // namespace dance
