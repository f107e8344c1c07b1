/*
 * Declares small classes, binds them to Lua and checks both directions: scripts that call, read
 * and write host objects, and scripts that replace host methods. A bound method begins with a
 * HOTFIX line, which hands the call to a script's replacement if there is one, and the MEMBERS
 * lists decide what scripts can see. Later tests cover how long objects live while scripts,
 * handles and the garbage collector hold or drop them. The script state is closed around each
 * test, so replacements don't last.
 */
#include "engine/binding/class_table.h"

#include <thread>

#include "engine/binding/lua_host.h"
#include "engine/engine.h"
#include "engine/math.h"
#include "engine/scene_object.h"
#include "heard_log.h"
#include "script.h"

namespace dance {
namespace {

// Wilder follows Wild and is therefore 6.
ENUM(TestMood, Calm, Wild = 5, Wilder);

struct TestWidget : Object {
  CLASS(TestWidget, Object)
 public:
  TestWidget() { HOTFIX_NEW(); }
  virtual std::string script() { HOTFIX(script); return "Widget"; }
  // Calls the virtual method, so a replacement of script() in a derived class shows here as well.
  std::string who() { HOTFIX(who); return script(); }

 protected:
  int depth() { HOTFIX(depth); return 7; }
};

/// Garbage is collected in the middle of its constructor.
struct TestSlider : TestWidget {
  CLASS(TestSlider, TestWidget)
 public:
  // The base constructor has run by now and may have shown the object to a script. The collection
  // comes before this class's own hook, while no host pointer holds the object yet.
  TestSlider() { lua("collectgarbage() collectgarbage()"); HOTFIX_NEW(); }
};

struct TestGrid : TestWidget {
  CLASS(TestGrid, TestWidget)
 public:
  NESTED_ENUM(TestGrid, Side, Left, Right)
  explicit TestGrid(int n = 3) : cells(n) { HOTFIX_NEW(n); }
  std::string script() override { HOTFIX(script); return "Grid"; }
  int count(int a, float b) { HOTFIX(count, a, b); return a + int(b); }
  int count(int a) { HOTFIX(count, a); return a; }
  std::string count(std::string a) { HOTFIX(count, a); return a; }
  static int twice(int a) { HOTFIX_STATIC(twice, a); return 2 * a; }
  // Scripts pass no value for the Out parameter but do pass the Ref. Both come back after the
  // result, so find('abc', 5) gives true, 3 and 6.
  bool find(std::string key, Out<int> at, Ref<int> steps) {
    HOTFIX(find, key, at, steps);
    at.value = int(key.size());
    ++steps.value;
    return true;
  }
  int get_Cells() const { HOTFIX(get_Cells); return cells; }
  void set_Cells(int v) { HOTFIX(set_Cells, v); cells = v; }
  int add(int a, int b) { HOTFIX(add, a, b); return a + b; }
  int most(Rest values) { HOTFIX(most, values); return int(values.size()); }
  TestMood mood(TestMood m) { HOTFIX(mood, m); return m; }
  void add_Changed(Callback<void(int)> h) { HOTFIX(add_Changed, h); changed.add(h); }
  void remove_Changed(Callback<void(int)> h) { HOTFIX(remove_Changed, h); changed.remove(h); }
  int open() { HOTFIX(open); return hidden(4); }
  Vector3 place() { HOTFIX(place); return {1, 2, 3}; }
  TestGrid* next() { HOTFIX(next); return this; }
  int forgotten(int a) { return a; }
  Event<void(int)> changed;
  std::string label = "none";
  std::vector<int> sizes{1, 2, 3};
  inline static int made = 0;

