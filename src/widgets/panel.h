// Draws all widgets on its object and below it, except those that have a nearer panel above them. In a scene file:
//
//   {"class": "Panel", "clipping": "SoftClip", "clipRange": [0, 0, 400, 600], "clipSoftness": [0, 20]}
//
// For widgets without a panel above them, one is made at the top of their tree.
//
// Widgets that are farther away (by their z in the panel's space) are drawn first, then those of lower depth, then those that
// come first in the tree. Neighbours in this order that look alike share one draw call. The panel keeps its widgets' vertices
// in its own space: when the panel or its clip rectangle moves, nothing is filled or copied again.
#pragma once
#include <span>

#include "engine/drawing/renderer.h"
#include "widgets/widget.h"

namespace dance {

/// What a panel does at the edges of its rectangle. SoftClip fades the widgets out, HardClip and AlphaClip just cut them off.
ENUM(PanelClipping, None, HardClip, AlphaClip, SoftClip);

class Panel : public Renderer {
  PLAIN_CLASS(Panel, Renderer)
 public:
  PanelClipping clipping = PanelClipping::None;
  Vector4 clipRange;  // centre x and y, width, height; in the panel's own space
  Vector2 clipSoftness{40, 40};

  /// The panel on the object or the nearest one above. Without any, one is made at the top of the object's tree.
  static Panel* find(SceneObject& object);
  /// Whether the first object's widgets are drawn before the second's when both are equally far away.
  static bool drawnBefore(SceneObject& one, SceneObject& other);
  /// The widgets that it draws, in the order of the tree. An entry becomes null when its widget goes.
  std::span<Widget* const> widgets();

  /// Whether a point in the world is inside the clip rectangle or on its edge. Always true if the panel doesn't clip.
  bool IsVisible(Vector3 point) const;
  /// Whether the widget's rectangle touches the clip rectangle.
  bool IsVisible(Widget* widget) const;
  /// The smallest move that brings a rectangle inside the clip rectangle, less its soft edges. If it is too large for that, it
  /// only has to leave no gap there.
  Vector3 ConstrainOffset(Vector2 min, Vector2 max) const;
  /// The offsets of the content's left, top, right and bottom edges from those of the clip rectangle, less its soft edges.
  /// They are positive to the right and up.
  Vector4 EdgeGaps(Bounds content) const;
  /// Remembers the panel's place and clip rectangle, and brings them back.
  void SavePlace();
  void RestorePlace();

  /// Did any widget change or move in the last frame?
  bool changedLately() const { return changedLately_; }
  /// Fills the widgets that have changed and collects the visible ones: in every frame, before the cameras draw.
  static void updateAll();
  /// Runs `step` once this frame's widgets have been filled, or at once when none is being filled. Steps that change widgets
  /// need this, as widgets mustn't change while they are being filled.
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
  struct Piece {  // widgets that look alike and are drawn one after the other: a single draw call
    Shared<Material> look;
    int layer;
    bool whole;
    std::uint32_t first, count;  // its range in indices_
  };
  struct Edges {
    glm::vec2 min, max;
  };
  /// Assigns all widgets to their panels again if the tree or its widgets have changed. Returns whether they had.
  static bool arrange();
  static void collect(SceneObject& object, Panel* panel);
  void take(Widget& widget);
  void drop(Widget& widget);
  void prepareAll(bool asks);
  /// Prepares the widgets that have changed.
  void readyAll();
  void fillAll();
  /// Copies the widget's vertices into the panel's buffer.
  void keep(Widget& widget);
  void place(Widget& widget);
  void pack();
  /// Collects the visible widgets for drawing, in their order.
  void choose();
  void upload();
  /// The clip rectangle, less its soft edges.
  Edges inner() const;

  inline static std::vector<Panel*> all_;  // all running panels
  std::vector<Widget*> widgets_;           // in the order of the tree
  std::vector<Widget*> following_;         // the widgets whose OnUpdate is called in every frame
  struct Drawn {
    glm::vec2 min, max;
    Widget* widget;
  };
  std::vector<Drawn> drawn_;  // in the order of drawing
  std::vector<Vertex> vertices_;
  std::vector<std::uint32_t> indices_;
  std::vector<std::pair<std::uint32_t, std::uint32_t>> shown_;  // the vertex ranges that indices_ draws: first and length
  std::vector<Piece> pieces_;
  std::uint32_t used_ = 0;                                        // how many vertices are in use
  std::uint32_t changedFrom_ = 0, changedTo_ = 0, uploaded_ = 0;  // the range of vertices to upload, and how many were uploaded
  bool sorted_ = false, placed_ = false, indicesChanged_ = false, changedLately_ = false;
  int layers_ = 0;
  Vector3 savedPosition_;
  Vector4 savedRange_;

  gl::VertexArrayName layout_;
  gl::BufferName data_, order_;
};

}  // namespace dance
