// A view into the scene. In a scene file:
//
//   {"class": "Camera", "clear": "SolidColor", "color": [0.1, 0.1, 0.2, 1], "fieldOfView": 60, "depth": 0, "layers": -1}
//   {"class": "Camera", "clear": "DepthOnly", "orthographic": true, "orthographicSize": 360, "depth": 1, "layers": 32}
//
// The second one suits user interfaces: one unit is one pixel of a display 720 pixels high, with the origin at its centre.
// Screen points are in pixels from the lower left corner; z is the distance in front of the camera.
#pragma once
#include "engine/binding/bits.h"
#include "engine/component.h"
#include "engine/drawing/texture.h"

namespace dance {

class Renderer;

/// What a camera clears before it draws.
ENUM(CameraClear, SolidColor, DepthOnly, Nothing);

class Camera : public Component {
  PLAIN_CLASS(Camera, Component)
 public:
  Camera();
  ~Camera() override;

  int depth = 0;     // low numbers are drawn first
  Bits layers = -1;  // bit n: shows objects of layer n
  CameraClear clear = CameraClear::SolidColor;
  Color color{0, 0, 0, 1};
  bool orthographic = false;
  float orthographicSize = 5;  // half the height of what it sees
  float fieldOfView = 60;      // from bottom to top, in degrees
  float nearPlane = 0.3f, farPlane = 1000;
  Rect area{0, 0, 1, 1};        // the part of the target that it fills
  Shared<RenderTarget> target;  // null: the screen
  bool isMain = false;          // get_main prefers this camera

  /// Draws what it sees right now. Running cameras draw in every frame anyway.
  void Render();
  Vector3 WorldToScreen(Vector3 point) const;
  Vector3 ScreenToWorld(Vector3 point) const;
  Ray ScreenRay(Vector3 point) const;

  /// The running camera with `isMain`, or else the first one that draws onto the screen.
  static Camera* get_main();
  /// All running cameras, in the order of drawing. A new scene's cameras are already among them when its components wake.
  static std::vector<Camera*> all();

  /// The matrix from the world to the driver's clip space, whose edges are at -1 and 1.
  glm::mat4 toClip() const;
  float get_aspect() const;
  /// The area that it fills in its target: x, y, width and height in pixels.
  glm::vec4 pixels() const;
  /// What it draws, in order.
  std::vector<Renderer*> seen() const;
};

}  // namespace dance
