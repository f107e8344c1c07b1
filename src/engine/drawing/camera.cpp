/*
 * Turns camera settings into matrices, converts points between the world and the screen, and draws
 * the scene through a camera. Cameras enter a shared list when constructed and leave it when
 * destroyed; all() filters and sorts a copy of it, from which get_main chooses. Render sets up the
 * target and its area, then draws the renderers that seen() has collected and sorted. Drawing
 * area, aspect and point conversion all rest on pixels(), so they agree about where the picture
 * lies.
 */
#include "engine/drawing/camera.h"

#include <glm/gtc/matrix_transform.hpp>

#include <algorithm>

#include "engine/drawing/renderer.h"
#include "engine/engine.h"
#include "engine/system_facts.h"

namespace dance {

namespace {
std::vector<Camera*> views;

/// The matrix from the world to the camera's space. It leaves out the camera's scale.
glm::mat4 toView(const Transform& at) {
  // The result first moves the world by the negated position and then turns it. For an unrotated
  // camera at z = -10, the world's origin gets z = 10.
  const glm::mat4 turn = glm::mat4_cast(glm::inverse(glm::quat(at.get_rotation())));
  return glm::translate(turn, -glm::vec3(at.get_position()));
}

// running() is checked right before each call, so a component that an earlier callback has
// disabled is skipped.
void tell(const SceneObject& object, void (Component::*moment)()) {
  for (std::size_t i = 0; i < object.components().size(); ++i)  // a component may add others
    if (auto* c = object.components()[i]; c->running()) guardCallback(*c, [&] { (c->*moment)(); });
}
}  // namespace

Camera::Camera() { views.push_back(this); }
Camera::~Camera() { std::erase(views, this); }

std::vector<Camera*> Camera::all() {
  auto list = views;
  std::erase_if(list, [](auto* c) { return !c->alive() || !c->get_enabled() || !c->owner().get_activeInHierarchy(); });
  // Cameras of equal depth keep the order in which they were constructed.
  std::stable_sort(list.begin(), list.end(), [](auto* a, auto* b) { return a->depth < b->depth; });
  return list;
}

// A camera with isMain wins even if it draws into a texture. Null if there is neither such a
// camera nor one for the screen.
Camera* Camera::get_main() {
  Camera* first = nullptr;
  for (auto* c : all()) {
    if (c->isMain) return c;
    if (!first && !c->target) first = c;
  }
  return first;
}

glm::vec4 Camera::pixels() const {
  const float width = float(target ? target->get_width() : systemFacts.screenWidth);
  const float height = float(target ? target->get_height() : systemFacts.screenHeight);
  // The area is in fractions of the target: {0.5, 0, 0.5, 1} on 1280 x 720 pixels gives {640, 0,
  // 640, 720}.
  return {area.x * width, area.y * height, area.width * width, area.height * height};
}

float Camera::get_aspect() const {
  const auto p = pixels();
  return p.w > 0 ? p.z / p.w : 1;
}

glm::mat4 Camera::toClip() const {
  const float aspect = get_aspect(), size = orthographicSize;
  const glm::mat4 lens = orthographic ? glm::orthoLH_NO(-size * aspect, size * aspect, -size, size, nearPlane, farPlane)
                                      : glm::perspectiveLH_NO(glm::radians(fieldOfView), aspect, nearPlane, farPlane);
  return lens * toView(*get_transform());
}

Vector3 Camera::WorldToScreen(Vector3 point) const {
  const glm::vec4 place(glm::vec3(point), 1), clip = toClip() * place;
  // This is the distance in view space, not the depth after projection, as ScreenToWorld expects
  // it in z.
  const float distance = (toView(*get_transform()) * place).z;
  const auto p = pixels();
  // Behind a perspective camera w is negative, which mirrors the point. ScreenToWorld mirrors it back.
  const glm::vec2 at = clip.w != 0 ? glm::vec2(clip) / clip.w : glm::vec2(0);
  return {p.x + (at.x + 1) / 2 * p.z, p.y + (at.y + 1) / 2 * p.w, distance};
}

Vector3 Camera::ScreenToWorld(Vector3 point) const {
  const auto p = pixels();
  // In doubles, as floats would put whole coordinates just below their value. If the area has no size, its middle counts.
  const auto part = [](double at, double size) { return size > 0 ? at / size * 2 - 1 : 0; };
  const glm::dvec2 at(part(point.x - p.x, p.z), part(point.y - p.y, p.w));
  // Half the visible height at this distance: with 60 degrees and z = 10 it is tan(30°) * 10,
  // about 5.77. An orthographic view has the same height everywhere.
  const double half = orthographic ? orthographicSize : std::tan(glm::radians(fieldOfView) / 2) * point.z;
  const double aspect = p.w > 0 ? double(p.z) / p.w : 1;
  const glm::vec4 seen(float(at.x * half * aspect), float(at.y * half), point.z, 1);
  return glm::vec3(glm::inverse(toView(*get_transform())) * seen);
}

Ray Camera::ScreenRay(Vector3 point) const {
  // Two points under the same pixel, one unit of depth apart, give the direction for both kinds of
  // lens.
  const glm::vec3 start = ScreenToWorld({point.x, point.y, nearPlane}), end = ScreenToWorld({point.x, point.y, nearPlane + 1});
  return {start, glm::normalize(end - start)};
}

std::vector<Renderer*> Camera::seen() const {
  struct Entry {
    int queue;
    float distance;
    Renderer* renderer;
  };
  constexpr int seenThrough = 2501;  // from this queue on, whatever is behind a surface has to be drawn first
  const glm::mat4 view = toView(*get_transform());
  std::vector<Entry> entries;
  for (auto* r : Renderer::all())
    if (layers & r->layers()) {
      const int queue = r->queue();
      // Column 3 of the world matrix is the object's origin, so the order ignores how far its
      // surfaces extend.
      const float distance = (view * r->get_transform()->worldMatrix()[3]).z;
      // At distances 5 and 20, queue 2000 draws 5 first; queue 3000 compares -5 with -20 and draws
      // 20 first.
      entries.push_back({queue, queue < seenThrough ? distance : -distance, r});  // hidden surfaces cost least when drawn last
    }
  std::stable_sort(entries.begin(), entries.end(), [](const Entry& a, const Entry& b) {
    return a.queue != b.queue ? a.queue < b.queue : a.distance < b.distance;
  });
  std::vector<Renderer*> list;
  for (auto& each : entries) list.push_back(each.renderer);
  return list;
}

void Camera::Render() {
  gl::needContext();
  const Handle<RenderTarget> before = RenderTarget::get_active();
  RenderTarget::set_active(target);
  const auto p = pixels();
  glViewport(GLint(p.x), GLint(p.y), GLsizei(p.z), GLsizei(p.w));
  // glClear ignores the viewport. Without the scissor it would wipe the whole target, including
  // what other cameras drew beside this area.
  glEnable(GL_SCISSOR_TEST);
  glScissor(GLint(p.x), GLint(p.y), GLsizei(p.z), GLsizei(p.w));
  // glClear leaves the depth buffer alone while depth writing is off, and an earlier draw may have
  // turned it off.
  glDepthMask(GL_TRUE);
  glClearColor(color.r, color.g, color.b, color.a);
  if (clear != CameraClear::Nothing)
    glClear(GL_DEPTH_BUFFER_BIT | (clear == CameraClear::SolidColor ? GL_COLOR_BUFFER_BIT : 0));
  glDisable(GL_SCISSOR_TEST);
  glDisable(GL_CULL_FACE);
  glFrontFace(GL_CW);
  glEnable(GL_DEPTH_TEST);
  glDepthFunc(GL_LEQUAL);
  // The target's alpha records how much of it is covered, so that the picture can be shown over something else.
  glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  for (auto* r : seen()) {
    tell(r->owner(), &Component::BeforeDrawn);
    // Checked only now because BeforeDrawn may have disabled the renderer.
    if (r->running()) guardCallback(*r, [&] { r->draw(*this); });
  }
  tell(owner(), &Component::AfterDrawing);
  RenderTarget::set_active(before);
}

MEMBERS(Camera) {
  return {FIELD(depth), FIELD(layers), FIELD(clear), FIELD(color), FIELD(orthographic), FIELD(orthographicSize),
          FIELD(fieldOfView), FIELD(nearPlane), FIELD(farPlane), FIELD(area), FIELD(target), FIELD(isMain), READONLY(aspect),
          READONLY(main), METHOD(Render), METHOD(WorldToScreen), METHOD(ScreenToWorld), METHOD(ScreenRay)};
}

}  // namespace dance
