/*
 * Turns a camera through six directions, renders each into a square target and encodes it as PNG,
 * then puts back the camera's rotation and settings. A component beside the camera triggers this:
 * its GUI callback only notes the click, and its update does the rendering.
 */
#include "tools/checks/cube_faces.h"

#include "engine/drawing/gui.h"
#include "engine/drawing/picture_files.h"
#include "engine/scene_object.h"

namespace dance {

std::vector<Bytes> cubeFaces(Camera& camera, int side) {
  const auto target = make<RenderTarget>(side, side);
  const auto picture = make<Picture>(side, side, PictureFormat::RGB24);
  auto& place = *camera.get_transform();
  const auto turned = place.get_rotation();
  // Holds copies, not references, so the old values outlast the changes below.
  const auto before = std::tuple(camera.target, camera.orthographic, camera.fieldOfView, camera.area);
  // At 90 degrees on a square target, each view ends where its neighbours begin, so six cover
  // everything.
  std::tie(camera.target, camera.orthographic, camera.fieldOfView, camera.area) = std::tuple(target, false, 90.f,
                                                                                             Rect(0, 0, 1, 1));

  std::vector<Bytes> faces;
  const Handle<RenderTarget> active = RenderTarget::get_active();
  // Pitch, then yaw: {90, 0} looks straight down for -Y, {0, 180} backwards for -Z.
  for (const Vector3 angles : {Vector3(0, -90), {90, 0}, {0, 180}, {0, 90}, {-90, 0}, {0, 0}}) {
    place.set_eulerAngles(angles);
    camera.Render();
    RenderTarget::set_active(target);
    picture->ReadTarget(0, 0, side, side);
    RenderTarget::set_active(active);
    faces.push_back(encodePng(*picture));
  }
  place.set_rotation(turned);
  std::tie(camera.target, camera.orthographic, camera.fieldOfView, camera.area) = before;
  return faces;
}

namespace {

/// A developer's button that takes the pictures. Nothing in the client stores them.
class RenderCameraToCubeMap : public Component {
  CLASS(RenderCameraToCubeMap, Component)
 public:
  RenderCameraToCubeMap() { HOTFIX_NEW(); }
  int iTextureSize = 1024;  // a face's width and height in pixels

  void OnGUI() override {
    HOTFIX(OnGUI);
    needGui();
    // OnGUI can run several times a frame, so a later call must not erase the click.
    wanted_ |= guiButton("Render!", {100, 100, 80, 40});
  }
  /// Renders here, and not while the GUI is being drawn.
  void Update() override {
    HOTFIX(Update);
    auto* camera = owner().component<Camera>();
    // Clears the request first, so a click without a camera is dropped, not kept.
    if (std::exchange(wanted_, false) && camera) cubeFaces(*camera, iTextureSize);
  }

 private:
  bool wanted_ = false;
};
MEMBERS(RenderCameraToCubeMap) { return {FIELD(iTextureSize), HIDDEN(OnGUI), HIDDEN(Update), HOST_CONSTRUCTOR}; }

}  // namespace
}  // namespace dance
