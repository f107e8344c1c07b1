// Left from the first phones: planes and rectangles on the screen, pictures laid over each other, and texts
// of the documents folder.
#pragma once
#include "engine/drawing/texture.h"
#include "engine/transform.h"

namespace dance {

class Util : public Component {
  PLAIN_CLASS(Util, Component)
 public:
  static std::string GetiPhoneDocumentsPath();
  static std::optional<std::vector<std::string>> LoadTextLinesFromFile(std::string path);
  /// From the documents folder; whether there is a line in it.
  static bool LoadConfigFile(std::string fileName);
  // Nothing is saved: these phones had nothing to keep.
  static void SaveConfigFile(std::string fileName);
  static void SaveTextLinesToFile(std::string, std::vector<std::string>) {}
  static void AccumulateScreenEnter(int) {}
  static bool IsNetworkAvailable() { return true; }
  static std::string GetPhoneTimezone() { return "US/Pacific"; }
  static std::string GetPhoneModel() { return "Emulator"; }

  /// From a layout of 960 x 640 to the screen, scaled about the rectangle's centre.
  static Rect ResetRectFitScreen(Rect rect, float scaleWidth, float scaleHeight);
  /// A quarter larger.
  static Rect GetScaledRect(Rect rc);
  /// The last one that holds the point; -1 for none.
  static int HitTest(Vector2 pos, std::vector<Rect> regions);
  /// Also where they only touch.
  static bool IsRectIntersect(Rect rc1, Rect rc2);
  /// What both cover. A width or height below zero says that they are apart.
  static Rect RectIntersect(Rect r1, Rect r2);
  static float Lerp(float from, float to, float cur) { return (to - from) * cur + from; }

  // The screen is 20 units high, with the origin in its middle. Objects lie on the ground, points stand
  // upright.
  static Rect Map3DPlaneTo2D(SceneObject* go, float w, float h) { return Map3DPlaneTo2D(go, nullptr, w, h); }
  static Rect Map3DPlaneTo2D(SceneObject* go, SceneObject* parent, float w, float h);
  static Vector2 Map3DCoorTo2D(Vector2 p3d);

  using Pixels = Shared<List<Color>>;
  /// A new picture: `dest` with the others over it, each at its place.
  static Shared<Picture> BlendTexture(std::vector<Shared<Picture>> src, Picture* dest,
                                      std::vector<Vector2> pos);
  /// Lays a block of one picture over another. What would lie outside of either is left out. `sscan` and
  /// `dscan` are the lengths of their rows.
  static void BlendARGB(Pixels src, int sx, int sy, int sw, int sh, int sscan, Pixels dest, int dx, int dy,
                        int dw, int dh, int dscan);

  inline static std::optional<std::string> strDocumentPath;
};

}  // namespace dance
