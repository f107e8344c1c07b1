// Triangles in space. In a scene file:
//
//   "mesh": {"class": "Mesh", "vertices": [[0, 0, 0], [0, 1, 0], [1, 1, 0]], "triangles": [0, 1, 2]}
//
// and with a value per vertex where wanted: "uv" [x, y], "colors" [r, g, b, a], "normals" [x, y, z]. Without normals each
// vertex takes the mean of its triangles: corners that should look sharp have a vertex for each side.
#pragma once
#include "engine/drawing/gl.h"
#include "engine/math.h"

namespace dance {

class Mesh : public Object {
  PLAIN_CLASS(Mesh, Object)
 public:
  std::vector<Vector3> vertices, normals;
  std::vector<Vector2> uv;
  std::vector<Color> colors;
  std::vector<int> triangles;  // three vertex numbers each, clockwise seen from the front

  /// Shows what changed since the mesh was first drawn.
  void Apply() { changed_ = true; }
  void draw();

  /// From (-0.5, -0.5) to (0.5, 0.5), for everything that shows a picture.
  static Mesh& square();

 private:
  void upload();
  gl::VertexArrayName layout_;
  gl::BufferName data_, order_;
  GLsizei count_ = 0;
  bool changed_ = true;
};

/// One of the meshes that are joined into a new one.
struct MeshPart {
  PLAIN_CLASS(MeshPart, void)
 public:
  Handle<Mesh> mesh;
  int part = 0;
  Vector3 position, scale{1, 1, 1};
  Quaternion rotation;
};

}  // namespace dance
