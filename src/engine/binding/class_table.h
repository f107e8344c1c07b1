// How a class is declared. In the header:
//
//   class Grid : public Component {
//     CLASS(Grid, Component);
//    public:
//     int rows = 3;
//     bool find(std::string key, Out<int> at, Ref<int> steps);
//   };
//
// and beside its code the one list that serves scripts, replacements, messages, scene files and clones:
//
//   MEMBERS(Grid) { return {FIELD(rows), METHOD(find), HIDDEN(relayout), CONSTRUCTOR()}; }
//
// Keep it a single braced list: adding to a list in a series of calls takes the compiler seven times as long.
#pragma once
#include <tuple>

#include "engine/binding/callback.h"
#include "engine/binding/clone.h"
#include "engine/binding/list.h"
#include "engine/binding/slot.h"

namespace dance {

/// The default values of a method's last parameters come from a callable like this one, which has none.
struct NoDefaults {
  auto operator()() const { return std::tuple<>(); }
};

namespace thunks {

/// Reads an argument. If it may be left out, `Default` is the index of its default value; otherwise it is negative.
template <class A, class Defaults, int Default>
auto take(lua_State* L, int& at) {
  using M = Mode<std::remove_cvref_t<A>>;
  using Value = std::remove_cvref_t<typename M::Value>;
  if constexpr (std::is_same_v<Value, Rest>) {
    Rest rest;
    for (const int top = lua_gettop(L); at <= top; ++at) rest.push_back(get<Any>(L, at));
    return rest;
  } else if constexpr (!M::in) {
    return Value{};
  } else {
    if constexpr (Default >= 0)
      if (lua_gettop(L) < at) return Value(std::get<Default>(Defaults{}()));
    return Value(get<Value>(L, at++));
  }
}
template <class A, class V>
int give(lua_State* L, const V& v) {
  if constexpr (Mode<std::remove_cvref_t<A>>::back)
    return push(L, v), 1;
  else
    return 0;
}

template <class R, class Defaults, class... A, class Go, std::size_t... I>
int run(lua_State* L, [[maybe_unused]] int at, const Go& go, std::index_sequence<I...>) {
  [[maybe_unused]] constexpr int needed = int(sizeof...(A)) - int(std::tuple_size_v<decltype(Defaults{}())>);
  std::tuple<std::remove_cvref_t<typename Mode<std::remove_cvref_t<A>>::Value>...> values{
      take<A, Defaults, std::max(int(I) - needed, -1)>(L, at)...};
  int results = 0;
  if constexpr (std::is_void_v<R>) {
    go(std::get<I>(values)...);
  } else {
    decltype(auto) result = go(std::get<I>(values)...);
    push(L, result);
    results = 1;
  }
  return (results + ... + give<A>(L, std::get<I>(values)));
}

// Only our own failures become script errors here: the VM's errors are C++ exceptions too and must pass, so a
// thunk never catches (...).
template <class Body>
int guarded(lua_State* L, const Body& body) {
  const vm::CalledByScript frame;
  try {
    return body();
  } catch (const std::exception& failure) {
    vm::pushFailure(L, failure);
  }
  return lua_error(L);
}

/// Members of objects are treated as if they were Object's own. That way, code that takes long to compile exists once for each
/// signature and field type, and not for every one of thousands of members.
template <class C>
using Owner = std::conditional_t<std::is_base_of_v<Object, C>, Object, C>;

template <class R, class D, class C, class F, class... A>
[[gnu::noinline]] int callOn(lua_State* L, const ClassInfo& type, F method) {
  return guarded(L, [L, &type, method] {
    C* const self = vm::self<C>(L, type);
    return run<R, D, A...>(
        L, 2, [self, method](auto&... x) -> R { return (self->*method)(x...); }, std::index_sequence_for<A...>{});
  });
}
template <class D, class R, class C, class... A>
int enter(lua_State* L, R (C::*method)(A...)) {
  using F = R (Owner<C>::*)(A...);
  return callOn<R, D, Owner<C>, F, A...>(L, classOf<C>(), static_cast<F>(method));
}
template <class D, class R, class C, class... A>
int enter(lua_State* L, R (C::*method)(A...) const) {
  using F = R (Owner<C>::*)(A...) const;
  return callOn<R, D, Owner<C>, F, A...>(L, classOf<C>(), static_cast<F>(method));
}
template <class D, class R, class... A>
[[gnu::noinline]] int enter(lua_State* L, R (*function)(A...)) {
  return guarded(L, [L, function] {
    return run<R, D, A...>(L, 1, [function](auto&... x) -> R { return function(x...); }, std::index_sequence_for<A...>{});
  });
}
template <auto F, class D = NoDefaults>
int call(lua_State* L) { return enter<D>(L, F); }

template <class Call, class R, class C, class... A>
int above(lua_State* L, R (C::*)(A...)) {
  return run<R, NoDefaults, A...>(
      L, 2, [o = vm::self<C>(L)](auto&... x) -> R { return Call{}(*o, x...); }, std::index_sequence_for<A...>{});
}
template <auto F, class Call>
int base(lua_State* L) {
  return guarded(L, [L] { return above<Call>(L, F); });
}
int constructPlain(lua_State* L, const ClassInfo& type);
template <class T, class... A>
int construct(lua_State* L) {
  if constexpr (std::is_base_of_v<Object, T> && sizeof...(A) == 0 && std::is_default_constructible_v<T>)
    return constructPlain(L, classOf<T>());
  else
    return guarded(L, [L] {
      constexpr auto order = std::index_sequence_for<A...>{};
      if constexpr (std::is_base_of_v<Object, T>)
        return run<Shared<T>, NoDefaults, A...>(L, 1, [](auto&... x) { return make<T>(x...); }, order);
      else
        return run<T, NoDefaults, A...>(L, 1, [](auto&... x) { return T{x...}; }, order);
    });
}

template <class F>
struct FieldOf;
template <class T, class C>
struct FieldOf<T C::*> {
  using Class = C;
  using Value = T;
};
template <class T>
struct FieldOf<T*> {
  using Class = void;
  using Value = T;
};
/// The `data` of a field's Member, for the functions that all fields of the same type share.
template <class C, class T>
struct Field {
  const ClassInfo& type;
  T C::*place;
};
template <class C, class T>
int readField(lua_State* L, const void* data) {
  return guarded(L, [L, data] {
    auto& field = *static_cast<const Field<C, T>*>(data);
    C* const owner = vm::self<C>(L, field.type);
    pushField(L, owner, owner->*field.place);
    return 1;
  });
}
template <class C, class T>
[[gnu::noinline]] int writeField(lua_State* L, const void* data) {
  return guarded(L, [L, data] {
    auto& field = *static_cast<const Field<C, T>*>(data);
    return vm::self<C>(L, field.type)->*field.place = get<T>(L, 2), 0;
  });
}
template <class C, class T>
int setField(lua_State* L) { return writeField<C, T>(L, lua_touserdata(L, lua_upvalueindex(1))); }
template <class T>
void copyField(Object& to, const Object& from, const CloneMap& map, const void* data) {
  const auto place = static_cast<const Field<Object, T>*>(data)->place;
  to.*place = from.*place;
  map.turn(to.*place);
}
template <auto F, class C = typename FieldOf<decltype(F)>::Class, class T = typename FieldOf<decltype(F)>::Value>
inline constexpr Field<Owner<C>, T> fieldData{classOf<C>(), static_cast<T Owner<C>::*>(F)};

template <class T>
[[gnu::noinline]] int readStatic(lua_State* L, T* field) {
  return guarded(L, [L, field] { return pushField(L, nullptr, *field), 1; });
}
template <class T>
[[gnu::noinline]] int writeStatic(lua_State* L, T* field) {
  return guarded(L, [L, field] { return *field = get<T>(L, 1), 0; });
}
template <auto F>
int read(lua_State* L) { return readStatic(L, F); }
template <auto F>
int write(lua_State* L) { return writeStatic(L, F); }

/// Where a number or bool is expected, anything else reads as 0 or true. Scripts rely on that; in a scene file it's a mistake.
template <class T>
void checkPlain(lua_State* L, int i) {
  if (lua_isnil(L, i)) return;
  needExactly<T>(L, i);
  using Range = std::numeric_limits<T>;
  vm::checkNumber(L, i, Type<T>::name, std::is_integral_v<T>, double(Range::lowest()), double(Range::max()));
}
template <class T>
constexpr auto checker() -> decltype(Member::check) {
  if constexpr (std::is_arithmetic_v<T>)
    return &checkPlain<T>;
  else
    return nullptr;
}
/// How well a value suits one parameter. Null for Rest, and for parameters that scripts don't pass (Out).
using Fit = int (*)(lua_State*, int i);
template <class A>
constexpr Fit fitOf() {
  using M = Mode<std::remove_cvref_t<A>>;
  using Value = std::remove_cvref_t<typename M::Value>;
  if constexpr (M::in && !std::is_same_v<Value, Rest>)
    return &Type<Value>::fit;
  else
    return nullptr;
}
/// Adds up how well the arguments suit a parameter list; 0 when one does not or the count is wrong.
int fitAll(lua_State* L, int first, std::initializer_list<Fit> parameters, bool open);
template <class... A>
int fit(lua_State* L, int first) {
  return fitAll(L, first, {fitOf<A>()...}, (false || ... || std::is_same_v<std::remove_cvref_t<A>, Rest>));
}

template <class T, class... A>
struct Pick {  // one overload by its parameter types
  template <class R>
  constexpr auto operator()(R (T::*f)(A...)) const { return f; }
  template <class R>
  constexpr auto operator()(R (T::*f)(A...) const) const { return f; }
  template <class R>
  constexpr auto operator()(R (*f)(A...)) const { return f; }
};

template <class C, Name N>
constexpr Slot* slotOf() {
  if constexpr (C::replaceable)
    return &slot<C, N>;
  else
    return nullptr;
}
template <auto F>
constexpr bool isStatic = !std::is_member_pointer_v<decltype(F)>;
/// Script values and callbacks are not cloned: they were given to one running object, and belong to it alone.
template <class T>
constexpr bool isData = !std::is_base_of_v<ScriptRef, T>;
template <class S>
constexpr bool isData<Callback<S>> = false;
template <class S>
constexpr bool isData<Event<S>> = false;
template <class C, class T>
constexpr bool isCloned = std::is_base_of_v<Object, C> && std::is_copy_assignable_v<T> && isData<T>;

/// The rows of a member list are constants, which keeps long lists quick to compile.
template <auto F, class D = NoDefaults>
consteval Member method(const char* name, bool open, Slot* slot, decltype(Member::fit) fit = nullptr) {
  return {.name = name, .open = open, .isStatic = isStatic<F>, .call = &call<F, D>, .slot = slot, .fit = fit};
}
template <auto F>
consteval Member value(const char* name, bool open, bool cloned) {
  using C = typename FieldOf<decltype(F)>::Class;
  using T = typename FieldOf<decltype(F)>::Value;
  Member row{.name = name, .kind = Member::Value, .open = open, .isStatic = isStatic<F>, .check = checker<T>()};
  if constexpr (isStatic<F>) {
    row.call = &read<F>;
    if constexpr (!std::is_const_v<T>) row.set = &write<F>;
  } else {
    row.data = &fieldData<F>;
    row.read = &readField<Owner<C>, T>;
    if constexpr (!std::is_const_v<T>) row.set = &setField<Owner<C>, T>, row.write = &writeField<Owner<C>, T>;
    if constexpr (isCloned<C, T>)
      if (cloned) row.copy = &copyField<T>;
  }
  return row;
}
/// Makes the row of a field that only cloning uses.
template <auto F>
consteval Member carried() {
  return {.name = "", .kind = Member::Value, .open = false, .copy = &copyField<typename FieldOf<decltype(F)>::Value>,
          .data = &fieldData<F>};
}
template <class R>
struct Result;
template <class R, class... A>
struct Result<R (*)(A...)> { using Value = std::remove_cvref_t<R>; };
template <class R, class C, class... A>
struct Result<R (C::*)(A...)> : Result<R (*)(A...)> {};
template <class R, class C, class... A>
struct Result<R (C::*)(A...) const> : Result<R (*)(A...)> {};
template <auto Get>
consteval Member property(const char* name, Slot* slot, lua_CFunction set = nullptr, Slot* setSlot = nullptr) {
  return {.name = name, .kind = Member::Value, .isStatic = isStatic<Get>, .call = &call<Get>, .set = set, .slot = slot,
          .setSlot = setSlot, .check = checker<typename Result<decltype(Get)>::Value>()};
}

inline int noValue(lua_State* L) { return luaL_error(L, "this property can only be written"); }

struct Registration {
  Registration(ClassInfo& info, std::string_view name, bool global) {
    info.isGlobal = global;
    ClassRegistry::add(info, name);
  }
};
}  // namespace thunks

template <class R, class... A>
int Callback<R(A...)>::callFromScript(lua_State* L) {
  return thunks::guarded(L, [L] {
    const AnyCallback called = *static_cast<AnyCallback*>(lua_touserdata(L, 1));
    return thunks::run<R, NoDefaults, A...>(
        L, 2, [&](auto&... x) -> R { return run(called, x...); }, std::index_sequence_for<A...>{});
  });
}

/// A class of the program: every method has a replacement slot.
#define CLASS(c, parent)                    \
 public:                                    \
  using Self = c;                           \
  using Super = parent;                     \
  static constexpr bool replaceable = true; \
  static ::dance::MemberList members();     \
                                            \
 private:
/// A class without slots: all those of the engine layer, and a few others.
#define PLAIN_CLASS(c, parent)               \
 public:                                     \
  using Self = c;                            \
  using Super = parent;                      \
  static constexpr bool replaceable = false; \
  static ::dance::MemberList members();      \
                                             \
 private:

#define JOIN_(a, b) a##b
#define JOIN(a, b) JOIN_(a, b)
#define MEMBERS_(c, name, global)                                                                                   \
  static const ::dance::thunks::Registration JOIN(registered_, __COUNTER__){::dance::creatable<c>(), name, global}; \
  ::dance::MemberList c::members()
/// The class's list of members. MEMBERS puts the class into the scripts' host table, FACADE also among their globals.
#define MEMBERS(c) MEMBERS_(c, #c, false)
#define FACADE(c) MEMBERS_(c, #c, true)
/// MEMBERS for a class that scripts know by another name: MEMBERS_AS(AssetWWW, "LuaWWWMgr.AssetWWW").
#define MEMBERS_AS(c, name) MEMBERS_(c, name, false)

#define SLOT_(m) ::dance::thunks::slotOf<Self, m>()
#define DEFAULTS_(...) decltype([] { return std::tuple(__VA_ARGS__); })

/// A method open to scripts; trailing arguments give the defaults of its last parameters: METHOD(add, 10).
#define METHOD(m, ...) ::dance::thunks::method<&Self::m __VA_OPT__(, DEFAULTS_(__VA_ARGS__))>(#m, true, SLOT_(#m))
/// A non-public method: open to scripts once the class has a replacement.
#define HIDDEN(m, ...) ::dance::thunks::method<&Self::m __VA_OPT__(, DEFAULTS_(__VA_ARGS__))>(#m, false, SLOT_(#m))
/// One of several methods with the same name, selected by its parameter types: OVERLOAD(count, int, float).
#define OVERLOAD(m, ...)                                                                 \
  ::dance::thunks::method<::dance::thunks::Pick<Self __VA_OPT__(, ) __VA_ARGS__>{}(&Self::m)>( \
      #m, true, SLOT_(#m), &::dance::thunks::fit<__VA_ARGS__>)
/// Lets the replacement of an overridden method call the base class's implementation.
#define BASE_CALL(m)                                                                                       \
  ::dance::Member {                                                                                        \
    .name = #m, .kind = ::dance::Member::BaseCall, .open = false,                                          \
    .call = &::dance::thunks::base<&Self::m, decltype([](Self& o, auto&... a) -> decltype(auto) { return o.Super::m(a...); })> \
  }
/// A method template as scripts call it, with these types: GENERIC_AS(Shuffle, Any).
#define GENERIC_AS(m, ...) ::dance::thunks::method<&Self::template m<__VA_ARGS__>>(#m, true, SLOT_(#m))
/// A method template: replaceable, not callable from scripts.
#define GENERIC(m) \
  ::dance::Member { .name = #m, .slot = SLOT_(#m) }
/// The constructor with these parameter types.
#define CONSTRUCTOR(...)                                                                                            \
  ::dance::Member {                                                                                                 \
    .name = ".ctor", .kind = ::dance::Member::Constructor, .isStatic = true,                                        \
    .call = &::dance::thunks::construct<Self __VA_OPT__(, ) __VA_ARGS__>, .slot = SLOT_(".ctor"),                   \
    .fit = &::dance::thunks::fit<__VA_ARGS__>                                                                       \
  }
/// Constructors that only the host calls; scripts can replace them.
#define HOST_CONSTRUCTOR \
  ::dance::Member { .name = ".ctor", .kind = ::dance::Member::Constructor, .isStatic = true, .slot = SLOT_(".ctor") }

/// A public field: scripts read and write it, scene files set it, clones carry it.
#define FIELD(m) ::dance::thunks::value<&Self::m>(#m, true, true)
/// A non-public field that a designer sets: open to scripts once the class has a replacement.
#define DESIGNED_FIELD(m) ::dance::thunks::value<&Self::m>(#m, false, true)
/// Non-public state of the running object: open to scripts once the class has a replacement, but not copied to clones.
#define HIDDEN_FIELD(m) ::dance::thunks::value<&Self::m>(#m, false, false)
/// Non-public state that clones copy: they couldn't work it out again, as the scene has changed since the original began.
#define CARRIED_FIELD(m) DESIGNED_FIELD(m)
/// A field that clones copy, but that scripts can't see.
#define CARRIED(m) ::dance::thunks::carried<&Self::m>()
/// A method that is called on each clone with its original: void begin(const Grid& original, const CloneMap& map). It does what
/// copying fields can't, such as undoing temporary changes that the original has made to the scene.
#define CLONED(m)                                                                                              \
  ::dance::Member {                                                                                            \
    .name = "", .kind = ::dance::Member::Value, .open = false,                                                 \
    .copy = [](::dance::Object& to, const ::dance::Object& from, const ::dance::CloneMap& map, const void*) {  \
      static_cast<Self&>(to).m(static_cast<const Self&>(from), map);                                           \
    }                                                                                                          \
  }
/// A property made of get_X and set_X, or of one of them alone.
#define PROPERTY(m) \
  ::dance::thunks::property<&Self::get_##m>(#m, SLOT_("get_" #m), &::dance::thunks::call<&Self::set_##m>, SLOT_("set_" #m))
#define WRITEONLY(m)                                                                                                  \
  ::dance::Member {                                                                                                   \
    .name = #m, .kind = ::dance::Member::Value, .call = &::dance::thunks::noValue,                                    \
    .set = &::dance::thunks::call<&Self::set_##m>, .setSlot = SLOT_("set_" #m)                                        \
  }
#define READONLY(m) ::dance::thunks::property<&Self::get_##m>(#m, SLOT_("get_" #m))
/// An event made of add_X and remove_X, which scripts call.
#define EVENT(m) METHOD(add_##m), METHOD(remove_##m)

/// Adds members to a class from another file or a higher layer. Here, scripts can call a static method on its first argument, a
/// DateTime. The method's own class lists it as GENERIC, so that scripts can replace it:
///   static const Extension dates(classOf<DateTime>(), [] {
///     using Self = EngineTexts;
///     return MemberList{OPERATION(GetDateProperty, &DateTime::date)};
///   });
struct Extension {
  Extension(ClassInfo& to, MemberList (*methods)());
};

/// One class for the scripts, made of several static C++ classes with a file each:
///   struct GlobalFunction : Parsing, SceneSearch { CLASS(GlobalFunction, void) };
///   FACADE(GlobalFunction) { return joined<Parsing, SceneSearch>(); }
template <class... Parts>
MemberList joined(MemberList all = {}) {
  [[maybe_unused]] const auto add = [&](const MemberList& part) { all.insert(all.end(), part.begin(), part.end()); };
  (add(Parts::members()), ...);
  return all;
}

}  // namespace dance

#include "engine/binding/common_members.h"
