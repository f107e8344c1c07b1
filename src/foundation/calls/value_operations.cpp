#include "foundation/calls/value_operations.h"

#include "engine/binding/map.h"
#include "engine/binding/operation.h"
#include "foundation/bytes/byte_reader.h"
#include "foundation/text/date_time.h"
#include "foundation/text/encodings.h"
#include "foundation/text/pattern.h"
#include "foundation/text/replace.h"
#include "foundation/text/xml_parser.h"

namespace dance {

namespace {

// ---- whether an object exists: destroyed ones don't

bool exists(Object* object) { return object != nullptr; }
bool missing(Object* object) { return !object; }
bool same(Object* x, Object* y) { return x == y; }
bool different(Object* x, Object* y) { return x != y; }
/// Whether the value is anything but nil, even an object that has been destroyed.
bool isReference(std::optional<Any> value) { return value.has_value(); }
bool isNoReference(std::optional<Any> value) { return !value; }

// ---- values

template <std::int64_t unit>
DateTime moved(DateTime date, double amount) {
  return date.plus(amount, unit);
}
DateTime movedByTicks(DateTime date, std::int64_t ticks) { return date.plus(ticks); }
DateTime movedByYears(DateTime date, int years) {
  return date.plusMonths(std::clamp(years, -10'000, 10'000) * 12);
}

template <class To, class From>
To sameBits(Object*, From value) {  // the object is unused: scripts call this on a GlobalFunction
  return To(value);
}

// ---- texts, and their bytes

using ByteList = Shared<List<std::uint8_t>>;
ByteList asciiBytes(std::string_view text) {
  return make<List<std::uint8_t>>(Encoding::named("ascii")->encode(text));
}
std::string utf8Text(const List<std::uint8_t>& bytes) { return validUtf8(asText(bytes.items)); }

using Text = std::optional<std::string>;
Text replace(Text text, Text old, Text with) {
  return text && old && with ? replaced<char>(*text, *old, *with) : text;
}
std::string replaceMatches(std::string_view text, std::string_view pattern, std::string_view with) {
  return Pattern(pattern).replace(text, with);
}

// ---- collections

/// An XML node counts as a map, too.
Any valueOf(Any map, const Any& key) {
  if (auto* node = map.object<XMLNode>()) return node->GetObject(key.toText());
  return needed(map.to<Map*>(), "map").find(key);
}
/// The list can be any kind of list or array. Arrays of bytes arrive as texts.
bool hasIndex(int index, Any list) {
  const auto* host = list.object<UntypedList>();
  const auto* bytes = list.exactly<std::string>();
  const int count = host ? host->get_Count() : bytes ? int(bytes->size()) : list.to<LuaTableRef>().Length();
  return index >= 0 && index < count;
}

void append(UntypedList* list, Shared<UntypedList> more) {
  if (list && more) list->addAll(*more);
}

/// A stand-in for scripts to replace, if they know where assets are.
Any noAsset(Text, Any) { return {}; }

}  // namespace

MemberList ValueOperations::members() {
  return {
      OPERATION(Object_op_Equality, same),
      OPERATION(Object_op_Inequality, different),
      OPERATION(Color_op_Inequality, different),
      OPERATION(Object_op_Implicit, exists),
      OPERATION(IsObjectNull, missing),
      OPERATION(Object_op_Equality_CS, isNoReference),
      OPERATION(Object_op_Implicit_CS, isReference),
      OPERATION(Object_op_Implicit_TrackedReference, exists),
      OPERATION(Object_op_Equality_TrackedReference, missing),

      OPERATION(DateTimeAddDays, moved<TimeSpan::day>),
      OPERATION(DateTimeAddHours, moved<TimeSpan::hour>),
      OPERATION(DateTimeAddMinutes, moved<TimeSpan::minute>),
      OPERATION(DateTimeAddSeconds, moved<TimeSpan::second>),
      OPERATION(DateTimeAddMilliseconds, moved<TimeSpan::millisecond>),
      OPERATION(DateTimeAddMonths, &DateTime::plusMonths),
      OPERATION(DateTimeAddYears, movedByYears),
      OPERATION(DateTimeAddTicks, movedByTicks),

      OPERATION(UshortToShort, sameBits<std::int16_t, std::uint16_t>),
      OPERATION(ShortToUshort, sameBits<std::uint16_t, std::int16_t>),
      OPERATION(UintToInt, sameBits<std::int32_t, std::uint32_t>),
      OPERATION(IntToUint, sameBits<std::uint32_t, std::int32_t>),
      OPERATION(UlongToLong, sameBits<std::int64_t, std::uint64_t>),
      OPERATION(LongToUlong, sameBits<std::uint64_t, std::int64_t>),

      OPERATION(SerDataByString, asciiBytes),
      OPERATION(DeserDataLua, utf8Text),
      OPERATION(Replace, replace),
      OPERATION(Insert, inserted),
      OPERATION(RegexReplace4, replaceMatches),

      OPERATION(Hashtable_GetValue, valueOf),
      OPERATION(CheckIndexIsLegal, hasIndex),
      OPERATION(AddRange, append),
      OPERATION(LoadAssetAtPath, noAsset),
  };
}

}  // namespace dance
