/*
 * Fills placeholders with values written as texts. formatInto copies the plain characters and
 * hands a single opening brace to Place, which reads index, width and format and moves the shared
 * position behind the closing brace. textOf then writes the argument, with numbers going through
 * Number and dates through DateTime, and formatInto pads the result.
 */
#include "foundation/text/format.h"

#include <charconv>

#include "foundation/text/date_time.h"
#include "foundation/text/encodings.h"

namespace dance {

std::string textOf(const Any& value, std::string_view format) {
  if (auto* v = value.exactly<std::int64_t>()) return Number(*v).toText(format);
  if (auto* v = value.exactly<std::int32_t>()) return Number(*v).toText(format);
  if (auto* v = value.exactly<double>()) return Number(*v).toText(format);
  if (auto* v = value.exactly<float>()) return Number(*v).toText(format);
  // A text ignores the format.
  if (auto* v = value.exactly<std::string>()) return *v;
  if (auto* v = value.value<DateTime>()) return v->toText(format);
  return value.missing() ? std::string() : value.toText();
}

namespace {

/// Reads one placeholder, "index,width:format}", starting after its opening brace.
struct Place {
  int index = 0, width = 0;
  std::string format;

  Place(std::string_view text, std::size_t& at) {
    const auto fail = [&] { throw FormatError("wrong place in the format \"" + std::string(text) + "\""); };
    const auto spaces = [&] { while (at < text.size() && text[at] == ' ') ++at; };
    const auto number = [&](int& value) {
      const auto [end, error] = std::from_chars(text.data() + at, text.data() + text.size(), value);
      // The limit also bounds the padding that a width can ask for.
      if (error != std::errc() || std::abs(value) >= 1'000'000) fail();
      at = end - text.data();
      spaces();
    };
    // from_chars would accept a minus sign, which only a width may have.
    if (at < text.size() && text[at] == '-') fail();
    number(index);
    if (at < text.size() && text[at] == ',') {
      ++at;
      spaces();
      number(width);
    }
    if (at < text.size() && text[at] == ':') {
      // A single closing brace ends the format, a doubled one belongs to it: "a}}b}" gives "a}b".
      while (++at < text.size() && (text[at] != '}' || text.substr(at).starts_with("}}"))) {
        if (text[at] == '{' && !text.substr(at).starts_with("{{")) fail();
        if (text[at] == '{' || text[at] == '}') ++at;  // the first of a doubled brace
        format += text[at];
      }
    }
    if (at >= text.size() || text[at] != '}') fail();
    ++at;
  }
};

}  // namespace

void formatInto(std::string& out, std::string_view format, const AnyList& arguments) {
  for (std::size_t i = 0; i < format.size();) {
    const char c = format[i++];
    if (c != '{' && c != '}') {
      out += c;
    } else if (i < format.size() && format[i] == c) {
      out += c;
      ++i;
    } else if (c == '}') {
      throw FormatError("a brace closes nothing in the format \"" + std::string(format) + "\"");
    } else {
      const Place place(format, i);
      // The index can't be negative here, as Place refuses a minus sign.
      if (place.index >= int(arguments.size()))
        throw FormatError("the format \"" + std::string(format) + "\" has no argument " + std::to_string(place.index));
      const std::string text = textOf(arguments[place.index], place.format);
      // 7 in "{0,3:D2}" is "07", so one space is added. A text longer than the width stays whole.
      const std::size_t fill = std::max(0, std::abs(place.width) - (place.width ? unitCount(text) : 0));
      if (place.width > 0) out.append(fill, ' ');
      out += text;
      if (place.width < 0) out.append(fill, ' ');
    }
  }
}

}  // namespace dance
