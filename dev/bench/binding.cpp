// Calls between C++ and Lua, and frames with many components.
#include <map>

#include "bench.h"
#include "engine/engine.h"
#include "luahost/lua_behaviour_update.h"
#include "luahost/lua_mgr.h"
#include "luahost/script_class.h"

namespace dance {
namespace {

// Times calls between C++ and Lua in both directions, the opening of script screens, and whole
// engine frames. The batches build their objects and scripts on the first call and keep them in
// function statics or in the captures of a mutable lambda, so that later calls mostly time the
// loop. The returned count has to match the loop, and for script loops that is the 10000 written
// in the Lua text. Small factories such as scripted and messages make both sides of a row from one
// body, which keeps the two sides alike.
class BenchThing : public Object {
  CLASS(BenchThing, Object)
 public:
  int add(int a, int b) { HOTFIX(add, a, b); return value += a ^ b; }
  // Kept out of line, as plain is, so that both sides of the row pay for a real call and differ
  // just in the HOTFIX line.
  [[gnu::noinline]] unsigned slotted(unsigned x) { HOTFIX(slotted, x); return body(x); }
  [[gnu::noinline]] unsigned plain(unsigned x) { return body(x); }
  int value = 1;

 private:
  static unsigned body(unsigned x) {  // takes about 15 ns
    // Each round needs the result of the one before, so the work can't be done in parallel.
    // Starting from 1, the shift gives 0 and the first round ends with 1664525. Unsigned
    // arithmetic wraps, so large products are well defined.
    for (int i = 0; i < 16; ++i) x = (x ^ x >> 15) * 1664525u;
    return x;
  }
};
MEMBERS(BenchThing) { return {METHOD(add), METHOD(slotted), FIELD(value), CONSTRUCTOR()}; }

const bench::Row slot{"slot",
                      [] {
                        static const auto thing = make<BenchThing>();
                        unsigned x = 1;
                        // The result goes into the next call, so no call can be dropped or moved
                        // out of the loop.
                        for (int i = 0; i < 10000; ++i) x = thing->slotted(x);
                        bench::keep(x);
                        return 10000;
                      },
                      [] {
                        static const auto thing = make<BenchThing>();
                        unsigned x = 1;
                        for (int i = 0; i < 10000; ++i) x = thing->plain(x);
                        bench::keep(x);
                        return 10000;
                      }};

// The same class bound by hand: a metatable whose index function looks the name up once.
struct ByHand {
  int value = 1;
};
// Raises a Lua error if the first argument isn't a ByHand userdata, so callers never get null.
ByHand* checked(lua_State* L) { return static_cast<ByHand*>(luaL_checkudata(L, 1, "ByHand")); }
int handAdd(lua_State* L) {
  auto* thing = checked(L);
  const auto a = luaL_checkinteger(L, 2), b = luaL_checkinteger(L, 3);
  lua_pushinteger(L, thing->value += int(a ^ b));
  return 1;
}
int handValue(lua_State* L) {
  lua_pushinteger(L, checked(L)->value);
  return 1;
}
int handIndex(lua_State* L) {
  lua_pushvalue(L, 2);
  // Upvalue 1 is the table of methods. The key "add" finds a function, which is returned. Any
  // other key finds nil and is answered with the value, so "value" isn't compared at all.
  if (lua_rawget(L, lua_upvalueindex(1)) == LUA_TFUNCTION) return 1;
  return handValue(L);
}

/// Returns a Lua function that evaluates the expression in a loop. The expression refers to the object as `thing`.
LuaFunctionRef loop(const char* expression, bool byHand) {
  lua_State* L = vm::open();
  vm::StackGuard guard(L);
  if (byHand) {
    // Lua owns this memory. ByHand has a trivial destructor, so the metatable needs no __gc.
    new (lua_newuserdata(L, sizeof(ByHand))) ByHand;
    // On a second call this pushes the metatable that is already registered, and the lines below
    // replace its __index.
    luaL_newmetatable(L, "ByHand");
    lua_newtable(L);
    lua_pushcfunction(L, handAdd);
    lua_setfield(L, -2, "add");
    // Takes the method table off the stack as the closure's upvalue, which leaves the metatable on
    // top for the next two calls.
    lua_pushcclosure(L, handIndex, 1);
    lua_setfield(L, -2, "__index");
    lua_setmetatable(L, -2);
  } else {
    vm::pushObject(L, make<BenchThing>().get());
  }
  lua_setglobal(L, "thing");
  // The chunk copies the global into a local, so each returned function keeps its own object when
  // a later call replaces the global. For "thing.value" the body of the loop is x = thing.value.
  const std::string code = "local thing = thing return function() local x for i = 1, 10000 do x = " + std::string(expression) +
                           " end return x end";
  return LuaHost::Instance().RunChunk(code)[0].as<LuaFunctionRef>();
}
bench::Batch scripted(const char* expression, bool byHand) {
  // The function is a capture, not a static: a static would be shared by every batch made here,
  // and the reference would then run our loop. It starts empty because rows are constructed during
  // static initialization, and the script is made on the first run.
  return [=, function = LuaFunctionRef()]() mutable {
    if (!function) function = loop(expression, byHand);
    function();
    return 10000;
  };
}
const bench::Row calls{"script-calls-host", scripted("thing:add(i, 3)", false), scripted("thing:add(i, 3)", true)};
const bench::Row reads{"script-reads-field", scripted("thing.value", false), scripted("thing.value", true)};

// ---- components

class BenchPanel : public LuaBehaviourUpdate {
  CLASS(BenchPanel, LuaBehaviourUpdate)
 protected:
  std::string GetLuaScript() override { return "BenchPanel"; }
};
MEMBERS(BenchPanel) { return {}; }

const bench::Row forwards{"host-calls-script",
                          [] {
                            static auto& panel = []() -> BenchPanel& {
                              // Calling the global table gives a fresh instance with its own n.
                              // The name has to equal what GetLuaScript returns.
                              LuaHost::Instance().RunChunk("BenchPanel = setmetatable({}, {__call = function() return {n = 0, Update = function(self) self.n = self.n + 1 end} end})");
                              LuaBehaviourMgr::get_Instance()->m_IsInit = true;
                              return SceneObject::create("Panel").add<BenchPanel>();
                            }();
                            // Calls Update directly, so no frame of the engine is timed here.
                            for (int i = 0; i < 10000; ++i) panel.Update();
                            return 10000;
                          },
                          [] {
                            static const auto made = LuaHost::Instance().RunChunk(
                                "return function(self) self.n = self.n + 1 end, {n = 0}");
                            static const auto function = made[0].as<LuaFunctionRef>();
                            static const auto instance = made[1].as<LuaTableRef>();
                            lua_State* L = vm::open();
                            for (int i = 0; i < 10000; ++i) {
                              function.push(L);
                              instance.push(L);
                              // Takes the function and its argument off the stack and asks for no
                              // results, so the stack stays level through the loop.
                              lua_pcall(L, 1, 0, 0);
                            }
                            return 10000;
                          }};

// The same screen twice: as a ScriptClass, which only lists its names, and as a class written by hand.
const ScriptClass rowScreen{.name = "BenchRow", .fields = {{"value", 1}}, .handlers = {"OnClick"}};

class BenchScreen : public LuaBehaviour {
  CLASS(BenchScreen, LuaBehaviour)
 public:
  int value = 1;
  void OnClick() { HOTFIX(OnClick); if (luaOnClick) luaOnClick(scriptEnv); }

