/*
 * Turns rows of data into class records and runs the components made from them. Constructing a
 * ScriptClass just notes its address in a shared map; classOfRow makes the record later, after
 * that of the row it extends, so rows can name each other in whatever order they are constructed.
 * A record gives its members an Entry, from which the Lua functions learn the row, index and
 * description they serve. The values themselves are in the component's ScriptState, in flat lists
 * where a base row's part comes first. A filled Slot takes precedence over the row's default
 * behaviour.
 */
#include "luahost/script_class.h"

#include <cassert>
#include <deque>

#include "engine/binding/late_classes.h"

namespace dance {

// The header declares these instantiations extern, so files that use them rely on the code
// generated here.
template ScriptBase extends<LuaBehaviour>();
template ScriptBase extends<LuaBehaviourUpdate>();
template ScriptBase extends<LuaBehaviourAll>();

struct ScriptRow : ClassInfo {
  /// What the functions of a member need: its row, the index of its value in a component's lists, and its description in the
  /// row.
  struct Entry {
    // The row that declares the member, which may be a base of the component's own class.
    const ScriptRow* row = nullptr;
    // Counts from the start of the component's list, with the row's first place already added.
    // Steps keep their Step here, and a hook the place of the field it answers with.
    std::size_t at = 0;
    std::size_t passed = 0;  // the index of the field that a handler passes on
    const Slot* slot = nullptr;
    // At most one of these three is set, by the kind of member. They stay null for steps and for
    // the members that hold script functions.
    const ScriptField* field = nullptr;
    const ScriptHandler* handler = nullptr;
    const ScriptHook* hook = nullptr;
  };

  const ScriptClass& row;
  const ScriptRow* above = nullptr;  // the row that this one extends; null when its base is a C++ class
  // Casts without a check, so the object must be of this class or one that extends it. Rows that
  // extend a row take over its function, as they share its component type.
  ScriptState& (*state)(Object&) = nullptr;
  std::size_t firstField = 0, firstHandler = 0;  // where this row's values begin in a component's lists
  // Members keep the addresses of entries, slots and names, so these must be containers that don't
  // move their elements as they grow.
  std::deque<Entry> entries;
  std::deque<Slot> slots;
  std::deque<std::string> names;
  // These initializers already use slots, which must therefore be declared before them.
  Slot *getLuaScript = addSlot(), *initLuaFunc = addSlot(), *dispose = addSlot(), *constructor = addSlot();

  explicit ScriptRow(const ScriptClass& row);

