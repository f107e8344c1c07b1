// Ways through a list of points: straight ones, bent ones, and smooth ones that meet each point. They can be drawn, too:
//
//   const auto way = DrawLineTools::getInstance()->DrawCatmullRomSpline(line, points);
//
// A way has a group of places for each point: the point, and what lies between it and the next.
#pragma once
#include "engine/drawing/lines/line_renderer.h"

namespace dance {

/// Places along a curve from one point to another that a third one bends. All of them are equally far apart:
///
///   const unsigned count = BezierTools::init(from, bend, to, 0.25f);
///   for (unsigned i = 0; i < count; ++i) show(BezierTools::getAnchorPoint(float(i)));
///
/// The curve is the class's own, and scripts can replace each class by itself.
template <class Tools>
class EvenBezier : public Object {
 public:
  using Self = Tools;
  static MemberList members();

  /// How many steps of that length there are.
  static unsigned init(Vector2 from, Vector2 bend, Vector2 to, float length);
  /// The origin for a step that isn't there.
  static Vector2 getAnchorPoint(float nIndex);

  // What these two are made of; for replacements.
  static float s(float t);                 // how fast the curve goes there,
  static float L(float t);                 // how long it is until there,
  static float InvertL(float t, float l);  // and where it is that long; the search begins at t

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

  Points mPathPointArray;  // of the last smooth way
  Handle<LineRenderer> mLineRenderer;
  int mSmoothSens = 10;      // places for each point
  int mPathPointLenght = 0;  // points

  // Each draws with the line when there is one.
  Shared<Groups> DrawLine(LineRenderer* lineRenderer, Points path);
  /// On the ground. Only the drawn line is bent: the way is straight from point to point.
  Shared<Groups> DrawBezier(LineRenderer* lineRenderer, Points path);
  Shared<Groups> DrawCatmullRomSpline(LineRenderer* lineRenderer, Points path);

  /// Adds the smooth way's groups. It takes mSmoothSens places for each of mPathPointLenght points.
  void DrawPathHelper(Points path, Color color, Shared<Groups> groups);
  Points PathControlPointGenerator(Points path);
  Vector3 Interp(const Points& pts, float t);

 private:
  inline static Shared<DrawLineTools> instance;
};

}  // namespace dance