 protected:
  std::string GetLuaScript() override { return "BenchRow"; }
  // The base class runs first, then the handler is bound. OnClick tests the reference, so a script
  // without that function does nothing.
  void InitLuaFunc() override { LuaBehaviour::InitLuaFunc(); bind(luaOnClick, "OnClick"); }

 private:
  LuaFunctionRef luaOnClick;
};
MEMBERS(BenchScreen) { return {FIELD(value), HIDDEN(OnClick)}; }

// Makes an object with the class registered as `name`, which must exist because the result of the
// lookup is dereferenced. Both kinds of class are found by name, and this is what lets one batch
// function serve both sides of a row.
SceneObject& screen(const char* name) {
  LuaHost::Instance().RunChunk("BenchRow = setmetatable({}, {__call = function() return {n = 0, OnClick = function(self) self.n = self.n + 1 end} end})");
  LuaBehaviourMgr::get_Instance()->m_IsInit = true;
  auto& object = SceneObject::create(name);
  object.add(*ClassRegistry::find(name));
  return object;
}
bench::Batch messages(const char* name) {
  // The cast gives the capture its pointer type. As in scripted, each batch needs an object of its
  // own.
  return [=, object = static_cast<SceneObject*>(nullptr)]() mutable {
    if (!object) object = &screen(name);
    for (int i = 0; i < 10000; ++i) object->send("OnClick");
    return 10000;
  };
}
bench::Batch fieldReads(const char* name) {
  return [=, function = LuaFunctionRef()]() mutable {
    if (!function) {
      const auto made = LuaHost::Instance().RunChunk(
          "return function(thing) return function() local x for i = 1, 10000 do x = thing.value end end end");
      // The outer Lua function takes the component and returns the loop, which holds it as an
      // upvalue. The template argument names the result type. Asking for LuaBehaviour finds either
      // class through its base.
      function = made[0].as<LuaFunctionRef>().operator()<LuaFunctionRef>(screen(name).component<LuaBehaviour>());
    }
    function();
    return 10000;
  };
}
// Uses the script of BenchRow under another class name. That script defines just OnClick, so the
// other three names have no function there.
const ScriptClass rowOfFour{.name = "BenchFour", .script = "BenchRow", .handlers = {"OnClick", "OnPress", "OnClose", "OnOpen"}};
class BenchFourScreen : public LuaBehaviour {
  CLASS(BenchFourScreen, LuaBehaviour)
 protected:
  std::string GetLuaScript() override { HOTFIX(GetLuaScript); return "BenchRow"; }
  void InitLuaFunc() override {
    HOTFIX(InitLuaFunc);
    LuaBehaviour::InitLuaFunc();
    bind(one, "OnClick"), bind(two, "OnPress"), bind(three, "OnClose"), bind(four, "OnOpen");
  }
  void Dispose() override { HOTFIX(Dispose); LuaBehaviour::Dispose(); one = two = three = four = {}; }

