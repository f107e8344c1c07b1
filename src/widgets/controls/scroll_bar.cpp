/*
 * Clamps the bar's value and size to 0 to 1, lays the foreground over the matching part of the
 * track, and then tells the listeners.
 */
#include "widgets/controls/scroll_bar.h"

#include "engine/binding/script_event.h"

namespace dance {

void ScrollBar::change(float& part, float to) {
  to = to > 0 ? std::min(to, 1.f) : 0;
  if (part == to) return;
  part = to;
  show();
  onChange(this);
}

void ScrollBar::show() {
  // With size 0.2 and value 0.5, the foreground covers 0.4 to 0.6.
  const float from = (1 - size_) * value_;
  cover(from, from + size_);
}

void ScrollBar::point(float place) {
  // A size of 1 leaves no way to go and would divide by zero. Places near the ends give values
  // outside 0 to 1, which `change` clamps.
  if (size_ < 1) set_value((place - size_ / 2) / (1 - size_));  // the finger holds the middle of the foreground
}

float ScrollBar::get_alpha() const {
  const auto& shown = foreground ? foreground : background;
  return shown ? shown->get_alpha() : 0;
}
void ScrollBar::set_alpha(float alpha) {
  for (const auto& part : {foreground, background})
    if (part) part->set_alpha(alpha);
}

MEMBERS(ScrollBar) {
  return {PROPERTY(value), PROPERTY(barSize), PROPERTY(alpha), FIELD(onChange), DESIGNED_FIELD(value_), DESIGNED_FIELD(size_)};
}

}  // namespace dance