 private:
  Slot* addSlot() { return &slots.emplace_back(); }
  void add(Member member, Entry entry);
  void extend(const ScriptBase& base);
  void addSteps();
  std::size_t placeOf(const char* field) const;
};

namespace {

const ScriptRow::Entry& entryOf(lua_State* L) {
  return *static_cast<const ScriptRow::Entry*>(lua_touserdata(L, lua_upvalueindex(1)));
}

// The box must hold a living object of the row's class before row.state may cast it. It relies on
// wrongSelf not returning.
ScriptState& stateAt(lua_State* L, const ScriptRow::Entry& entry) {
  auto& row = *entry.row;
  Box* box = vm::boxAt(L, 1);
  if (!box || !box->type->is(row) || !box->object()) vm::wrongSelf(L, row);
  return row.state(*box->object());
}

/// Calls the script function that replaces a method, with everything on the stack as its arguments.
int callReplacement(lua_State* L, const Slot& slot, int answers) {
  // A probe runs nothing. It only records which slot this member uses, so that whoever set the
  // mark can find the slot through the Lua function.
  if (slot.function == Slot::probe) {
    Slot::probed = &slot;
    return 0;
  }
  lua_rawgeti(L, LUA_REGISTRYINDEX, slot.function);
  // The function goes below its arguments. With a component and two arguments the stack then holds
  // four values, and lua_call gets three arguments.
  lua_insert(L, 1);
  lua_call(L, lua_gettop(L) - 1, answers);
  return answers;
}

/// Pushes a value, members of enumerations as their number.
void pushPlain(lua_State* L, const Any& value) {
  if (auto* member = value.exactly<Any::EnumMember>())
    push(L, member->value);
  else
    value.push(L);
}

/// Leaves on the stack the component and the handler's arguments, converted to their types.
void take(lua_State* L, const ScriptHandler& handler) {
  int at = 1;
  // Fills up with nil or cuts off, so that each possible argument has a place: with two values,
  // the height is 3.
  lua_settop(L, 1 + int(handler.values.size()));
  for (const Arg kind : handler.values) {
    // None ends the list. For takes(Arg::Int) the values are Int and None, so the loop stops with
    // `at` at 2, and the component and one argument remain. A handler that declares nothing keeps
    // just the component.
    if (kind == Arg::None) break;
    ++at;
    // A code of 0 often means success, so what isn't a number must not become 0. The value may be secret, so the error doesn't
    // show it.
    if ((kind == Arg::Int || kind == Arg::Float) && !lua_isnil(L, at) && !lua_isnumber(L, at) && !vm::memberAt(L, at))
      throw ScriptError(std::string(handler.name) + " takes a number, and was given a " + luaL_typename(L, at));
    switch (kind) {
      case Arg::Bool: push(L, get<bool>(L, at)); break;
      case Arg::Int: push(L, get<int>(L, at)); break;
      case Arg::Float: push(L, get<float>(L, at)); break;
      case Arg::Text: push(L, get<std::string_view>(L, at)); break;
      // Nothing was pushed for this kind, so the lua_replace below must be skipped; the value
      // stays as it came.
      default: continue;
    }
    lua_replace(L, at);
  }
  lua_settop(L, at);
}

/// Replaces the handler's arguments on the stack with what `step` makes of them.
void change(lua_State* L, const std::function<void(AnyList&)>& step) {
  // The step may change the number of values as well as the values. If it leaves one, the stack
  // ends with the component and that one.
  AnyList values;
  for (int i = 2; i <= lua_gettop(L); ++i) values.emplace_back(L, i);
  step(values);
  lua_settop(L, 1);
  for (auto& value : values) value.push(L);
}

// Arguments are converted first, so a replacement and the script function see the same types. A
// replacement then stands for everything that follows: the `before` step, the script function and
// the `after` step.
int callHandler(lua_State* L) {
  return thunks::guarded(L, [L] {
    auto& entry = entryOf(L);
    // This must come before stateAt, which reports a missing object as a wrong self. A late call
    // on a destroyed component thus ends quietly.
    if (const Box* box = vm::boxAt(L, 1); box && box->type->is(*entry.row) && !box->object()) return 0;  // the object is gone
    auto& handler = *entry.handler;
    ScriptState& state = stateAt(L, entry);
    take(L, handler);
    if (*entry.slot) return callReplacement(L, *entry.slot, 0);
    if (handler.before) change(L, *handler.before);
    if (auto& function = state.functions[entry.at]; handler.passes == ScriptHandler::Executed) {
      // ExecuteEvent is called even when the function is empty, and the handler's arguments are
      // not handed to it.
      state.component().ExecuteEvent(function);
    } else if (function) {
      // Remembers the height so that the arguments can be counted later. With a component and two
      // arguments it is 3; the function, scriptEnv and two copies make 7, and 7 - 3 - 1 gives the
      // 3 arguments of the call.
      const int taken = lua_gettop(L);
      function.push(L);
      state.component().scriptEnv.push(L);
      switch (handler.passes) {
        case ScriptHandler::Taken:
          // Copies, because the call consumes its arguments and index 1 is still needed
          // afterwards.
          for (int i = 2; i <= taken; ++i) lua_pushvalue(L, i);
          break;
        case ScriptHandler::Nothing:
        case ScriptHandler::Executed: break;
        case ScriptHandler::Self: lua_pushvalue(L, 1); break;
        case ScriptHandler::Field: pushPlain(L, state.fields[entry.passed]); break;
      }
      lua_call(L, lua_gettop(L) - taken - 1, 0);
    }
    if (handler.after && vm::boxAt(L, 1)->object()) handler.after(state.component());  // unless the script destroyed it
    return 0;
  });
}
int callHook(lua_State* L) {
  return thunks::guarded(L, [L] {
    auto& entry = entryOf(L);
    auto& hook = *entry.hook;
    // A static hook is called without a component, so index 1 must not be taken for one.
    ScriptState* state = hook.isStatic ? nullptr : &stateAt(L, entry);
    if (*entry.slot) return callReplacement(L, *entry.slot, hook.answering);
    // Without a replacement, a hook that has no answer returns nothing to Lua.
    if (hook.answering) pushPlain(L, hook.field ? state->fields[entry.at] : hook.answer);
    return int(hook.answering);
  });
}
// The readers get their Entry as a parameter, while the writers find it in the upvalue.
int readFunction(lua_State* L, const void* data) {
  auto& entry = *static_cast<const ScriptRow::Entry*>(data);
  return thunks::guarded(L, [&] { return push(L, stateAt(L, entry).functions[entry.at]), 1; });
}
int writeFunction(lua_State* L) {
  return thunks::guarded(L, [L] { return stateAt(L, entryOf(L)).functions[entryOf(L).at] = get<LuaFunctionRef>(L, 2), 0; });
}
int readField(lua_State* L, const void* data) {
  auto& entry = *static_cast<const ScriptRow::Entry*>(data);
  return thunks::guarded(L, [&] { return stateAt(L, entry).fields[entry.at].push(L), 1; });
}
int writeField(lua_State* L) {
  // Converts with the reader of the field's declared type, so that an assignment from Lua can't
  // change the type of the stored value.
  return thunks::guarded(L, [L] { return stateAt(L, entryOf(L)).fields[entryOf(L).at] = entryOf(L).field->read(L, 2), 0; });
}
void copyFields(Object& to, const Object& from, const CloneMap& map, const void*) {
  // The const_cast lets one function serve both objects; the source is only read. Both must be
  // components made from rows, since their class records are cast to ScriptRow.
  const auto fieldsOf = [](const Object& o) -> auto& {
    return static_cast<const ScriptRow&>(o.classInfo()).state(const_cast<Object&>(o)).fields;
  };
  auto& fields = fieldsOf(to) = fieldsOf(from);
  for (auto& field : fields) map.turn(field);
}

/// The methods that the class of a script component usually overrides: InitLuaFunc, Dispose and GetLuaScript.
enum Step : std::size_t { Init, Dispose, Script };

// Starts at the row that declares the member, so a step taken from a base class runs that class's
// version even on a component of an extending row.
int callStep(lua_State* L) {
  return thunks::guarded(L, [L] {
    auto& state = stateAt(L, entryOf(L));
    auto& row = *entryOf(L).row;
    switch (entryOf(L).at) {
      case Init: return state.init(row), 0;
      case Dispose: return state.dispose(row), 0;
      default: return push(L, state.script(row)), 1;
    }
  });
}
// Goes one level up from the declaring row. At the first row of a chain that is the C++ base's own
// method.
int callBaseStep(lua_State* L) {
  return thunks::guarded(L, [L] {
    auto& state = stateAt(L, entryOf(L));
    auto* above = entryOf(L).row->above;
    switch (entryOf(L).at) {
      case Init: return above ? state.init(*above) : state.baseInit(), 0;
      case Dispose: return above ? state.dispose(*above) : state.baseDispose(), 0;
      default: return push(L, above ? state.script(*above) : state.baseScript()), 1;
    }
  });
}

/// All rows by their names, each with its class, which is null until it is made.
std::unordered_map<std::string_view, std::pair<const ScriptClass*, const ScriptRow*>>& rows() {
  // Made on first use, so it is ready for whichever static row is constructed first, and not
  // deleted, so it outlasts them.
  static auto& all = *new std::unordered_map<std::string_view, std::pair<const ScriptClass*, const ScriptRow*>>;
  return all;
}
const ScriptRow& classOfRow(std::string_view name) {
  const auto it = rows().find(name);
  if (it == rows().end()) throw std::logic_error("there is no row " + std::string(name) + " to extend");
  auto& [row, made] = it->second;
  // The constructor calls classOfRow again for the row it extends, so base records are made first.
  // The result is kept, and enterRows may come to the same row later without making a second
  // record.
  if (!made) made = new ScriptRow(*row);  // lives as long as the process, like every class record
  return *made;
}
void enterRows() {
  for (auto& [name, row] : rows()) classOfRow(name);
}

}  // namespace

ScriptHandler ScriptHandler::first(std::function<void(AnyList&)> step) const {
  // The handler holds just a pointer to its step, which keeps it plain data. The deque leaves
  // earlier steps in place as more are added.
  static auto& steps = *new std::deque<std::function<void(AnyList&)>>;
  return with([&](auto& h) { h.before = &steps.emplace_back(std::move(step)); });
}

ScriptHandlers::ScriptHandlers(std::initializer_list<Some> all) {
  // Keeps the written order, with nested lists flattened where they stand. A handler's position
  // here becomes its index in the component's functions.
  for (auto& some : all) {
    if (some.one) push_back(*some.one);
    for (auto* name : some.hidden) push_back(dance::hidden(name));
    insert(end(), some.more.begin(), some.more.end());
  }
}

ScriptHandlers executed(ScriptHandlers all) {
  for (auto& handler : all) handler.passes = ScriptHandler::Executed;
  return all;
}

ScriptHook::ScriptHook(const char* name) : name(name) {}
ScriptHooks::ScriptHooks(std::initializer_list<ScriptHook> all) : vector(all) {}

ScriptField::ScriptField(const char* name, Any start, Any (*read)(lua_State*, int), decltype(Member::check) check)
    : name(name), start(std::move(start)), read(read), check(check) {}
ScriptFields::ScriptFields(std::initializer_list<ScriptField> all) : vector(all) {}

ScriptClass::~ScriptClass() = default;

// Runs as the last member of the row is initialized. The map refers to the row and the characters
// of its name, so both must last. Of two rows with one name, the map keeps the first.
ScriptClass::Entry::Entry(const ScriptClass& row) {
  static const LateClasses late(enterRows);
  [[maybe_unused]] const bool first = rows().try_emplace(row.name, &row, nullptr).second;
  assert(first && "two rows share a name");
}

ScriptRow::ScriptRow(const ScriptClass& row) : row(row) {
  // Must come first: it sets `above`, firstField and firstHandler, which the loops below build on.
  extend(row.base);
  sceneOwned = listed = true;
  for (std::size_t i = 0; i < row.fields.size(); ++i) {
    auto& field = row.fields[i];
    add({.name = field.name, .kind = Member::Value, .open = field.open, .set = writeField, .check = field.check, .read = readField},
        {.at = firstField + i, .field = &field});
  }
  for (std::size_t i = 0; i < row.handlers.size(); ++i) {
    auto& handler = row.handlers[i];
    add({.name = handler.name, .open = handler.open, .call = callHandler, .slot = addSlot()},
        {.at = firstHandler + i, .passed = handler.field ? placeOf(handler.field) : 0, .handler = &handler});
    // When a row above has a method of this name, a base call is added with that method's function
    // and data. It therefore uses the upper row's Entry, and with it the upper handler's index and
    // slot.
    if (const Member* inherited = above ? above->find(handler.name) : nullptr)
      own->push_back(
          {.name = handler.name, .kind = Member::BaseCall, .open = false, .call = inherited->call, .data = inherited->data});
    const char* binding = handler.binding ? handler.binding : names.emplace_back(std::string("lua") + handler.name).c_str();
    // Shares the handler's index, so assigning this member changes which function the handler
    // calls.
    add({.name = binding, .kind = Member::Value, .open = false, .set = writeFunction, .read = readFunction},
        {.at = firstHandler + i});
  }
  for (auto& hook : row.hooks)
    add({.name = hook.name, .isStatic = hook.isStatic, .call = callHook, .slot = addSlot()},
        {.at = hook.field ? placeOf(hook.field) : 0, .hook = &hook});
  addSteps();

  // The replaceable members of an unregistered base count as the row's own, so that replacements for the row find them.
  if (auto* part = row.base.info; part && part->name.empty()) {
    // With the name set, the test above fails for later rows on the same base, so this block runs
    // once for each such base. Rows that extend a row have no base.info and skip it.
    part->name = row.name;
    // Counted before the loop adds anything, so members of the base are compared with the row's
    // own only. Several base members of one name, such as overloads, are thus all kept.
    const std::size_t said = own->size();
    for (Member member : part->members()) {
      const auto same = [&](const Member& m) { return std::string_view(m.name) == member.name; };
      if ((!member.slot && !member.setSlot) || std::any_of(own->begin(), own->begin() + std::ptrdiff_t(said), same)) continue;
      // The base's record still lists this member with its copy function.
      member.copy = nullptr;
      own->push_back(member);
    }
  }
  ClassRegistry::add(*this, row.name);
}

void ScriptRow::extend(const ScriptBase& from) {
  if (from.row) {
    above = &classOfRow(from.row);
    base = above, create = above->create, callbacks = above->callbacks, state = above->state;
    // If the row above starts at 2 and has 3 fields, this row's fields start at 5.
    firstField = above->firstField + above->row.fields.size();
    firstHandler = above->firstHandler + above->row.handlers.size();
  } else {
    // The class to inherit from is the C++ base itself, but objects are created as the component
    // type that adds ScriptState to it.
    base = from.info, create = from.component->create, callbacks = from.component->callbacks, state = from.state;
    // This also copies the fields of rows that extend this one.
    own->push_back({.name = "", .kind = Member::Value, .open = false, .copy = copyFields});
  }
}

void ScriptRow::add(Member member, Entry entry) {
  entry.row = this;
  // Taken from the member, so that the slot filled by a replacement is the one that the Lua
  // functions look at.
  entry.slot = member.slot;
  member.data = &entries.emplace_back(entry);
  own->push_back(member);
}

void ScriptRow::addSteps() {
  // Needs no Entry, as it has no function to call; construct reads the slot directly.
  own->push_back({.name = ".ctor", .kind = Member::Constructor, .isStatic = true, .slot = constructor});
  const std::tuple<const char*, Step, Slot*> steps[] = {
      {"InitLuaFunc", Init, initLuaFunc}, {"Dispose", Dispose, dispose}, {"GetLuaScript", Script, getLuaScript}};
  for (auto [name, step, slot] : steps) {
    add({.name = name, .open = false, .call = callStep, .slot = slot}, {.at = step});
    add({.name = name, .kind = Member::BaseCall, .open = false, .call = callBaseStep}, {.at = step});
  }
}

/// The field's place in a component's `fields`. It may belong to this row or to one that it extends.
std::size_t ScriptRow::placeOf(const char* field) const {
  // The row's own fields are searched first, so a field hides one of the same name further up. If
  // firstField is 3 and the name matches the second field, the place is 4.
  for (std::size_t i = 0; i < row.fields.size(); ++i)
    if (std::string_view(row.fields[i].name) == field) return firstField + i;
  // Thrown while the record is being made, so a misspelt field name shows before a handler or hook
  // is used.
  if (!above) throw std::logic_error(std::string(row.name) + " has no field " + field);
  return above->placeOf(field);
}

ScriptState::ScriptState() = default;
ScriptState::~ScriptState() = default;

const ScriptRow& ScriptState::row() { return static_cast<const ScriptRow&>(component().classInfo()); }

// Called from the component's constructor, so classInfo must already give the row by then. The
// base goes first, which puts this row's fields at firstField and following.
void ScriptState::construct(const ScriptRow& row) {
  if (row.above) construct(*row.above);
  const CloneMap own;  // each component has lists of its own
  for (auto& field : row.row.fields) own.turn(fields.emplace_back(field.start));
  functions.resize(row.firstHandler + row.row.handlers.size());
  // A replacement finds the fields of this row and those above, but not yet those of extending
  // rows.
  if (*row.constructor) row.constructor->call<void>(static_cast<Component*>(&component()));
}

// A replacement takes over the whole step, so the base's part and the binding below happen only if
// it calls the base itself.
void ScriptState::init(const ScriptRow& row) {
  if (*row.initLuaFunc) return row.initLuaFunc->call<void>(static_cast<Component*>(&component()));
  row.above ? init(*row.above) : baseInit();
  for (std::size_t i = 0; i < row.row.handlers.size(); ++i)
    functions[row.firstHandler + i] = component().scriptEnv.Get<LuaFunctionRef>(row.row.handlers[i].function);
}

// The nearest row that has a replacement or names a script class decides; a row with a null script
// passes the question up, at last to the C++ base.
std::string ScriptState::script(const ScriptRow& row) {
  if (*row.getLuaScript) return row.getLuaScript->call<std::string>(static_cast<Component*>(&component()));
  if (row.row.script) return row.row.script;
  return row.above ? script(*row.above) : baseScript();
}

void ScriptState::dispose(const ScriptRow& row) {
  if (*row.dispose) return row.dispose->call<void>(static_cast<Component*>(&component()));
  // The base is disposed while this row's functions are still bound; they are released afterwards.
  row.above ? dispose(*row.above) : baseDispose();
  std::fill_n(functions.begin() + std::ptrdiff_t(row.firstHandler), row.row.handlers.size(), LuaFunctionRef());
}

}  // namespace dance