 private:
  LuaFuncParamLuaTable1 one, two, three, four;
};
MEMBERS(BenchFourScreen) { return {HIDDEN(GetLuaScript), HIDDEN(InitLuaFunc), HIDDEN(Dispose)}; }
bench::Batch openings(const char* name) {
  return [=, made = false]() mutable {
    // The first run defines the script through screen, whose object stays alive. Later runs skip
    // this.
    if (!std::exchange(made, true)) screen(name);
    auto& object = SceneObject::create("Many");
    for (int i = 0; i < 1000; ++i) object.add(*ClassRegistry::find(name));
    // Destroying the object is part of the timed work, so an operation is one component added and
    // disposed of. It also keeps components from piling up between runs.
    SceneObject::destroyAtOnce(&object);
    return 1000;
  };
}
const bench::Row rowOpens{"row-opens", openings("BenchFour"), openings("BenchFourScreen")};
const bench::Row rowMessage{"row-message", messages("BenchRow"), messages("BenchScreen")};
const bench::Row rowField{"row-reads-field", fieldReads("BenchRow"), fieldReads("BenchScreen")};

class BenchMover : public Component {
  PLAIN_CLASS(BenchMover, Component)
 public:
  void Update() override { distance += gameClock.delta; }
  float distance = 0;
};
MEMBERS(BenchMover) { return {}; }

/// Runs frames with `count` components. Only one group of them is active at a time.
bench::Batch frames(int count) {
  return [=]() {
    // Here the statics are meant to be shared by both batches: each must know which group the
    // other left active. The map keeps one group for each count.
    static SceneObject* onStage = nullptr;
    static std::map<int, SceneObject*> groups;
    auto*& group = groups[count];
    if (!group) {
      group = &SceneObject::create("Group");
      for (int i = 0; i < count; ++i) SceneObject::create("Mover", group).add<BenchMover>();
    }
    // When batches of 10000 and 1000 alternate, each one switches the groups before its frames.
    // Without this the smaller batch would also pay for the larger group.
    if (onStage != group) {
      if (onStage) onStage->SetActive(false);
      group->SetActive(true);
      onStage = group;
    }
    constexpr int each = 20;
    for (int i = 0; i < each; ++i) Engine::runFrame(0.016);
    // Counts component updates, not frames: 10000 components give 200000 and 1000 give 20000. The
    // two sides come out equal if the cost per component doesn't grow with their number.
    return long(count) * each;
  };
}
const bench::Row many{"components-10k", frames(10000), frames(1000)};

}  // namespace
}  // namespace dance
