// Calls of scripts and host code that only pass their arguments on to the phone, and answer something when that fails.
// Each is a row: the scripts' name, the phone's method, the kinds of its arguments, and the answer on failure, which also
// tells what the call answers at all. Rows that reach the phone in the same way share a side:
//
//   const PhoneSide support{.javaClass = ".GameReport", .object = "getInstance", .failed = [](auto& call, auto& why) {
//                             ClientLog::Instance->LogError(call.method + " error ! " + why);
//                           }};
//   const PhoneCalls<GameReport> facts(support, {{"GetCpu", "getCpu", "", ""},
//                                                {"HasUserAuthorization", "hasUserAuthorization", "T", false},
//                                                {"ReportLevel", "reportLevel", "TI"},
//                                                {"GetIDFA", "", "", "idfa"}});  // no method: only logged, this is its answer
//
// They are static members of their class, each with its replacement slot. Host code calls them by name and so meets the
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
  std::string object;           // the static method or field that answers the object to call; empty: the class itself
  std::string method;
  Shared<List<Any>> arguments;  // null when a script gave no list
};

/// What a call answers when it fails. The value's type is that of every answer; std::nullopt is a text that may be missing.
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
  /// Asks for a value of the answer's type: ask.operator()<bool>().
  template <class F>
  Any typed(const F& ask) const;

 private:
  enum Kind : std::uint8_t { None, Bool, Int, Long, Text, MaybeText };
  Kind kind_ = None;
  Any value_;
};

/// One letter for each argument: T text, B truth value, I integer, F and D numbers of 32 and 64 bits.
/// A call may also be told where to go: C the Java class, O what answers its object, M the method, L the arguments.
struct PhoneKinds {
  const char* letters;
  consteval PhoneKinds(const char* letters) : letters(letters) {
    for (; *letters; ++letters)
      if (std::string_view("TBIFDCOML").find(*letters) == std::string_view::npos) throw "there is no such kind";
  }
};

class PhoneRows;

/// A way to the phone.
struct PhoneSide {
  const char* javaClass = "";
  const char* object = "";
  void (*before)(const PhoneRequest&) = nullptr;                          // writes what the log says of each call
  void (*failed)(const PhoneRequest&, const std::string& why) = nullptr;  // writes why; without it a failure reaches the caller
  /// Calls that scripts may replace for the whole side: each request goes through the one that answers the same kind.
  const PhoneRows* through = nullptr;
  /// Takes the calls in place of all that, when none has an answer.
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
  /// Sends the request by the row that answers the same kind.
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

/// Rows of one class, for as long as the program runs. Those that are not open, scripts see once the class has a replacement;
/// rows of one name share theirs.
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
