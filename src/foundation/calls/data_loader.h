// Numbers that host code gets from the scripts' data loader.
#pragma once
#include "foundation/calls/script_calls.h"
#include "foundation/text/format.h"
#include "foundation/text/parse.h"

namespace dance {

/// Nothing if the loader returns nothing. Throws if it returns anything but a number of this type.
template <class T>
std::optional<T> askDataLoader(std::string_view function, const AnyList& arguments = {}) {
  const auto results = ScriptCalls::CSCallLua("GetDataLoader", function, false, arguments);
  if (!results || results->empty() || !results->front()) return std::nullopt;
  const std::string text = textOf(results->front());
  std::optional<T> number;
  if constexpr (std::is_integral_v<T>)
    number = parseInteger<T>(text);
  else
    number = parseNumber<T>(text);
  if (!number) throw std::invalid_argument(std::string(function) + " answers \"" + text + "\", which is no such number");
  return number;
}

}  // namespace dance