 private:
  int hidden(int a) { HOTFIX(hidden, a); return cells * a; }
  int cells;
};

// A hidden member is out of reach for scripts until they replace a method of the class or of one
// derived from it.
MEMBERS(TestWidget) { return {METHOD(script), METHOD(who), HIDDEN(depth), CONSTRUCTOR()}; }
MEMBERS(TestSlider) { return {CONSTRUCTOR()}; }
// The 10 stands in for the last argument of add. The base call gives scripts a way to the
// inherited script(), and the overloads are told apart by the number and types of their arguments.
MEMBERS(TestGrid) {
  return {METHOD(script), BASE_CALL(script), OVERLOAD(count, int, float), OVERLOAD(count, int), OVERLOAD(count, std::string),
          METHOD(twice), METHOD(find), PROPERTY(Cells), METHOD(add, 10), METHOD(most), METHOD(mood), EVENT(Changed), METHOD(open),
          METHOD(place), METHOD(next), METHOD(forgotten), HIDDEN(hidden), FIELD(label), FIELD(sizes), FIELD(made), CONSTRUCTOR(),
          CONSTRUCTOR(int)};
}

class ClassTable : public testing::Test {
 protected:
  void SetUp() override {
    // Closing first gives the test a new script state, whatever ran before it.
    vm::close();
    setGlobal("g", grid = make<TestGrid>());
  }
  void TearDown() override {
    // The grid is let go before the script state that also refers to it is closed.
    grid = nullptr;
    vm::close();
  }
  Shared<TestGrid> grid;
};

TEST_F(ClassTable, ServesScripts) {
  const struct {
    const char *code, *want;
  } cases[] = {
      {"return g:add(1, 2), g:add(1)", "3 11"},  // a default stands in for a missing argument
      {"return g:count(1), g:count(1, 2.5), g:count('x')", "1 3 x"},
      {"return pcall(g.count, g, {})", "false no form of TestGrid.count takes (table)"},
      {"return Host.TestGrid.twice(6), Host.TestGrid.twice()", "12 0"},  // a missing number reads as 0
      {"return g:find('abc', 5)", "true 3 6"},
      {"g.Cells = 9 return g.Cells", "9"},
      {"local V = Host.Vector3 return V(0, 1, 0) == V(-0.0, 1, 0), V(0, 1, 0) == V(0, 1, 1)", "true false"},
      {"g.label = 'x' return g.label, #g.sizes, g.sizes[2]", "x 3 3"},
      {"Host.TestGrid.made = 4 return Host.TestGrid.made", "4"},
      {"return pcall(function() g.nothing = 1 end)", "false [string \"return pcall(function() g.nothing = 1 end)\"]:1: TestGrid has no field nothing"},
      {"return g:most(1, nil, 'a')", "3"},
      {"return g:mood(5), g:mood(TestMood.Wilder), TestMood.Wild == g:mood(5), g:mood(5) == 5", "Wild Wilder true false"},
      {"return Host.TestGrid.Side.Right, Host.TestGrid.Side.Right.value", "Right 1"},
      {"return Host.TestGrid(7).Cells, Host.TestGrid():who()", "7 Grid"},
      {"return g:who(), g.hidden", "Grid nil"},
      {"n = 0 local f = function(v) n = n + v end g:add_Changed(f) g:add_Changed(f) g:remove_Changed(f)", ""},
      {"return pcall(Host.TestGrid.who, 1)", "false TestWidget expected, got number"},
      {"return select(2, pcall(function() g.who() end)):match(':.*')", ":1: TestWidget expected, got no value"},  // where it happened
      {"return select(2, pcall(g.mood, g, 'Wildest'))", "TestMood has no member Wildest"},
      {"return TestGrid, g == g, rawequal(g, g)", "nil true true"},
  };
  for (auto& c : cases) EXPECT_EQ(lua(c.code), c.want) << c.code;
  // The script added the same function twice and removed it once, so it must run once: n is 2, not
  // 0 or 4.
  grid->changed(2);
  EXPECT_EQ(lua("return n"), "2");
}

TEST_F(ClassTable, TellsOnceOfAMisspeltName) {
  const HeardLog log;
  // Both names are read twice, but each is logged once, with the place in the script.
  EXPECT_EQ(lua("for _ = 1, 2 do g:mood(TestMood.Wildst) n = Host.TestGird end return n"), "nil") << "scripts may look for what is newer";
  EXPECT_TRUE(log.has(":1: TestMood has no Wildst")) << log.lines;
  EXPECT_TRUE(log.has(":1: Host has no TestGird")) << log.lines;
  EXPECT_EQ(std::ranges::count(log.lines, '\n'), 2);
}

TEST_F(ClassTable, ScriptsReplaceMethods) {
  // One function replaces all forms of count and tells them apart by what it gets, so b is nil for
  // the form with one argument.
  lua("Host.replace(Host.TestGrid, {count = function(self, a, b) return b and 20 or 10 end, twice = function(a, b) return a + (b or 1) end})");
  EXPECT_EQ(grid->count(1, 2.f), 20);
  EXPECT_EQ(grid->count(1), 10);
  EXPECT_EQ(TestGrid::twice(5), 6);
  // On another thread the method must run its own code, 2 * 5, without touching Lua. Joining at
  // once keeps the check before the next replacement.
  std::thread([] { EXPECT_EQ(TestGrid::twice(5), 10) << "scripts belong to the main thread"; }).join();
  EXPECT_EQ(lua("return g:hidden(2), g:depth(), Host.TestWidget().depth"), "6 7 nil") << "a replacement opens what its method could reach";

  // The replacement gets key and steps but not the Out value, so a fourth argument would be a
  // mistake. Its results fill the return value, then at, then steps: 1 + 2 = 3.
  lua("Host.replace(Host.TestGrid, 'find', function(self, key, steps, extra) return extra == nil, 40, steps + 2 end)");
  int at = 0, steps = 1;
  EXPECT_TRUE(grid->find("x", at, steps));
  EXPECT_EQ(at, 40);
  EXPECT_EQ(steps, 3);

  lua("Host.replace(Host.TestGrid, {get_Cells = function() return 9 end, place = function() end})");
  EXPECT_EQ(grid->get_Cells(), 9);
  EXPECT_EQ(grid->place(), Vector3()) << "what a script leaves out is zero";
  lua("Host.replace(Host.TestGrid, 'next', function() return Host.TestGrid(5) end)");
  // A handle doesn't keep its object alive. What a script returned is held for the host until the
  // frame ends, so the object outlasts the collection but not the frame.
  const Handle<TestGrid> next = grid->next();
  lua("collectgarbage()");
  EXPECT_TRUE(next) << "the host still works with what only the script's answer held";
  Engine::runFrame(0);
  EXPECT_FALSE(next);
  // The base entry goes straight to the inherited method. A normal call would be virtual and come
  // back to this replacement without end.
  lua("Host.replace(Host.TestGrid, 'script', function(self) return 'new ' .. Host.base(Host.TestGrid, 'script')(self) end)");
  EXPECT_EQ(grid->who(), "new Widget");
  EXPECT_EQ(make<TestWidget>()->who(), "Widget");
  lua("Host.replace(Host.TestWidget, 'script', function() return 'W!' end)");
  EXPECT_EQ(grid->who(), "new W!") << "the base entry honours the base's own slot";

  // The 9 in the expected text is from the getter replaced above, which still answers for Cells,
  // and the 5 is the constructor's argument.
  lua("seen = '' Host.replace(Host.TestWidget, '.ctor', function(self) seen = seen .. tostring(self) end)"
      "Host.replace(Host.TestGrid, '.ctor', function(self, n) seen = seen .. self.Cells .. n end)");
  make<TestGrid>(5);
  EXPECT_EQ(lua("return seen"), "TestGrid95") << "base first, the true class seen in both";

  lua("function inner() error('from a script', 0) end Host.replace(Host.TestGrid, 'add', function() inner() end)");
  EXPECT_THROW(grid->add(1, 2), ScriptError);
  lua("function outer() g:add(1) end");
  try {
    // The error passes from Lua through the host's add and through Lua again. The trace must still
    // name the function where it began.
    LuaHost::Instance().Globals().Get<LuaFunctionRef>("outer").Call({});
  } catch (const ScriptError& failure) {
    EXPECT_NE(failure.trace.find("in function 'inner'"), std::string::npos) << failure.trace;
  }
  EXPECT_EQ(lua("return pcall(g.add, g, 1)"), "false from a script");
  // Without a function, replace gives the method its own code back.
  lua("Host.replace(Host.TestGrid, 'add')");
  EXPECT_EQ(grid->add(1, 2), 3);
  EXPECT_EQ(lua("return pcall(Host.replace, Host.TestGrid, 'none', print)"), "false TestGrid has no method none");
}

TEST_F(ClassTable, ScriptsSeeObjectsThatAreBeingMade) {
  // The script's self is dropped after the hook, so the collection in the derived constructor
  // finds a value that nothing in Lua refers to. The object must survive that.
  lua("Host.replace(Host.TestWidget, '.ctor', function(self) made = (made or 0) + 1 end)");
  EXPECT_EQ(make<TestSlider>()->who(), "Widget") << "the scripts' hold was the only one for a while";
  // If a hook fails, the object is never finished. The script has kept a reference to it, which
  // must read as null.
  lua("Host.replace(Host.TestWidget, '.ctor', function(self) kept = self error('no', 0) end)");
  EXPECT_EQ(lua("return made, select(2, pcall(Host.TestSlider)), kept"), "1 no null");
}

TEST_F(ClassTable, HostReadsValuesFromTables) {
  lua_State* L = vm::open();
  const vm::StackGuard guard(L);
  // A vector may mix places and names, and a missing part is 0. Extents are half the size, so 3
  // becomes 6.
  luaL_dostring(L, "return {center = {1, y = 2}, extents = Vector3(3, 3, 3)}, {center = 5}");
  EXPECT_EQ(get<Bounds>(L, -2), Bounds({1, 2, 0}, {6, 6, 6}));
  EXPECT_THROW(get<Bounds>(L, -1), ScriptError);
}

TEST_F(ClassTable, DestroyedObjectsReadAsMissing) {
  Handle<TestGrid> handle = grid.get();
  setGlobal("other", make<TestGrid>());
  // The object ends here although the grid pointer, the handle and a script value still refer to
  // it. All three must then read as missing.
  grid->retire();
  EXPECT_FALSE(handle);
  EXPECT_FALSE(grid);
  EXPECT_EQ(handle, nullptr);
  EXPECT_EQ(lua("return g, pcall(g.who, g)"), "null false the TestWidget no longer exists");
  lua("other = nil collectgarbage()");
}

TEST_F(ClassTable, ScriptValuesMayGoWithoutTheirFinalisers) {
  lua("function deep(n) if n > 0 then pcall(deep, n - 1) else collectgarbage() end end");
  SceneObject& object = SceneObject::create("thing");
  // Lua collects garbage at any depth of nested calls, but can't call finalisers at the very last levels.
  for (int depth = 150; depth < 200; ++depth) {
    setGlobal("a", grid);
    setGlobal("b", &object);
    // Drops the script's values and collects at the given depth. The next round hands the same
    // objects over again, which has to work even if their old values went without a finaliser.
    lua("g, a, b = nil deep(" + std::to_string(depth) + ") collectgarbage()");
  }
  setGlobal("a", grid);
  EXPECT_EQ(lua("return a.Cells"), "3");
  Engine::clear();
}

TEST_F(ClassTable, CallbacksOfOneFunctionAreEqual) {
  lua("function f(v) last = v return v + 1 end k = f");
  const auto globals = [](const char* n) {
    lua_State* L = vm::open();
    vm::StackGuard guard(L);
    lua_getglobal(L, n);
    // The callback is read before the guard takes the function off the stack again.
    return get<Callback<int(int)>>(L, lua_gettop(L));
  };
  EXPECT_EQ(globals("f"), globals("k"));
  EXPECT_EQ(globals("f")(4), 5);
  EXPECT_FALSE(globals("nothing"));
}

}  // namespace
}  // namespace dance
