// Screens are made of widgets. A widget fills a unit square, x from 0 to 1 and y from 0 to -1; its pivot moves the square, and
// the object's scale is its size in pixels. It is drawn by the nearest panel above it (see widgets/panel.h). A new kind of
// widget overrides OnFill:
//
//   void Flag::OnFill(Points points, TexturePoints places, Colors colors) {
//     addQuad(points, places, colors, {0, -1, 1, 1}, {0, 0, 1, 1});
//   }
//
// The three lists run in parallel, with four entries for each quad: top right, bottom right, bottom left, top left. A panel
// only calls OnFill again after MarkAsChanged, or when OnUpdate returns true, so each change has to cause one of the two.
#pragma once
#include "engine/drawing/material.h"
#include "engine/transform.h"

namespace dance {

class Panel;

/// Which point of a widget stands at its object's place.
ENUM(WidgetPivot, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight);

using Points = Shared<List<Vector3>>;
using TexturePoints = Shared<List<Vector2>>;
using Colors = Shared<List<Color>>;

class Widget : public Component {
  PLAIN_CLASS(Widget, Component)
 public:
  Color get_color() const { return mColor; }
  void set_color(Color color) { change(mColor, color); }
  float get_alpha() const { return mColor.a; }
  void set_alpha(float alpha) { change(mColor.a, alpha); }
  /// Widgets of higher depth cover those of lower depth when their objects are equally far away.
  int get_depth() const { return mDepth; }
  void set_depth(int depth) { change(mDepth, depth); }
  WidgetPivot get_pivot() const { return mPivot; }
  void set_pivot(WidgetPivot pivot) { change(mPivot, pivot); }
  /// The offset of the square's top left corner from the pivot, as fractions of the square's size.
  Vector2 get_pivotOffset() const;

  /// A widget without a material is not drawn. A texture that is set first is used once there is a material.
  virtual Shared<Material> get_material() { return mMat; }
  virtual void set_material(Shared<Material> material);
  virtual Shared<Texture> get_mainTexture();
  virtual void set_mainTexture(Shared<Texture> texture);
  virtual bool get_keepMaterial() { return false; }

  /// How much of the unit square the widget covers.
  virtual Vector2 get_relativeSize() { return {1, 1}; }
  /// Rounds the place and size to whole pixels.
  virtual void MakePixelPerfect();
  virtual void MarkAsChanged() { changed_ = true, ++marks_; }
  /// The corners of its rectangle in the world: top left, top right, bottom left, bottom right.
  std::array<glm::vec3, 4> worldCorners();
  /// The panel that draws it now.
  Panel* get_panel() const;
  /// Whether widgetBounds leaves this widget out.
  bool ignoredInBounds = false;

  virtual void OnAwake() {}
  virtual void OnStart() {}
  /// Called in every frame; returns whether the widget has to be filled again.
  virtual bool OnUpdate() { return false; }
  /// If false, OnUpdate is only called after askAll, which is for changes to something that many widgets show.
  virtual bool followsFrames() const { return true; }
  static void askAll() { asked_ = true; }
  /// Called for all widgets that have changed, before any of them is filled. It is for things that several widgets share,
  /// such as the characters of a font.
  virtual void prepare() {}
  virtual void OnFill(Points points, TexturePoints places, Colors colors) = 0;

  /// Fills the widget if it has changed, and returns whether it did. A panel calls this when the widget has changed or moved.
  virtual bool UpdateGeometry(Matrix worldToPanel, bool parentMoved, bool generateNormals);
  /// The matrix from the widget's own space to its panel's.
  virtual Matrix toPanel();

  void Awake() override { OnAwake(); }
  void Start() override { OnStart(); }
  void OnEnable() override;
  void OnDisable() override;

  static void addQuad(Points& points, TexturePoints& places, Colors& colors, const Rect& square,
                      const Rect& texture, const Color& color);

 protected:
  /// Sets a value and has the widget filled again, unless the value is the same as before.
  template <class T>
  bool change(T& value, const std::type_identity_t<T>& to) {
    if (value == to) return false;
    value = to;
    MarkAsChanged();
    return true;
  }

  Color mColor{1, 1, 1, 1};
  int mDepth = 0;
  WidgetPivot mPivot = WidgetPivot::Center;
  Shared<Material> mMat;
  Shared<Texture> mTex;
  bool ownMaterial_ = false;  // mMat is this widget's alone: clones make their own

 private:
  friend class Panel;
  void shareMaterial(const Widget& original, const CloneMap& map);
  void fill();

  bool changed_ = true;  // since it was last filled; a MarkAsChanged while it is being filled doesn't count
  Points points_;
  TexturePoints places_;
  Colors colors_;
  /// What its panel records about it.
  struct Place {
    Panel* panel = nullptr;
    std::size_t follows = 0;                       // its place in the panel's following_, from 1; 0 for none
    std::size_t index = 0;                         // its place in the panel's widgets_
    std::uint32_t first = 0, room = 0, count = 0;  // in the panel's vertices_: where it begins, how much fits, how much is used
    std::uint32_t moves = 0;                       // how often its object had moved when it was last placed
    float z = 0;
    int depth = 0;
    glm::vec2 min{0}, max{0};
    bool whole = true;  // shows nothing beyond the texture's edges
    Shared<Material> look;
  } place_;
  inline static int changes_ = 0;  // grows when a widget or panel appears or goes
  inline static bool asked_ = false;
  inline static int marks_ = 0;  // grows when a widget has changed
};

}  // namespace dance
