/*
 * Assigns widgets to panels, keeps their vertices in one buffer for each panel, and draws them in
 * batches. `updateAll` runs the stages in order: `arrange` rebuilds the lists of widgets,
 * `prepareAll` and `readyAll` let widgets get ready, `fillAll` writes vertices, and `choose`
 * sorts, culls and groups what is left. `draw` later uploads what has changed and makes one call
 * for each group. The link between the stages is the `place_` of each widget, which records its
 * panel, its range of vertices and its sort keys.
 */
#include "widgets/panel.h"

#include <algorithm>

#include "engine/drawing/camera.h"
#include "engine/engine.h"
#include "engine/guard_call.h"
#include "widgets/pixels.h"

namespace dance {

namespace {

// True while `updateAll` asks, prepares and fills widgets. Steps that arrive in this time wait in
// `afterwards` until the end of the round.
bool filling = false;
std::vector<std::function<void()>> afterwards;

SceneObject& topOf(SceneObject& object) {
  auto* top = &object;
  while (top->parent()) top = top->parent();
  return *top;
}

}  // namespace

Panel* Panel::find(SceneObject& object) {
  // A disabled panel is passed over, and the search goes on above it.
  for (auto* o = &object; o; o = o->parent())
    if (auto* panel = o->component<Panel>(); panel && panel->get_enabled()) return panel;
  return &topOf(object).add<Panel>();
}

bool Panel::drawnBefore(SceneObject& one, SceneObject& other) {
  const auto depth = [](SceneObject& object) {
    int highest = std::numeric_limits<int>::min();
    // An object without widgets keeps the lowest int, and so comes before one that has widgets of
    // ordinary depth.
    for (auto* widget : object.componentsBelow<Widget>()) highest = std::max(highest, widget->get_depth());
    return highest;
  };
  if (const int a = depth(one), b = depth(other); a != b) return a < b;
  // Compares the paths to both objects from the top of the tree. A path lists the position of each object among its siblings.
  const auto way = [](SceneObject* object) {
    std::vector<std::ptrdiff_t> places;
    for (; object; object = object->parent()) {
      const auto& all = object->parent() ? object->parent()->children() : Engine::roots();
      places.insert(places.begin(), std::ranges::find(all, object) - all.begin());
    }
    return places;
  };
  // Vectors are compared entry by entry, and a shorter one comes first if the rest is equal: [0,
  // 2] is before [0, 2, 1], which is before [0, 3]. So a parent comes before its children.
  return way(&one) < way(&other);
}

void Panel::OnEnable() {
  Renderer::OnEnable();
  all_.push_back(this);
  ++Widget::changes_;
}

void Panel::OnDisable() {
  Renderer::OnDisable();
  std::erase(all_, this);
  ++Widget::changes_;
  // The widgets forget their ranges, which are about to be cleared, and are marked so that the
  // next panel that takes them fills them anew.
  for (auto* widget : std::exchange(widgets_, {}))
    if (widget) widget->place_ = {}, widget->changed_ = true;
  drawn_.clear(), following_.clear(), pieces_.clear(), shown_.clear(), vertices_.clear();
  used_ = 0;
}

// ---- which panel has which widgets

bool Panel::arrange() {
  static int seen = -1, arranged = -1;
  // As long as both counters stand where they did, the lists still hold and the tree needn't be
  // walked.
  if (seen == Widget::changes_ && arranged == SceneObject::arrangement) return false;
  // Only the lists are cleared. The vertices and the ranges in `place_` stay, so a widget that
  // comes back to the same panel needn't be filled again for that.
  for (auto* panel : all_) panel->widgets_.clear(), panel->following_.clear(), panel->sorted_ = false;
  for (auto* top : std::vector(Engine::roots())) collect(*top, nullptr);
  seen = Widget::changes_;  // includes the panels that `collect` has just made
  arranged = SceneObject::arrangement;
  return true;
}

void Panel::collect(SceneObject& object, Panel* panel) {
  if (!object.get_activeInHierarchy()) return;
  // Panels are looked for before any widget is taken, so the order of the components on one object
  // doesn't matter. `panel` is passed by value, so a panel found here holds for this object and
  // its children but not for its siblings.
  for (auto* c : object.components())
    if (c->running() && c->classInfo().is(classOf<Panel>())) panel = static_cast<Panel*>(c);
  // This goes by index because `find` may add a panel to this very object, and its list of
  // components then grows during the loop.
  for (std::size_t i = 0; i < object.components().size(); ++i) {
    auto* c = object.components()[i];
    if (!c->running() || !c->classInfo().is(classOf<Widget>())) continue;
    if (!panel) panel = find(object);
    panel->take(static_cast<Widget&>(*c));
  }
  for (auto* child : object.children()) collect(*child, panel);
}

void Panel::take(Widget& widget) {
  auto& place = widget.place_;
  if (place.panel != this) {
    // The old panel gets the room back in its count of used vertices, though the gap stays in its
    // buffer until it is packed. The empty place then forces a new range in this panel.
    if (place.panel) place.panel->used_ -= place.room;
    place = {};
    place.panel = this;
    widget.changed_ = true;
  }
  place.index = widgets_.size();
  widgets_.push_back(&widget);
  // `follows` is the index plus one, so 0 means that the widget isn't in the list. The first one
  // gets 1, and `drop` clears entry 0 for it.
  if (widget.followsFrames()) following_.push_back(&widget), place.follows = following_.size();
}

void Panel::drop(Widget& widget) {
  // Entries are set to null instead of erased, so the indexes of other widgets stay right and
  // loops that are running can go on. The comparison guards against a list that was cleared or
  // rebuilt in the meantime.
  if (widget.place_.index < widgets_.size() && widgets_[widget.place_.index] == &widget)
    widgets_[widget.place_.index] = nullptr;
  if (const auto place = widget.place_.follows; place && place <= following_.size())
    following_[place - 1] = nullptr;
  // `drawn_` still points to the widget, so it has to be rebuilt before it is used again.
  sorted_ = false;
  used_ -= widget.place_.room;
  widget.place_ = {};
}

std::span<Widget* const> Panel::widgets() {
  arrange();
  return widgets_;
}

// ---- what the widgets show

void Panel::prepareAll(bool asks) {
  // Usually only the widgets that follow frames are asked. After a request to ask all, the whole
  // list is used. `updateAll` lets them be asked in its first round only.
  const auto& asked = Widget::asked_ ? widgets_ : following_;
  if (asks)
    for (std::size_t i = 0; i < asked.size(); ++i)
      if (auto* w = asked[i])
        guardCallback(*w, [&] {
          if (w->OnUpdate()) w->changed_ = true, ++Widget::marks_;
        });
}

void Panel::readyAll() {
  // The size is checked again at each step, as a callback may drop widgets or clear the list.
  for (std::size_t i = 0; i < widgets_.size(); ++i)
    if (auto* w = widgets_[i]; w && w->changed_) guardCallback(*w, [&] { w->prepare(); });
}

void Panel::fillAll() {
  const Transform& at = *get_transform();
  const Matrix fromWorld = glm::inverse(at.worldMatrix());
  for (std::size_t i = 0; i < widgets_.size(); ++i) {
    Widget* const w = widgets_[i];
    if (!w) continue;
    // The counter is compared with the one stored at the last filling. It concerns moves below the
    // panel, so moving the panel itself doesn't count.
    const bool moved = w->get_transform()->movesBelow(at) != w->place_.moves;
    if (!w->changed_ && !moved) continue;
    bool filled = false;
    guardCallback(*w, [&] { filled = w->UpdateGeometry(fromWorld, moved, false); });
    if (i >= widgets_.size() || widgets_[i] != w) continue;  // filling it has disabled it, or moved it to another panel
    // New geometry may need another range. If only the place has changed, the existing points are
    // transformed again into the same range.
    if (filled)
      keep(*w);
    else if (w->place_.count)
      place(*w);
    w->place_.moves = w->get_transform()->movesBelow(at);  // a widget may adjust its place while it is filled
    changedLately_ = true;
  }
}

void Panel::keep(Widget& widget) {
  auto& place = widget.place_;
  // The shortest of the three lists decides, so none is read past its end. The count is then
  // rounded down to whole quads: 11 vertices become 8.
  const std::size_t filled =
      std::min({widget.points_->items.size(), widget.places_->items.size(), widget.colors_->items.size()});
  place.count = std::uint32_t(filled / 4 * 4);
  // A range only grows. A widget that shrinks keeps its room and can fill it again later without
  // moving.
  if (place.count > place.room) {
    // The widget moves to the end of the buffer, and leaves a gap. Once the buffer consists mostly of gaps, it is packed.
    used_ += place.count - place.room;
    place.first = std::uint32_t(vertices_.size());
    place.room = place.count;
    vertices_.resize(vertices_.size() + place.room);
  }
  this->place(widget);
  // With 3000 vertices in use, the buffer is packed once it is longer than 10096. The constant
  // keeps small panels from packing all the time.
  if (vertices_.size() > 2 * used_ + 4096) pack();
}

void Panel::pack() {
  std::vector<Vertex> packed;
  packed.reserve(used_);
  for (auto* w : widgets_) {
    if (!w) continue;
    auto& place = w->place_;
    const auto from = vertices_.begin() + place.first;
    place.first = std::uint32_t(packed.size());
    // The whole room is copied, including the part beyond `count`, so that `room` stays true. The
    // ranges now start elsewhere, which `choose` notices, and it then rebuilds the indices.
    packed.insert(packed.end(), from, from + place.room);
  }
  vertices_ = std::move(packed);
  changedFrom_ = 0, changedTo_ = std::uint32_t(vertices_.size());
}

void Panel::place(Widget& widget) {
  auto& place = widget.place_;
  const glm::mat4 matrix = widget.toPanel().values;
  placed_ = true;
  // The keys are compared and stored before the return for empty widgets, so those have a valid
  // place in the order too.
  if (place.z != matrix[3].z || place.depth != widget.mDepth) sorted_ = false;
  place.z = matrix[3].z;
  place.depth = widget.mDepth;
  if (!place.count) return;
  place.min = glm::vec2(std::numeric_limits<float>::max());
  place.max = -place.min;
  place.whole = true;
  // Adding 0.5 rounds instead of cutting off: 0.5 becomes 128. Clamping keeps the result within a
  // byte.
  const auto byte = [](float part) { return std::uint8_t(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); };
  for (std::uint32_t i = 0; i < place.count; ++i) {
    const Vector2 uv = widget.places_->items[i];
    const Color& color = widget.colors_->items[i];
    const glm::vec3 at = matrix * glm::vec4(glm::vec3(widget.points_->items[i]), 1);
    vertices_[place.first + i] = {at, uv, {byte(color.r), byte(color.g), byte(color.b), byte(color.a)}};
    place.min = glm::min(place.min, glm::vec2(at));
    place.max = glm::max(place.max, glm::vec2(at));
    // One vertex with a uv outside 0 to 1 is enough to make this false. Such widgets don't share a
    // draw call with the others.
    place.whole = place.whole && uv.x >= 0 && uv.x <= 1 && uv.y >= 0 && uv.y <= 1;
  }
  // A `changedTo_` of 0 means that nothing is waiting for upload. Otherwise the ranges are joined
  // with all that lies between them: 40 to 80 and 8 to 16 become 8 to 80.
  changedFrom_ = changedTo_ ? std::min(changedFrom_, place.first) : place.first;
  changedTo_ = std::max(changedTo_, place.first + place.count);
}

void Panel::afterFilling(std::function<void()> step) {
  if (filling)
    afterwards.push_back(std::move(step));
  else
    step();
}

void Panel::updateAll() {
  // Filling one widget may change others: a font that makes room for new characters moves the rest. And the pictures of a text
  // should appear in the same frame as the text.
  constexpr int rounds = 4;
  static int done = -1;               // Widget::marks_ when all widgets were last filled
  static std::uint32_t standing = 0;  // how often objects other than panels had moved at that time
  for (auto* panel : all_) panel->changedLately_ = false;
  for (int round = 0; round < rounds; ++round) {
    const bool arranged = arrange();
    // Callbacks may remove panels or add new ones, so the round works on a copy of handles and
    // skips those that have become null.
    const std::vector<Handle<Panel>> panels(all_.begin(), all_.end());
    filling = true;
    for (auto& panel : panels)
      if (panel) panel->prepareAll(round == 0);
    Widget::asked_ = false;
    // While only panels move, as when lists scroll, there is nothing to fill.
    const auto moves = [&] {
      std::uint32_t others = Transform::allMoves();
      // If 20 of 50 moves were made by panels, 30 remain. When a list scrolls five times, 55 less
      // 25 is still 30, and the round can end.
      for (auto* panel : all_) others -= panel->get_transform()->ownMoves();
      return others;
    };
    const int marks = Widget::marks_;
    if (!arranged && marks == done && moves() == standing) {
      filling = false;
      break;
    }
    for (auto& panel : panels)
      if (panel) panel->readyAll();
    // Both values are taken after preparing but before filling. Marks made by `prepare` are dealt
    // with in this round, while changes made during filling cause another one.
    done = Widget::marks_;
    standing = moves();
    for (auto& panel : panels)
      if (panel) panel->fillAll();
    filling = false;
    // `filling` is already false, so a step may change widgets, and a step that it passes to
    // `afterFilling` runs at once. The next round picks up the changes.
    for (auto& step : std::exchange(afterwards, {})) guardCall(step);
  }
  // Steps of the last round may have changed the tree, and `choose` must not work with outdated
  // lists.
  arrange();
  for (auto* panel : all_) panel->choose();
}

// ---- drawing

void Panel::choose() {
  if (!sorted_) {
    drawn_.clear();
    for (auto* w : widgets_)
      if (w) drawn_.push_back({{}, {}, w});
    // `drawn_` was filled in the order of the tree, and a stable sort keeps that order where z and
    // depth are equal.
    std::stable_sort(drawn_.begin(), drawn_.end(), [](const Drawn& a, const Drawn& b) {
      const auto &one = a.widget->place_, &other = b.widget->place_;
      return one.z != other.z ? one.z > other.z : a.widget->mDepth < b.widget->mDepth;
    });
    sorted_ = placed_ = true;
  }
  // The bounds are copied only after a widget was placed or the list was rebuilt. Culling then
  // reads them without visiting each widget.
  if (std::exchange(placed_, false))
    for (auto& each : drawn_) each.min = each.widget->place_.min, each.max = each.widget->place_.max;
  constexpr float leastAlpha = 0.001f;
  const glm::vec2 center(clipRange.x, clipRange.y), half(clipRange.z / 2, clipRange.w / 2),
      low = center - half, high = center + half;
  const bool clips = clipping != PanelClipping::None;
  static std::vector<std::pair<std::uint32_t, std::uint32_t>> seen;
  seen.clear(), pieces_.clear();
  layers_ = 0;
  std::uint32_t count = 0;
  for (const auto& [min, max, w] : drawn_) {
    // A clip rectangle of width 400 around 0 reaches from -200 to 200. A widget that starts at 200
    // only touches it and is left out.
    if (clips && (max.x <= low.x || min.x >= high.x || max.y <= low.y || min.y >= high.y)) continue;
    const auto& place = w->place_;
    if (!place.count || !place.look || w->mColor.a < leastAlpha) continue;
    const int layer = w->owner().get_layer() & 31;
    const std::uint32_t indices = place.count / 4 * 6;
    // A widget is compared with the last piece only. Joining an earlier one would draw it before
    // the widgets in between and break the order.
    if (pieces_.empty() || pieces_.back().layer != layer || pieces_.back().whole != place.whole ||
        !pieces_.back().look->looksLike(*place.look))
      pieces_.push_back({place.look, layer, place.whole, count, 0});
    pieces_.back().count += indices;
    count += indices;
    layers_ |= 1 << layer;
    seen.emplace_back(place.first, place.count);
  }
  // The pieces are made anew each time, since looks and layers may change while the ranges stay.
  // The indices depend on the ranges alone.
  if (seen == shown_) return;
  shown_ = seen;
  indices_.clear();
  for (const auto& [first, size] : shown_)
    for (std::uint32_t quad = first; quad < first + size; quad += 4)
      for (const std::uint32_t corner : {0, 1, 2, 0, 2, 3}) indices_.push_back(quad + corner);
  indicesChanged_ = true;
}

void Panel::upload() {
  // This has to be read before `layout_()` is called, so that the attributes are described only on
  // first use.
  const bool made = bool(layout_);
  glBindVertexArray(layout_());
  glBindBuffer(GL_ARRAY_BUFFER, data_());
  if (!made) {
    const auto input = [](GLuint place, GLint size, GLenum type, std::size_t at) {
      glEnableVertexAttribArray(place);
      // Bytes are normalised, so the shader receives 255 as 1.
      glVertexAttribPointer(place, size, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                            reinterpret_cast<const void*>(at));
    };
    input(0, 3, GL_FLOAT, offsetof(Vertex, position));
    input(2, 2, GL_FLOAT, offsetof(Vertex, uv));
    input(3, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
  }
  const auto size = [](std::size_t vertices) { return GLsizeiptr(vertices * sizeof(Vertex)); };
  // The waiting range is reset in either case, as a new size uploads everything. It is cut to the
  // present length because the buffer may have been cleared since the range was noted.
  const std::uint32_t from = std::exchange(changedFrom_, 0),
                      to = std::min(std::exchange(changedTo_, 0), std::uint32_t(vertices_.size()));
  if (vertices_.size() != uploaded_) {
    glBufferData(GL_ARRAY_BUFFER, size(vertices_.size()), vertices_.data(), GL_DYNAMIC_DRAW);
    uploaded_ = std::uint32_t(vertices_.size());
  } else if (from < to) {
    glBufferSubData(GL_ARRAY_BUFFER, size(from), size(to - from), vertices_.data() + from);
  }
  if (std::exchange(indicesChanged_, false)) {
    // The vertex array remembers this binding, so it must be bound at this point. Drawing then
    // only has to bind the vertex array.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, order_());
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices_.size() * sizeof(indices_[0])), indices_.data(),
                 GL_DYNAMIC_DRAW);
  }
}

