// Tweens a number, and shows it by how far the object's sprite is filled.
#pragma once
#include "ui/motion/tweens/tween_of.h"
#include "widgets/sprites/filled_sprite.h"

namespace dance {

struct FillStart : TweenStartOf<float> {
  using S = FillStart;
  using Forms =
      TweenForms<Given<&S::from, &S::duration, &S::to>, Given<&S::from, &S::duration, &S::to, &S::finished, &S::param>>;
};
class MonoTweenValue : public TweenOf<MonoTweenValue, FillStart> {
  CLASS(MonoTweenValue, TweenOf)
 public:
  MonoTweenValue() { HOTFIX_NEW(); }
  float Value = 0;
  Handle<FilledSprite> m_Sprite;

  void findTargets() { m_Sprite = owner().component<FilledSprite>(); }
  // Both forms of Begin set `from`, so it can be dereferenced here; a new form without it would
  // need a check. The start value shows at once, before the first Update.
  void settle(How& how) { show(*how.from); }
  float current() { return m_Sprite ? m_Sprite->get_fillAmount() : Value; }
  void show(float value) {
    Value = value;
    if (m_Sprite) m_Sprite->set_fillAmount(value);
  }
  // Without a sprite the distance is 0, so IsAtBeginOrEnd is true for either end.
  float distance(float target) { return m_Sprite ? std::abs(target - current()) : 0; }
};

}  // namespace dance
