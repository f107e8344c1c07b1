// Draws a line through points. In a scene file:
//
//   {"class": "LineRenderer", "points": [[0, 0, 0], [0, 0, 8], [8, 0, 8]], "startWidth": 0.1, "endWidth": 0.1}
#pragma once
#include "engine/drawing/lines/ribbon.h"
#include "engine/drawing/renderer.h"

namespace dance {

class LineRenderer : public Renderer {
  PLAIN_CLASS(LineRenderer, Renderer)
 public:
  std::vector<Vector3> points;  // in the world, wherever the object stands
  float startWidth = 1, endWidth = 1;
  Color color{1, 1, 1, 1};

  int queue() const override { return sharedMaterial ? sharedMaterial->queue() : plain().queue(); }
  void draw(const Camera& camera) override;

 private:
  Ribbon ribbon_;
};

}  // namespace dance
