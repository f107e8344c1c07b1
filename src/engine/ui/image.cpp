/*
 * Draws a picture as one square mesh that is stretched and moved through the world matrix. draw
 * settles the size, and drawPart places a rectangle given in the object's own units.
 */
#include "engine/ui/image.h"

#include "engine/drawing/camera.h"

namespace dance {

int Image::queue() const { return sharedMaterial ? sharedMaterial->queue() : plain().queue(); }

bool Image::covers(Vector2 p) const { return fills || (std::abs(p.x) <= width / 2 && std::abs(p.y) <= height / 2); }

void Image::drawPart(const Camera& camera, const Rect& part, Color color, Texture* texture) const {
  glm::mat4 place = get_transform()->worldMatrix();
  // The shift to the part's centre needs the unscaled axes, so it comes before they are stretched.
  place[3] += place[0] * (part.x + part.width / 2) + place[1] * (part.y + part.height / 2);
  place[0] *= part.width;
  place[1] *= part.height;
  submit(camera, place, Mesh::square(), sharedMaterial ? *sharedMaterial : plain(), {color, texture});
}

void Image::draw(const Camera& camera) {
  float w = width, h = height;
  if (fills) {
    const glm::vec3 scale = get_transform()->get_lossyScale();
    const float shape = picture ? float(picture->get_width()) / float(picture->get_height()) : w / h;
    const float high = 2 * camera.orthographicSize, wide = high * camera.get_aspect();
    // The larger height wins, so the view is covered without distortion: a view 20 wide and 10
    // high with a square picture gives 20 by 20. Dividing by the scale then cancels the one in the
    // world matrix.
    h = std::max(high, wide / shape);
    w = h * shape / scale.x;
    h /= scale.y;
  }
  drawPart(camera, {-w / 2, -h / 2, w, h}, color, picture);
}

MEMBERS(Image) { return {FIELD(picture), FIELD(color), FIELD(width), FIELD(height), FIELD(fills)}; }

}  // namespace dance
