// Where in the scene a sound comes from.
#pragma once
#include "engine/component.h"

namespace dance {

class AudioSource : public Component {
  PLAIN_CLASS(AudioSource, Component)
 public:
  float volume = 1, pitch = 1;
};

}  // namespace dance
