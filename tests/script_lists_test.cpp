// Scripts use the host's lists, and the methods that take a list or a class of any kind.
#include "engine/engine.h"
#include "foundation/paths/version_xml.h"
#include "luahost/boot/package_launch.h"
#include "script.h"
#include "tools/checks/lua_gui_test.h"

namespace dance {
namespace {

// The gap before Green separates numbers from positions: both "Green" and "4" must be read as
// Green.
ENUM(TestTint, Red, Green = 4)

struct ListShelf : Object {
  PLAIN_CLASS(ListShelf, Object)
 public:
  // A fresh shelf starts with three numbers, which is why several cases below count from 3.
  std::vector<int> sizes{1, 2, 3};
  // This list belongs to the class, so scripts reach it without a shelf and a name added there
  // stays.
  inline static std::vector<std::string> names{"a"};
};
MEMBERS(ListShelf) { return {FIELD(sizes), FIELD(names), CONSTRUCTOR()}; }

// The cases share one script state and one shelf, and many build on the one before, so their order
// matters. s.sizes goes from 1 2 3 to 9 8 2 3 4, is then filled with 5 6, and loses the 5. Adding
// 7 8 and then the list to itself gives 6 7 8 6 7 8, the six entries counted at the end.
TEST(ScriptLists, AreTheFieldsThemselves) {
  auto& object = SceneObject::create("Screen");
  auto& screen = object.add<LuaGUITest>();
  const auto shelf = make<ListShelf>();
  setGlobal("s", shelf);
  setGlobal("screen", &screen);
  setGlobal("grid", &SceneObject::create("Grid"));
  setGlobal("item", &SceneObject::create("Item"));
  // These globals serve the cases: X has the gateways a and b, node holds three x entries, and
  // shown() writes a plus for an active child of the grid and a minus for an inactive one.
  lua("G, X = GlobalFunction, Host.VersionXML()"
      " X:ParseXML('<VersionXML><G>a</G><G>b</G><ResVersion></ResVersion></VersionXML>')"
      " node = Host.XMLParser():Parse('<r><x> Green </x><x>4</x><x>Blue</x></r>')"
      " function text(n) return n and n:GetValue('_text') end"
      " function shown() local n = '' for i = 0, grid.transform.childCount - 1 do"
      "   n = n .. (grid.transform:GetChild(i).sceneObject.activeSelf and '+' or '-') end return n end"
      " function note(o, value) heard = heard .. value end");
  // Assigning to a list field refills the same list, so kept still equals s.sizes, while another
  // shelf gets a copy. AddRange adds nothing when one entry can't be read: after 1 and 'x' the
  // length is still 5. The grid reuses its children: three entries give +++, a count of 2 hides
  // the third, and an empty list hides them all. A child destroyed in the same frame still counts
  // but is not reused, so three items then show as -+++.
  const struct {
    const char *code, *want;
  } cases[] = {
      {"s.sizes:Add(4) return #s.sizes, s.sizes.Count, s.sizes[3]", "4 4 4"},
      {"s.sizes:Insert(0, 9) s.sizes[1] = 8 return s.sizes[0], s.sizes[1], s.sizes:IndexOf(4)", "9 8 4"},
      {"kept = s.sizes s.sizes = {5, 6} kept:RemoveAt(0) return #s.sizes, s.sizes[0], kept == s.sizes", "1 6 true"},
      {"s.sizes = s.sizes return #s.sizes", "1"},
      {"local list = Host.ListShelf().sizes list[4 / 2] = 7 return list[2.0], list[#list / 2]", "7 2"},
      {"local other = Host.ListShelf() other.sizes = s.sizes other.sizes:Add(1) return #s.sizes, #other.sizes", "1 2"},
      {"local list = Host.ListShelf().sizes collectgarbage() collectgarbage() return #list", "3"},  // its shelf stays alive
      {"Host.ListShelf.names:Add('b') return #Host.ListShelf.names", "2"},
      {"return select(2, pcall(s.sizes.Insert, s.sizes, 5, 1))", "index 5 of 1"},
      {"X.Gateways:Insert(0, 'new') return #X.Gateways, X.Gateways[0], #X.BuildVersionList, X.GatewaysDev", "3 new 1 nil"},
      {"local c = Host.LuaPackageConfig() c.m_LuaPackages:Add(Host.LuaPackageInfo()) return #c.m_LuaPackages", "1"},
      {"buttons = screen.TestFuncs buttons:Add(Host.LuaGUITest.TestFunc()) return #screen.TestFuncs", "1"},
      {"screen.injections:Add(Host.LuaParamInjection()) local new = Host.LuaParamInjection() screen.injections[0] = new"
       " return screen.injections[0] == new", "true"},

      {"G.AddRange(s.sizes, {7, 8}) G.AddRange(s.sizes, s.sizes) G.AddRange(s.sizes, nil) return #s.sizes, s.sizes[5]", "6 8"},
      {"return pcall(G.AddRange, s.sizes, {'x'})", "false can not read a string as int"},
      {"local l = Host.ListShelf().sizes G.AddRange(l, {TestTint.Green, 7.9}) return l[3], l[4], (pcall(G.AddRange, l, {1, 'x'})), #l",
       "4 7 false 5"},
      {"local t = MathUtility.Shuffle(s.sizes) s.sizes = t return #t, t:Contains(6), t:Contains(8)", "6 true true"},
      {"return #MathUtility.Shuffle({1, 2})", "2"},
      {"local t = node:GetValueList('r>0>x', text) return #t, t[1], node:GetValueList('r>0>y', text)", "3 4 nil"},
      {"return node:GetClassValue('r>0>x>2', text), node:GetClassValue('r>0>y', text)", "Blue nil"},
      {"return node:GetClassValue('r>0>x>2>_text', string.upper)", "BLUE"},
      {"local text = Host.XMLNode.CommonParseStringNodeCB"
       " return node:GetClassValue('r>0>x>1', text), node:GetClassValue('r', text)", "4 nil"},
      {"return G.Hashtable_GetValue(node, 'r').Count, G.Hashtable_GetValue(node, 'x')", "1 nil"},
      {"return node:GetEnumValue('r>0>x>0>_text', TestTint), node:GetEnumValue('r>0>x>1>_text', TestTint),"
       " node:GetEnumValue('r>0>x', TestTint)", "Green Green Red"},
      {"return pcall(node.GetEnumValue, node, 'r>0>x>2>_text', TestTint)", "false \"Blue\" is no TestTint"},
      {"local b = G.SerData(X.Gateways) return #G.DeserData(b), G.DeserData(b, Host.VersionXML)", "3 nil"},

      {"heard = '' G.AddItemToGrid(grid, item, {'a', 'b', 'c'}, note) return heard, shown()", "abc +++"},
      {"heard = '' G.AddItemToGrid(grid, item, X.Gateways, note) return heard, shown()", "newab +++"},
      {"heard = '' G.AddItemToGrid(grid, item, 2, note) return heard, shown()", "01 ++-"},
      {"heard = '' G.AddItemToGrid(grid, item, nil, note) return heard, shown()", " ++-"},  // no list: nothing happens
      {"G.AddItemToGrid(grid, item, {}) return shown()", "---"},
      {"Host.WidgetTools.Destroy(grid.transform:GetChild(0).sceneObject) G.AddItemToGrid(grid, item, 3, note) return shown()", "-+++"},
  };
  for (auto& c : cases) EXPECT_EQ(lua(c.code), c.want) << c.code;
  // The host sees the scripts' changes in its own vectors, which shows that the scripts worked on
  // no copy.
  EXPECT_EQ(shelf->sizes.size(), 6u);
  EXPECT_EQ(ListShelf::names.back(), "b");
  EXPECT_EQ(screen.TestFuncs.size(), 1u);

  // The screen and the shelf go away while Lua still holds their lists in buttons and kept.
  SceneObject::destroyAtOnce(&object);
  shelf->retire();
  // Such a list reads as null, and using it raises a Lua error instead of touching freed memory.
  // The match cuts off the position that Lua puts before the message.
  EXPECT_EQ(lua("return buttons, kept, select(2, pcall(function() buttons:Clear() end)):match('the List.*')"),
            "null null the List no longer exists");
  // Assigning a list whose owner is gone empties the target: the new shelf loses its 1 2 3.
  EXPECT_EQ(lua("local other = Host.ListShelf() other.sizes = kept return #other.sizes"), "0");
  Engine::clear();
  vm::close();
}

}  // namespace
}  // namespace dance
