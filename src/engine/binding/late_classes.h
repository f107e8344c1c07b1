// Classes that are rows of data aren't registered until a class is first looked up. By then all rows exist, whatever order the
// linker put the files in, so that a row may extend one from another file.
#pragma once

namespace dance {

struct LateClasses {
  /// Declare LateClasses objects static. `enter` runs once, at the first class lookup, and registers the classes.
  explicit LateClasses(void (*enter)());
  /// Calls each `enter` once. Further calls do nothing.
  static void enterAll();
};

}  // namespace dance
