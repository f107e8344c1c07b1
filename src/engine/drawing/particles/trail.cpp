/*
 * Keeps a queue of the object's recent positions and draws them as a ribbon that fades with age.
 * Unless byHand is set, LateUpdate first lets Advance append the current position, then Refresh
 * drops expired ones and sets the time from which draw measures ages.
 */
#include "engine/drawing/particles/trail.h"

#include "engine/clock.h"

namespace dance {

void Trail::Advance(double when) {
  const glm::vec3 at = get_transform()->get_position();
  if (!places_.empty() && places_.back().at == at) {
    if (places_.size() == 1) places_.back().when = when;  // the object hasn't moved off yet
    return;
  }
  places_.push_back({at, when});
}
void Trail::Refresh(double now) {
  now_ = now;
  while (!places_.empty() && !(now - places_.front().when < time)) places_.pop_front();
}
void Trail::LateUpdate() {
  if (byHand) return;
  Advance(gameClock.time);
  Refresh(gameClock.time);
}

void Trail::draw(const Camera& camera) {
  // A resting object's older places expire until fewer than two remain, and then nothing is drawn.
  if (places_.size() < 2) return;
  ribbon_.places.clear();
  for (auto& [at, when] : places_) {
    const float age = std::clamp(float(now_ - when) / time, 0.f, 1.f);
    ribbon_.places.push_back({at, std::lerp(startWidth, endWidth, age), {color.r, color.g, color.b, color.a * (1 - age)}});
  }
  submit(camera, glm::mat4(1), ribbon_.seenBy(camera), sharedMaterial ? *sharedMaterial : plain());
}

MEMBERS(Trail) {
  return {FIELD(time), FIELD(startWidth), FIELD(endWidth), FIELD(color), FIELD(byHand), METHOD(Clear), METHOD(Advance),
          METHOD(Refresh), READONLY(placeCount)};
}

}  // namespace dance
