// What a screen is made of. A widget fills a unit square, x from 0 to 1 and y from 0 to -1; its pivot moves
// the square, and the object's scale is its size in pixels. It is drawn by the nearest panel above it (see
// widgets/panel.h). A new kind of widget says what it fills:
//
//   void Flag::OnFill(Points points, TexturePoints places, Colors colors) {
//     addQuad(points, places, colors, {0, -1, 1, 1}, {0, 0, 1, 1});
//   }
//
// The three lists go side by side, four entries to a quad: top right, bottom right, bottom left, top left. A
// panel asks again only after MarkAsChanged, so whatever changes the filling calls it.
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
  /// Higher ones lie on lower ones, where their objects stand equally far away.
  int get_depth() const { return mDepth; }
  void set_depth(int depth) { change(mDepth, depth); }
  WidgetPivot get_pivot() const { return mPivot; }
  void set_pivot(WidgetPivot pivot) { change(mPivot, pivot); }
  /// From the pivot to the square's top left corner, in parts of its size.
  Vector2 get_pivotOffset() const;

  /// A widget without a material is not drawn. A texture that is given before the material waits for it.
  virtual Shared<Material> get_material() { return mMat; }
  virtual void set_material(Shared<Material> material);
  virtual Shared<Texture> get_mainTexture();
  virtual void set_mainTexture(Shared<Texture> texture);
  virtual bool get_keepMaterial() { return false; }

  /// How much of the unit square it covers.
  virtual Vector2 get_relativeSize() { return {1, 1}; }
  /// Puts it onto whole pixels.
  virtual void MakePixelPerfect();
  virtual void MarkAsChanged() { changed_ = true, ++marks_; }
  /// The rectangle it covers, in the world.
  std::array<glm::vec3, 4> worldCorners();
  /// The panel that draws it now.
  Panel* get_panel() const;
  /// Not counted when the size of what it belongs to is measured.
  bool ignoredInBounds = false;

  virtual void OnAwake() {}
  virtual void OnStart() {}
  /// In every frame that draws it; answers whether the widget has to be filled again.
  virtual bool OnUpdate() { return false; }
  /// Otherwise OnUpdate is only asked after askAll, which is for what many widgets show.
  virtual bool followsFrames() const { return true; }
  static void askAll() { asked_ = true; }
  /// Before widgets are filled, while all that have changed are at it: for what several share, like the
  /// characters of a font.
  virtual void prepare() {}
  virtual void OnFill(Points points, TexturePoints places, Colors colors) = 0;

  /// Fills the widget when it has changed; a panel asks when it has, or has moved. Answers whether it did.
  virtual bool UpdateGeometry(Matrix worldToPanel, bool parentMoved, bool generateNormals);
  /// From the widget's own space to its panel's.
  virtual Matrix toPanel();

  void Awake() override { OnAwake(); }
  void Start() override { OnStart(); }
  void OnEnable() override;
  void OnDisable() override;

  static void addQuad(Points& points, TexturePoints& places, Colors& colors, const Rect& square,
                      const Rect& texture, const Color& color);

 protected:
  /// Sets a value and has the widget filled again, unless it was that already.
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

  bool changed_ = true;  // since it was filled; what it says of itself meanwhile doesn't count
  Points points_;
  TexturePoints places_;
  Colors colors_;
  /// Where its panel keeps it.
  struct Place {
    Panel* panel = nullptr;
    std::size_t follows = 0;                       // from 1, in its list of those that every frame asks
    std::size_t index = 0;                         // in the panel's list
    std::uint32_t first = 0, room = 0, count = 0;  // vertices
    std::uint32_t moves = 0;                       // of its object, when it was last placed
    float z = 0;
    int depth = 0;
    glm::vec2 min{0}, max{0};
    bool whole = true;  // shows no texture beyond its edges
    Shared<Material> look;
  } place_;
  inline static int changes_ = 0;  // grows when a widget or panel appears or goes
  inline static bool asked_ = false;
  inline static int marks_ = 0;  // grows when one has changed
};

}  // namespace dance
