/*
 * Start fetches the renderer's material, and SetTextureIndex then scales and shifts its texture to
 * a single frame, so an index set before Start only logs an error.
 */
#include "foundation/scene/particle_texture_anim.h"

#include "engine/drawing/renderer.h"
#include "engine/scene_object.h"

namespace dance {

void ParticleTextureAnim::Start() {
  if (auto* renderer = owner().component<Renderer>()) m_Material = renderer->get_material();
}

void ParticleTextureAnim::SetTextureIndex(int index) {
  if (!m_Material || !xCount || !yCount) return engine_log::error("ParticleTextureAnim : m_Material is null!");
  const float columns = float(xCount), rows = float(yCount);
  if (maxCount) index %= maxCount;
  m_Material->scale = {1 / columns, 1 / rows};
  // With 4 columns and 2 rows, index 5 is column 1 of row 1, which gives the offset (0.25, -1).
  m_Material->offset = {float(index % xCount) / columns, -float(index / xCount + 1) / rows};
}

MEMBERS(ParticleTextureAnim) { return {FIELD(xCount), FIELD(yCount), FIELD(maxCount), METHOD(SetTextureIndex)}; }

}  // namespace dance
