// Triangles in space. In a scene file:
//
//   "mesh": {"class": "Mesh", "vertices": [[0, 0, 0], [0, 1, 0], [1, 1, 0]], "triangles": [0, 1, 2]}
//
// and with a value per vertex where wanted: "uv" [x, y], "colors" [r, g, b, a], "normals" [x, y, z]. Without normals each
// vertex takes the mean of its triangles: corners that should look sharp have a vertex for each side. "parts" [3, 6] divides
// the triangles: each part can have a material of its own.
#pragma once
#include "engine/drawing/gl.h"
#include "engine/math.h"

namespace dance {

struct MeshPart;

class Mesh : public Object {
  PLAIN_CLASS(Mesh, Object)
 public:
  std::vector<Vector3> vertices, normals;
  std::vector<Vector2> uv;
  std::vector<Color> colors;
  std::vector<int> triangles;  // three vertex numbers each, clockwise seen from the front
  std::vector<int> parts;      // how many of these numbers belong to each part; all to the only one when empty

  /// Shows what changed since the mesh was first drawn.
  void Apply() { changed_ = true; }
  int get_partCount() const { return parts.empty() ? 1 : int(parts.size()); }
  /// Becomes these, each a part of its own. What is missing leaves an empty one.
  void Join(const std::vector<MeshPart>& from);
  void draw(int part = 0);

  /// From (-0.5, -0.5) to (0.5, 0.5), for everything that shows a picture.
  static Mesh& square();

 private:
  struct Span {
    std::size_t first, count;
  };
  /// Of triangle numbers; a failure when there are not so many.
  std::vector<Span> spans() const;
  struct Vertex;
  /// With a value for all that was left out.
  std::vector<Vertex> filled() const;
  void upload();
  gl::VertexArrayName layout_;
  gl::BufferName data_, order_;
  std::vector<Span> spans_;  // of the parts, as the driver has them
  bool changed_ = true;
};

/// One of the meshes that are joined into a new one.
struct MeshPart {
  PLAIN_CLASS(MeshPart, void)
 public:
  Handle<Mesh> mesh;
  int part = 0;
  Vector3 position{}, scale{1, 1, 1};
  Quaternion rotation{};
  bool operator==(const MeshPart&) const = default;
};

}  // namespace dance
