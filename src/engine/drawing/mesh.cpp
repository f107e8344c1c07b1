/*
 * Turns the lists of a mesh into vertex data for the driver and draws it part by part. Apply only
 * sets a flag; the next draw then uploads, which checks triangles and parts and fills in values
 * that were left out. Join uses the same checks and defaults to gather parts of several meshes in
 * this one.
 */
#include "engine/drawing/mesh.h"

#include <span>

namespace dance {

struct Mesh::Vertex {
  glm::vec3 position, normal;
  glm::vec2 uv;
  glm::vec4 color;
};

// Adds up the normals of the triangles at each vertex. The vertex numbers must have been checked
// before, as filled does.
static std::vector<glm::vec3> meanNormals(const std::vector<Vector3>& vertices, const std::vector<int>& triangles) {
  std::vector<glm::vec3> normals(vertices.size(), glm::vec3(0));
  // Numbers left over at the end are ignored: five of them make one triangle.
  for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) {
    const auto corner = [&](std::size_t n) { return std::size_t(triangles[i + n]); };
    const glm::vec3 a = vertices[corner(0)], b = vertices[corner(1)], c = vertices[corner(2)];
    const glm::vec3 normal = glm::cross(b - a, c - a);  // its length grows with the area, so large triangles count more
    for (std::size_t n = 0; n < 3; ++n) normals[corner(n)] += normal;
  }
  // A vertex without triangles, or with only flat ones, keeps a zero normal instead of being
  // divided by zero.
  for (auto& n : normals)
    if (const float length = glm::length(n); length > 0) n /= length;
  return normals;
}

std::vector<Mesh::Vertex> Mesh::filled() const {
  // This has to come first, since meanNormals and Join use the numbers as indices without a check.
  for (const int i : triangles)
    if (i < 0 || std::size_t(i) >= vertices.size())
      throw std::out_of_range("a triangle names vertex " + std::to_string(i) + " of " + std::to_string(vertices.size()));
  // Normals count only if there are enough for all vertices; a shorter list is replaced as a
  // whole. Short uv and colors are filled up vertex by vertex instead.
  const auto means = normals.size() < vertices.size() ? meanNormals(vertices, triangles) : std::vector<glm::vec3>();
  std::vector<Vertex> data(vertices.size());
  for (std::size_t i = 0; i < data.size(); ++i)
    data[i] = {vertices[i], means.empty() ? glm::vec3(normals[i]) : means[i], i < uv.size() ? glm::vec2(uv[i]) : glm::vec2(0),
               i < colors.size() ? glm::vec4(colors[i]) : glm::vec4(1)};
  return data;
}

std::vector<Mesh::Span> Mesh::spans() const {
  std::vector<Span> spans;
  std::size_t at = 0;
  for (const int count : parts) {
    // The subtraction can't wrap, as earlier rounds kept `at` within the triangles. Parts of 3 and
    // 6 numbers give spans that begin at 0 and 3.
    if (count < 0 || std::size_t(count) > triangles.size() - at) throw std::out_of_range("a part reaches beyond the triangles");
    spans.push_back({at, std::size_t(count)});
    at += std::size_t(count);
  }
  if (parts.empty()) spans.push_back({0, triangles.size()});
  return spans;
}

