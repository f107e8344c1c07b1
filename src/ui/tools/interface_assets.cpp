/*
 * Finds cameras by layer, plays the interface's sounds at a stored volume and offers small helpers
 * for requests, random numbers and atlas folders. Its state is static and shared by all callers:
 * one camera per layer, the volume, and the object that carries the sound source. Each is filled
 * at its first use.
 */
#include "ui/tools/interface_assets.h"

#include <random>

#include "engine/preferences.h"
#include "foundation/log/client_log.h"

namespace dance {

// ---- cameras

Camera* InterfaceAssets::FindCameraForLayer(int layer) {
  HOTFIX_STATIC(FindCameraForLayer, layer);
  // A new layer gets an empty entry here, and if no camera matches, the next call searches again.
  // Layers are bits of a mask: layer 5 tests 1 << 5 = 32. Only the lowest five bits of the number
  // count for the shift, so 33 tests the same bit as 1.
  auto& known = m_dicLayerCamera[layer];
  if (!known)
    for (auto* camera : Camera::all())
      if (camera->layers & 1 << (layer & 31)) {
        known = camera;
        break;
      }
  return known.get();
}

// ---- sounds

float InterfaceAssets::get_soundVolume() {
  HOTFIX_STATIC(get_soundVolume);
  // The exchange sets the flag and returns its old value, so the preferences are read only once.
  if (!std::exchange(mLoaded, true)) mGlobalVolume = preferences::number("Sound", 1);
  return mGlobalVolume;
}
void InterfaceAssets::set_soundVolume(float value) {
  HOTFIX_STATIC(set_soundVolume, value);
  if (get_soundVolume() == value) return;  // compares with the stored volume, which this loads if necessary
  mGlobalVolume = value;
  preferences::set("Sound", value);
}

AudioSource* InterfaceAssets::PlaySound(AudioClip* clip, float volume, float pitch) {
  HOTFIX_STATIC(PlaySound, clip, volume, pitch);
  constexpr float silent = 0.01f;
  // The product decides: 0.5 * 0.1 = 0.05 is played, 0.05 * 0.1 = 0.005 is not.
  if (!clip || get_soundVolume() * volume <= silent) return nullptr;
  if (!mListener) {
    // The main camera's object is preferred, then that of the first camera in the list. The choice
    // stays while the object lives, even if another camera becomes the main one.
    auto* camera = Camera::get_main();
    if (!camera && !Camera::all().empty()) camera = Camera::all().front();
    if (camera) mListener = &camera->owner();
  }
  if (!mListener) return nullptr;
  auto* source = mListener->component<AudioSource>();
  if (!source) source = &mListener->add<AudioSource>();
  source->pitch = pitch;
  source->PlayOnce(clip, get_soundVolume() * volume);
  return source;
}

// ---- the rest

Shared<WebRequest> InterfaceAssets::OpenURL(std::string url) {
  HOTFIX_STATIC(OpenURL, url);
  try {
    return WebRequest::send({.url = url});
  } catch (const std::exception& failure) {
    // A failed start is logged and becomes null, so callers have to check the result.
    ClientLog::Instance->LogError(failure.what());
    return nullptr;
  }
}

int InterfaceAssets::RandomRange(int min, int max) {
  HOTFIX_STATIC(RandomRange, min, max);
  static std::minstd_rand numbers(std::random_device{}());
  // The distribution requires that min is not above max. A reversed range therefore returns min: 5
  // and 3 give 5.
  return min < max ? std::uniform_int_distribution(min, max)(numbers) : min;
}

std::string InterfaceAssets::GetAtlasFolder(int langType) {
  HOTFIX_STATIC(GetAtlasFolder, langType);
  constexpr const char* folders[] = {"", "English", "Vietnamese", "ChineseVesk"};
  // As an unsigned number, -1 becomes huge, so one comparison rejects negative values as well as
  // those from 4 up.
  return std::size_t(langType) < std::size(folders) ? folders[langType] : "";
}
bool InterfaceAssets::DetecteAllMultiLangAtlasPath(std::string szAtlasPath, Out<Shared<Map>> pathDic) {
  HOTFIX_STATIC(DetecteAllMultiLangAtlasPath, szAtlasPath, pathDic);
  // The caller gets a new map even though nothing is found, so it can be walked through without a
  // null check.
  pathDic.value = make<Map>();
  return false;
}
void InterfaceAssets::DetecteAllMultiLangTexturePath(std::string szTexturePath, Out<Shared<Map>> pathDic) {
  HOTFIX_STATIC(DetecteAllMultiLangTexturePath, szTexturePath, pathDic);
  pathDic.value = make<Map>();
}

MemberList InterfaceAssets::members() {
  return {METHOD(FindCameraForLayer),
          PROPERTY(soundVolume),
          METHOD(PlaySound, 1.f, 1.f),
          METHOD(OpenURL),
          METHOD(RandomRange),
          METHOD(GetAtlasFolder),
          METHOD(DetecteAllMultiLangAtlasPath),
          METHOD(DetecteAllMultiLangTexturePath),
          HIDDEN_FIELD(mLoaded),
          HIDDEN_FIELD(mGlobalVolume)};
}

}  // namespace dance
