// Lets the player choose a value from 0 to 1 and sends it in a message. In a scene file, on an object with a collider as large
// as the bar:
//
//   {"class": "ValueSlider", "background": "@/Bar:Sprite", "foreground": "@/Bar/Filled:Sprite",
//    "functionName": "OnVolume"}
#pragma once
#include "widgets/controls/track.h"

namespace dance {

class ValueSlider : public Track {
  PLAIN_CLASS(ValueSlider, Track)
 public:
  Handle<SceneObject> eventReceiver;  // gets the message; when not set, the slider's own object
  std::string functionName = "OnSliderChange";

  float get_value() const { return value_; }
  void set_value(float value);
  void Start() override { cover(0, value_); }

 protected:
  void point(float place) override { set_value(place); }

 private:
  float value_ = 1;
};

}  // namespace dance
