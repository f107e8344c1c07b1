/*
 * Lists the writer's members that scripts can use, with both constructors.
 */
#include "foundation/text/text_writer.h"

namespace dance {

MEMBERS(TextWriter) {
  return {METHOD(Write), METHOD(WriteLine), METHOD(Close), READONLY(text), CONSTRUCTOR(), CONSTRUCTOR(Shared<Stream>)};
}

}  // namespace dance
