#include "turned.h"

#include <cmath>
#include <stdexcept>
#include <vector>

#include "files.h"
#include "json.h"

namespace pack {

namespace {

using Json = rapidjson::Value;
constexpr int sides = 20;

struct Point {
  double out, up;
  bool operator==(const Point&) const = default;
};

/// Returns the surface's normal at a point of the outline: perpendicular to the line between the point's neighbours. A sharp
/// edge has its point twice, each with the normal of its own side.
Point lookAt(const std::vector<Point>& line, std::size_t i) {
  const Point at = line[i];
  if (at.out == 0) return {0, i == 0 ? 1. : -1.};
  const Point before = i == 0 ? at : line[i - 1], after = i + 1 == line.size() ? at : line[i + 1];
  const double out = before.up - after.up, up = after.out - before.out, length = std::hypot(out, up);
  return length > 0 ? Point{out / length, up / length} : Point{1, 0};
}

void turn(Json& mesh, rapidjson::Document::AllocatorType& memory) {
  std::vector<Point> line;
  for (auto& point : mesh["turned"].GetArray()) {
    if (!point.IsArray() || point.Size() != 2) throw std::runtime_error("a point of an outline needs a distance and a height");
    line.push_back({point[0].GetDouble(), point[1].GetDouble()});
  }

  Json vertices(rapidjson::kArrayType), normals(rapidjson::kArrayType), triangles(rapidjson::kArrayType);
  for (std::size_t i = 0; i < line.size(); ++i) {
    const Point look = lookAt(line, i);
    for (int side = 0; side < sides; ++side) {
      const double angle = 2 * M_PI * side / sides;
      const auto add = [&](Json& to, Point point) {
        Json place(rapidjson::kArrayType);
        for (const double value : {point.out * std::cos(angle), point.up, point.out * std::sin(angle)})
          place.PushBack(value, memory);
        to.PushBack(place, memory);
      };
      add(vertices, line[i]);
      add(normals, look);
      if (i == 0 || line[i] == line[i - 1]) continue;
      const int here = int(i) * sides + side, next = int(i) * sides + (side + 1) % sides;
      for (const int corner : {here - sides, next - sides, here, next - sides, next, here}) triangles.PushBack(corner, memory);
    }
  }
  mesh.RemoveMember("turned");
  mesh.AddMember("vertices", vertices, memory).AddMember("normals", normals, memory).AddMember("triangles", triangles, memory);
}

std::string fileOf(const Bytes& mesh, Files& files) {
  for (int number = 1;; ++number) {
    const std::string name = "turned mesh " + std::to_string(number) + ".record";
    if (files.emplace(name, mesh).first->second == mesh) return name;
  }
}

}  // namespace

Bytes turnMeshes(const Bytes& scene, Files& files) {
  auto document = parseJson(scene);
  if (scene.find("\"turned\"") == Bytes::npos) return scene;
  auto& memory = document.GetAllocator();
  eachObject(document, [&](Json& object) {
    if (!object.HasMember("turned")) return;
    // A mesh with other members stays in the scene: if one of these is wrong, the client can then say where it is.
    const bool plain = object.MemberCount() == 2 && object.HasMember("class") && object["class"] == "Mesh";
    within("\"turned\": ", [&] { turn(object, memory); });
    if (plain) object.SetString(("@" + fileOf(textOf(object), files)).c_str(), memory);
  });
  return textOf(document);
}

}  // namespace pack