/// The panel's place with its origin moved onto a whole pixel. This keeps texts sharp wherever a list has stopped.
static glm::mat4 onPixels(const Camera& camera, glm::mat4 place) {
  if (!camera.orthographic) return place;
  const Vector3 at = camera.WorldToScreen(glm::vec3(place[3]));
  // Only the origin is moved. Rotation, scale and the distance from the camera stay as they are.
  place[3] = glm::vec4(glm::vec3(camera.ScreenToWorld({nearestPixel(at.x), nearestPixel(at.y), at.z})), 1);
  return place;
}

void Panel::draw(const Camera& camera) {
  if (pieces_.empty()) return;
  const glm::mat4 place = onPixels(camera, get_transform()->worldMatrix());
  Look look;
  if (clipping != PanelClipping::None) {
    const glm::vec2 half(clipRange.z / 2, clipRange.w / 2);
    // An empty rectangle shows nothing, and would lead to a division by zero below.
    if (half.x <= 0 || half.y <= 0) return;
    constexpr float hard = 1e5f;
    const auto steepness = [&](float side, float soft) {
      // A half width of 200 with a soft edge of 40 gives 5. Without a soft edge, a very large
      // value takes the place of a division by zero.
      return clipping == PanelClipping::SoftClip && soft > 0 ? side / soft : hard;
    };
    // Offset and scale map the rectangle to -1 to 1. With centre 100 and width 400, x = 300 gives
    // 300 / 200 - 100 / 200 = 1.
    look.clip = {-clipRange.x / half.x, -clipRange.y / half.y, 1 / half.x, 1 / half.y};
    look.softness = {steepness(half.x, clipSoftness.x), steepness(half.y, clipSoftness.y)};
  }
  upload();
  for (const auto& piece : pieces_) {
    // The shift binds more tightly than `&`, so this tests the bit of the piece's layer.
    if (!(camera.layers & 1 << piece.layer)) continue;
    look.whole = piece.whole;
    use(camera, place, *piece.look,
        piece.look->shader ? *piece.look->shader : *plain().shader, look);
    glEnable(GL_BLEND);  // whatever the shader says: edges fade, and pictures have holes
    glDepthMask(GL_FALSE);
    glBindVertexArray(layout_());
    glDrawElements(GL_TRIANGLES, GLsizei(piece.count), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(piece.first * sizeof(indices_[0])));
  }
}

