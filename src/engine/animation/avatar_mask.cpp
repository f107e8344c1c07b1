/*
 * Decides by path whether a mask includes a bone.
 */
#include "engine/animation/avatar_mask.h"

namespace dance {

bool AvatarMask::Moves(std::string_view path) const {
  return std::any_of(bones.begin(), bones.end(), [path](const std::string& bone) {
    // The slash keeps "Hips/Head" from matching "Hips/Headband", while "Hips/Head/Jaw" still
    // counts as below it.
    return path.starts_with(bone) && (bone.empty() || path.size() == bone.size() || path[bone.size()] == '/');
  });
}

FACADE(AvatarMask) { return {FIELD(name), FIELD(bones), CONSTRUCTOR()}; }

}  // namespace dance