void Mesh::Join(const std::vector<MeshPart>& from) {
  const auto joined = make<Mesh>();  // a new one, as this mesh may be among the parts
  for (const auto& [mesh, part, position, scale, rotation] : from) {
    const std::size_t start = joined->triangles.size();
    // A missing mesh or part number is passed over but still gets its entry in parts below, so
    // part numbers match the places in `from`.
    if (mesh && part >= 0 && part < mesh->get_partCount()) {
      const glm::quat turn(rotation);
      const auto data = mesh->filled();
      const auto [first, count] = mesh->spans()[std::size_t(part)];
      std::vector<int> places(data.size(), -1);  // each vertex's number in the joined mesh; -1: not in there yet
      for (const int i : std::span(mesh->triangles).subspan(first, count)) {
        // A reference, so that the number set below is remembered. Triangles 0, 1, 2 and 0, 2, 3
        // thus add four vertices, not six.
        int& place = places[std::size_t(i)];
        if (place < 0) {
          const Vertex& v = data[std::size_t(i)];
          place = int(joined->vertices.size());
          joined->vertices.push_back(glm::vec3(position) + turn * (glm::vec3(scale) * v.position));
          // Dividing by the scale keeps normals upright on stretched surfaces: with x doubled, the
          // normal (1, 1, 0) becomes (0.5, 1, 0), at right angles to the slope (2, -1, 0). The
          // length isn't restored to 1.
          joined->normals.push_back(turn * (v.normal / glm::vec3(scale)));
          joined->uv.push_back({v.uv.x, v.uv.y});
          joined->colors.push_back({v.color.r, v.color.g, v.color.b, v.color.a});
        }
        joined->triangles.push_back(place);
      }
    }
    joined->parts.push_back(int(joined->triangles.size() - start));
  }
  // The content changes only here, so an exception from a broken part leaves this mesh as it was.
  std::swap(vertices, joined->vertices);
  std::swap(normals, joined->normals);
  std::swap(uv, joined->uv);
  std::swap(colors, joined->colors);
  std::swap(triangles, joined->triangles);
  std::swap(parts, joined->parts);
  Apply();
}

// Needs the vertex array that draw binds, as that records the order buffer and the inputs. Both
// checks run before the first call to the driver.
void Mesh::upload() {
  const auto data = filled();
  spans_ = spans();
  glBindBuffer(GL_ARRAY_BUFFER, data_());
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(data.size() * sizeof(Vertex)), data.data(), GL_STATIC_DRAW);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, order_());
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(triangles.size() * sizeof(int)), triangles.data(), GL_STATIC_DRAW);
  const struct {
    GLint size;
    std::size_t at;
  } inputs[] = {
      {3, offsetof(Vertex, position)}, {3, offsetof(Vertex, normal)}, {2, offsetof(Vertex, uv)}, {4, offsetof(Vertex, color)}};
  // Inputs 0 to 3 are position, normal, uv and color; the shaders have to use the same numbers.
  for (GLuint i = 0; i < 4; ++i) {
    glEnableVertexAttribArray(i);
    glVertexAttribPointer(i, inputs[i].size, GL_FLOAT, GL_FALSE, sizeof(Vertex), reinterpret_cast<const void*>(inputs[i].at));
  }
}

void Mesh::draw(int part) {
  glBindVertexArray(layout_());
  if (std::exchange(changed_, false)) {
    spans_.clear();  // a broken mesh fails once, in upload, and isn't drawn from then on
    upload();
  }
  // A negative part becomes a huge number in the cast, so it ends here too.
  if (std::size_t(part) >= spans_.size()) return;
  const auto [first, count] = spans_[std::size_t(part)];
  // Rounds down to whole triangles, so 8 numbers draw 6. The last argument is an offset in bytes
  // into the order buffer.
  glDrawElements(GL_TRIANGLES, GLsizei(count / 3 * 3), GL_UNSIGNED_INT, reinterpret_cast<const void*>(first * sizeof(int)));
}

Mesh& Mesh::square() {
  // Made at the first call and never destroyed, so the reference stays valid until the program
  // ends. All callers share this one mesh.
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
  return {FIELD(vertices), FIELD(normals), FIELD(uv), FIELD(colors), FIELD(triangles), FIELD(parts), READONLY(partCount),
          METHOD(Apply), METHOD(Join), CONSTRUCTOR()};
}
FACADE(MeshPart) { return {FIELD(mesh), FIELD(part), FIELD(position), FIELD(rotation), FIELD(scale), CONSTRUCTOR()}; }

}  // namespace dance
