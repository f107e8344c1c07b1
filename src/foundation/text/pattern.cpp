/*
 * Searches and replaces in UTF-8 texts with PCRE2. The constructor compiles the expression once;
 * matches and replace both run it through walk, which hands each match to a callback. For a
 * replacement, the text between matches is copied and expand fills in the groups. Too many steps
 * in a search or too long a result end in an exception.
 */
#include "foundation/text/pattern.h"

#define PCRE2_CODE_UNIT_WIDTH 8
#include <pcre2.h>

#include <functional>
#include <stdexcept>

#include "foundation/text/encodings.h"
#include "foundation/text/parse.h"

namespace dance {

namespace {

constexpr std::uint32_t mostSteps = 1'000'000;  // they take some 10 ms
constexpr std::size_t largestResult = 64 << 20;

std::string reason(int error) {
  PCRE2_UCHAR text[256];
  pcre2_get_error_message(error, text, sizeof text);
  return reinterpret_cast<const char*>(text);
}
PCRE2_SPTR units(std::string_view text) { return reinterpret_cast<PCRE2_SPTR>(text.data()); }

/// Calls `visit` with the group offsets of each match in turn, until it returns false.
void walk(const pcre2_code* code, std::string_view text,
          const std::function<bool(const std::size_t* groups, std::uint32_t count)>& visit) {
  const std::unique_ptr<pcre2_match_data, decltype(&pcre2_match_data_free)> match(
      pcre2_match_data_create_from_pattern(code, nullptr), pcre2_match_data_free);
  const std::unique_ptr<pcre2_match_context, decltype(&pcre2_match_context_free)> limits(
      pcre2_match_context_create(nullptr), pcre2_match_context_free);
  // The limit holds for each pcre2_match call, so a walk over many matches may take more steps in
  // all.
  pcre2_set_match_limit(limits.get(), mostSteps);
  std::size_t from = 0;
  std::uint32_t options = 0;
  // The end of the text is a valid start too, as an expression like "$" matches there.
  while (from <= text.size()) {
    const int found = pcre2_match(code, units(text), text.size(), from, options, match.get(), limits.get());
    const auto* at = pcre2_get_ovector_pointer(match.get());
    if (found == PCRE2_ERROR_NOMATCH) {
      if (!options || from == text.size()) return;
      // There is only the empty match here, which has been visited.
      from += characterAt(text, from).bytes;
      options = 0;
      continue;
    }
    // Running into the step limit also ends here, as a negative code other than "no match".
    if (found < 0) throw std::runtime_error("a regular expression failed: " + reason(found));
    // The count covers every group of the expression and the whole match, even groups that took no
    // part.
    if (!visit(at, pcre2_get_ovector_count(match.get()))) return;
    from = at[1];
    // After an empty match the next try stays at the same place but must find something longer
    // there, or the walk would never move on. With "x*" on "ab", the empty matches at 0, 1 and 2
    // are each visited once.
    options = at[0] == at[1] ? PCRE2_NOTEMPTY_ATSTART | PCRE2_ANCHORED : 0;
  }
}

/// Appends a replacement, with the groups that its "$" stand for.
void expand(std::string& out, const pcre2_code* code, std::string_view text, std::string_view replacement,
            const std::size_t* groups, std::uint32_t count) {
  // Offsets come in pairs, start and end. A group that took no part is unset and adds nothing.
  const auto group = [&](std::uint32_t i) {
    if (groups[2 * i] != PCRE2_UNSET) out += text.substr(groups[2 * i], groups[2 * i + 1] - groups[2 * i]);
  };
  for (std::size_t i = 0; i < replacement.size();) {
    const char c = replacement[i++];
    // A "$" at the very end has no next character, so it gets 0 here and is copied as it is.
    const char next = c == '$' && i < replacement.size() ? replacement[i] : 0;
    if (next == '$' || next == '&') {
      next == '$' ? void(out += '$') : group(0);
      ++i;
      continue;
    }
    std::string name;
    std::size_t end = i;
    if (next == '{') {
      end = replacement.find('}', i);
      if (end != replacement.npos) name = replacement.substr(i + 1, end++ - i - 1);
    } else if (next) {
      while (end < replacement.size() && isDigit(replacement[end])) ++end;
      name = replacement.substr(i, end - i);
    }
    int number = -1;
    // At most five digits reach stoi, so it can't overflow. All digits behind the "$" count as one
    // number: with two groups, "$12" stays as written, while "${1}2" is group 1 and a "2".
    if (!name.empty() && name.size() < 6 && name.find_first_not_of("0123456789") == name.npos)
      number = std::stoi(name);
    else if (!name.empty())
      number = pcre2_substring_number_from_name(code, reinterpret_cast<PCRE2_SPTR>(name.c_str()));
    if (number >= 0 && std::uint32_t(number) < count) {
      group(number);
      i = end;
    } else {
      // `i` is still just behind the "$", so the characters after it are copied in the next
      // rounds.
      out += c;  // an ordinary character, or a "$" that stands for no group
    }
  }
}

}  // namespace

Pattern::Pattern(std::string_view expression) {
  int error;
  std::size_t at;
  // With PCRE2_MATCH_INVALID_UTF, broken UTF-8 in the searched text is no error; matches just
  // can't include it. PCRE2_UCP makes classes such as \d and \w go by Unicode.
  constexpr auto options = PCRE2_UTF | PCRE2_UCP | PCRE2_MATCH_INVALID_UTF;
  auto* code = pcre2_compile(units(expression), expression.size(), options, &error, &at, nullptr);
  if (!code) throw std::invalid_argument("wrong regular expression \"" + std::string(expression) + "\": " + reason(error));
  // Copies of a Pattern share the compiled code, and the last one frees it.
  code_ = {code, pcre2_code_free};
}

bool Pattern::matches(std::string_view text) const {
  bool found = false;
  walk(code_.get(), text, [&](const std::size_t*, std::uint32_t) {
    found = true;
    return false;
  });
  return found;
}

std::string Pattern::replace(std::string_view text, std::string_view replacement) const {
  std::string out;
  std::size_t done = 0;
  walk(code_.get(), text, [&](const std::size_t* groups, std::uint32_t count) {
    // `done` is the end of the previous match: replacing "b" in "abc" by "[$&]" adds "a" and
    // "[b]", and the last line adds "c".
    out += text.substr(done, groups[0] - done);
    expand(out, code_.get(), text, replacement, groups, count);
    if (out.size() > largestResult) throw std::length_error("a replacement grows too long");
    done = groups[1];
    return true;
  });
  return out += text.substr(done);
}

}  // namespace dance
