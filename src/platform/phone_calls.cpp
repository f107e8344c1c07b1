/*
 * Carries calls from scripts and host code to Java methods and returns answers of the type that
 * each call declares. A script's call enters at callFromScript, which reads its arguments from the
 * Lua stack by the row's letters; callPhone puts the host's arguments on that stack too, so that
 * both get the same conversions. Row::call then runs a script's replacement or builds a request
 * for the side, which may log it, redirect it or reach the phone.
 */
#include "platform/phone_calls.h"

#include <cstring>

#include "foundation/switches/common_defines.h"
#include "platform/android_host.h"

namespace dance {

// Turns the kind, known only at run time, into a template argument, so that `ask` can convert to
// exactly the default's type. A missing MaybeText becomes an empty Any, not an empty text.
template <class F>
Any PhoneAnswer::typed(const F& ask) const {
  switch (kind_) {
    case None: return ask.template operator()<void>(), Any();
    case Bool: return ask.template operator()<bool>();
    case Int: return ask.template operator()<int>();
    case Long: return ask.template operator()<std::int64_t>();
    case Text: return ask.template operator()<std::string>();
    case MaybeText: {
      const auto text = ask.template operator()<std::optional<std::string>>();
      return text ? Any(*text) : Any();
    }
  }
  return {};
}

namespace {

Any reach(const PhoneRequest& request) {
  // With the package a.b, ".GameReport" becomes "a.b.GameReport"; a name without the leading dot
  // stays as it is.
  const std::string javaClass = (request.javaClass.starts_with('.') ? CommonHeader::get_ACTIVITY_PACKAGE_NAME() : "") +
                                request.javaClass;
  const AnyList arguments = request.arguments ? request.arguments->items : AnyList();
  if (request.object.empty()) return android_host::call(javaClass, request.method, arguments);
  const Any object = android_host::call(javaClass, request.object);
  return android_host::call(object.object<android_host::JavaObject>(), request.method, arguments);
}

int callFromScript(lua_State* L) {
  return thunks::guarded(L, [L] {
    auto& row = *static_cast<const PhoneRows::Row*>(lua_touserdata(L, lua_upvalueindex(1)));
    const Any answer = row.call(row.read(L, 1));
    if (!row.answer) return 0;
    answer.push(L);
    return 1;
  });
}

}  // namespace

Any PhoneSide::call(const PhoneRequest& request, const PhoneAnswer& answer) const {
  try {
    if (before) before(request);
    // The other rows bring their own `before` and `failed`. Only what they let through arrives at
    // the catch below.
    if (through) return through->pass(request, answer);
    if (instead) return instead(request), answer.value();
    const Any given = reach(request);
    // The conversion stays inside the try, so that an answer that can't be converted counts as a
    // failure like the call itself.
    return answer.typed([&]<class T>() -> T {
      if constexpr (!std::is_void_v<T>) return given.to<T>();
    });
  } catch (const std::exception& failure) {
    if (!failed) throw;
    failed(request, failure.what());
    return answer.value();
  }
}

Any PhoneSide::call(const char* method, const AnyList& arguments, const PhoneAnswer& answer) const {
  return call({method, javaClass, object, method, make<List<Any>>(arguments)}, answer);
}

PhoneRows::PhoneRows(const PhoneSide& side, std::initializer_list<PhoneCall> rows, bool open) {
  for (auto& row : rows) {
    const auto same = std::ranges::find_if(rows_, [&](auto& other) { return !std::strcmp(other.name, row.name); });
    Slot* const shared = same == rows_.end() ? nullptr : same->slot;
    // The member list keeps pointers to the row and its slot. A deque doesn't move its elements
    // when it grows at the end; a vector would leave these pointers dangling. For the same reason
    // a row's own slot is linked only after the row is in place.
    Row& added = rows_.emplace_back(Row{row, side, {}, shared});
    if (!shared) added.slot = &added.ownSlot;
    members_.push_back(
        {.name = row.name, .open = open, .isStatic = true, .call = callFromScript, .slot = added.slot, .data = &added});
  }
}

/// Reads the arguments that a script gave, each as its kind.
AnyList PhoneRows::Row::read(lua_State* L, int at) const {
  AnyList arguments;
  // Each letter takes one stack position: "TI" reads a text at `at` and an integer at `at` + 1. C,
  // O and M are texts and fall to the default.
  for (const char* kind = kinds.letters; *kind; ++kind, ++at) switch (*kind) {
      case 'B': arguments.emplace_back(get<bool>(L, at)); break;
      case 'I': arguments.emplace_back(get<int>(L, at)); break;
      case 'F': arguments.emplace_back(get<float>(L, at)); break;
      case 'D': arguments.emplace_back(get<double>(L, at)); break;
      case 'L': arguments.emplace_back(get<Shared<List<Any>>>(L, at)); break;
      default: arguments.emplace_back(get<std::string>(L, at));
    }
  return arguments;
}

Any PhoneRows::Row::call(const AnyList& arguments) const {
  // A replacement gets the arguments as the script gave them, before C, O, M and L are sorted into
  // a request, and the side's `before` doesn't run.
  if (*slot) {
    Rest all;
    all.assign(arguments.begin(), arguments.end());
    return answer.typed([&]<class T> { return slot->call<T>(nullptr, all); });
  }
  PhoneRequest request{name, side.javaClass, side.object, method, make<List<Any>>()};
  for (std::size_t i = 0; i < arguments.size(); ++i) switch (kinds.letters[i]) {
      case 'C': request.javaClass = arguments[i].toText(); break;
      case 'O': request.object = arguments[i].toText(); break;
      case 'M': request.method = arguments[i].toText(); break;
      case 'L': request.arguments = arguments[i].object<List<Any>>(); break;
      default: request.arguments->Add(arguments[i]);
    }
  if (*method || std::strchr(kinds.letters, 'M')) return side.call(request, answer);
  if (side.before) side.before(request);
  return answer.value();
}

Any PhoneRows::pass(const PhoneRequest& request, const PhoneAnswer& answer) const {
  // Only the kinds are compared, and the first match wins. If that row's side absorbs a failure,
  // the row's default comes back, not the one in `answer`.
  const auto row = std::ranges::find_if(rows_, [&](auto& each) { return each.answer.sameKind(answer); });
  if (row == rows_.end()) throw std::logic_error("no call answers what " + request.name + " does");
  AnyList arguments;
  for (const char* kind = row->kinds.letters; *kind; ++kind) switch (*kind) {
      case 'C': arguments.emplace_back(request.javaClass); break;
      case 'O': arguments.emplace_back(request.object); break;
      case 'M': arguments.emplace_back(request.method); break;
      default: arguments.emplace_back(request.arguments);
    }
  return row->call(arguments);
}

Any callPhone(const ClassInfo& type, std::string_view name, const AnyList& arguments) {
  const Member* member = type.find(name);
  // The comparison proves that `data` points to a Row, which the cast below relies on.
  if (!member || member->call != callFromScript)
    throw std::logic_error(std::string(type.name) + " has no call " + std::string(name));
  auto& row = *static_cast<const PhoneRows::Row*>(member->data);
  return row.call([&] {
    lua_State* L = vm::open();
    const vm::StackGuard guard(L);
    luaL_checkstack(L, int(arguments.size()), "too many arguments");
    for (auto& each : arguments) each.push(L);
    return row.read(L, guard.top + 1);
  }());
}

}  // namespace dance
