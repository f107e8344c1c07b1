// Effects that use a tween or a sprite which a designer has put on the same object.
#pragma once
#include "ui/choice/tab_effect_base.h"
#include "ui/layout/snapshots/ui_auto_align.h"
#include "ui/motion/tweens/transform_tweens.h"
#include "widgets/sprites/sprite.h"

namespace dance {

/// Plays the tween when its tab is selected, and back when it is deselected. A delay lets the old tab's tween go back first.
template <class Tween>
class TabTweenEffect : public TabEffectBase {
  CLASS(TabTweenEffect, TabEffectBase)
 public:
  void OnSelectTabButton(SceneObject* selected) override {
    HOTFIX(OnSelectTabButton, selected);
    if (selected) play(true);
  }
  void OnDeselectTabButton(SceneObject* deselected) override {
    HOTFIX(OnDeselectTabButton, deselected);
    if (deselected) play(false);
  }
  void Awake() override { HOTFIX(Awake); find(false); }

 protected:
  Handle<Tween> tween_;

 private:
  /// Runs in Awake, or earlier if the tab is selected before that.
  void find(bool early = true) {
    if (tween_) return;
    if (early) UIAutoAlign::applyTo(owner());
    tween_ = owner().template component<Tween>();
    if (tween_) m_From = tween_->from, m_To = tween_->to;
  }
  void play(bool selected) {
    find();
    if (!tween_ || m_bLastSelected == selected) return;
    m_bLastSelected = selected;
    tween_->Reset();
    tween_->from = selected ? m_From : m_To;
    tween_->to = selected ? m_To : m_From;
    tween_->delay = selected ? tween_->duration : 0;
    tween_->Play(true);
  }

  bool m_bLastSelected = false;
  Vector3 m_From, m_To;
};

class TabScale : public TabTweenEffect<TweenScale> {
  CLASS(TabScale, TabTweenEffect)
 public:
  TabScale() { HOTFIX_NEW(); }
};
class TabSideAnim : public TabTweenEffect<TweenPosition> {
  CLASS(TabSideAnim, TabTweenEffect)
 public:
  TabSideAnim() { HOTFIX_NEW(); }
};

/// A marker that moves to the chosen tab.
class TabTopAnim : public TabEffectBase {
  CLASS(TabTopAnim, TabEffectBase)
 public:
  TabTopAnim() { HOTFIX_NEW(); }
  void OnSelectTabButton(SceneObject* selected) override;
  void Awake() override;

 private:
  Handle<TweenPosition> m_TweenPos;
};

/// A highlight behind the chosen tab.
class TabSelectedBack : public TabEffectBase {
  CLASS(TabSelectedBack, TabEffectBase)
 public:
  TabSelectedBack() { HOTFIX_NEW(); }
  void OnSelectTabButton(SceneObject* selected) override;
  void OnDeselectTabButton(SceneObject* deselected) override;
  void SetBackState(bool isSelect);
  void Awake() override;

 private:
  Handle<Sprite> CachedSprite;
};

}  // namespace dance
