// Several hundred script components only forward: a base, a name, designer fields, and handlers that call the script
// function of their own name. Such a class is a row of data, and one component type plays them all:
//
//   const ScreenClass sysSettings{
//       .name = "SysSettingsEvent",
//       .fields = {{"eType", ESysSettingsType::None}, {"target", Handle<SceneObject>()}},
//       .handlers = {"OnClose", "SwitchType", on("OnMusicSliderChange").passes(Arg::Float)},
//       .hooks = {"OnClickOpenWall"},  // empty until a script replaces them
//   };
//
// A row names what differs from the rule, nothing else. To scripts, scene files, messages and replacements it is a
// class like any other. The script function of OnClose is bound to the field luaOnClose, as replacements know it.
#pragma once
#include <deque>

#include "luahost/lua_behaviour_update.h"

namespace dance {

/// What a handler hands on to its script function, after the instance.
enum class Arg { None, Bool, Int, Float, Text, Any };

struct ScreenHandler {
  const char* name;
  Arg arg = Arg::None;
  const char* function = nullptr;  // the script function, where it is not called as the handler is
  ScreenHandler(const char* name) : name(name) {}
  ScreenHandler passes(Arg kind) const {
    auto changed = *this;
    changed.arg = kind;
    return changed;
  }
  ScreenHandler calls(const char* script) const {
    auto changed = *this;
    changed.function = script;
    return changed;
  }
};
inline ScreenHandler on(const char* name) { return name; }

/// A designer field; the start value tells its type.
struct ScreenField {
  const char* name;
  Any start;
  Any (*read)(lua_State*, int);
  decltype(Member::check) check;
  template <class T>
  ScreenField(const char* name, T value)
      : name(name), start(value), read([](lua_State* L, int i) { return Any(get<T>(L, i)); }), check(thunks::checker<T>()) {}
  ScreenField(const char* name, const char* value) : ScreenField(name, std::string(value)) {}
};

struct ScreenClass;
struct ScreenBase {
  const ClassInfo* info;
  Object* (*create)(const ClassInfo&);
  std::uint32_t callbacks;
};
/// A script component written in C++, or another row.
template <class Base>
ScreenBase extends();
ScreenBase extends(const ScreenClass& row);

struct ScreenRow : ClassInfo {
  const ScreenClass* row;
  const ScreenRow* above;  // the row it extends, if that is one
  struct Entry;
  std::deque<Entry> entries;  // what the members point to
  std::deque<Slot> slots;
  std::deque<std::string> names;
  Slot *getLuaScript, *initLuaFunc, *dispose, *constructor;
  std::size_t firstField, firstHandler;  // in a component's values
};

struct ScreenClass {
  const char* name;
  const char* script = name;  // its script class; null: as the base, whose scenes name it
  ScreenBase base = extends<LuaBehaviour>();
  std::vector<ScreenField> fields = {};
  std::vector<ScreenHandler> handlers = {};
  std::vector<const char*> hooks = {};
  const ScreenRow& info = enter(*this);

  static const ScreenRow& enter(const ScreenClass& row);
};

/// The part of a row's component that does not depend on its base.
class ScreenState {
 public:
  virtual ~ScreenState() = default;
  std::vector<Any> fields;
  std::vector<LuaFunctionRef> functions;

  virtual LuaBehaviour& component() = 0;
  /// The C++ base's own steps.
  virtual void baseInit() = 0;
  virtual void baseDispose() = 0;
  virtual std::string baseScript() = 0;

  void construct(const ScreenRow* row);
  void init(const ScreenRow* row);
  void dispose(const ScreenRow* row);
  std::string script(const ScreenRow* row);
  const ScreenRow* row();
};

template <class Base>
class Screen : public Base, public ScreenState {
 public:
  using Self = Screen;
  using Super = Base;
  static constexpr bool replaceable = false;

  Screen() { construct(row()); }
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
ScreenBase extends() {
  auto& screen = classOf<Screen<Base>>();
  return {&classOf<Base>(), screen.create, screen.callbacks};
}

}  // namespace dance
