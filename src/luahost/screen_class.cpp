/*
 * Turns rows of data into class records and runs the components made from them. ScreenClass::enter
 * describes each field, handler, hook and step of a row as a member whose data points to an Entry,
 * and the Lua functions below read that Entry to learn which row and index they serve. A component
 * keeps the values of its whole chain of rows in two flat lists, where a row's part follows that
 * of the row it extends. Construction, binding and disposal therefore work from the base down, and
 * a filled Slot replaces the default behaviour at its level.
 */
#include "luahost/screen_class.h"

namespace dance {

/// A member's own data: which field or handler of which row it is.
struct ScreenRow::Entry {
  const ScreenRow* row;
  // The index within the row's own fields or handlers, so the row's first place must be added to
  // reach a component's value. For steps it is the Step, and hooks leave it at 0.
  std::size_t at;
  const Slot* slot;
};

namespace {

// The address stays valid because rows are not deleted and a deque doesn't move its elements when
// it grows at the end.
const ScreenRow::Entry& entryOf(lua_State* L) { return *static_cast<const ScreenRow::Entry*>(lua_touserdata(L, lua_upvalueindex(1))); }

// The cast gives null for a component that isn't made from a row. The class test also ensures that
// the component's lists reach as far as this row's values, so callers index them without a check.
// It relies on wrongSelf not returning.
ScreenState& screenAt(lua_State* L) {
  auto* state = dynamic_cast<ScreenState*>(vm::self<LuaBehaviour>(L));
  if (!state || !state->component().classInfo().is(*entryOf(L).row)) vm::wrongSelf(L, *entryOf(L).row);
  return *state;
}

Any argument(lua_State* L, Arg kind) {
  switch (kind) {
    case Arg::None: return {};
    case Arg::Bool: return get<bool>(L, 2);
    case Arg::Int: return get<int>(L, 2);
    case Arg::Float: return get<float>(L, 2);
    case Arg::Text: return get<std::string>(L, 2);
    case Arg::Any: return get<Any>(L, 2);
  }
  return {};
}

int callHandler(lua_State* L) {
  return thunks::guarded(L, [L] {
    auto& screen = screenAt(L);
    auto& entry = entryOf(L);
    const Arg kind = entry.row->row->handlers[entry.at].arg;
    const Any value = argument(L, kind);
    const Component* self = &screen.component();
    // A copy, so the running call doesn't depend on the list's entry, which the script may reset
    // by disposing the component or assigning the field.
    const LuaFunctionRef function = screen.functions[entry.row->firstHandler + entry.at];
    if (*entry.slot)
      kind == Arg::None ? entry.slot->call<void>(self) : entry.slot->call<void>(self, value);
    else if (function)
      kind == Arg::None ? function(screen.component().scriptEnv) : function(screen.component().scriptEnv, value);
    return 0;
  });
}
int callHook(lua_State* L) {
  return thunks::guarded(L, [L] {
    const Component* self = &screenAt(L).component();
    Rest arguments;
    // Index 1 is the component, which goes ahead as self. With three values on the stack, the
    // replacement gets self and the last two.
    for (int i = 2, top = lua_gettop(L); i <= top; ++i) arguments.emplace_back(L, i);
    if (*entryOf(L).slot) entryOf(L).slot->call<void>(self, arguments);
    return 0;
  });
}
int readFunction(lua_State* L) {
  return thunks::guarded(L, [L] {
    push(L, screenAt(L).functions[entryOf(L).row->firstHandler + entryOf(L).at]);
    return 1;
  });
}
int writeFunction(lua_State* L) {
  return thunks::guarded(L, [L] {
    screenAt(L).functions[entryOf(L).row->firstHandler + entryOf(L).at] = get<LuaFunctionRef>(L, 2);
    return 0;
  });
}
int readField(lua_State* L) {
  return thunks::guarded(L, [L] {
    screenAt(L).fields[entryOf(L).row->firstField + entryOf(L).at].push(L);
    return 1;
  });
}
int writeField(lua_State* L) {
  return thunks::guarded(L, [L] {
    auto& entry = entryOf(L);
    // The reader was chosen by the type of the start value, so a field that starts as an int is
    // read back as an int.
    screenAt(L).fields[entry.row->firstField + entry.at] = entry.row->row->fields[entry.at].read(L, 2);
    return 0;
  });
}
// Copies the list for the whole chain at once, which is why enter adds this member just to a row
// that extends no other. The script functions are left out, since init looks them up in the
// component's own scriptEnv.
void copyFields(Object& to, const Object& from, const CloneMap& map) {
  auto& fields = dynamic_cast<ScreenState&>(to).fields;
  fields = dynamic_cast<const ScreenState&>(from).fields;
  for (auto& field : fields) map.turn(field);
}

/// The steps that a script component's class overrides by rule.
enum Step : std::size_t { Init, Dispose, Script };

int callStep(lua_State* L) {
  return thunks::guarded(L, [L] {
    auto& screen = screenAt(L);
    auto* row = entryOf(L).row;
    switch (entryOf(L).at) {
      case Init: return screen.init(row), 0;
      case Dispose: return screen.dispose(row), 0;
      default: return push(L, screen.script(row)), 1;
    }
  });
}
// Runs the step one level above the declaring row, not above the component's own row. A
// replacement of the upper row's step still counts, because init, dispose and script look at that
// row's slot first.
int callBaseStep(lua_State* L) {
  return thunks::guarded(L, [L] {
    auto& screen = screenAt(L);
    auto* above = entryOf(L).row->above;
    switch (entryOf(L).at) {
      case Init: return above ? screen.init(above) : screen.baseInit(), 0;
      case Dispose: return above ? screen.dispose(above) : screen.baseDispose(), 0;
      default: return push(L, above ? screen.script(above) : screen.baseScript()), 1;
    }
  });
}

}  // namespace

// Reads the other row's info, so that row must be constructed first, for example by standing
// higher in the same source file.
ScreenBase extends(const ScreenClass& row) { return {&row.info, row.info.create, row.info.callbacks}; }

// Runs as the initializer of the row's last member, when its fields, handlers and hooks are ready.
// The record keeps the row's address, so the row must stay where it is.
const ScreenRow& ScreenClass::enter(const ScreenClass& row) {
  auto& info = *new ScreenRow();  // as long as the process, like every class record
  info.base = row.base.info;
  info.create = row.base.create;
  info.callbacks = row.base.callbacks;
  info.sceneOwned = true;
  info.row = &row;
  info.above = dynamic_cast<const ScreenRow*>(row.base.info);
  // If the row above starts at 2 and has 3 fields, this row's fields start at 5.
  info.firstField = info.above ? info.above->firstField + info.above->row->fields.size() : 0;
  info.firstHandler = info.above ? info.above->firstHandler + info.above->row->handlers.size() : 0;
  info.listed = true;

  const auto add = [&](Member member, std::size_t at) {
    member.data = &info.entries.emplace_back(ScreenRow::Entry{&info, at, member.slot});
    info.own.push_back(member);
  };
  const auto slot = [&] { return &info.slots.emplace_back(); };
  for (std::size_t i = 0; i < row.fields.size(); ++i)
    add({.name = row.fields[i].name, .kind = Member::Value, .call = readField, .set = writeField, .check = row.fields[i].check}, i);
  for (std::size_t i = 0; i < row.handlers.size(); ++i) {
    const char* name = row.handlers[i].name;
    add({.name = name, .call = callHandler, .slot = slot()}, i);
    // Members hold bare pointers to these names. A deque keeps each string in place, while a
    // growing vector would move short strings along with their characters.
    const auto& field = info.names.emplace_back(std::string("lua") + name);
    add({.name = field.c_str(), .kind = Member::Value, .open = false, .call = readFunction, .set = writeFunction}, i);
  }
  for (auto* hook : row.hooks) add({.name = hook, .call = callHook, .slot = slot()}, 0);
  if (!info.above) info.own.push_back({.name = "", .kind = Member::Value, .open = false, .copy = copyFields});

  info.getLuaScript = slot(), info.initLuaFunc = slot(), info.dispose = slot(), info.constructor = slot();
  info.own.push_back({.name = ".ctor", .kind = Member::Constructor, .isStatic = true, .slot = info.constructor});
  const std::tuple<const char*, Step, Slot*> steps[] = {
      {"InitLuaFunc", Init, info.initLuaFunc}, {"Dispose", Dispose, info.dispose}, {"GetLuaScript", Script, info.getLuaScript}};
  // Each step gets two members of one name: the replaceable method, and the base call with which a
  // replacement can still reach the version above.
  for (auto [name, step, replacement] : steps) {
    add({.name = name, .open = false, .call = callStep, .slot = replacement}, step);
    add({.name = name, .kind = Member::BaseCall, .open = false, .call = callBaseStep}, step);
  }
  ClassRegistry::add(info, row.name);
  return info;
}

const ScreenRow* ScreenState::row() { return static_cast<const ScreenRow*>(&component().classInfo()); }

// The base goes first, so that push_back puts this row's fields exactly at firstField. A
// constructor replacement finds the fields of its own row and those above, but not yet those of
// rows that extend it.
void ScreenState::construct(const ScreenRow* row) {
  if (row->above) construct(row->above);
  for (auto& field : row->row->fields) fields.push_back(field.start);
  functions.resize(row->firstHandler + row->row->handlers.size());
  if (*row->constructor) row->constructor->call<void>(static_cast<Component*>(&component()));
}

// A replacement takes over the whole step, including the base's part and the binding of this row's
// handlers.
void ScreenState::init(const ScreenRow* row) {
  if (*row->initLuaFunc) return row->initLuaFunc->call<void>(static_cast<Component*>(&component()));
  row->above ? init(row->above) : baseInit();
  for (std::size_t i = 0; i < row->row->handlers.size(); ++i) {
    auto& handler = row->row->handlers[i];
    functions[row->firstHandler + i] = component().scriptEnv.Get<LuaFunctionRef>(handler.function ? handler.function : handler.name);
  }
}

std::string ScreenState::script(const ScreenRow* row) {
  if (*row->getLuaScript) return row->getLuaScript->call<std::string>(static_cast<Component*>(&component()));
  if (row->row->script) return row->row->script;
  return row->above ? script(row->above) : baseScript();
}

// Empties just this row's range, as the rows above have emptied theirs: with firstHandler 2 and 3
// handlers, places 2 to 4. Handlers called afterwards find no script function and do nothing,
// unless they are replaced.
void ScreenState::dispose(const ScreenRow* row) {
  if (*row->dispose) return row->dispose->call<void>(static_cast<Component*>(&component()));
  row->above ? dispose(row->above) : baseDispose();
  std::fill_n(functions.begin() + std::ptrdiff_t(row->firstHandler), row->row->handlers.size(), LuaFunctionRef());
}

}  // namespace dance
