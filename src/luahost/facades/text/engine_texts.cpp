/*
 * Gives scripts encodings, text splitting, typed arrays and the clock. Texts travel as UTF-8,
 * while single characters and character arrays are UTF-16 units, so the functions here convert
 * between the two. Operations that belong to an encoding, a date or a builder are attached to
 * those classes by static Extension objects, and the member table lists the same names as generic
 * entries. Such a name has to be kept equal in both places.
 */
#include "luahost/facades/text/engine_texts.h"

#include "engine/binding/operation.h"
#include "foundation/text/date_time.h"
#include "foundation/text/encodings.h"
#include "foundation/text/string_builder.h"

namespace dance {

namespace {

// ---- encodings

using Chars = List<char16_t>;
std::string charsText(const Chars& chars) { return toUtf8(std::u16string(chars.items.begin(), chars.items.end())); }

// Goes through UTF-8 first, because an Encoding takes its input in that form.
Bytes charBytes(const Encoding& encoding, const Chars& chars) { return encoding.encode(charsText(chars)); }
// Encodes the whole text just to count, so a script that needs the bytes as well does the work
// twice.
int byteCount(const Encoding& encoding, std::string_view text) { return int(encoding.encode(text).size()); }
int charByteCount(const Encoding& encoding, const Chars& chars) { return int(charBytes(encoding, chars).size()); }
// The text is already UTF-8, so its bytes are copied as they are.
Bytes utf8Bytes(std::string_view text) { return {text.begin(), text.end()}; }

// ---- texts

/// Cuts at either separator, and at `first` where both match. When both are empty, it cuts at white space.
std::vector<std::string> splitAtEither(std::string_view text, std::string first, std::string second) {
  // Returns the length in bytes of the separator found at this place, or 0 for none. An empty
  // separator is skipped, since it would match everywhere.
  const auto separatorAt = [&](std::size_t at) -> std::size_t {
    for (const std::string_view each : {first, second})
      if (!each.empty() && text.substr(at).starts_with(each)) return each.size();
    // White space may take several bytes, such as three for U+3000, so the character's own length
    // is returned.
    const auto c = characterAt(text, at);
    return first.empty() && second.empty() && isSpace(c.code) ? c.bytes : 0;
  };
  std::vector<std::string> pieces;
  std::size_t start = 0;
  // Separators side by side leave an empty piece between them: "a,,b" cut at "," gives "a", "" and
  // "b". With the separators "a" and "ab", "xaby" is cut at "a" and gives "x" and "by".
  for (std::size_t i = 0; i < text.size();) {
    if (const auto length = separatorAt(i)) {
      pieces.emplace_back(text.substr(start, i - start));
      start = i += length;
    } else {
      ++i;
    }
  }
  // The rest is added even when it is empty, so a text that ends in a separator ends with an empty
  // piece, and an empty text gives one empty piece.
  pieces.emplace_back(text.substr(start));
  return pieces;
}
// Adds one UTF-16 unit. A character outside the basic plane needs two calls, one for each half of
// its pair.
StringBuilder* appendChar(StringBuilder& builder, char16_t unit) { return &builder.append({&unit, 1}); }

// ---- typed arrays

template <class T>
std::vector<T> createArray(int count) {
  constexpr int most = 1 << 24;  // no script fills that many, and a phone would kill the game for it
  if (count > most) throw ScriptError("an array of " + std::to_string(count) + " elements is too long");
  // The array has at least one element, even for a count of 0 or below.
  return std::vector<T>(std::max(count, 1));
}
template <class T>
void clearArray(Shared<List<T>> array) {
  // Overwrites the elements in place and keeps the length, so other holders of the array see the
  // cleared values. A missing array is ignored.
  if (array) array->items.assign(array->items.size(), T());
}
/// Does nothing: scripts that keep arrays for later use replace it.
template <class T>
void releaseArray(Shared<List<T>>) {}
void clearBytes(Bytes) {}  // this is only a copy of the script's bytes

// ARRAY(Int, std::int32_t) defines CreateIntArray, ClearIntArray and ReleaseIntArray. Bytes are
// listed by hand because they reach the host as a copy and need other functions for clearing and
// releasing.
#define ARRAY(name, type)                                                                          \
  OPERATION(Create##name##Array, createArray<type>), OPERATION(Clear##name##Array, clearArray<type>), \
      OPERATION(Release##name##Array, releaseArray<type>)

// ---- dates

DateTime today() { return DateTime::now().date(); }
// Doesn't throw for an unreadable text: it returns false and sets the date to a default DateTime.
// A missing text is parsed as an empty one.
bool parseDate(std::optional<std::string_view> text, Out<DateTime> date) {
  const auto parsed = DateTime::parse(text.value_or(""));
  date.value = parsed.value_or(DateTime());
  return parsed.has_value();
}
std::string dateForm(DateTime date, std::string_view letter, int index) {
  // Must come before letter[0], which has no defined result on an empty view. Further characters
  // of the text are ignored.
  if (letter.empty()) throw std::invalid_argument("a date's format is empty");
  return date.allForms(letter[0]).at(index);
}

// The first argument's class decides where these operations are found, hence the rows on Encoding
// here and on DateTime and StringBuilder below. Self is declared in each function because the
// macro uses that name.
const Extension ofEncodings(classOf<Encoding>(), [] {
  using Self = EngineTexts;
  return MemberList{OPERATION(GetStringBytes, &Encoding::encode), OPERATION(GetCharArrayBytes, charBytes),
                    OPERATION(GetStringBytesCount, byteCount), OPERATION(GetCharArrayBytesCount, charByteCount)};
});
const Extension ofDates(classOf<DateTime>(), [] {
  using Self = EngineTexts;
  return MemberList{OPERATION(GetDateProperty, &DateTime::date), OPERATION(GetDateTimeFormatsWithString, dateForm)};
});
const Extension ofBuilders(classOf<StringBuilder>(), [] {
  using Self = EngineTexts;
  return MemberList{OPERATION(AppendChar, appendChar)};
});

}  // namespace

// GENERIC entries have their code in the extensions above; the OPERATION entries name it directly.
MemberList EngineTexts::members() {
  return {
      OPERATION(GetEncodingWithName, Encoding::named),
      OPERATION(GetEncodingWithCodepage, Encoding::ofCodePage),
      GENERIC(GetStringBytes),
      GENERIC(GetCharArrayBytes),
      GENERIC(GetStringBytesCount),
      GENERIC(GetCharArrayBytesCount),
      OPERATION(GetBytesByString, utf8Bytes),
      OPERATION(GetBytesString, validUtf8),

      OPERATION(GetSplit, splitAtEither),
      OPERATION(Substring, substring),
      GENERIC(AppendChar),

      OPERATION(CreateByteArray, createArray<std::uint8_t>),
      OPERATION(ClearByteArray, clearBytes),
      OPERATION(ReleaseByteArray, clearBytes),
      ARRAY(Char, char16_t),
      ARRAY(Short, std::int16_t),
      ARRAY(Int, std::int32_t),
      ARRAY(Long, std::int64_t),
      ARRAY(Float, float),
      ARRAY(Double, double),
      ARRAY(Bool, bool),

      OPERATION(DataTime_Now, DateTime::now),
      OPERATION(DataTime_Today, today),
      OPERATION(DataTime_UtcNow, DateTime::utcNow),
      OPERATION(DataTime_Date, &DateTime::date),
      GENERIC(GetDateProperty),
      OPERATION(DataTime_Year, &DateTime::year),
      OPERATION(DataTime_Month, &DateTime::month),
      OPERATION(DataTime_Day, &DateTime::day),
      OPERATION(DataTime_DayOfWeek, &DateTime::dayOfWeek),
      OPERATION(DataTime_DayOfYear, &DateTime::dayOfYear),
      OPERATION(DataTime_Hour, &DateTime::hour),
      OPERATION(DataTime_Minute, &DateTime::minute),
      OPERATION(DataTime_Second, &DateTime::second),
      OPERATION(DataTime_Millisecond, &DateTime::millisecond),
      OPERATION(DataTime_Ticks, &DateTime::ticks),
      OPERATION(DataTime_TimeOfDay, &DateTime::timeOfDay),
      OPERATION(DataTime_Kind, &DateTime::kind),
      OPERATION(DataTime_TryParseByStr, parseDate),
      GENERIC(GetDateTimeFormatsWithString),
  };
}

}  // namespace dance
