// Regular expressions. Scripts may write some that would take for ever, so a search fails when it needs too many steps.
#pragma once
#include <memory>
#include <string>
#include <string_view>

struct pcre2_real_code_8;  // the library's compiled expression

namespace dance {

class Pattern {
 public:
  /// A wrong expression throws std::invalid_argument.
  explicit Pattern(std::string_view expression);

  bool matches(std::string_view text) const;
  /// Replaces every match. "$1", "${name}" and "$&" stand for a group or the whole match, "$$" for "$".
  std::string replace(std::string_view text, std::string_view replacement) const;

 private:
  std::shared_ptr<pcre2_real_code_8> code_;
};

}  // namespace dance
