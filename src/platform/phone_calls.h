// Calls from scripts and host code that only pass their arguments on to the phone, and return a default when that fails. Each
// is a row: the name for scripts, the phone's method, the kinds of its arguments, and the default, whose type all its answers
// have. Rows that reach the phone in the same way share a side:
//
//   const PhoneSide support{.javaClass = ".GameReport", .object = "getInstance", .failed = [](auto& call, auto& why) {
//                             ClientLog::Instance->LogError(call.method + " error ! " + why);
//                           }};
//   const PhoneCalls<GameReport> facts(support, {{"GetCpu", "getCpu", "", ""},
//                                                {"HasUserAuthorization", "hasUserAuthorization", "T", false},
//                                                {"ReportLevel", "reportLevel", "TI"},
//                                                {"GetIDFA", "", "", "idfa"}});  // no method: just returns this
//
// Each row becomes a static member of its class, which scripts can replace. Host code calls rows by name, so that it gets the
// same replacements:
//
//   if (callPhone<GameReport>("HasUserAuthorization", {"Webcam"}).as<bool>()) ...
//
// A call that does more than that is a method in C++, which may use the side itself: support.call("getCpu", {}, "").
#pragma once
#include <deque>
#include <optional>

#include "engine/binding/class_table.h"

namespace dance {

/// A call on its way to the phone.
struct PhoneRequest {
  std::string name;             // as scripts know the call
  std::string javaClass;        // one that begins with a dot is in the app's own package
  std::string object;           // the static method or field with the object to call; when empty, the class itself is called
  std::string method;
  Shared<List<Any>> arguments;  // null when a script gave no list
};

/// What a call returns when it fails. All its answers have this value's type; std::nullopt means a text that may be missing.
class PhoneAnswer {
 public:
  PhoneAnswer() = default;  // a call without an answer
  PhoneAnswer(bool value) : kind_(Bool), value_(value) {}
  PhoneAnswer(int value) : kind_(Int), value_(value) {}
  PhoneAnswer(std::int64_t value) : kind_(Long), value_(value) {}
  PhoneAnswer(const char* value) : kind_(Text), value_(value) {}
  PhoneAnswer(std::nullopt_t) : kind_(MaybeText) {}

  const Any& value() const { return value_; }
  bool sameKind(const PhoneAnswer& other) const { return kind_ == other.kind_; }
  explicit operator bool() const { return kind_ != None; }
  /// Calls `ask` with the answer's type: ask.operator()<bool>().
  template <class F>
  Any typed(const F& ask) const;

 private:
  enum Kind : std::uint8_t { None, Bool, Int, Long, Text, MaybeText };
  Kind kind_ = None;
  Any value_;
};

/// One letter for each argument: T text, B boolean, I integer, F and D numbers of 32 and 64 bits.
/// Arguments can also say where the call goes: C the Java class, O what returns its object, M the method, L the arguments.
struct PhoneKinds {
  const char* letters;
  consteval PhoneKinds(const char* letters) : letters(letters) {
    for (; *letters; ++letters)
      if (std::string_view("TBIFDCOML").find(*letters) == std::string_view::npos) throw "there is no such kind";
  }
};

class PhoneRows;

/// How a group of calls reaches the phone, and what happens when one fails.
struct PhoneSide {
  const char* javaClass = "";
  const char* object = "";
  void (*before)(const PhoneRequest&) = nullptr;                          // logs each call
  void (*failed)(const PhoneRequest&, const std::string& why) = nullptr;  // logs why; when null, a failure reaches the caller
  /// Rows that carry the side's calls: each call goes through the row whose answer has the same type. A script that replaces
  /// such a row replaces all calls that go through it.
  const PhoneRows* through = nullptr;
  /// Receives the calls instead of the phone, on sides whose calls have no answers.
  void (*instead)(const PhoneRequest&) = nullptr;

  Any call(const char* method, const AnyList& arguments = {}, const PhoneAnswer& answer = {}) const;
  Any call(const PhoneRequest& request, const PhoneAnswer& answer) const;
};

struct PhoneCall {
  const char* name;
  const char* method = "";
  PhoneKinds kinds = "";
  PhoneAnswer answer = {};
};

class PhoneRows {
 public:
  PhoneRows(const PhoneSide& side, std::initializer_list<PhoneCall> rows, bool open);
  PhoneRows(const PhoneRows&) = delete;

  const MemberList& members() const { return members_; }
  /// Sends the request through the row whose answer has the same type.
  Any pass(const PhoneRequest& request, const PhoneAnswer& answer) const;

  struct Row : PhoneCall {
    PhoneSide side;
    Slot ownSlot;
    Slot* slot;
    AnyList read(lua_State* L, int first) const;
    Any call(const AnyList& arguments) const;
  };

 private:
  std::deque<Row> rows_;
  MemberList members_;
};

/// Rows of one class, for as long as the program runs. Rows that aren't `open` are hidden until scripts have replaced something
/// in the class. Rows with the same name are replaced together.
template <class C>
class PhoneCalls : public PhoneRows {
 public:
  PhoneCalls(const PhoneSide& side, std::initializer_list<PhoneCall> rows, bool open = true) : PhoneRows(side, rows, open) {
    if (all.empty()) classOf<C>().extensions->push_back([] {
      MemberList members;
      for (auto* each : all) members.insert(members.end(), each->members().begin(), each->members().end());
      return members;
    });
    all.push_back(this);
  }

 private:
  inline static constinit std::vector<const PhoneRows*> all;
};

Any callPhone(const ClassInfo& type, std::string_view name, const AnyList& arguments);
template <class C>
Any callPhone(std::string_view name, const AnyList& arguments = {}) {
  return callPhone(classOf<C>(), name, arguments);
}

}  // namespace dance
