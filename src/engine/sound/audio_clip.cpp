/*
 * Makes named clips from .wav and .mp3 files; both endings share one function, so readSound() must
 * tell the formats apart.
 */
#include "engine/sound/audio_clip.h"

#include "engine/asset.h"

namespace dance {

static Shared<Object> load(const std::string& name, Bytes file) {
  auto clip = make<AudioClip>(readSound(std::move(file)));
  clip->name = name;
  return clip;
}
static const AssetLoader wav{".wav", load}, mpeg{".mp3", load};

MEMBERS(AudioClip) { return {FIELD(name), READONLY(length), READONLY(samples), READONLY(frequency)}; }

}  // namespace dance
