/*
 * Checks SceneSearch on a small tree of objects: finding by name, naming and setting layers,
 * filling a grid with copies of an item, and hiding or destroying objects. Some calls go through
 * Lua's GlobalFunction, which also shows what nil arguments give.
 */
#include "foundation/scene/scene_search.h"

#include "engine/engine.h"
#include "script.h"

namespace dance {
namespace {

// Two objects are called Hand, one below LeftArm and one directly below Top, so a result tells in
// which order the tree was searched. The engine owns the objects; the references end with
// Engine::clear.
class SceneSearchTest : public testing::Test {
 protected:
  void TearDown() override { Engine::clear(); }
  std::string names(const std::vector<SceneObject*>& objects) {
    std::string out;
    // A minus after the name marks an object that is switched off itself, whatever its parents
    // are.
    for (auto* o : objects) out += o->get_name() + (o->get_activeSelf() ? " " : "- ");
    return out;
  }
  SceneObject& top = SceneObject::create("Top");
  SceneObject& left = SceneObject::create("LeftArm", &top);
  SceneObject& hand = SceneObject::create("Hand", &left);
  SceneObject& right = SceneObject::create("Hand", &top);
};

TEST_F(SceneSearchTest, FindsByName) {
  auto* from = top.get_transform();
  EXPECT_EQ(SceneSearch::FindChild("Top", from), from);
  // The search goes down each branch before it moves to the next, so the Hand inside LeftArm comes
  // before the one directly below Top.
  EXPECT_EQ(SceneSearch::FindChild("Hand", from), hand.get_transform());
  EXPECT_EQ(SceneSearch::FindChild("LeftArm/Hand", from), hand.get_transform());
  // The start is found by its own name but can't be the first part of a path.
  EXPECT_EQ(SceneSearch::FindChild("Top/Hand", from), nullptr);
  // Downwards the case of letters counts, so "arm" misses LeftArm; upwards, as in the search for
  // "ARM" below, it doesn't.
  EXPECT_EQ(SceneSearch::FindChildContainsName("arm", from), nullptr);
  EXPECT_EQ(SceneSearch::FindChildContainsName("an", from), hand.get_transform());
  EXPECT_EQ(SceneSearch::FindParentContainsName(hand.get_transform(), "ARM"), left.get_transform());
  // The search upwards begins at the parent, so an object never finds itself.
  EXPECT_EQ(SceneSearch::FindParentContainsName(hand.get_transform(), "hand"), nullptr);
  setGlobal("top", from);
  // The second call adds to the list it is given: two Hands for "a", then Top for "T". LeftArm has
  // neither letter in that case.
  EXPECT_EQ(lua("local all = GlobalFunction.FindAllObj(top, nil, 'a') all = GlobalFunction.FindAllObj(top, all, 'T')"
                " return all.Count, all[0].name, all[1].name, all[2].name, GlobalFunction.FindChild(nil, top), "
                "GlobalFunction.FindChild('x', nil)"),
            "3 Hand Hand Top nil nil");
}

TEST_F(SceneSearchTest, LayersHaveNames) {
  // An unknown number has an empty name, an unknown name gives -1, and nil gives 0. Setting an
  // empty layer name leaves the 7 in place.
  const struct {
    const char *code, *want;
  } cases[] = {
      {"return GlobalFunction.GetLayerName(ELayer.UI2D), GlobalFunction.GetLayerName(9)", "UI2DLayer "},
      {"return GlobalFunction.GetLayer('none'), GlobalFunction.GetLayer(nil), GlobalFunction.GetLayer('Player') == "
       "GlobalFunction.GetLayer(ELayer.Player)",
       "-1 0 true"},
      {"return GlobalFunction.GetUIPlayerLayer(true)", "Renderer3D"},
      {"GlobalFunction.SetLayerRecurrence(top, 7) GlobalFunction.SetLayerRecurrence(top, '') return top.layer", "7"},
      {"GlobalFunction.SetLayerRecurrence(top, ELayer.UI2D) return top.layer == GlobalFunction.GetLayer('UI2DLayer')", "true"},
  };
  setGlobal("top", &top);
  for (auto& c : cases) EXPECT_EQ(lua(c.code), c.want) << c.code;
  EXPECT_EQ(hand.get_layer(), top.get_layer());
}

TEST_F(SceneSearchTest, GridsHaveAsManyItemsAsAsked) {
  auto& grid = SceneObject::create("Grid");
  auto& item = SceneObject::create("Item");
  item.get_transform()->set_localPosition({1, 2, 3});
  item.SetActive(false);
  std::string seen;
  const SceneSearch::ItemCallback note = [&](SceneObject* o, int i) { seen += o->get_name() + std::to_string(i) + " "; };
  // Copies are switched on and moved to the origin, though the item is off and stands elsewhere.
  // They are named by index before the callback sees them.
  SceneSearch::AddItemToGrid(&grid, &item, 3, note);
  EXPECT_EQ(names(grid.children()), "0 1 2 ");
  EXPECT_EQ(grid.children()[2]->get_transform()->get_localPosition(), Vector3());
  for (auto* child : grid.children()) child->set_name("x");
  // Existing children are used again and keep their names; the third is hidden, not destroyed, and
  // gets no callback.
  SceneSearch::AddItemToGrid(&grid, &item, 2, note);
  EXPECT_EQ(names(grid.children()), "x x x- ");
  // Four texts bring back the hidden child and add one copy, which this form doesn't rename.
  SceneSearch::AddItemToGrid<std::string>(&grid, &item, std::vector<std::string>{"a", "b", "c", "d"},
                                          [&](SceneObject*, std::string text) { seen += text; });
  EXPECT_EQ(names(grid.children()), "x x x Item ");
  SceneSearch::AddItemToGrid(&grid, &item, 0, note);
  EXPECT_EQ(names(grid.children()), "x- x- x- Item- ");
  EXPECT_EQ(seen, "00 11 22 x0 x1 abcd");
}

TEST_F(SceneSearchTest, ShowsAndDestroys) {
  // Each object is switched off by itself, which is why Hand's own state changes along with Top's.
  SceneSearch::SetActiveRecursively(&top, false);
  EXPECT_FALSE(hand.get_activeSelf());
  SceneSearch::SetGameObjectVisibleState(hand.get_transform(), true);
  EXPECT_TRUE(hand.get_activeSelf());
  const Handle<SceneObject> kept = &hand;
  // With the first flag false the object is still there after the call; with true it is gone at
  // once, and the handle tells so.
  SceneSearch::DestroyObject(&hand, false, false);
  EXPECT_TRUE(kept);
  SceneSearch::DestroyObject(&hand, true, false);
  EXPECT_FALSE(kept);
}

}  // namespace
}  // namespace dance
