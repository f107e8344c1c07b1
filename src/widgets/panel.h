// Draws the widgets below its object, up to the next panel, as one thing. In a scene file:
//
//   {"class": "Panel", "clipping": "SoftClip", "clipRange": [0, 0, 400, 600], "clipSoftness": [0, 20]}
//
// Widgets without a panel above them are drawn by one at the top of their tree, which is made for them.
//
// Farther widgets are drawn first (by their z below the panel), then those of lower depth, then in the order of the tree.
// Neighbours that look alike are one draw call. The panel keeps what its widgets have filled, in its own space: when it moves,
// or its clip rectangle does, nothing is filled or copied again.
#pragma once
#include <span>

#include "engine/drawing/renderer.h"
#include "widgets/widget.h"

namespace dance {

/// What a panel does at the edges of its rectangle. Only SoftClip fades.
ENUM(PanelClipping, None, HardClip, AlphaClip, SoftClip);

class Panel : public Renderer {
  PLAIN_CLASS(Panel, Renderer)
 public:
  PanelClipping clipping = PanelClipping::None;
  Vector4 clipRange;  // centre x and y, width, height; in the panel's own space
  Vector2 clipSoftness{40, 40};

  /// The panel on the object or the nearest one above. Without any, one is made at the top of the object's tree.
  static Panel* find(SceneObject& object);
  /// Whether the first object's widget is covered by the second's, where both are equally far away.
  static bool drawnBefore(SceneObject& one, SceneObject& other);
  /// Those that it draws, in the order of the tree. Null where one has just gone.
  std::span<Widget* const> widgets();

  /// A point of the world; one on the edge is inside. Everything is visible where nothing is clipped.
  bool IsVisible(Vector3 point) const;
  /// Whether the widget's rectangle touches the clip rectangle.
  bool IsVisible(Widget* widget) const;
  /// The smallest move that brings a rectangle inside; one that is too large only leaves no gap at the edges.
  Vector3 ConstrainOffset(Vector2 min, Vector2 max) const;
  /// How far the content's left, top, right and bottom edges are beyond those of the clip rectangle.
  Vector4 EdgeGaps(Bounds content) const;
  /// Remembers the panel's place and clip rectangle, and goes back there.
  void SavePlace();
  void RestorePlace();

  /// Did any widget change or move in the last frame?
  bool changedLately() const { return changedLately_; }
  /// Fills what has changed and chooses what is seen: in every frame, before the cameras draw.
  static void updateAll();
  /// Runs once this frame's widgets have been filled, or at once when none is being filled: for what may not change them
  /// meanwhile.
  static void afterFilling(std::function<void()> step);

  int queue() const override { return 3000; }
  int layers() const override { return layers_; }
  void draw(const Camera& camera) override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend class Widget;
  struct Vertex {
    glm::vec3 position;
    glm::vec2 uv;
    std::uint8_t color[4];
  };
  struct Piece {  // neighbours that look alike
    Shared<Material> look;
    int layer;
    bool whole;
    std::uint32_t first, count;  // indices
  };
  struct Edges {
    glm::vec2 min, max;
  };
  /// Gives every widget to its panel, when the tree or its widgets are not what they were.
  static bool arrange();
  static void collect(SceneObject& object, Panel* panel);
  void take(Widget& widget);
  void drop(Widget& widget);
  void prepareAll(bool asks);
  /// Of those that have changed.
  void readyAll();
  void fillAll();
  /// Copies what the widget has filled.
  void keep(Widget& widget);
  void place(Widget& widget);
  void pack();
  /// What is to be drawn: the widgets that can be seen, in their order.
  void choose();
  void upload();
  /// The clip rectangle, less its soft edges.
  Edges inner() const;

  inline static std::vector<Panel*> all_;  // running ones
  std::vector<Widget*> widgets_;           // in the order of the tree
  std::vector<Widget*> following_;         // those that every frame asks
  struct Drawn {
    glm::vec2 min, max;
    Widget* widget;
  };
  std::vector<Drawn> drawn_;  // in the order of drawing
  std::vector<Vertex> vertices_;
  std::vector<std::uint32_t> indices_;
  std::vector<std::pair<std::uint32_t, std::uint32_t>> shown_;  // the vertices that the indices name
  std::vector<Piece> pieces_;
  std::uint32_t used_ = 0;                                        // of the vertices, the others lie waste
  std::uint32_t changedFrom_ = 0, changedTo_ = 0, uploaded_ = 0;  // vertices
  bool sorted_ = false, placed_ = false, indicesChanged_ = false, changedLately_ = false;
  int layers_ = 0;
  Vector3 savedPosition_;
  Vector4 savedRange_;

  gl::VertexArrayName layout_;
  gl::BufferName data_, order_;
};

}  // namespace dance
