/*
 * Finds the documents folder and reads text files, fits and compares rectangles, maps scene
 * positions to the screen, and blends pictures in memory. The functions are static and mostly
 * independent. LoadConfigFile joins the folder's path to a name and reads that file,
 * Map3DPlaneTo2D ends in Map3DCoorTo2D, and BlendTexture runs BlendARGB once for each picture. The
 * state they share is the folder's path, which is worked out once and then kept in
 * strDocumentPath.
 */
#include "foundation/screen/util.h"

#include "engine/binding/operation.h"
#include "engine/log.h"
#include "engine/scene_object.h"
#include "engine/system_facts.h"
#include "foundation/text/text_file.h"

namespace dance {

// ---- the documents folder

std::string Util::GetiPhoneDocumentsPath() {
  // For example, /apps/Game.app/Data loses its last 5 characters, then its last part, and gives
  // /apps/Documents/. The field is open to scripts, and a value already in it is used as it is.
  if (!strDocumentPath) {  // beside the installed package, whose path ends in "/Data"
    const std::string& data = systemFacts.dataPath;
    // The minimum keeps the length from wrapping around when the path is shorter than 5
    // characters.
    const auto package = data.substr(0, data.size() - std::min<std::size_t>(data.size(), 5));
    strDocumentPath = package.substr(0, package.rfind('/')) + "/Documents/";
  }
  return *strDocumentPath;
}

std::optional<std::vector<std::string>> Util::LoadTextLinesFromFile(std::string path) {
  try {
    // A failed read is logged and gives no value, which differs from the empty list of a file
    // without lines. LoadConfigFile answers false to both.
    return readLines(path);
  } catch (const std::exception& failure) {
    engine_log::error(failure.what());
    return std::nullopt;
  }
}

bool Util::LoadConfigFile(std::string fileName) {
  const auto lines = LoadTextLinesFromFile(GetiPhoneDocumentsPath() + fileName);
  return lines && !lines->empty();
}

void Util::SaveConfigFile(std::string fileName) {
  engine_log::info("path is" + GetiPhoneDocumentsPath() + fileName);
}

// ---- rectangles

Rect Util::ResetRectFitScreen(Rect rect, float scaleWidth, float scaleHeight) {
  if (scaleWidth == 1 && scaleHeight == 1) return rect;
  const float width = rect.width * scaleWidth, height = rect.height * scaleHeight;
  // The offset of the rectangle's centre from the layout's centre, (480, 320), scaled. With both
  // scales 2 and a screen of 1920 x 1280, the rectangle (480, 320, 100, 100) has the offset (100,
  // 100) and becomes (960, 640, 200, 200).
  const float x = (rect.x + rect.width / 2 - 480) * scaleWidth,
              y = (rect.y + rect.height / 2 - 320) * scaleHeight;
  return {x + float(systemFacts.screenWidth / 2) - width / 2,
          y + float(systemFacts.screenHeight / 2) - height / 2, width, height};
}

Rect Util::GetScaledRect(Rect rc) {
  // An eighth of the size is added on each side: (80, 80, 80, 80) becomes (70, 70, 100, 100).
  return {rc.x - rc.width * 0.125f, rc.y - rc.height * 0.125f, rc.width * 1.25f, rc.height * 1.25f};
}

int Util::HitTest(Vector2 pos, std::vector<Rect> regions) {
  // Searching from the end lets later regions win where they overlap. If none matches, or the list
  // is empty, the index runs down to -1.
  int i = int(regions.size()) - 1;
  while (i >= 0 && !regions[i].contains(pos)) --i;
  return i;
}

bool Util::IsRectIntersect(Rect rc1, Rect rc2) {
  const auto close = [](float from1, float size1, float from2, float size2) {
    // Two stretches meet if the span around both is no longer than their lengths together. From 0
    // to 10 and from 10 to 15 the span is 15, equal to 10 + 5, so they touch. If the second starts
    // at 12, the span is 17 and they are apart.
    return std::max(from1 + size1, from2 + size2) - std::min(from1, from2) <= size1 + size2;
  };
  return close(rc1.x, rc1.width, rc2.x, rc2.width) && close(rc1.y, rc1.height, rc2.y, rc2.height);
}

Rect Util::RectIntersect(Rect r1, Rect r2) {
  const float x = std::max(r1.x, r2.x), y = std::max(r1.y, r2.y);
  return {x, y, std::min(r1.x + r1.width, r2.x + r2.width) - x,
          std::min(r1.y + r1.height, r2.y + r2.height) - y};
}

// ---- planes

Rect Util::Map3DPlaneTo2D(SceneObject* go, SceneObject* parent, float w, float h) {
  if (!go) return {};
  Vector2 at;
  // Adds up the local positions of the object and the given parent. Other ancestors, rotation and
  // scale don't count, and a null parent adds nothing.
  for (auto* each : {go, parent})
    if (each) {
      const Vector3 position = each->get_transform()->get_localPosition();
      at = {at.x + position.x, at.y + position.z};
    }
  const Vector2 centre = Map3DCoorTo2D(at);
  return {centre.x - w / 2, centre.y - h / 2, w, h};
}

Vector2 Util::Map3DCoorTo2D(Vector2 p3d) {
  const float height = float(systemFacts.screenHeight), unit = height / 20;
  // The x axis is mirrored. On a screen of 960 x 640 a unit is 32 pixels, so (5, 5) lands at (320,
  // 480).
  return {float(systemFacts.screenWidth) * 0.5f - p3d.x * unit, height * 0.5f + p3d.y * unit};
}

// ---- pictures

Shared<Picture> Util::BlendTexture(std::vector<Shared<Picture>> src, Picture* dest,
                                   std::vector<Vector2> pos) {
  const int width = needed(dest, "picture").get_width(), height = dest->get_height();
  // The blending works on this list, and the result goes into a new picture further down.
  const auto pixels = make<List<Color>>(dest->GetPixels(0, 0, width, height));
  for (std::size_t i = 0; i < src.size(); ++i) {
    if (!src[i]) continue;
    const int w = src[i]->get_width(), h = src[i]->get_height();
    // A picture without a position makes at throw. Null pictures are skipped before this, but they
    // still use up their index, so later pictures keep their own positions.
    const Vector2 at = pos.at(i);
    // The list holds just this picture, so its row length is its width. Parts that stick out over
    // the edge are cut off in BlendARGB.
    BlendARGB(make<List<Color>>(src[i]->GetPixels(0, 0, w, h)), 0, 0, w, h, w, pixels, saturate<int>(at.x),
              saturate<int>(at.y), width, height, width);
  }
  const auto made = make<Picture>(width, height);
  made->SetPixels(0, 0, width, height, pixels->items);
  made->Apply();
  made->DropPixels();
  return made;
}

void Util::BlendARGB(Pixels src, int sx, int sy, int sw, int sh, int sscan, Pixels dest, int dx, int dy,
                     int dw, int dh, int dscan) {
  const auto &from = needed(src, "pixels").items, &to = needed(dest, "pixels").items;
  using Wide = std::int64_t;                             // scripts may give any numbers
  const Wide right = Wide(sx) - dx, up = Wide(sy) - dy;  // from a pixel in `dest` to the matching one in `src`
  const auto rows = [](auto& pixels, int scan) { return scan > 0 ? Wide(pixels.size()) / scan : 0; };
  // The block is clipped in coordinates of the destination, so each x in the range is valid in
  // both rows. With sx = 0 and dx = 3, right is -3, and x = 5 reads column 2 of the source. A row
  // length of zero or less leaves the range empty.
  const Wide left = std::max({Wide(0), Wide(dx), -right}),
             end = std::min({Wide(dw), Wide(dscan), Wide(dx) + sw, sscan - right});
  // The same for the rows, limited by the number of full rows that each list really holds. rows
  // gives 0 for a scan of zero or less, which also avoids dividing by zero.
  const Wide bottom = std::max({Wide(0), Wide(dy), -up}),
             top = std::min({Wide(dh), rows(to, dscan), Wide(dy) + sh, rows(from, sscan) - up});
  for (Wide y = bottom; y < top; ++y)
    for (Wide x = left; x < end; ++x) {
      const Color over = from[(y + up) * sscan + x + right];
      // A fully transparent pixel leaves the one under it exactly as it was.
      if (over.a == 0) continue;
      Color& under = dest->items[y * dscan + x];
      // The share of the lower pixel that still shows. Over an opaque pixel, an alpha of 0.25
      // leaves 0.75, and the resulting alpha is 1 again.
      const float rest = under.a * (1 - over.a);
      under = {over.r * over.a + under.r * rest, over.g * over.a + under.g * rest,
               over.b * over.a + under.b * rest, over.a + rest};
    }
}

MEMBERS(Util) {
  return {METHOD(GetiPhoneDocumentsPath), METHOD(LoadTextLinesFromFile), METHOD(LoadConfigFile), METHOD(SaveConfigFile),
          METHOD(SaveTextLinesToFile), METHOD(AccumulateScreenEnter), METHOD(IsNetworkAvailable), METHOD(GetPhoneTimezone),
          METHOD(GetPhoneModel), METHOD(ResetRectFitScreen), METHOD(GetScaledRect), METHOD(HitTest), METHOD(IsRectIntersect),
          METHOD(RectIntersect), METHOD(Lerp), OVERLOAD(Map3DPlaneTo2D, SceneObject*, float, float),
          OVERLOAD(Map3DPlaneTo2D, SceneObject*, SceneObject*, float, float), METHOD(Map3DCoorTo2D), METHOD(BlendTexture),
          METHOD(BlendARGB), FIELD(strDocumentPath)};
}

}  // namespace dance
