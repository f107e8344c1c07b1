// The members that scripts see on every kind of tween. Only the files with the member lists of tweens include this; otherwise
// the many forms of Begin would be compiled wherever a tween is used.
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
