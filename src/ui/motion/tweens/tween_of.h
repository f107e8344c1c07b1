// What all kinds of tweens have in common: a start, an end, and the values that the designer set. A new kind defines the forms
// of Begin (see tween_forms.h), what the current value is and how to show one:
//
//   class TweenWidth : public TweenOf<TweenWidth, WidthStart> {
//     CLASS(TweenWidth, TweenOf)
//    public:
//     TweenWidth() { HOTFIX_NEW(); }
//     float current();
//     void show(float value);
//   };
//
// The file with its member list includes tween_members.h.
#pragma once
#include <array>
#include <bit>
#include <numeric>

#include "ui/motion/tweens/tween_forms.h"

namespace dance {

template <class V>
struct TweenStartOf : TweenStart {
  using Value = V;
  std::optional<V> from;  // when not set, it starts from the current value
  V to{};
  /// Called once the form of Begin has set all its values.
  void complete() {}
};

template <class V>
using Numbers = std::array<float, sizeof(V) / sizeof(float)>;
/// Blends each number by itself. `part` may be below 0 or above 1.
template <class V>
V blend(const V& from, const V& to, float part) {
  return [&, a = std::bit_cast<Numbers<V>>(from),
          b = std::bit_cast<Numbers<V>>(to) ]<std::size_t... i>(std::index_sequence<i...>) {
    return std::bit_cast<V>(Numbers<V>{a[i] * (1 - part) + b[i] * part...});
  }
  (std::make_index_sequence<std::tuple_size_v<Numbers<V>>>());
}
template <class V>
float apart(const V& from, const V& to) {
  const auto a = std::bit_cast<Numbers<V>>(from), b = std::bit_cast<Numbers<V>>(to);
  return std::sqrt(std::transform_reduce(a.begin(), a.end(), b.begin(), 0.f, std::plus(),
                                         [](float x, float y) { return (y - x) * (y - x); }));
}

template <class T, class H>
class TweenOf : public UITweener, public H::Forms::template Of<T> {
  CLASS(TweenOf, UITweener)
 public:
  using How = H;
  using Value = typename H::Value;
  Value from{}, to{}, Param_from{}, Param_to{};

  void Awake() override { HOTFIX(Awake); prepareOnce(); }
  void ResetParam() override {
    HOTFIX(ResetParam);
    prepareOnce();
    from = Param_from, to = Param_to, duration = Param_duration, delay = Param_delay;
  }
  bool IsAtBeginOrEnd(bool bCheckEnd, float fMinDelta = 0.1f) override {
    HOTFIX(IsAtBeginOrEnd, bCheckEnd, fMinDelta);
    return self().distance(bCheckEnd ? to : from) <= fMinDelta ||
           (get_enabled() && bCheckEnd == (get_direction() == TweenDirection::Forward));
  }
  void OnUpdate(float factor, bool isFinished) override {
    HOTFIX(OnUpdate, factor, isFinished);
    self().apply(factor, isFinished);
  }

  /// Starts a tween. All forms of Begin call this.
  static T* start(SceneObject* object, How& how) {
    how.complete();
    T& tween = static_cast<T&>(begin(present(object), classOf<T>(), how));
    tween.settle(how);
    tween.from = how.from ? *how.from : tween.current();
    tween.to = how.to;
    if (!(how.duration > 0)) {
      tween.Sample(1, true);
      tween.set_enabled(false);
    }
    return &tween;
  }

  // Each class of tweens can define these in its own way:

  /// Takes over settings that only this kind's forms of Begin have.
  void settle(How&) {}
  void apply(float part, bool) { self().show(blend(from, to, part)); }
  float distance(const Value& target) { return apart(self().current(), target); }
  /// Called once, before the tween is first used.
  void findTargets() {}

 protected:
  void record() { Param_from = from, Param_to = to, Param_duration = duration, Param_delay = delay; }

 private:
  void prepare() override { record(); self().findTargets(); }
  T& self() { return static_cast<T&>(*this); }
};

}  // namespace dance
