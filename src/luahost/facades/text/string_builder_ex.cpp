// What scripts do with text builders. Every member that changes a builder returns it, so that calls can be chained.
#include "foundation/text/string_builder.h"

#include "engine/binding/operation.h"
#include "foundation/text/format.h"
#include "foundation/text/parse.h"
#include "foundation/text/replace.h"

namespace dance {

// Only names the table of functions. The builders that scripts hold are StringBuilder objects,
// which the functions take as their first argument or create.
class StringBuilderEx {
  CLASS(StringBuilderEx, void)
};

/// A decimal number as it is written: one that comes as a text keeps its trailing zeros.
struct Decimal {
  std::string text;
};
// Lets Decimal be used as a parameter type in the tables, by saying how it is read from Lua and
// written back.
template <>
struct Type<Decimal> {
  static constexpr std::string_view name = "decimal";
  // Pushed as a text, since a Lua number would lose trailing zeros and digits beyond the precision
  // of a double.
  static void push(lua_State* L, const Decimal& v) { dance::push(L, v.text); }
  static Decimal get(lua_State* L, int i) {
    // Tests the exact type, because lua_isstring would also accept a number.
    if (lua_type(L, i) != LUA_TSTRING) {
      const Any value(L, i);
      // A missing value counts as 0. A number has no written form to keep, so it gets just the
      // decimals it needs: 1.50 given as a number becomes "1.5".
      return {value.missing() ? "0" : textOf(value, "0.############################")};
    }
    const auto text = trimmed(dance::get<std::string_view>(L, i));
    // The number parser checks the shape, and the character test narrows the notation to digits,
    // point and minus, which shuts out exponents and words. The text "1.50" passes and keeps its
    // zero.
    if (!parseNumber<double>(text) || text.find_first_not_of("-.0123456789") != text.npos) vm::wrongKind(L, i, name);
    return {std::string(text)};
  }
};

namespace {

using MaybeText = std::optional<std::string_view>;
using CharArray = Shared<List<char16_t>>;

// ---- what is appended or inserted

std::u16string unitsOf(const MaybeText& text) { return toUtf16(text.value_or("")); }
// The unitsOf overloads turn each supported kind of value into UTF-16, the units in which a
// builder counts. The templates below pick one by the type they are given.
std::u16string unitsOf(const Any& value) { return toUtf16(textOf(value)); }
std::u16string unitsOf(char16_t unit) { return {unit}; }
std::u16string unitsOf(const CharArray& chars) {
  // A missing array adds nothing, like a missing text.
  return chars ? std::u16string(chars->items.begin(), chars->items.end()) : std::u16string();
}
// Has a capital letter, unlike Lua's own true and false. As bool and char16_t are arithmetic types
// too, they need these plain overloads, which C++ prefers to the template below.
std::u16string unitsOf(bool value) { return value ? u"True" : u"False"; }
std::u16string unitsOf(const Decimal& value) { return toUtf16(value.text); }
// Also takes the 8-bit types, which are written as numbers and not as characters.
template <class T>
  requires std::is_arithmetic_v<T>
std::u16string unitsOf(T value) {
  return toUtf16(Number(value).toText());
}

std::u16string piece(const std::u16string& units, int start, int count) {
  // The sum is formed in 64 bits, since start and count together may exceed an int. A start at the
  // very end is allowed with a count of 0. Positions count UTF-16 units, so a range can cut a pair
  // in half.
  if (start < 0 || count < 0 || std::int64_t(start) + count > std::int64_t(units.size()))
    throw std::out_of_range("a range outside the text");
  return units.substr(start, count);
}

// ---- builders

using Made = Shared<StringBuilder>;

Made create() { return make<StringBuilder>(); }
Made createFor(int capacity) { return make<StringBuilder>(capacity); }
Made createWithin(int capacity, int maxCapacity) { return make<StringBuilder>(capacity, maxCapacity); }
// append returns the same builder, and its address becomes a new Shared before the temporary one
// is destroyed. That keeps the builder alive, and it relies on Shared accepting a plain pointer to
// an object that is already shared.
Made createWithFor(MaybeText value, int capacity) { return &createFor(capacity)->append(unitsOf(value)); }
// 16 is the capacity used when the script gives none.
Made createWith(MaybeText value) { return createWithFor(value, 16); }
// The range applies to the value, not to the builder; a value shorter than start + length throws.
Made createWithPiece(MaybeText value, int start, int length, int capacity) {
  return &createFor(capacity)->append(piece(unitsOf(value), start, length));
}

template <class T>
StringBuilder* append(StringBuilder& builder, T value) {
  return &builder.append(unitsOf(value));
}
// Replacing zero units at index is an insertion, so insertions go through the same builder method
// as replacements.
template <class T>
StringBuilder* insert(StringBuilder& builder, int index, T value) {
  return &builder.replace(index, 0, unitsOf(value));
}
template <class T>
StringBuilder* appendPiece(StringBuilder& builder, T value, int start, int count) {
  return &builder.append(piece(unitsOf(value), start, count));
}
// Appends by replacing nothing at the end of the builder; the last argument says how often the
// unit is repeated.
StringBuilder* appendRepeated(StringBuilder& builder, char16_t unit, int count) {
  return &builder.replace(builder.get_Length(), 0, {&unit, 1}, count);
}
StringBuilder* insertRepeated(StringBuilder& builder, int index, MaybeText value, int count) {
  return &builder.replace(index, 0, unitsOf(value), count);
}
// piece checks the range before the builder is touched, so a wrong range leaves the text as it
// was.
StringBuilder* insertPiece(StringBuilder& builder, int index, CharArray value, int start, int count) {
  return &builder.replace(index, 0, piece(unitsOf(value), start, count));
}

/// When the format has a fault, the text before it is still appended.
StringBuilder* appendFormat(StringBuilder& builder, std::string_view format, Rest arguments) {
  // The result is collected outside the builder, so an error other than FormatError leaves the
  // builder unchanged.
  std::string text;
  try {
    formatInto(text, format, arguments);
  } catch (const FormatError&) {
    builder.append(toUtf16(text));
    // Passes the same exception on, so the script still learns of the fault after the partial text
    // has been added.
    throw;
  }
  return &builder.append(toUtf16(text));
}
// Packs a fixed number of arguments into a Rest, so that the forms with one, two and three objects
// share appendFormat.
template <class... A>
StringBuilder* appendFormatOf(StringBuilder& builder, std::string_view format, A... arguments) {
  return appendFormat(builder, format, Rest{arguments...});
}
StringBuilder* appendFormatBy(StringBuilder& builder, Object*, std::string_view format, Rest arguments) {
  return appendFormat(builder, format, std::move(arguments));  // there is only one notation, whatever the provider
}

StringBuilder* replaceCharWithin(StringBuilder& builder, char16_t old, char16_t with, int start, int count) {
  // Works on a checked copy of the range. The number of units stays the same, so the text behind
  // the range doesn't move when the copy is written back.
  auto units = piece(builder.units(), start, count);
  std::replace(units.begin(), units.end(), old, with);
  return &builder.replace(start, count, units);
}
StringBuilder* replaceChar(StringBuilder& builder, char16_t old, char16_t with) {
  return replaceCharWithin(builder, old, with, 0, builder.get_Length());
}
StringBuilder* replaceText(StringBuilder& builder, std::string_view old, MaybeText with) {
  // Builds the whole new text and swaps it in with one call. A missing replacement counts as
  // empty, so the occurrences of old are removed.
  return &builder.replace(0, builder.get_Length(), replaced<char16_t>(builder.units(), toUtf16(old), unitsOf(with)));
}

}  // namespace

// Defines the appending and the inserting member for one type together, so both write a value in
// the same form.
#define BOTH(appended, inserted, type) OPERATION(appended, append<type>), OPERATION(inserted, insert<type>)

// The types given here decide how an argument is read and written: AppendString takes a missing
// text as empty, while AppendDecimal keeps the digits of a text as they stand.
FACADE(StringBuilderEx) {
  return {
      OPERATION(New, create),
      OPERATION(NewWithValue, createWith),
      OPERATION(NewWithCapacity, createFor),
      OPERATION(NewWithCapacityMaxCapacity, createWithin),
      OPERATION(NewWithValueCapacity, createWithFor),
      OPERATION(NewWithValueStartLengthCapacity, createWithPiece),
      // The names of the inserting members are spelled as scripts know them.
      BOTH(AppendString, InsertValue, MaybeText),
      BOTH(AppendObject, InsertObject, Any),
      BOTH(AppendChar, InsertChar, char16_t),
      BOTH(AppendCharArray, InsertCharArray, CharArray),
      BOTH(AppendBool, InsertBool, bool),
      BOTH(AppendSbyte, InsertSByte, std::int8_t),
      BOTH(AppendByte, InsertByte, std::uint8_t),
      BOTH(AppendShort, InsertShort, std::int16_t),
      BOTH(AppendUshort, InsertUshort, std::uint16_t),
      BOTH(AppendInt, InsertInt, std::int32_t),
      BOTH(AppendUint, InsertUint, std::uint32_t),
      BOTH(AppendLong, InsertLong, std::int64_t),
      BOTH(AppendUlong, InsertUlong, std::uint64_t),
      BOTH(AppendFloat, InsertFlaot, float),
      BOTH(AppendDouble, InsertDouble, double),
      BOTH(AppendDecimal, InsertDecimal, Decimal),
      OPERATION(AppendCharRepeat, appendRepeated),
      OPERATION(AppendValueStartIndexCount, appendPiece<MaybeText>),
      OPERATION(AppendCharArrayStartIndexCount, appendPiece<CharArray>),
      OPERATION(AppendFormatObject1, appendFormatOf<Any>),
      OPERATION(AppendFormatObject2, appendFormatOf<Any, Any>),
      OPERATION(AppendFormatObject3, appendFormatOf<Any, Any, Any>),
      OPERATION(AppendFormatArgs, appendFormat),
      OPERATION(AppendFormatProvider, appendFormatBy),
      OPERATION(InsertValueCount, insertRepeated),
      OPERATION(InsertValueStartIndexCount, insertPiece),
      OPERATION(ReplaceChar, replaceChar),
      OPERATION(ReplaceCharStartIndexCount, replaceCharWithin),
      OPERATION(ReplaceValue, replaceText),
  };
}

}  // namespace dance
