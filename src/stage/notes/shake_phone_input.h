// Tells when the phone is shaken up or down. In scripts:
//
//   shake:add_shakePhoneEvent(function(force) ... end)
#pragma once
#include "luahost/script_class.h"

namespace dance {

/// The C++ part of the script component ShakePhoneInput. It has no script instance until InitFromLuaGet is called.
class ShakeSensor : public LuaBehaviour {
  CLASS(ShakeSensor, LuaBehaviour)
 public:
  using BackShakeForce = Callback<void(float f)>;

  float time = 1, timer = 0;  // seconds between two readings, and since the last one
  float old_y = 0, new_y = 0, offset_y = 0;
  float max_y = 0, min_y = 0;
  Handle<SceneObject> thisGo;

  void add_shakePhoneEvent(BackShakeForce value);
  void remove_shakePhoneEvent(BackShakeForce value);

  void Awake() override;
  void Update() override;

 private:
  Event<void(float)> shakePhoneEvent;
};

}  // namespace dance
