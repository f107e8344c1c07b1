/*
 * Keeps a value from 0 to 1, shows it as the filled part of the track, and sends it on when it
 * changes.
 */
#include "widgets/controls/value_slider.h"

#include "engine/scene_object.h"

namespace dance {

void ValueSlider::set_value(float value) {
  value = value > 0 ? std::min(value, 1.f) : 0;
  if (value == value_) return;
  value_ = value;
  cover(0, value);
  // Comes last, so that a receiver that reads the slider finds the new value. Before the slider
  // runs, a change is stored and shown without a message.
  if (running()) (eventReceiver ? *eventReceiver : owner()).send(functionName, value);
}

MEMBERS(ValueSlider) { return {FIELD(eventReceiver), FIELD(functionName), PROPERTY(value), DESIGNED_FIELD(value_)}; }

}  // namespace dance
