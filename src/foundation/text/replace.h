// Replacement of plain texts, in UTF-8 or UTF-16.
#pragma once
#include <stdexcept>
#include <string>
#include <string_view>

namespace dance {

/// Replaces every occurrence of `old`, from the left and without overlap. An empty `old` throws.
template <class Unit>
std::basic_string<Unit> replaced(std::basic_string_view<Unit> text, std::type_identity_t<std::basic_string_view<Unit>> old,
                                 std::type_identity_t<std::basic_string_view<Unit>> with) {
  if (old.empty()) throw std::invalid_argument("there is no text to replace");
  std::basic_string<Unit> out;
  std::size_t done = 0;
  for (auto at = text.find(old); at != text.npos; at = text.find(old, done)) {
    out.append(text, done, at - done).append(with);
    done = at + old.size();
  }
  return out.append(text, done);
}

}  // namespace dance