// ---- the clip rectangle

Panel::Edges Panel::inner() const {
  const glm::vec2 center(clipRange.x, clipRange.y);
  glm::vec2 half(clipRange.z / 2, clipRange.w / 2);
  if (clipping == PanelClipping::SoftClip) half -= glm::vec2(clipSoftness);
  return {center - half, center + half};
}

bool Panel::IsVisible(Vector3 point) const {
  if (clipping == PanelClipping::None) return true;
  const glm::vec3 at = get_transform()->InverseTransformPoint(point);
  return std::abs(at.x - clipRange.x) <= clipRange.z / 2 && std::abs(at.y - clipRange.y) <= clipRange.w / 2;
}

bool Panel::IsVisible(Widget* widget) const {
  if (clipping == PanelClipping::None) return true;
  glm::vec2 min(std::numeric_limits<float>::max()), max = -min;
  // The corners are boxed in the panel's space, so a rotated widget may count as visible when only
  // its box touches the rectangle.
  for (const glm::vec3& corner : present(widget).worldCorners()) {
    const glm::vec2 at = glm::vec3(get_transform()->InverseTransformPoint(corner));
    min = glm::min(min, at), max = glm::max(max, at);
  }
  return max.x >= clipRange.x - clipRange.z / 2 && min.x <= clipRange.x + clipRange.z / 2 &&
         max.y >= clipRange.y - clipRange.w / 2 && min.y <= clipRange.y + clipRange.w / 2;
}

