// Scripts may call anything with anything. They get an error at most, and never bring the client down.
#include <unistd.h>

#include "engine/engine.h"
#include "engine/system_facts.h"
#include "mutate.h"
#include "script.h"
#include "temp_folder.h"

namespace dance {
namespace {

struct Call {
  const ClassInfo* type;
  const Member* member;
  lua_CFunction function;
};

std::vector<Call> everyCall() {
  std::vector<Call> all;
  for (auto* type : ClassRegistry::all())
    for (auto& member : type->members())
      for (const auto function : {member.call, member.set})
        if (function && !type->name.starts_with("Test")) all.push_back({type, &member, function});
  return all;
}

/// Returns the one object that stands for the class, or a new one if that was destroyed.
Any objectOf(const ClassInfo& type) {
  static std::map<const ClassInfo*, Any> made;
  Any& object = made[&type];
  if (object || !type.create) return object;
  return object = type.is(classOf<Component>()) ? SceneObject::create("Odd").add(type) : type.create(type);
}

void pushArgument(lua_State* L, std::uint8_t kind) {
  switch (kind % 13) {
    case 0: return lua_pushnil(L);
    case 1: return lua_pushinteger(L, kind / 13);
    case 2: return lua_pushinteger(L, -1);
    case 3: return lua_pushinteger(L, 1 << 16);
    case 4: return lua_pushinteger(L, 1ll << 40);
    case 5: return lua_pushnumber(L, std::numeric_limits<double>::quiet_NaN());
    case 6: return lua_pushnumber(L, -1e300);
    case 7: return lua_pushboolean(L, true);
    case 8: return push(L, "odd");
    case 9: return push(L, "");
    case 10: return lua_newtable(L);
    case 11: return lua_pushcfunction(L, [](lua_State*) { return 0; });
    default: return objectOf(classOf<Transform>()).push(L);
  }
}

/// Suites whose names end in DeathTest run first. After other tests, the request thread would be missing in the processes that
/// this one forks.
struct OddCallsDeathTest : testing::Test {
  const TempFolder folder;
  const std::vector<Call> calls = everyCall();
  std::vector<Bytes> samples;  // a call's number, and its arguments
  OddCallsDeathTest() {
    for (std::size_t i = 0; i < calls.size(); ++i) samples.push_back({std::uint8_t(i), std::uint8_t(i >> 8), 0, 1, 8, 10});
  }

  const Call& of(const Bytes& input) const { return calls[(input[0] + 256u * input[1]) % calls.size()]; }
  void call(const Bytes& input) const {
    if (input.size() < 2) return;
    static const int away = ::chdir(folder.path.c_str());
    systemFacts.persistentPath = systemFacts.dataPath = away ? "" : folder.path;
    const auto& [type, member, function] = of(input);
    const Any self = member->isStatic ? Any() : objectOf(*type);
    if (member->kind == Member::Value && !member->isStatic && !self) return;  // scripts can only reach it through an object
    std::printf("%s.%s with %zu arguments\n", std::string(type->name).c_str(), member->name, input.size() - 2);
    std::fflush(stdout);

    lua_State* L = vm::open();
    const vm::StackGuard guard(L);
    luaL_checkstack(L, int(input.size()) + 8, nullptr);
    vm::pushFunction(L, *member, function);
    if (!member->isStatic) self.push(L);
    for (std::size_t i = 2; i < input.size(); ++i) pushArgument(L, input[i]);
    lua_pcall(L, lua_gettop(L) - guard.top - 1, 0, 0);
  }
};

TEST_F(OddCallsDeathTest, EndInAnErrorAtMost) {
  EXPECT_EQ(mutate::failure(samples, [&](const Bytes& input) { call(input); }), "");
}

TEST_F(OddCallsDeathTest, MayAskReplacementsThatAnswerNothing) {
  // Singleton accessors are not replaced: they must return an object.
  const auto replaceAll = [&] {
    for (auto& each : calls) objectOf(*each.type);
    for (auto& each : calls)
      if (each.member->kind != Member::Constructor && !std::string_view(each.member->name).ends_with("nstance"))
        for (Slot* slot : {each.member->slot, each.member->setSlot})
          if (slot) slot->function = Slot::probe;
    return true;
  };
  const auto callReplaced = [&](const Bytes& input) {
    if (input.size() < 2) return;
    [[maybe_unused]] static const bool replaced = replaceAll();
    const auto& [type, member, function] = of(input);
    Slot* const own = function == member->set ? member->setSlot : member->slot;
    const int answer = own ? std::exchange(own->function, Slot::empty) : 0;  // the called member itself isn't replaced
    call(input);
    if (own) own->function = answer;
  };
  EXPECT_EQ(mutate::failure(samples, callReplaced), "");
}

}  // namespace
}  // namespace dance
