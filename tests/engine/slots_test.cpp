// Every listed method must begin with its HOTFIX line, and every HOTFIX line needs its member in the list. Otherwise scripts
// can't replace the method.
#include <unistd.h>

#include <cstring>
#include <regex>
#include <set>

#include "engine/engine.h"
#include "script.h"

namespace dance {
namespace {

/// Makes an object of the class, or of a derived class when the class itself can't be created.
Any instanceOf(const ClassInfo& wanted) {
  const ClassInfo* made = &wanted;
  if (!made->create)
    for (auto* info : ClassRegistry::all())
      if (info->create && info->is(wanted)) made = info;
  if (!made->create) return {};
  if (made->is(classOf<Component>())) return SceneObject::create("Probe").add(*made);
  return made->create(*made);
}

/// Calls the member, and returns whether it got to its HOTFIX line. Most parameters accept nil. Others, such as vectors and
/// dates, need an empty table: the error message shows which.
bool entered(const Slot& slot, const Member& member, lua_CFunction call, const Any& self) {
  Slot::probed = nullptr;
  lua_State* L = vm::open();
  for (std::vector<bool> tables; tables.size() < 10; tables.push_back(true)) {
    vm::StackGuard guard(L);
    vm::pushFunction(L, member, call);
    if (!member.isStatic) self.push(L);
    for (const bool table : tables) table ? lua_newtable(L) : lua_pushnil(L);
    if (lua_pcall(L, lua_gettop(L) - guard.top - 1, 0, 0) == LUA_OK || Slot::probed) break;
    const std::string_view error = luaL_tolstring(L, -1, nullptr);
    if (error.ends_with("got table") && !tables.empty())
      tables.back() = false;
    else if (!error.ends_with("got no value"))
      break;
  }
  return Slot::probed == &slot;
}

TEST(Slots, EveryListedMethodReadsItsOwn) {
  std::string forgotten;
  for (auto* info : std::vector(ClassRegistry::all())) {
    if (info->enumeration) continue;
    Any self;
    for (auto& member : info->members()) {
      const std::pair<Slot*, lua_CFunction> calls[] = {{member.slot, member.call}, {member.setSlot, member.set}};
      for (auto [slot, call] : calls) {
        if (!slot) continue;
        if (!member.isStatic && !self) self = instanceOf(*info);
        if (!member.isStatic && !self) continue;
        slot->function = Slot::probe;
        bool reached = true;
        if (call) {
          reached = entered(*slot, member, call, self);
        } else if (member.kind == Member::Constructor && info->create) {
          Slot::probed = nullptr;
          instanceOf(*info);
          reached = Slot::probed == slot;
        }
        slot->function = Slot::empty;
        if (!reached) forgotten += std::string(info->name) + "." + member.name + "\n";
      }
    }
  }
  Engine::clear();
  vm::close();
  EXPECT_EQ(forgotten, "TestGrid.forgotten\n") << "this one leaves it out, to show that the others are really looked at";
}

// Every HOTFIX line makes a slot, and the program's symbol table names all slots.
TEST(Slots, EveryHotfixLineHasItsMember) {
  std::set<const Slot*> listed;
  for (auto* type : ClassRegistry::all())
    for (; type; type = type->base)
      for (auto& member : type->members()) listed.insert({member.slot, member.setSlot});

  const auto command = "nm -C /proc/" + std::to_string(getpid()) + "/exe";
  const std::unique_ptr<FILE, int (*)(FILE*)> symbols(popen(command.c_str(), "r"), &pclose);
  std::vector<std::pair<std::uintptr_t, std::string>> slots;
  std::uintptr_t moved = 0;  // how far the program was loaded from the addresses in its file
  for (char line[4096]; fgets(line, sizeof line, symbols.get());) {
    char* name;
    const std::uintptr_t address = std::strtoull(line, &name, 16);
    if (::strstr(name, " dance::Slot::probed")) moved = std::uintptr_t(&Slot::probed) - address;
    if (::strstr(name, " dance::slot<")) slots.emplace_back(address, name);
  }
  ASSERT_FALSE(slots.empty());

  std::string missing;
  for (auto& [address, name] : slots) {
    if (listed.contains(reinterpret_cast<const Slot*>(address + moved))) continue;
    missing += name.substr(0, name.find(", dance::Name")) + " ";
    static const std::regex letter("\\(char\\)(\\d+)");
    for (std::sregex_iterator it(name.begin(), name.end(), letter), end; it != end; ++it)
      missing += char(std::stoi((*it)[1]));
    missing += "\n";
  }
  EXPECT_EQ(missing, "");
}

// Replacements of overriding methods can still call the base's behaviour.
TEST(Slots, OverridesGiveAccessToTheBase) {
  const auto has = [](const ClassInfo& info, const Member& member, Member::Kind kind) {
    return std::ranges::any_of(info.members(), [&](auto& m) {
      if (m.kind != kind || std::string_view(m.name) != member.name) return false;
      const bool sameForm = !m.fit || !member.fit || m.fit == member.fit;  // other forms only share the name
      return kind == Member::BaseCall || (m.slot && sameForm);
    });
  };
  std::string missing;
  for (auto* info : ClassRegistry::all())
    for (auto& member : info->members()) {
      if (member.kind != Member::Method || member.isStatic || !member.slot) continue;
      bool overrides = false;
      for (auto* base = info->base; base; base = base->base) overrides |= has(*base, member, Member::Method);
      if (overrides && !has(*info, member, Member::BaseCall)) missing += std::string(info->name) + "." + member.name + "\n";
    }
  EXPECT_EQ(missing, "") << "these have no BASE_CALL";
}

}  // namespace
}  // namespace dance