Vector3 Panel::ConstrainOffset(Vector2 min, Vector2 max) const {
  const auto way = [](float low, float high, float from, float to) {
    // In a window from 0 to 100, a rectangle from -20 to 30 moves by 20, and one from 90 to 130 by
    // -30. One from 10 to 150 is too large and moves by -10, which closes the gap at the low end.
    const bool larger = high - low > to - from;
    if (larger ? low > from : low < from) return from - low;
    if (larger ? high < to : high > to) return to - high;
    return 0.f;
  };
  const Edges window = inner();
  return {way(min.x, max.x, window.min.x, window.max.x), way(min.y, max.y, window.min.y, window.max.y)};
}

Vector4 Panel::EdgeGaps(Bounds content) const {
  const Edges window = inner();
  const Vector3 min = content.get_min(), max = content.get_max();
  return {min.x - window.min.x, max.y - window.max.y, max.x - window.max.x, min.y - window.min.y};
}

void Panel::SavePlace() {
  savedPosition_ = get_transform()->get_localPosition();
  savedRange_ = clipRange;
}
void Panel::RestorePlace() {
  get_transform()->set_localPosition(savedPosition_);
  clipRange = savedRange_;
}

MEMBERS(Panel) {
  return {FIELD(clipping), FIELD(clipRange), FIELD(clipSoftness), OVERLOAD(IsVisible, Vector3), OVERLOAD(IsVisible, Widget*),
          METHOD(ConstrainOffset), METHOD(EdgeGaps), METHOD(SavePlace), METHOD(RestorePlace)};
}

// Registers the update during static initialisation, so no other code has to call it.
static const bool updates = (Engine::at(Engine::Widgets, Panel::updateAll), true);

}  // namespace dance
