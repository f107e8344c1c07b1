/*
 * Writes numbers as texts, by standard formats such as "D2" or by patterns such as "#,##0.00";
 * toText picks the way. D and X work on the integer itself. The others ask digits() for the
 * decimal digits, round them and then place the point, with fixed for standard formats and
 * Section::write for patterns. `significant` is 0 for whole numbers, whose value is in `magnitude`
 * and `negative`; otherwise the value is in `floating`, and it tells how many digits are shown by
 * default.
 */
#include "foundation/text/number_text.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <vector>

#include "foundation/text/parse.h"

namespace dance {

/// A number's decimal digits: 0.DIGITS times ten to the power of `point`. Zero has no digits.
struct Digits {
  // 12.5 has the digits "125" and point 2, 0.05 the digit "5" and point -1.
  std::string digits;
  int point = 0;
  bool negative = false;

  bool zero() const { return digits.empty(); }
  char at(int place) const { return place >= 0 && place < int(digits.size()) ? digits[place] : '0'; }
  /// Rounds to the first `keep` digits; a half is rounded away from zero.
  void round(int keep) {
    if (keep < int(digits.size())) {
      // With a negative `keep` even the first digit is too far right to round up, so the number
      // becomes zero.
      const bool up = keep >= 0 && digits[keep] >= '5';
      digits.resize(std::max(keep, 0));
      if (up) {
        while (!digits.empty() && digits.back() == '9') digits.pop_back();
        // The digits kept were all nines, or none was kept: 9.96 with one decimal leaves nothing
        // of "99" and becomes "1" with the point at 2, which is 10.
        if (digits.empty()) {
          digits = "1";
          ++point;
        } else {
          ++digits.back();
        }
      }
    }
    while (!digits.empty() && digits.back() == '0') digits.pop_back();
    if (digits.empty()) {
      // Zero loses its sign, so -0.001 with two decimals is written "0.00".
      point = 0;
      negative = false;
    }
  }
  void roundTo(int decimals) { round(point + decimals); }
};

namespace {

std::string exponentText(int exponent, int least, bool plus) {
  std::string number = std::to_string(std::abs(exponent));
  number.insert(0, std::max(0, least - int(number.size())), '0');
  return (exponent < 0 ? "-" : plus ? "+" : "") + number;
}

/// The number with that many decimals; `groups` puts a "," between thousands.
std::string fixed(const Digits& d, int decimals, bool groups) {
  std::string out;
  // A number below 1 starts at a negative place and gets a single "0" before the point.
  for (int place = std::min(0, d.point - 1); place < d.point; ++place) {
    out += place < 0 ? '0' : d.at(place);
    // 1234567 gets a comma where 6 and 3 digits are left.
    if (const int left = d.point - 1 - place; groups && left && left % 3 == 0) out += ',';
  }
  if (out.empty()) out = "0";
  if (decimals) out += '.';
  for (int i = 0; i < decimals; ++i) out += d.at(d.point + i);
  return out;
}

// ---- patterns

/// One section of a pattern: its literal texts and digit places in order.
struct Section {
  struct Token {
    enum Kind { Literal, Place, Zero, Point, Exponent } kind;
    std::string text;  // what a literal writes; the letter, the sign and the zeros of an exponent
  };
  std::vector<Token> tokens;
  int before = 0, after = 0;  // digit places on the two sides of the point
  // Places are counted across the point; -1 means that the pattern has no zero.
  int firstZero = -1, lastZero = -1;
  int scale = 0;  // how many places "%" and trailing commas move the point
  bool groups = false, scientific = false;

