// Tweens of colours.
#pragma once
#include "engine/drawing/light.h"
#include "engine/drawing/renderer.h"
#include "ui/motion/tweens/tween_of.h"
#include "widgets/widget.h"

namespace dance {

struct ColorStart : TweenStartOf<Color> {
  using S = ColorStart;
  using Forms = TweenForms<Given<&S::duration, &S::to>,                                    // 1
                           Given<&S::duration, &S::to, &S::intervalMin, &S::intervalMax>,  // 2
                           Given<&S::duration, &S::from, &S::to>,                          // 3
                           Given<&S::duration, &S::delay, &S::from, &S::to>,               // 4
                           Given<&S::group, &S::duration, &S::delay, &S::from, &S::to>>;
};

/// Tweens the colour of the object's first widget, its material and its light, or with IncludeAllChilds of all its widgets.
class TweenColor : public TweenOf<TweenColor, ColorStart> {
  CLASS(TweenColor, TweenOf)
 public:
  TweenColor();
  bool IncludeAllChilds = false;
  bool IncludeAllMesh = false;           // with IncludeAllChilds: also tweens the materials of all renderers
  bool OnlyAlpha = false;                // with IncludeAllChilds: red, green and blue stay as they are
  std::vector<std::string> IgnoreChild;  // names of objects that are left alone

  Color get_color();
  void set_color(Color value);
  /// Sets which objects take part. If all children do, they show the start colour at once.
  void InitAllChildsColor(bool bIncludeAllChilds, bool bIncludeAllMeshs);

  Color current() { return get_color(); }
  void show(Color value) { IncludeAllChilds ? paintAll(value) : set_color(value); }
  void findTargets();
  void Start() override;

 private:
  void paintAll(Color value);
  void beginAs(const TweenColor& original, const CloneMap& map);

  bool begun_ = false;   // it has shown the start colour, or the original of this copy has
  bool copied_ = false;  // it is such a copy, and hasn't played yet
  Handle<Widget> widget_;
  Shared<Material> material_;
  Handle<Light> light_;
};

/// A colour that the object shows by changing its material.
class TweenMaterialColor : public TweenOf<TweenMaterialColor, ColorStart> {
  CLASS(TweenMaterialColor, TweenOf)
 public:
  using GetMaterialDelegate = Callback<Shared<Material>(Color, int)>;
  TweenMaterialColor();
  int MaterialIndex = 0;
  Handle<Renderer> MyRenderer;
  Color MyColor{1, 1, 1, 1};
  /// Returns the material for a colour and MaterialIndex. If there is none, the old material stays.
  GetMaterialDelegate OnGetMaterial;
  // Designers and scripts can set these, but they have no effect.
  bool OnlyAlpha = false;
  std::vector<std::string> IgnoreChild;

  Color current() { return MyColor; }
  void show(Color value);
  void findTargets();
};

}  // namespace dance
