// Left over from the first phones: places and rectangles on the screen, pictures laid over each other, and text files in the
// documents folder.
#pragma once
#include "engine/drawing/texture.h"
#include "engine/transform.h"

namespace dance {

class Util : public Component {
  PLAIN_CLASS(Util, Component)
 public:
  static std::string GetiPhoneDocumentsPath();
  static std::optional<std::vector<std::string>> LoadTextLinesFromFile(std::string path);
  /// Whether that file in the documents folder has any lines.
  static bool LoadConfigFile(std::string fileName);
  // Stand-ins, which save nothing and report fixed values.
  static void SaveConfigFile(std::string fileName);
  static void SaveTextLinesToFile(std::string, std::vector<std::string>) {}
  static void AccumulateScreenEnter(int) {}
  static bool IsNetworkAvailable() { return true; }
  static std::string GetPhoneTimezone() { return "US/Pacific"; }
  static std::string GetPhoneModel() { return "Emulator"; }

  /// Converts a rectangle from a layout of 960 x 640 to the screen, and scales it about the layout's centre. When both scales
  /// are 1, it stays as it is.
  static Rect ResetRectFitScreen(Rect rect, float scaleWidth, float scaleHeight);
  /// Returns the rectangle a quarter larger, about the same centre.
  static Rect GetScaledRect(Rect rc);
  /// The number of the last region that contains the point, or -1.
  static int HitTest(Vector2 pos, std::vector<Rect> regions);
  /// Rectangles that only touch count as well.
  static bool IsRectIntersect(Rect rc1, Rect rc2);
  /// The area that both cover. A negative width or height means that they are apart.
  static Rect RectIntersect(Rect r1, Rect r2);
  static float Lerp(float from, float to, float cur) { return (to - from) * cur + from; }

  // These map places in the scene to the screen, which is 20 units high and has the origin in its middle. Objects are mapped by
  // x and z, points by x and y.
  static Rect Map3DPlaneTo2D(SceneObject* go, float w, float h) { return Map3DPlaneTo2D(go, nullptr, w, h); }
  static Rect Map3DPlaneTo2D(SceneObject* go, SceneObject* parent, float w, float h);
  static Vector2 Map3DCoorTo2D(Vector2 p3d);

  using Pixels = Shared<List<Color>>;
  /// Makes a new picture: `dest` with the pictures of `src` laid over it, each at its place in `pos`.
  static Shared<Picture> BlendTexture(std::vector<Shared<Picture>> src, Picture* dest,
                                      std::vector<Vector2> pos);
  /// Lays a block of one picture over another. Pixels outside either of them are left out. `sscan` and `dscan` are the lengths
  /// of their rows.
  static void BlendARGB(Pixels src, int sx, int sy, int sw, int sh, int sscan, Pixels dest, int dx, int dy,
                        int dw, int dh, int dscan);

  inline static std::optional<std::string> strDocumentPath;
};

}  // namespace dance