  explicit Section(std::string_view text);
  std::string write(Digits d) const;
  void round(Digits& d) const {
    if (d.zero()) return;
    d.point += scale;
    scientific ? d.round(before + after) : d.roundTo(after);
  }
};

Section::Section(std::string_view text) {
  bool point = false;
  int commas = 0;
  const auto literal = [&](std::string_view t) { tokens.push_back({Token::Literal, std::string(t)}); };
  for (std::size_t i = 0; i < text.size(); ++i) {
    const char c = text[i];
    switch (c) {
      case '0':
      case '#': {
        // A comma between digit places groups, while commas right before the point divide by a
        // thousand each: "0,.0" writes 12000 as "12.0".
        if (commas && !point) groups = true;
        commas = 0;
        const int place = before + after;
        (point ? after : before)++;
        if (c == '0') {
          if (firstZero < 0) firstZero = place;
          lastZero = place;
        }
        tokens.push_back({c == '0' ? Token::Zero : Token::Place, {}});
        break;
      }
      case ',':
        if (before && !point) ++commas;
        break;
      case '.':
        if (!point) {
          scale -= 3 * commas;
          commas = 0;
          point = true;
          tokens.push_back({Token::Point, {}});
        }
        break;
      case '%':
        scale += 2;
        literal("%");
        break;
      case '\'':
      case '"': {
        // A quote that isn't closed reaches to the end of the section.
        const auto end = std::min(text.find(c, i + 1), text.size());
        literal(text.substr(i + 1, end - i - 1));
        i = end;
        break;
      }
      case '\\':
        if (++i < text.size()) literal(text.substr(i, 1));
        break;
      case 'e':
      case 'E': {
        std::size_t end = i + 1;
        if (end < text.size() && (text[end] == '+' || text[end] == '-')) ++end;
        const std::size_t zeros = end;
        while (end < text.size() && text[end] == '0') ++end;
        // Without zeros behind it, or without a digit place before it, the letter is plain text.
        if (end == zeros || !(before + after)) {
          literal(text.substr(i, 1));
          break;
        }
        scientific = true;
        tokens.push_back({Token::Exponent, std::string(text.substr(i, end - i))});
        i = end - 1;
        break;
      }
      default:
        if (text.substr(i).starts_with("‰")) {
          scale += 3;
          literal("‰");
          i += 2;
        } else {
          literal(text.substr(i, 1));
        }
    }
  }
  if (!point) scale -= 3 * commas;
}

std::string Section::write(Digits d) const {
  std::string out;
  // 1234.5 in "0.00E+00" has been rounded to "123" with point 4, so the exponent is 3, and with
  // the point moved to 1 it gives "1.23E+03".
  const int exponent = d.zero() ? 0 : d.point - before;
  if (scientific) d.point = d.zero() ? 0 : before;
  // How many digits the number has before the point, and how many the zeros of the pattern ask for.
  const int own = std::max(d.point, 0);
  const int asked = firstZero >= 0 && firstZero < before ? before - firstZero : 0;
  int left = std::max({own, asked, 0});  // how many digits are still to be written before the point
  int places = before, decimals = 0;
  // As many decimals as the number has left, but at least up to the last zero: "0.0#" writes 1 as
  // "1.0" and 1.25 as "1.25".
  const int wantedDecimals = std::max({int(d.digits.size()) - d.point, lastZero >= before ? lastZero - before + 1 : 0, 0});
  const auto integerDigit = [&] {
    out += left > own ? '0' : d.at(d.point - left);
    --left;
    if (groups && left && left % 3 == 0) out += ',';
  };
  for (auto& t : tokens) switch (t.kind) {
      case Token::Literal: out += t.text; break;
      case Token::Place:
      case Token::Zero:
        // In "##-##" 12345 becomes "123-45", since the first place writes both 1 and 2.
        if (places > 0) {
          while (left >= places) integerDigit();  // the first place also takes the digits without a place of their own
          --places;
        } else if (decimals < wantedDecimals) {
          out += d.at(d.point + decimals++);
        }
        break;
      case Token::Point:
        while (left > 0) integerDigit();  // for patterns without places before the point
        // 3 in "0.##" has no decimals and gets no point.
        if (wantedDecimals && after) out += '.';
        break;
      case Token::Exponent: {
        const bool sign = t.text[1] != '0';
        out += t.text[0] + exponentText(exponent, int(t.text.size()) - 1 - sign, t.text[1] == '+');
        break;
      }
    }
  return out;
}

/// The sections of a pattern, cut at every ";" outside literals.
std::vector<std::string_view> sections(std::string_view pattern) {
  std::vector<std::string_view> all;
  std::size_t from = 0;
  char quote = 0;
  for (std::size_t i = 0; i < pattern.size(); ++i) {
    const char c = pattern[i];
    if (quote) {
      if (c == quote) quote = 0;
    } else if (c == '\'' || c == '"') {
      quote = c;
    } else if (c == '\\') {
      ++i;
    } else if (c == ';') {
      all.push_back(pattern.substr(from, i - from));
      from = i + 1;
    }
  }
  all.push_back(pattern.substr(from));
  return all;
}

/// There are up to three sections: positive, negative and zero. An empty one leaves its numbers to the first.
std::string byPattern(const Digits& number, std::string_view pattern) {
  const auto all = sections(pattern);
  const auto has = [&](std::size_t i) { return all.size() > i && !all[i].empty(); };
  // The negative section writes its own sign, so no minus is added: "0;(0)" shows -5 as "(5)".
  const bool negative = number.negative && has(1);
  Digits d = number;
  Section section(all[number.zero() && has(2) ? 2 : negative ? 1 : 0]);
  section.round(d);
  // -0.4 in "0;(0);nil" first takes the second section, rounds to zero there and is written "nil".
  if (d.zero() && !number.zero()) {  // a number rounded to zero is shown like zero itself
    section = Section(all[has(2) ? 2 : 0]);
    return section.write(d);
  }
  return (d.negative && !negative ? "-" : "") + section.write(d);
}

}  // namespace

Digits Number::digits(int count) const {
  Digits d;
  if (!significant) {
    if (magnitude) d.digits = std::to_string(magnitude);
    d.point = int(d.digits.size());
    d.negative = negative;
  } else if (floating != 0) {
    char text[64];
    *std::to_chars(text, text + sizeof text - 1, std::abs(floating), std::chars_format::scientific, count - 1).ptr = 0;
    const std::string_view shown(text);
    const auto e = shown.find('e');
    std::copy_if(shown.begin(), shown.begin() + e, std::back_inserter(d.digits), isDigit);
    // The text has one digit before its point and Digits has none, hence the added 1: 12.5 has the
    // exponent 1 and gets point 2.
    d.point = std::atoi(text + e + 1) + 1;
    d.negative = floating < 0;
  }
  // Nothing is cut at this length; the call removes the zeros at the end and the sign of zero, so
  // 1200 becomes "12" with point 4.
  d.round(int(d.digits.size()));
  return d;
}

std::string Number::general(int precision, char letter) const {
  Digits d = digits(precision > significant ? significant + 2 : significant);
  // An integer of 64 bits has at most 20 digits, so by default none is rounded.
  const int shown = precision > 0 ? precision : significant ? significant : 20;
  d.round(shown);
  const std::string sign = d.negative ? "-" : "";
  if (d.zero()) return "0";
  // 0.0001 has point -3 and is written out; 0.00001 has -4 and becomes "1E-05".
  if (d.point > shown || d.point < -4 + 1) {
    const int exponent = std::exchange(d.point, 1) - 1;
    // `letter` is G or g, and two letters before it comes E or e.
    return sign + fixed(d, int(d.digits.size()) - 1, false) + char(letter - 2) + exponentText(exponent, 2, true);
  }
  return sign + fixed(d, std::max(0, int(d.digits.size()) - d.point), false);
}

std::string Number::standard(char letter, int precision) const {
  const char kind = letter & ~0x20;
  const auto wrong = [&] { return FormatError("a number has no format \"" + std::string(1, letter) + "\""); };
  if (kind == 'D' || kind == 'X') {
    if (significant) throw wrong();
    std::string out;
    if (kind == 'D') {
      out = std::to_string(magnitude);
    } else {
      // Negative numbers are shown in two's complement, cut to the type's size: -1 in four bytes
      // is "ffffffff" in the format "x".
      const std::uint64_t bits = (negative ? 0 - magnitude : magnitude) & (~0ull >> (64 - 8 * bytes));
      char text[16];
      out.assign(text, std::to_chars(text, text + sizeof text, bits, 16).ptr);
      if (letter == 'X') std::transform(out.begin(), out.end(), out.begin(), [](char c) { return c >= 'a' ? c & ~0x20 : c; });
    }
    // The sign isn't counted: -5 in "D3" is "-005".
    out.insert(0, std::max(0, precision - int(out.size())), '0');
    return (kind == 'D' && negative ? "-" : "") + out;
  }
  if (kind == 'G') return general(precision, letter);
  if (kind == 'R') {
    if (!significant) throw wrong();
    for (const int count : {significant, significant + 2}) {  // the fewest digits that read back as the same number
      const std::string text = general(count, 'G');
      const double read = std::strtod(text.c_str(), nullptr);
      // With 7 digits the number is a float, so what was read as a double has to be narrowed
      // before the two are compared.
      if (significant == 7 ? float(read) == float(floating) : read == floating) return text;
    }
    return general(significant + 2, 'G');
  }
  const int decimals = precision >= 0 ? precision : kind == 'E' ? 6 : 2;
  Digits d = digits(kind == 'E' && decimals >= significant ? significant + 2 : significant);
  switch (kind) {
    case 'E': {
      // One digit more than there are decimals, as one stands before the point: 12345 in "E2" is
      // "1.23E+004".
      d.round(decimals + 1);
      const int exponent = d.zero() ? 0 : std::exchange(d.point, 1) - 1;
      return (d.negative ? "-" : "") + fixed(d, decimals, false) + letter + exponentText(exponent, 3, true);
    }
    case 'F':
    case 'N':
      d.roundTo(decimals);
      return (d.negative ? "-" : "") + fixed(d, decimals, kind == 'N');
    case 'P':
      if (!d.zero()) d.point += 2;
      d.roundTo(decimals);
      return (d.negative ? "-" : "") + fixed(d, decimals, true) + " %";
    case 'C': {
      d.roundTo(decimals);
      const std::string amount = "¤" + fixed(d, decimals, true);
      return d.negative ? "(" + amount + ")" : amount;
    }
  }
  throw wrong();
}

std::string Number::toText(std::string_view format) const {
  // Infinity and NaN have no digits, so they are answered before the format is looked at.
  if (significant && !std::isfinite(floating)) return std::isnan(floating) ? "NaN" : floating < 0 ? "-Infinity" : "Infinity";
  if (format.empty()) return general(-1, 'G');
  const auto rest = format.substr(1);
  // A letter with up to two digits is a standard format, so an unknown letter alone throws, while
  // "D123" is read as a pattern.
  if (isLetter(format[0]) && rest.size() <= 2 && std::all_of(rest.begin(), rest.end(), isDigit)) {
    return standard(format[0], rest.empty() ? -1 : std::atoi(std::string(rest).c_str()));
  }
  return byPattern(digits(significant), format);
}

}  // namespace dance
