// Cameras and sounds that the whole interface shares.
#pragma once
#include <map>

#include "engine/sound/audio_clip.h"
#include "engine/binding/map.h"
#include "engine/drawing/camera.h"
#include "engine/requests/web_request.h"
#include "engine/scene_object.h"
#include "engine/sound/audio_source.h"

namespace dance {

struct InterfaceAssets {
  CLASS(InterfaceAssets, void)
 public:
  /// The first running camera that sees the layer. It is kept until it is destroyed, even if it is switched off.
  static Camera* FindCameraForLayer(int layer);

  /// The volume of the sounds that PlaySound plays, 0 to 1; stored on the device.
  static float get_soundVolume();
  static void set_soundVolume(float value);
  /// Returns the source that plays it; null if nobody could hear it.
  static AudioSource* PlaySound(AudioClip* clip, float volume, float pitch);

  static Shared<WebRequest> OpenURL(std::string url);
  /// Returns a random number from `min` to `max`, both included.
  static int RandomRange(int min, int max);
  static std::string GetAtlasFolder(int langType);
  // These find nothing: the package has no pictures for other languages.
  static bool DetecteAllMultiLangAtlasPath(std::string szAtlasPath, Out<Shared<Map>> pathDic);
  static void DetecteAllMultiLangTexturePath(std::string szTexturePath, Out<Shared<Map>> pathDic);

 private:
  inline static Handle<SceneObject> mListener;
  inline static bool mLoaded = false;
  inline static float mGlobalVolume = 1;
  inline static std::map<int, Handle<Camera>> m_dicLayerCamera;
};

}  // namespace dance
