// Several hundred script components only forward calls: they have a base, a name, designer fields, and handlers that call the
// script function of the same name. Such a class is a row of data, and all rows with the same C++ base share one component
// type. To scripts, scene files, messages and replacements, a row is a class like any other.
//
//   const ScriptClass mailScreens[] = {
//       {"AssistLogic"},  // a name is enough: the script class of that name gets the calls of the base
//       {.name = "RoomEvent", .handlers = {"OnClose", "OnRefresh"}},
//       {.name = "RoomItem", .script = "RoomCell", .base = extends<LuaBehaviourUpdate>()},
//       {.name = "RoomBadge", .script = nullptr, .base = extends("RoomItem")},  // extends a row, with its script class
//   };
//
// Fields have a start value, which also gives their type. Each component gets lists and records of its own:
//
//   .fields = {{"level", 1}, {"tab", ETab::Base}, {"target", Handle<SceneObject>()}, {"rows", std::vector<int>()},
//              hidden("lastIndex", 0)},  // not public
//
// Handlers. A replacement gets the handler's arguments, and so does the script function unless the row says otherwise:
//
//   .handlers = {"OnClose",
//                on("OnMovePage").takes(Arg::Int),
//                on("OnFocus").takes(Arg::Bool, Arg::Text),
//                on("OnPress").takes(Arg::Bool).passesNothing(),
//                on("OnTab").passesField("tab"),       // an enumeration as its number
//                on("OnSwitch").passesSelf(),          // the component
//                on("OnTest").calls("PlayTest"),       // a script function of another name
//                on("Answer").keptIn("luaOnAnswer"),   // replacements know the function by this name, not luaAnswer
//                on("OnBack").then([](LuaBehaviour& self) { self.set_enabled(false); }),
//                on("OnShared").first([](AnyList& values) { values = {true}; }),  // changes what the script function gets
//                hidden("OnTimer"),                    // not public, but messages reach it
//                allHidden("OnFrame", "OnBeat"),       // several hidden ones
//                executed({"OnTip"})},                 // through ExecuteEvent, which scripts may replace
//
// Hooks do nothing, or only return a value, until a script replaces them:
//
//   .hooks = {"OnClickWall", hook("CanOpen").answers(true), hook("GetType").answersField("tab"), hook("OnReturn").onClass()},
//
// A class that needs a few real methods has them in a C++ base of its own, which has a member list but is not registered:
//
//   class RoomList : public LuaBehaviour { CLASS(RoomList, LuaBehaviour) public: static void Clear(); ... };
//   MemberList RoomList::members() { return {METHOD(Clear)}; }
//   const ScriptClass roomList{.name = "RoomListEvent", .base = extends<RoomList>(), .handlers = {"OnJoin"}};
#pragma once
#include <array>
#include <functional>
#include <span>

#include "luahost/lua_behaviour_update.h"

namespace dance {

/// A value that a handler takes.
enum class Arg : std::uint8_t { None, Bool, Int, Float, Text, Any };

/// Plain data, so that the compiler can lay out a long list at once, without code that cleans up a half-made one.
struct ScriptHandler {
  enum Passes : std::uint8_t { Taken, Nothing, Self, Field, Executed };

  const char* name;
  const char* function = name;
  const char* binding = nullptr;  // null: "lua" and the handler's name
  const char* field = nullptr;
  const std::function<void(AnyList&)>* before = nullptr;  // lives as long as the process, like the row
  void (*after)(LuaBehaviour&) = nullptr;
  std::array<Arg, 2> values{};
  Passes passes = Taken;
  bool open = true;

  constexpr ScriptHandler(const char* name) : name(name) {}
  constexpr ScriptHandler takes(Arg first, Arg second = Arg::None) const {
    return with([=](auto& h) { h.values = {first, second}; });
  }
  constexpr ScriptHandler passesNothing() const { return with([](auto& h) { h.passes = Nothing; }); }
  constexpr ScriptHandler passesSelf() const { return with([](auto& h) { h.passes = Self; }); }
  constexpr ScriptHandler passesField(const char* of) const { return with([=](auto& h) { h.passes = Field, h.field = of; }); }
  constexpr ScriptHandler calls(const char* script) const { return with([=](auto& h) { h.function = script; }); }
  constexpr ScriptHandler keptIn(const char* member) const { return with([=](auto& h) { h.binding = member; }); }
  ScriptHandler first(std::function<void(AnyList&)> step) const;
  constexpr ScriptHandler then(void (*step)(LuaBehaviour&)) const { return with([=](auto& h) { h.after = step; }); }
  constexpr ScriptHandler closed() const { return with([](auto& h) { h.open = false; }); }

