/*
 * Runs script snippets on C++ vectors exposed as fields, compares what they return, then checks
 * what remains of the lists once their owners are gone. The snippets share one shelf and the same
 * script globals, so each starts from what the ones before it left and their order matters. The
 * objects are destroyed last, because the final snippets ask for lists that were kept from earlier
 * ones.
 */
#include "engine/binding/class_table.h"

#include "engine/scene_object.h"
#include "script.h"

namespace dance {
namespace {

struct TestShelf : Object {
  PLAIN_CLASS(TestShelf, Object)
 public:
  std::vector<int> sizes{1, 2, 3};
  std::vector<Shared<TestShelf>> inner;
  inline static std::vector<std::string> names{"a"};
};
MEMBERS(TestShelf) { return {FIELD(sizes), FIELD(inner), FIELD(names), CONSTRUCTOR()}; }

struct TestRack : Component {
  PLAIN_CLASS(TestRack, Component)
 public:
  std::vector<std::string> rows;
};
MEMBERS(TestRack) { return {FIELD(rows)}; }

TEST(ListFields, AreTheFieldItselfToScripts) {
  auto shelf = make<TestShelf>();
  auto& object = SceneObject::create("Rack");
  auto& rack = object.add<TestRack>();
  setGlobal("s", shelf);
  setGlobal("rack", &rack);
  // After the first two cases sizes is 9, 8, 2, 3, 4. The third assigns 5, 6 and removes index 0
  // through kept, which leaves 6, so an assignment fills the same list and kept stays valid.
  const struct {
    const char *code, *want;
  } cases[] = {
      {"s.sizes:Add(4) return #s.sizes, s.sizes.Count, s.sizes[3]", "4 4 4"},
      {"s.sizes:Insert(0, 9) s.sizes[1] = 8 return s.sizes[0], s.sizes[1], s.sizes:IndexOf(4)", "9 8 4"},
      {"kept = s.sizes s.sizes = {5, 6} kept:RemoveAt(0) return #s.sizes, s.sizes[0], kept == s.sizes", "1 6 true"},
      {"s.sizes = s.sizes return #s.sizes", "1"},
      {"s.inner:Add(Host.TestShelf()) s.inner[0].sizes:Clear() return #s.inner, #s.inner[0].sizes", "1 0"},
      {"Host.TestShelf.names:Add('b') return #Host.TestShelf.names", "2"},
      {"local other = Host.TestShelf() other.sizes = s.sizes other.sizes:Add(1) return #s.sizes, #other.sizes", "1 2"},
      {"local list = Host.TestShelf().sizes collectgarbage() collectgarbage() return #list", "3"},  // holds its shelf
      {"rack.rows:Add('x') rows = rack.rows return #rack.rows", "1"},
      {"return pcall(function() s.sizes:Insert(5, 1) end)", "false index 5 of 1"},
  };
  for (auto& c : cases) EXPECT_EQ(lua(c.code), c.want) << c.code;
  EXPECT_EQ(shelf->sizes, std::vector<int>{6});
  EXPECT_EQ(TestShelf::names.back(), "b");

  // The class is checked before the static cast. A mismatch gives null and fails the next
  // expectation.
  const Shared<List<std::string>> held = FieldLists::of(&rack, &rack.rows)->classInfo().is(classOf<List<std::string>>())
                                             ? static_cast<List<std::string>*>(FieldLists::of(&rack, &rack.rows).get())
                                             : nullptr;
  EXPECT_TRUE(held);
  SceneObject::destroyAtOnce(&object);
  // The handle turns false although it was never reset, because the list ends with the component
  // that owns its vector.
  EXPECT_FALSE(held);
  EXPECT_EQ(lua("return rows, pcall(function() rows:Add('y') end)"), "null false the List no longer exists");
  shelf->retire();
  EXPECT_EQ(lua("return kept"), "null");
  vm::close();
}

}  // namespace
}  // namespace dance
