/*
 * Turns a list of points into groups of places and draws them if there is a line renderer. Bent
 * lines consist of curve pieces: init stores a curve in static fields and getAnchorPoint reads
 * them, so init has to come first, and the places of one curve must be fetched before the next
 * init. Smooth ways go through DrawPathHelper, which samples a spline and shares the samples out
 * between the points. The groups keep the order of the points, so a point's index also finds its
 * group.
 */
#include "shows/runway/draw_line_tools.h"

#include "engine/animation/spline.h"

namespace dance {

static constexpr unsigned mostPlaces = 100'000;  // on one line; enough for some 25 kilometres

// The square of the curve's speed is A*t*t + B*t + C, and s and L need only these three numbers.
// For the points (0,0), (1,0) and (2,2), ax and ay are 0 and 2, bx and by are 2 and 0, which gives
// A = 16, B = 0, C = 4 and a length of about 2.96. Steps of 0.25 fit in 11.8 times, which is
// rounded to 12. A step length of 0 or less gives no steps.
template <class Tools>
unsigned EvenBezier<Tools>::init(Vector2 from, Vector2 bend, Vector2 to, float length) {
  HOTFIX_STATIC(init, from, bend, to, length);
  p0 = from, p1 = bend, p2 = to;
  // The coefficients are cut to whole numbers: scripts rely on the lengths that this gives.
  ax = saturate<int>(p0.x - 2 * p1.x + p2.x), ay = saturate<int>(p0.y - 2 * p1.y + p2.y);
  bx = saturate<int>(2 * p1.x - 2 * p0.x), by = saturate<int>(2 * p1.y - 2 * p0.y);
  const double x = ax, y = ay, u = bx, v = by;
  A = float(4 * (x * x + y * y)), B = float(4 * (x * u + y * v)), C = float(u * u + v * v);
  total_length = L(1);
  step = length > 0 ? saturate<unsigned>(total_length / length) : 0;
  if (length > 0 && std::fmod(total_length, length) > length / 2) ++step;
  return step;
}
template <class Tools>
Vector2 EvenBezier<Tools>::getAnchorPoint(float nIndex) {
  HOTFIX_STATIC(getAnchorPoint, nIndex);
  // The range test is negated so that NaN is turned away as well. Both ends belong to the range:
  // index 0 is the start, index step the end.
  if (!(nIndex >= 0 && nIndex <= float(step))) return {};
  if (!step) return p0;
  // Equal shares of the length aren't equal shares of t, so the share is only a first guess from
  // which InvertL searches.
  const float part = nIndex / float(step), t = InvertL(part, total_length * part), u = 1 - t;
  return {u * u * p0.x + 2 * t * u * p1.x + t * t * p2.x, u * u * p0.y + 2 * t * u * p1.y + t * t * p2.y};
}
template <class Tools>
float EvenBezier<Tools>::s(float t) {
  HOTFIX_STATIC(s, t);
  // In exact numbers the sum can't be negative, but rounding can bring it just below 0, where the
  // root would be NaN.
  return std::sqrt(std::max(A * t * t + B * t + C, 0.f));
}
// The closed form of the integral of s from 0 to t. Double keeps digits that the subtractions
// would lose in float.
template <class Tools>
float EvenBezier<Tools>::L(float t) {
  HOTFIX_STATIC(L, t);
  const double a = A, b = B, c = C, speed = s(t), root = std::sqrt(a), start = std::sqrt(c);
  const double bent = std::log(b + 2 * root * start) - std::log(b + 2 * a * t + 2 * root * speed);
  return float((2 * root * (2 * a * t * speed + b * (speed - start)) + (b * b - 4 * a * c) * bent) / (8 * a * root));
}
// Newton's method: the error in length divided by the speed there corrects t. If 32 rounds don't
// settle it, the range from 0 to 1 is halved instead, which works because the length doesn't
// shrink as t grows. That takes 20 rounds to get below 1e-6.
template <class Tools>
float EvenBezier<Tools>::InvertL(float t, float l) {
  HOTFIX_STATIC(InvertL, t, l);
  constexpr float close = 1e-6f;
  for (int round = 0; round < 32; ++round) {
    const float next = std::clamp(t - (L(t) - l) / s(t), 0.f, 1.f);
    if (std::abs(t - next) < close) return next;
    t = next;
  }
  float low = 0, high = 1;  // the steps above don't converge near a point where the curve's speed is 0
  while (high - low > close) {
    const float middle = (low + high) / 2;
    (L(middle) < l ? low : high) = middle;
  }
  return low;
}

namespace {

// A way without places in between: three points give three groups of one place each.
Shared<DrawLineTools::Groups> eachAlone(const DrawLineTools::Points& path) {
  auto groups = make<DrawLineTools::Groups>();
  for (const Vector3& point : path) groups->Add(make<List<Vector3>>(std::vector{point}));
  return groups;
}
void draw(LineRenderer* line, std::vector<Vector3> points) {
  if (line) line->points = std::move(points), line->startWidth = line->endWidth = 0.1f;
}

}  // namespace

DrawLineTools* DrawLineTools::getInstance() {
  HOTFIX_STATIC(getInstance);
  if (!instance) instance = make<DrawLineTools>();
  return instance;
}

// Sets only the points; the line keeps its own width here, unlike on bent and smooth ways.
Shared<DrawLineTools::Groups> DrawLineTools::DrawLine(LineRenderer* lineRenderer, Points path) {
  HOTFIX(DrawLine, lineRenderer, path);
  mLineRenderer = lineRenderer;
  if (lineRenderer) lineRenderer->points = path;
  return eachAlone(path);
}

// Each inner point bends one piece, and pieces meet halfway between two inner points. With points
// 0 to 3, the first piece goes from 0, bent by 1, to the middle of 1 and 2; the second goes on
// from there, bent by 2, to 3. Both run along the line from 1 to 2 where they meet, so there is no
// kink. Fewer than three points give no piece and an empty line.
Shared<DrawLineTools::Groups> DrawLineTools::DrawBezier(LineRenderer* lineRenderer, Points path) {
  HOTFIX(DrawBezier, lineRenderer, path);
  mLineRenderer = lineRenderer;
  const auto onGround = [&](std::size_t i) { return Vector2{path[i].x, path[i].z}; };
  const auto middle = [&](std::size_t i) { return Vector2{(path[i].x + path[i + 1].x) / 2, (path[i].z + path[i + 1].z) / 2}; };
  Points places;
  for (std::size_t i = 0; i + 2 < path.size(); ++i) {
    const bool last = i + 3 == path.size();
    const unsigned count = init(i ? middle(i) : onGround(0), onGround(i + 1), last ? onGround(i + 2) : middle(i + 1), 0.25f);
    // Place count is left out, as the next piece starts there. The limit holds for all pieces
    // together.
    for (unsigned k = 0; k < count && places.size() < mostPlaces; ++k) {
      const Vector2 at = getAnchorPoint(float(k));
      places.emplace_back(at.x, 0, at.y);
    }
  }
  draw(lineRenderer, std::move(places));
  return eachAlone(path);
}

Shared<DrawLineTools::Groups> DrawLineTools::DrawCatmullRomSpline(LineRenderer* lineRenderer, Points path) {
  HOTFIX(DrawCatmullRomSpline, lineRenderer, path);
  mLineRenderer = lineRenderer;
  mPathPointArray = path;
  // DrawPathHelper reads this field to find the number of places, so it has to be set before the
  // call.
  mPathPointLenght = int(path.size());
  const auto groups = make<Groups>();
  DrawPathHelper(path, {}, groups);
  Points places;
  for (auto& group : groups->items) places.insert(places.end(), group->items.begin(), group->items.end());
  draw(lineRenderer, std::move(places));
  return groups;
}

// Adds one group for each point, even if there are no places to share out. The places are spread
// evenly over the spline's parameter: 4 points with 10 places each give 40, at 0, 1/40 and so on
// up to 39/40.
void DrawLineTools::DrawPathHelper(Points path, Color color, Shared<Groups> groups) {
  HOTFIX(DrawPathHelper, path, color, groups);
  if (path.empty() || !groups) return;
  const Points controls = PathControlPointGenerator(path);
  Points places;
  const double wanted = path.size() < 2 ? 0 : double(mSmoothSens) * mPathPointLenght;
  for (int i = 0, count = int(std::clamp<double>(wanted, 0, mostPlaces)); i < count; ++i)
    places.push_back(Interp(controls, float(i) / float(count)));

  // Each point replaces the place nearest to it. The search ends at the point after it, as the way may pass by again.
  auto rest = places.begin();
  for (std::size_t next = 1, last = path.size() - 1; next <= last; ++next) {
    const auto far = [&](const Vector3& place) { return glm::distance(glm::vec3(place), glm::vec3(path[next])); };
    // With 4 points and 40 places, the three searches end at places 26, 40 and 40. The
    // multiplication has to come first, as the whole-number division alone would give 0 or 1.
    const auto end = places.begin() + std::ptrdiff_t(places.size() * std::min(next + 1, last) / last);
    const auto nearest = std::min_element(rest, end, [&](auto& a, auto& b) { return far(a) < far(b); });
    const auto group = make<List<Vector3>>(std::vector{path[next - 1]});
    // The nearest place itself is dropped, because the point opens the next group in its stead. If
    // no places are left, nearest equals end and must not be stepped over.
    group->items.insert(group->items.end(), rest, nearest);
    groups->Add(group);
    rest = nearest == end ? end : nearest + 1;
  }
  groups->Add(make<List<Vector3>>(std::vector{path.back()}));
}
DrawLineTools::Points DrawLineTools::PathControlPointGenerator(Points path) {
  HOTFIX(PathControlPointGenerator, path);
  return splineControls(path);
}
Vector3 DrawLineTools::Interp(const Points& pts, float t) {
  HOTFIX(Interp, pts, t);
  return splineAt(pts, t);
}

// The template has no CLASS line of its own, so each derived class joins this list with its own
// entries.
template <class Tools>
MemberList EvenBezier<Tools>::members() {
  return {METHOD(init),     METHOD(getAnchorPoint), HIDDEN(s),        HIDDEN(L),        HIDDEN(InvertL),  HIDDEN_FIELD(p0),
          HIDDEN_FIELD(p1), HIDDEN_FIELD(p2),       HIDDEN_FIELD(ax), HIDDEN_FIELD(ay), HIDDEN_FIELD(bx), HIDDEN_FIELD(by),
          HIDDEN_FIELD(A),  HIDDEN_FIELD(B),        HIDDEN_FIELD(C),  HIDDEN_FIELD(step), HIDDEN_FIELD(total_length)};
}
MEMBERS(BezierTools) { return joined<EvenBezier<BezierTools>>({CONSTRUCTOR()}); }
MEMBERS(DrawLineTools) {
  return joined<EvenBezier<DrawLineTools>>(
      {METHOD(getInstance), METHOD(DrawLine), METHOD(DrawBezier), METHOD(DrawCatmullRomSpline), METHOD(DrawPathHelper),
       METHOD(PathControlPointGenerator), METHOD(Interp), FIELD(mPathPointArray), FIELD(mLineRenderer), FIELD(mSmoothSens),
       FIELD(mPathPointLenght), CONSTRUCTOR()});
}

}  // namespace dance
