// A screen for fingers: 320 by 180, with one unit to the pixel and the origin at its centre.
#pragma once
#include <gtest/gtest.h>

#include "engine/drawing/input.h"
#include "engine/engine.h"
#include "engine/physics/collider.h"
#include "engine/system_facts.h"
#include "widgets/events/event_camera.h"

namespace dance {

class TouchedScreen : public testing::Test {
 protected:
  void SetUp() override {
    systemFacts.screenWidth = 320;
    systemFacts.screenHeight = 180;
    auto& eye = SceneObject::create("Camera");
    eye.get_transform()->set_localPosition({0, 0, -100});
    auto& camera = eye.add<Camera>();
    camera.orthographic = true;
    camera.orthographicSize = 90;
    eye.add<EventCamera>();
  }
  void TearDown() override {
    Engine::clear();
    input = {};
  }
  /// What the finger does there takes effect in the next frame, as from a window: at(&Input::press, 1, 0, 0).
  static void at(void (Input::*what)(std::int64_t, Vector2), std::int64_t finger, float x, float y) {
    window_.push_back([=] { (input.*what)(finger, {x + 160, y + 90}); });
  }

 private:
  inline static std::vector<std::function<void()>> window_;
  inline static const bool read_ = (Engine::at(Engine::Input, [] {
                                      for (auto& each : std::exchange(window_, {})) each();
                                    }), true);
};

}  // namespace dance
