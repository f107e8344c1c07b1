// What scripts know of a tween of any kind. Only the files with the member lists of tweens include it, or the many forms of
// Begin would compile wherever a tween is made.
#pragma once
#include "ui/motion/tweens/tween_of.h"

namespace dance {

template <class T, class H>
MemberList TweenOf<T, H>::members() {
  MemberList all{FIELD(from),
                 FIELD(to),
                 FIELD(Param_from),
                 FIELD(Param_to),
                 HIDDEN(Awake),
                 HIDDEN(ResetParam),
                 METHOD(IsAtBeginOrEnd, 0.1f),
                 HIDDEN(OnUpdate)};
  const MemberList forms = T::beginForms();
  all.insert(all.end(), forms.begin(), forms.end());
  return all;
}

}  // namespace dance
