// Ways through a list of points: straight ones, bent ones, and smooth ones that meet each point. They can be drawn, too:
//
//   const auto way = DrawLineTools::getInstance()->DrawCatmullRomSpline(line, points);
//
// A way has a group of places for each point: the point itself and, on smooth ways, the places between it and the next.
#pragma once
#include "engine/drawing/lines/line_renderer.h"

namespace dance {

/// Evenly spaced places along a curve from one point to another, bent by a third point:
///
///   const unsigned count = BezierTools::init(from, bend, to, 0.25f);
///   for (unsigned i = 0; i < count; ++i) show(BezierTools::getAnchorPoint(float(i)));
///
/// Each derived class has a curve of its own, and scripts can replace its methods separately.
template <class Tools>
class EvenBezier : public Object {
 public:
  using Self = Tools;
  static MemberList members();

  /// Sets the curve. Returns how many steps of that length it has.
  static unsigned init(Vector2 from, Vector2 bend, Vector2 to, float length);
  /// Returns the place at a step, or the origin if there is no such step.
  static Vector2 getAnchorPoint(float nIndex);

  // Helpers of the two methods above, for scripts that replace those.
  static float s(float t);                 // the curve's speed at t
  static float L(float t);                 // the curve's length up to t
  static float InvertL(float t, float l);  // the parameter at which the length is l; the search starts at t

  inline static Vector2 p0, p1, p2;
  inline static unsigned step = 0;
  inline static int ax = 0, ay = 0, bx = 0, by = 0;
  inline static float A = 0, B = 0, C = 0, total_length = 0;
};

class BezierTools : public EvenBezier<BezierTools> {
  CLASS(BezierTools, Object)
 public:
  BezierTools() { HOTFIX_NEW(); }
};

class DrawLineTools : public EvenBezier<DrawLineTools> {
  CLASS(DrawLineTools, Object)
 public:
  using Points = std::vector<Vector3>;
  using Groups = List<Shared<List<Vector3>>>;

  DrawLineTools() { HOTFIX_NEW(); }
  static DrawLineTools* getInstance();

  Points mPathPointArray;  // the points of the last smooth way
  Handle<LineRenderer> mLineRenderer;
  int mSmoothSens = 10;      // places for each point
  int mPathPointLenght = 0;  // number of points

  // Each of these also draws the way, if it gets a line renderer.
  Shared<Groups> DrawLine(LineRenderer* lineRenderer, Points path);
  /// Only the drawn line is bent, and lies on the ground. The way that is returned goes straight from point to point.
  Shared<Groups> DrawBezier(LineRenderer* lineRenderer, Points path);
  Shared<Groups> DrawCatmullRomSpline(LineRenderer* lineRenderer, Points path);

  /// Adds the groups of the smooth way. It has mSmoothSens places for each of mPathPointLenght points.
  void DrawPathHelper(Points path, Color color, Shared<Groups> groups);
  Points PathControlPointGenerator(Points path);
  Vector3 Interp(const Points& pts, float t);

 private:
  inline static Shared<DrawLineTools> instance;
};

}  // namespace dance