 private:
  template <class Change>
  constexpr ScriptHandler with(const Change& change) const {
    auto changed = *this;
    change(changed);
    return changed;
  }
};
constexpr ScriptHandler on(const char* name) { return name; }
constexpr ScriptHandler hidden(const char* name) { return on(name).closed(); }
template <class... Names>
constexpr std::array<const char*, sizeof...(Names)> allHidden(Names... names) {
  return {names...};
}
struct ScriptHandlers : std::vector<ScriptHandler> {
  /// One handler, the names of several hidden ones, or a list within the list.
  struct Some {
    std::optional<ScriptHandler> one = {};
    std::span<const char* const> hidden = {};
    std::span<const ScriptHandler> more = {};
    constexpr Some(ScriptHandler one) : one(one) {}
    constexpr Some(const char* one) : one(one) {}
    template <std::size_t count>
    constexpr Some(const std::array<const char*, count>& hidden) : hidden(hidden) {}
    Some(const ScriptHandlers& more) : more(more) {}
  };
  ScriptHandlers(std::initializer_list<Some> all = {});
};
ScriptHandlers executed(ScriptHandlers all);

struct ScriptHook {
  const char* name;
  const char* field = nullptr;
  Any answer = {};
  bool answering = false;
  bool isStatic = false;

  ScriptHook(const char* name);
  ScriptHook answers(Any value) && { return answer = std::move(value), answering = true, std::move(*this); }
  ScriptHook answersField(const char* of) && { return field = of, answering = true, std::move(*this); }
  ScriptHook onClass() && { return isStatic = true, std::move(*this); }
};
inline ScriptHook hook(const char* name) { return name; }
struct ScriptHooks : std::vector<ScriptHook> {
  ScriptHooks(std::initializer_list<ScriptHook> all = {});
};

struct ScriptField {
  const char* name;
  Any start;
  Any (*read)(lua_State*, int);
  decltype(Member::check) check;
  bool open = true;

  template <class T>
  ScriptField(const char* name, T value) : ScriptField(name, Any(std::move(value)), readAs<T>, thunks::checker<T>()) {}
  template <class T>
  ScriptField(const char* name, std::vector<T> items) : ScriptField(name, make<List<T>>(std::move(items))) {}
  ScriptField(const char* name, const char* value) : ScriptField(name, std::string(value)) {}

 private:
  ScriptField(const char* name, Any start, Any (*read)(lua_State*, int), decltype(Member::check) check);
  template <class T>
  static Any readAs(lua_State* L, int i) { return get<T>(L, i); }
};
struct ScriptFields : std::vector<ScriptField> {
  ScriptFields(std::initializer_list<ScriptField> all = {});
};
template <class T>
ScriptField hidden(const char* name, T value) {
  ScriptField field(name, std::move(value));
  field.open = false;
  return field;
}

class ScriptState;
struct ScriptBase {
  ClassInfo* info = nullptr;
  const ClassInfo* component = nullptr;  // the component type of all rows with this base
  ScriptState& (*state)(Object&) = nullptr;
  const char* row = nullptr;  // the row to extend, instead of a C++ base
};
/// What a row extends: a script component written in C++, or another row.
template <class Base>
ScriptBase extends();
inline ScriptBase extends(const char* row) { return {.row = row}; }

/// The registry keeps the address of each row, so rows must be static.
struct ScriptClass {
  struct Entry {
    explicit Entry(const ScriptClass& row);
    Entry(const Entry&) = delete;
  };

  ~ScriptClass();

  const char* name;
  const char* script = name;  // its script class; null: that of the base, which a scene may set
  ScriptBase base = extends<LuaBehaviour>();
  ScriptFields fields = {};
  ScriptHandlers handlers = {};
  ScriptHooks hooks = {};
  Entry entry{*this};
};

struct ScriptRow;

/// The part of a row's component that does not depend on its base.
class ScriptState {
 public:
  ScriptState();
  virtual ~ScriptState();
  std::vector<Any> fields;
  std::vector<LuaFunctionRef> functions;

  virtual LuaBehaviour& component() = 0;
  /// These call the C++ base's InitLuaFunc, Dispose and GetLuaScript.
  virtual void baseInit() = 0;
  virtual void baseDispose() = 0;
  virtual std::string baseScript() = 0;

  void construct(const ScriptRow& row);
  void init(const ScriptRow& row);
  void dispose(const ScriptRow& row);
  std::string script(const ScriptRow& row);
  const ScriptRow& row();
};

template <class Base>
class ScriptComponent : public Base, public ScriptState {
 public:
  using Self = ScriptComponent;
  using Super = Base;
  static constexpr bool replaceable = false;

  ScriptComponent() { construct(row()); }
  LuaBehaviour& component() override { return *this; }
  void baseInit() override { Base::InitLuaFunc(); }
  void baseDispose() override { Base::Dispose(); }
  std::string baseScript() override { return Base::GetLuaScript(); }

 protected:
  std::string GetLuaScript() override { return script(row()); }
  void InitLuaFunc() override { init(row()); }
  void Dispose() override { dispose(row()); }
};

template <class Base>
ScriptBase extends() {
  return {&classOf<Base>(), &creatable<ScriptComponent<Base>>(),
          [](Object& o) -> ScriptState& { return static_cast<ScriptComponent<Base>&>(o); }};
}
// Most rows extend one of these.
extern template ScriptBase extends<LuaBehaviour>();
extern template ScriptBase extends<LuaBehaviourUpdate>();
extern template ScriptBase extends<LuaBehaviourAll>();

}  // namespace dance
