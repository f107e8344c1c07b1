/*
 * Cuts a picture down to the share that an amount from 0 to 1 asks for, and appends it as quads to
 * three parallel lists. fillPart cuts bars itself by moving one side. For a quarter circle it
 * hands one quad to AdjustRadialInv; for a half or full circle it lays out two or four tiles,
 * turns them with Rotate and cuts them with AdjustRadial. Positions and texture coordinates get
 * the same cuts, so the picture is uncovered rather than squeezed.
 */
#include "widgets/sprites/fill.h"

#include <numbers>

namespace dance {

namespace {

float between(float from, float to, float t) { return from + (to - from) * std::clamp(t, 0.f, 1.f); }

/// Where the line from a corner of a unit square, in the direction that the fill has reached, leaves the square.
struct Reach {
  float x, y;
  bool wide = false, high = false;  // whether that is on the side at x = 1, or on the one at y = 1
};
// The angle runs over a quarter turn, from the y axis towards the x axis. A fill of 0.25 gives
// 67.5 degrees and the point (1, 0.41), or with `invert` 22.5 degrees and (0.41, 1).
Reach reach(float fill, bool invert) {
  const float turned = std::clamp(fill, 0.f, 1.f),
              angle = (invert ? turned : 1 - turned) * std::numbers::pi_v<float> / 2;
  const float x = std::sin(angle), y = std::cos(angle);
  if (x > y) return {1, y / x, true, false};
  if (y > x) return {x / y, 1, false, true};
  return {1, 1};
}

constexpr float least = 0.001f, most = 0.999f;

// Returns the list's own corners, so the callers change them in place.
std::vector<Vector2>& cornersOf(const TexturePoints& list) {
  if (present(list.get()).items.size() < 4) throw std::invalid_argument("a picture has four corners");
  return list->items;
}

}  // namespace

bool PartFill::AdjustRadial(TexturePoints xy, TexturePoints uv, float fill, bool invert) {
  if (fill < least) return false;
  // With `invert` a full slice needs no shortcut: reach gives about (1, 0), which leaves corner 1
  // where it was.
  if (!invert && fill > most) return true;
  const Reach to = reach(fill, invert);
  for (auto* corners : {&cornersOf(xy), &cornersOf(uv)}) {
    auto& e = *corners;
    // Up to the diagonal the slice is a triangle: at 0.25, corners 0 and 3 both go to the right
    // side at 0.41 of the height. Beyond it only corner 3 moves, along the top.
    if (to.wide && !invert) e[0].y = e[3].y = between(e[2].y, e[0].y, to.y);
    if (to.high && invert) e[0].x = e[1].x = between(e[2].x, e[0].x, to.x);
    if (invert)
      e[1].y = between(e[2].y, e[0].y, to.y);
    else
      e[3].x = between(e[2].x, e[0].x, to.x);
  }
  return true;
}

bool PartFill::AdjustRadialInv(TexturePoints xy, TexturePoints uv, float fill, bool invert) {
  if (fill < least) return false;
  if (!invert && fill > most) return true;
  // The cuts mirror those of AdjustRadial, but heights are measured down from corner 0, as the tip
  // is at the top.
  const Reach to = reach(fill, invert);
  for (auto* corners : {&cornersOf(xy), &cornersOf(uv)}) {
    auto& e = *corners;
    if (to.wide && !invert) e[1].y = e[2].y = between(e[0].y, e[1].y, to.y);
    if (to.high && invert) e[2].x = e[3].x = between(e[0].x, e[2].x, to.x);
    if (invert)
      e[3].y = between(e[0].y, e[1].y, to.y);
    else
      e[2].x = between(e[3].x, e[0].x, to.x);
  }
  return true;
}

// The swap keeps corners 0 and 1 on one x and corners 0 and 3 on one y, which AdjustRadial relies
// on. An odd offset reverses the direction around the quad, and a negative one does nothing.
void PartFill::Rotate(TexturePoints e, int offset) {
  auto& c = cornersOf(e);
  for (int i = 0; i < offset % 8; ++i) {  // after eight places everything is as it was
    const Vector2 last = c[3];
    for (std::size_t to = 3; to > 0; --to) c[to] = {c[to - 1].y, c[to - 1].x};
    c[0] = {last.y, last.x};
  }
}

// This tests a range, so it depends on Horizontal being the first member of the enum and Radial360
// the last.
FillMethod PartFill::known(FillMethod method) {
  if (method < FillMethod::Horizontal || method > FillMethod::Radial360)
    throw std::invalid_argument("FillMethod has no member " + nameOf(method));
  return method;
}

void PartFill::fillPart(const Part& part, Points& points, TexturePoints& places, Colors& colors) {
  const auto [method, amount, invert, texture, color] = part;
  float left = 0, top = 0, right = 1, bottom = -1;
  float uMin = texture.x, vMin = texture.y, uMax = texture.x + texture.width,
        vMax = texture.y + texture.height;
  // Side and texture move together: at 0.25, with u from 0.2 to 0.6, the quad ends at x = 0.25 and
  // u at 0.3. The amount has to be within 0 to 1 here.
  if (method == FillMethod::Horizontal) {
    const float shown = (uMax - uMin) * amount;
    invert ? (uMin = uMax - shown, left = 1 - amount) : (uMax = uMin + shown, right = amount);
  } else if (method == FillMethod::Vertical) {
    const float shown = (vMax - vMin) * amount;
    invert ? (vMin = vMax - shown, bottom = -amount) : (vMax = vMin + shown, top = -(1 - amount));
  }
  const auto xy =
      make<List<Vector2>>(std::vector<Vector2>{{right, top}, {right, bottom}, {left, bottom}, {left, top}});
  const auto uv =
      make<List<Vector2>>(std::vector<Vector2>{{uMax, vMax}, {uMax, vMin}, {uMin, vMin}, {uMin, vMax}});
  const auto emit = [&](Vector2 at, Vector2 place) {
    points->items.push_back({at.x, at.y});
    places->items.push_back(place);
    colors->items.push_back(color);
  };

  const int parts = method == FillMethod::Radial180 ? 2 : method == FillMethod::Radial360 ? 4 : 0;
  if (!parts) {
    if (method == FillMethod::Radial90 && !AdjustRadialInv(xy, uv, amount, invert)) return;
    for (std::size_t i = 0; i < 4; ++i) emit(xy->items.at(i), uv->items.at(i));
    return;
  }
  // Each part takes its share of the amount in turn. A full circle at 0.3 gives 1.2, 0.2, -0.8 and
  // -1.8: one whole quarter, a fifth of the next, and two that are skipped.
  for (int i = 0; i < parts; ++i) {
    // Here x and y run from the picture's right and top sides to its left and bottom ones, so (1,
    // 0) is the upper left corner.
    const std::vector<Vector2> square{{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    const auto corners = make<List<Vector2>>(square), textured = make<List<Vector2>>(square);
    // These turns bring corner 2, the tip, to the centre of a full circle, or to the middle of the
    // left side for a half one.
    const int turns = invert ? i : parts - 1 - i;
    for (const auto& e : {corners, textured}) {
      if (turns) Rotate(e, turns);
      if (parts == 2) {
        const bool outer = (i == 1) == invert;  // the half from 0.5 to 1, or else the one from 0 to 0.5
        const float from = outer ? 0.5f : 1, to = outer ? 1 : 0.5f;
        for (const std::size_t corner : {1, 2})
          e->items.at(corner).y = between(from, to, e->items.at(corner).y);
      } else {
        constexpr float quarters[4][4] = {
            {0.5f, 1, 0, 0.5f}, {0.5f, 1, 0.5f, 1}, {0, 0.5f, 0.5f, 1}, {0, 0.5f, 0, 0.5f}};
        const auto& q = quarters[invert ? 3 - i : i];
        for (auto& corner : e->items) corner = {between(q[0], q[1], corner.x), between(q[2], q[3], corner.y)};
      }
    }
    const bool odd = i % 2 == 1;
    if (!AdjustRadial(corners, textured, amount * float(parts) - float(i), !odd)) continue;
    for (std::size_t n = 0; n < 4; ++n) {
      // After an odd number of turns the corners run the other way round, so they are read
      // backwards to give the quads one direction.
      const std::size_t b = odd != invert ? n : 3 - n;
      const Vector2 at = corners->items.at(b), place = textured->items.at(b);
      emit({between(xy->items[0].x, xy->items[2].x, at.x), between(xy->items[0].y, xy->items[2].y, at.y)},
           {between(uv->items[0].x, uv->items[2].x, place.x),
            between(uv->items[0].y, uv->items[2].y, place.y)});
    }
  }
}

}  // namespace dance
