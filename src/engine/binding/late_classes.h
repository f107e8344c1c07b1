// Classes that are rows of data become classes when one is first looked for. By then every row stands, in whatever order
// the linker put the files, so a row may extend one of another file.
#pragma once

namespace dance {

struct LateClasses {
  /// From static storage only.
  explicit LateClasses(void (*enter)());
  /// Has all of them entered; costs nothing once they are.
  static void enterAll();
};

}  // namespace dance
