// Triangles in space. In a scene file:
//
//   "mesh": {"class": "Mesh", "vertices": [[0, 0, 0], [0, 1, 0], [1, 1, 0]], "triangles": [0, 1, 2]}
//
// "uv" [x, y], "colors" [r, g, b, a] and "normals" [x, y, z] are optional, with a value for each vertex. Without normals, each
// vertex gets the mean normal of its triangles, so corners that should look sharp need a vertex for each side. "parts" [3, 6]
// divides the triangles into parts, each of which can have a material of its own.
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
  std::vector<int> parts;      // how many of these numbers belong to each part; empty: there is only one part

  /// Call this after changing a mesh that has already been drawn.
  void Apply() { changed_ = true; }
  int get_partCount() const { return parts.empty() ? 1 : int(parts.size()); }
  /// Replaces the content of this mesh with the given meshes, each as a part of its own. A missing mesh becomes an empty part.
  void Join(const std::vector<MeshPart>& from);
  void draw(int part = 0);

  /// A square from (-0.5, -0.5) to (0.5, 0.5), for everything that shows a picture.
  static Mesh& square();

 private:
  struct Span {
    std::size_t first, count;
  };
  /// Where each part begins in `triangles`, and how many numbers it has. Throws when `triangles` has too few.
  std::vector<Span> spans() const;
  struct Vertex;
  /// All vertices, with defaults for the values that were left out.
  std::vector<Vertex> filled() const;
  void upload();
  gl::VertexArrayName layout_;
  gl::BufferName data_, order_;
  std::vector<Span> spans_;  // the parts as they were last uploaded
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
