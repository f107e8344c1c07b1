#include "engine/drawing/mesh.h"


namespace dance {

namespace {

struct Vertex {
  glm::vec3 position, normal;
  glm::vec2 uv;
  glm::vec4 color;
};

std::vector<glm::vec3> meanNormals(const std::vector<Vector3>& vertices, const std::vector<int>& triangles) {
  std::vector<glm::vec3> normals(vertices.size(), glm::vec3(0));
  for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) {
    const auto corner = [&](std::size_t n) { return std::size_t(triangles[i + n]); };
    const glm::vec3 a = vertices[corner(0)], b = vertices[corner(1)], c = vertices[corner(2)];
    const glm::vec3 normal = glm::cross(b - a, c - a);  // as long as the triangle is large
    for (std::size_t n = 0; n < 3; ++n) normals[corner(n)] += normal;
  }
  for (auto& n : normals)
    if (const float length = glm::length(n); length > 0) n /= length;
  return normals;
}

}  // namespace

void Mesh::upload() {
  for (const int i : triangles)
    if (i < 0 || std::size_t(i) >= vertices.size()) throw std::out_of_range("a triangle names vertex " + std::to_string(i) + " of " + std::to_string(vertices.size()));
  const auto means = normals.size() < vertices.size() ? meanNormals(vertices, triangles) : std::vector<glm::vec3>();
  std::vector<Vertex> data(vertices.size());
  for (std::size_t i = 0; i < data.size(); ++i)
    data[i] = {vertices[i], means.empty() ? glm::vec3(normals[i]) : means[i], i < uv.size() ? glm::vec2(uv[i]) : glm::vec2(0),
               i < colors.size() ? glm::vec4(colors[i]) : glm::vec4(1)};

  glBindBuffer(GL_ARRAY_BUFFER, data_());
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(data.size() * sizeof(Vertex)), data.data(), GL_STATIC_DRAW);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, order_());
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(triangles.size() * sizeof(int)), triangles.data(), GL_STATIC_DRAW);
  const struct {
    GLint size;
    std::size_t at;
  } inputs[] = {{3, offsetof(Vertex, position)}, {3, offsetof(Vertex, normal)}, {2, offsetof(Vertex, uv)}, {4, offsetof(Vertex, color)}};
  for (GLuint i = 0; i < 4; ++i) {
    glEnableVertexAttribArray(i);
    glVertexAttribPointer(i, inputs[i].size, GL_FLOAT, GL_FALSE, sizeof(Vertex), reinterpret_cast<const void*>(inputs[i].at));
  }
  count_ = GLsizei(triangles.size() / 3 * 3);
}

void Mesh::draw() {
  glBindVertexArray(layout_());
  if (std::exchange(changed_, false)) {
    count_ = 0;  // a mesh that can not be read is not drawn, and says so once
    upload();
  }
  glDrawElements(GL_TRIANGLES, count_, GL_UNSIGNED_INT, nullptr);
}

Mesh& Mesh::square() {
  static auto& mesh = *new Shared<Mesh>([] {
    auto square = make<Mesh>();
    square->vertices = {{-0.5f, -0.5f}, {-0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, -0.5f}};
    square->uv = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    square->triangles = {0, 1, 2, 0, 2, 3};
    return square;
  }());
  return *mesh;
}

FACADE(Mesh) {
  return {FIELD(vertices), FIELD(normals), FIELD(uv), FIELD(colors), FIELD(triangles), METHOD(Apply), CONSTRUCTOR()};
}
FACADE(MeshPart) { return {FIELD(mesh), FIELD(part), FIELD(position), FIELD(rotation), FIELD(scale), CONSTRUCTOR()}; }

}  // namespace dance
