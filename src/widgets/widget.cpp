/*
 * Holds what the kinds of widgets share: pivot, material, texture and the way to their geometry.
 * Changes mark the widget; UpdateGeometry then has fill collect the quads from OnFill and shift
 * them by the pivot, and the lists are kept for the next time. Counters shared by all widgets
 * record when one changes, appears or goes.
 */
#include "widgets/widget.h"

#include "widgets/panel.h"

namespace dance {

Vector2 Widget::get_pivotOffset() const {
  const bool known = mPivot >= WidgetPivot::TopLeft && mPivot <= WidgetPivot::BottomRight;  // any other is the centre
  // This relies on the enum's order, three to a row: BottomRight is 8, so column 2 and row 2,
  // which gives (-1, 1).
  const int point = int(known ? mPivot : WidgetPivot::Center), column = point % 3, row = point / 3;
  return {-0.5f * float(column), 0.5f * float(row)};
}

void Widget::set_material(Shared<Material> material) {
  if (mMat == material) return;
  mMat = std::move(material);
  // A texture that was set earlier replaces the material's own, also for others that use the same
  // material.
  if (mMat && mTex) mMat->texture = mTex;
  MarkAsChanged();
}
Shared<Texture> Widget::get_mainTexture() {
  const auto material = get_material();
  return material && material->texture ? material->texture : mTex;
}
void Widget::set_mainTexture(Shared<Texture> texture) {
  mTex = std::move(texture);
  // get_material is virtual, so for a Sprite this changes the material of its atlas. mTex keeps
  // the texture for a material that comes later.
  if (const auto material = get_material()) material->texture = mTex;
  MarkAsChanged();
}

void Widget::MakePixelPerfect() {
  auto& at = *get_transform();
  const auto whole = [](Vector3 v) {
    return Vector3(std::nearbyint(v.x), std::nearbyint(v.y), std::nearbyint(v.z));
  };
  at.set_localPosition(whole(at.get_localPosition()));
  // Halves go to the even neighbour in the usual rounding mode: 2.5 becomes 2.
  const Vector3 size = whole(at.get_localScale());
  at.set_localScale({size.x, size.y, 1});
}

// The order differs from that of a quad's corners: here the left corner comes before the right
// one, in the top row and then in the bottom one.
std::array<glm::vec3, 4> Widget::worldCorners() {
  const glm::vec2 size = get_relativeSize(), corner = glm::vec2(get_pivotOffset()) * size;
  const auto at = [&](float right, float down) {
    return glm::vec3(get_transform()->worldMatrix() *
                     glm::vec4(corner + glm::vec2(right, -down) * size, 0, 1));
  };
  return {at(0, 0), at(1, 0), at(0, 1), at(1, 1)};
}

Panel* Widget::get_panel() const { return Panel::find(owner()); }

void Widget::OnEnable() {
  ++changes_;
  MarkAsChanged();
}
void Widget::OnDisable() {
  ++changes_;
  if (place_.panel) place_.panel->drop(*this);
}

void Widget::fill() {
  if (!points_)
    points_ = make<List<Vector3>>(), places_ = make<List<Vector2>>(), colors_ = make<List<Color>>();
  // Emptying the lists first matters because OnFill appends, and FilledSprite moves whatever
  // points it finds.
  points_->items.clear(), places_->items.clear(), colors_->items.clear();
  OnFill(points_, places_, colors_);
  const glm::vec2 offset = glm::vec2(get_pivotOffset()) * glm::vec2(get_relativeSize());
  // OnFill works with the top left corner at the origin, so the pivot is applied here, once for
  // every kind of widget. With the default centre pivot and size, points move by (-0.5, 0.5).
  for (auto& p : points_->items) p.x += offset.x, p.y += offset.y;
}

bool Widget::UpdateGeometry(Matrix, bool, bool) {
  if (!changed_) return false;
  place_.look = get_material();
  // Without a material the widget stays marked as changed, so it is filled by a later call when it
  // has one.
  if (!place_.look) return false;
  fill();
  changed_ = false;
  return true;
}

// This needs a panel to have been recorded in place_ already.
Matrix Widget::toPanel() { return get_transform()->matrixBelow(*present(place_.panel).get_transform()); }

void Widget::addQuad(Points& points, TexturePoints& places, Colors& colors, const Rect& square,
                     const Rect& texture, const Color& color) {
  // One entry goes to each list per corner, so the three stay parallel.
  for (const auto& [right, top] : {std::pair(1, 1), std::pair(1, 0), std::pair(0, 0), std::pair(0, 1)}) {
    points->items.push_back({square.x + float(right) * square.width, square.y + float(top) * square.height});
    places->items.push_back(
        {texture.x + float(right) * texture.width, texture.y + float(top) * texture.height});
    colors->items.push_back(color);
  }
}

void Widget::shareMaterial(const Widget& original, const CloneMap&) {
  // A clone uses the same material as its original, unless that one belongs to the original alone.
  if (!original.ownMaterial_) mMat = original.mMat;
}

MEMBERS(Widget) {
  return {PROPERTY(color),
          PROPERTY(alpha),
          PROPERTY(depth),
          PROPERTY(pivot),
          READONLY(pivotOffset),
          PROPERTY(material),
          PROPERTY(mainTexture),
          READONLY(keepMaterial),
          READONLY(relativeSize),
          READONLY(panel),
          FIELD(ignoredInBounds),
          METHOD(MakePixelPerfect),
          METHOD(MarkAsChanged),
          METHOD(OnFill),
          METHOD(UpdateGeometry),
          DESIGNED_FIELD(mColor),
          DESIGNED_FIELD(mDepth),
          DESIGNED_FIELD(mPivot),
          HIDDEN_FIELD(mMat),
          CLONED(shareMaterial),
          DESIGNED_FIELD(mTex)};
}

}  // namespace dance
