/*
 * Formats texts and converts Base64 for scripts, logging failures instead of throwing them. The
 * work runs inside guarded, which turns an exception into a log entry and a fallback text. Format
 * with a plain text first compares its highest placeholder with the number of arguments; the
 * overload with a provider goes straight to formatInto. The overloads for message numbers share
 * one method.
 */
#include "foundation/text/string_format.h"

#include <functional>

#include "engine/binding/operation.h"
#include "foundation/bytes/byte_reader.h"
#include "foundation/log/client_log.h"
#include "foundation/switches/game_ids.h"
#include "foundation/text/base64.h"
#include "foundation/text/encodings.h"
#include "foundation/text/format.h"
#include "foundation/text/parse.h"

namespace dance {

namespace {

/// Returns the work's result. If it fails, logs that and returns `otherwise`.
std::string guarded(const char* failure, const std::string& otherwise, const std::function<std::string()>& work) {
  // Only exceptions derived from std::exception are caught; others pass through to the caller.
  try {
    return work();
  } catch (const std::exception& e) {
    ClientLog::Instance->LogError(failure + std::string(e.what()));
    return otherwise;
  }
}
constexpr auto formatFailure = "String format is exception, error code : ";

}  // namespace

bool StringFormat::IsNumberic(std::string szSource) {
  HOTFIX_STATIC(IsNumberic, szSource);
  return isNumeric(szSource);
}

int StringFormat::GetMaxPlaceHolderValue(std::string szFormat) {
  HOTFIX_STATIC(GetMaxPlaceHolderValue, szFormat);
  // Placeholders count from 0, so -1 is free to mean that there are none.
  int most = -1;
  for (std::size_t start = 0;;) {
    const auto open = szFormat.find('{', start), close = szFormat.find('}', start);
    // A missing brace, or a "}" before the next "{", ends the scan with the highest number so far:
    // "{0} } {5}" gives 0.
    if (open == szFormat.npos || close == szFormat.npos || close <= open) return most;
    const auto place = szFormat.substr(open + 1, close - open - 1);
    // Width and format are cut off: "{1,5:N0}" leaves "1".
    const auto number = place.substr(0, place.find_first_of(",:"));
    // A number that parseInteger refuses counts as 0.
    if (IsNumberic(number)) most = std::max(most, parseInteger<int>(number).value_or(0));
    start = close + 1;
  }
}

std::string StringFormat::Format(std::string szFormat, Rest args) {
  HOTFIX_STATIC(Format, szFormat, args);
  // For wrong input that is found by a check: it logs a warning, while guarded logs an error. Both
  // give back the format text.
  const auto refuse = [&](const char* why) {
    ClientLog::Instance->LogWarning(why);
    return szFormat;
  };
  if (szFormat.empty()) return refuse("String format: szFormat Is Null Or Empty!");
  return guarded(formatFailure, szFormat, [&] {
    const int most = GetMaxPlaceHolderValue(szFormat);
    // With nothing to fill in, the text comes back without a warning, even when there are no
    // arguments.
    if (most < 0) return szFormat;
    if (args.empty()) return refuse("String format: Args Is Null!");
    // "{2}" needs three arguments, so the highest number must stay below their count.
    if (most >= int(args.size())) return refuse("String format: PlaceHolderMaxValue Not Less Than Params Length!");
    std::string out;
    formatInto(out, szFormat, args);
    return out;
  });
}

std::string StringFormat::Format(Object* provider, std::string szFormat, Rest args) {
  HOTFIX_STATIC(Format, provider, szFormat, args);
  if (szFormat.empty()) {
    ClientLog::Instance->LogWarning("String format: szFormat is null or Empty!");
    return szFormat;
  }
  return guarded(formatFailure, szFormat, [&] {
    std::string out;
    formatInto(out, szFormat, args);
    return out;
  });
}

std::string StringFormat::Format(int msgId, Rest args) {
  HOTFIX_STATIC(Format, msgId, args);
  // Without a script's version the result is an empty text, and nothing is logged.
  return {};
}

std::string StringFormat::Format(MESSAGE_ID msgId, Rest args) {
  HOTFIX_STATIC(Format, msgId, args);
  // The cast selects the int overload. Without it this method would call itself for ever.
  return Format(int(msgId), std::move(args));
}

std::string StringFormat::StringToBase64(std::optional<std::string> str) {
  HOTFIX_STATIC(StringToBase64, str);
  // `needed` is called inside the guarded work, so an exception from it is logged too and gives an
  // empty text.
  return guarded("StringToBase64, error code : ", "", [&] { return toBase64(needed(str, "text")); });
}

std::string StringFormat::Base64ToString(std::optional<std::string> str) {
  HOTFIX_STATIC(Base64ToString, str);
  // Decoded bytes can be anything, so they go through validUtf8 before they count as text.
  return guarded("Base64ToString, error code : ", "", [&] { return validUtf8(asText(fromBase64(needed(str, "text")))); });
}

FACADE(StringFormat) {
  // Format is listed once per parameter list, because its name alone doesn't tell the overloads
  // apart.
  return {HOST_CONSTRUCTOR, METHOD(IsNumberic), METHOD(GetMaxPlaceHolderValue), OVERLOAD(Format, std::string, Rest),
          OVERLOAD(Format, Object*, std::string, Rest), OVERLOAD(Format, int, Rest), OVERLOAD(Format, MESSAGE_ID, Rest),
          METHOD(StringToBase64), METHOD(Base64ToString)};
}

}  // namespace dance
