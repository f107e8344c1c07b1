/*
 * Lists the members of MonoTweenValue that scripts can see.
 */
#include "ui/motion/tweens/mono_tween_value.h"

#include "ui/motion/tweens/tween_members.h"

namespace dance {

MEMBERS(MonoTweenValue) { return {FIELD(Value), FIELD(m_Sprite), HOST_CONSTRUCTOR}; }

}  // namespace dance
