// Which bones a layer moves: those named and all below them. In a scene file:
//
//   {"class": "AvatarMask", "bones": ["Hips/Spine", "Hips/Head"]}
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

class AvatarMask : public Object {
  PLAIN_CLASS(AvatarMask, Object)
 public:
  std::string name;
  std::vector<std::string> bones;  // paths from the object that is animated
  bool Moves(std::string_view path) const;
};

}  // namespace dance
