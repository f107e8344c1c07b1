// Shows which part of a long list is visible, and lets the player scroll it with a finger. In a scene file, on an object with a
// collider as large as the bar:
//
//   {"class": "ScrollBar", "background": "@/Bar:Sprite", "foreground": "@/Bar/Knob:Sprite",
//    "direction": "Vertical"}
#pragma once
#include "widgets/controls/track.h"

namespace dance {

class ScrollBar : public Track {
  PLAIN_CLASS(ScrollBar, Track)
 public:
  /// How far the list is scrolled: 0 at the left or top end, 1 at the other.
  float get_value() const { return value_; }
  void set_value(float value) { change(value_, value); }
  /// The fraction of the list that is visible, 0 to 1.
  float get_barSize() const { return size_; }
  void set_barSize(float size) { change(size_, size); }
  float get_alpha() const;
  void set_alpha(float alpha);
  Event<void(ScrollBar*)> onChange;  // called when the value or the size has changed

  void Start() override { show(); }

 protected:
  void point(float place) override;

 private:
  void change(float& part, float to);
  void show();
  float value_ = 0, size_ = 1;
};

}  // namespace dance
