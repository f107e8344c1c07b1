/*
 * Reads and writes the camera's field of view and the source's volume, which current() and show()
 * in the header pass on to. Each component is looked up at first use and kept in a handle.
 */
#include "ui/motion/tweens/number_tweens.h"

#include "ui/motion/tweens/tween_members.h"
#include "foundation/log/client_log.h"

namespace dance {

MEMBERS(TweenPannelClip) { return {FIELD(panel), HOST_CONSTRUCTOR}; }

Camera* TweenFOV::get_cachedCamera() {
  HOTFIX(get_cachedCamera);
  if (!camera_) camera_ = owner().component<Camera>();
  return camera_;
}
float TweenFOV::get_fov() {
  HOTFIX(get_fov);
  const auto* camera = get_cachedCamera();
  return camera ? camera->fieldOfView : 0;
}
void TweenFOV::set_fov(float value) {
  HOTFIX(set_fov, value);
  if (auto* camera = get_cachedCamera()) camera->fieldOfView = value;
}

MEMBERS(TweenFOV) { return {READONLY(cachedCamera), PROPERTY(fov), HOST_CONSTRUCTOR}; }

AudioSource* TweenVolume::get_audioSource() {
  HOTFIX(get_audioSource);
  if (!source_) source_ = firstBelow<AudioSource>();
  if (source_) return source_;
  ClientLog::Instance->LogError("TweenVolume needs an AudioSource to work with");
  // start() asks for the current volume after begin() has enabled the tween, so without a source
  // it stays off.
  set_enabled(false);
  return nullptr;
}
float TweenVolume::get_volume() {
  HOTFIX(get_volume);
  const auto* source = get_audioSource();
  return source ? source->volume : 0;
}
void TweenVolume::set_volume(float value) {
  HOTFIX(set_volume, value);
  auto* source = get_audioSource();
  if (!source) return;
  source->volume = value;
  // A volume of 0.01 or less turns the source off; a fade from 0 turns it on at the first step
  // above that.
  source->set_enabled(value > 0.01f);
}

MEMBERS(TweenVolume) { return {READONLY(audioSource), PROPERTY(volume), HOST_CONSTRUCTOR}; }

}  // namespace dance
