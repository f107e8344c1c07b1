// A finger that scripts move, for a game that nobody touches:
//
//   Host.ScriptFinger.Tap(Vector2(640, 360))
#pragma once
#include "engine/binding/object.h"
#include "engine/math.h"

namespace dance {

struct ScriptFinger {
  PLAIN_CLASS(ScriptFinger, void)
 public:
  // Each happens in the next frame, at a place on the screen in pixels. A tap is lifted in the frame after that.
  static void Tap(Vector2 place);
  static void Press(Vector2 place);
  static void Move(Vector2 place);
  static void Release(Vector2 place);
};

}  // namespace dance
