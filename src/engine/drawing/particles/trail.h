// A ribbon behind a moving object. In a scene file:
//
//   {"class": "Trail", "time": 0.4, "startWidth": 10, "color": [1, 0.8, 0.3, 1]}
//
// Code that moves the object in steps smaller than a frame sets byHand, and calls Advance after each step and Refresh at the
// end.
#pragma once
#include <deque>

#include "engine/drawing/lines/ribbon.h"
#include "engine/drawing/renderer.h"

namespace dance {

class Trail : public Renderer {
  PLAIN_CLASS(Trail, Renderer)
 public:
  float time = 1;  // how many seconds a place is remembered; 0: no trail
  float startWidth = 1, endWidth = 0;
  Color color{1, 1, 1, 1};  // fades towards the end
  bool byHand = false;

  void Clear() { places_.clear(); }
  /// Records where the object is now, as its place at that game time.
  void Advance(double when);
  /// Forgets places that are too old.
  void Refresh(double now);
  int get_placeCount() const { return int(places_.size()); }

  void LateUpdate() override;
  int queue() const override { return sharedMaterial ? sharedMaterial->queue() : plain().queue(); }
  void draw(const Camera& camera) override;

 private:
  struct Place {
    glm::vec3 at;
    double when;
  };
  std::deque<Place> places_;  // the newest last
  double now_ = 0;
  Ribbon ribbon_;
};

}  // namespace dance
