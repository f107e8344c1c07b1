// How a flight along a path speeds up and slows down. Scene files and scripts give a PathEase by name, or by number from 0.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

ENUM(PathEase, easeInQuad, easeOutQuad, easeInOutQuad, easeInCubic, easeOutCubic, easeInOutCubic, easeInQuart, easeOutQuart,
     easeInOutQuart, easeInQuint, easeOutQuint, easeInOutQuint, easeInSine, easeOutSine, easeInOutSine, easeInExpo, easeOutExpo,
     easeInOutExpo, easeInCirc, easeOutCirc, easeInOutCirc, linear, spring, easeInBounce, easeOutBounce, easeInOutBounce,
     easeInBack, easeOutBack, easeInOutBack, easeInElastic, easeOutElastic, easeInOutElastic, punch);

/// Returns how much of the way is done after the fraction `t` of the time, both from 0 to 1. Some curves go beyond the ends on
/// the way, and punch returns to where it began.
float ease(PathEase curve, float t);

}  // namespace dance
