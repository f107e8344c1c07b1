// A sound as its file holds it.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

class AudioClip : public Object {
  PLAIN_CLASS(AudioClip, Object)
 public:
  explicit AudioClip(Bytes file = {}) : file(std::move(file)) {}
  std::string name;
  const Bytes file;
};

}  // namespace dance
