/*
 * Moves and ages particles in the object's space, adds new ones at an even rate, and draws them as
 * squares that face the camera. Update removes the dead first, which makes room for those that
 * bear adds. All systems share one sum of particles, so count has to follow whatever changes the
 * number in particles_.
 */
#include "engine/drawing/particles/particle_system.h"

#include "engine/chance.h"
#include "engine/clock.h"
#include "engine/drawing/camera.h"

namespace dance {

void ParticleSystem::Play() {
  // Only a finished round starts over; after Stop in mid-round, time_ and due_ go on from where
  // they were.
  if (!loop && time_ >= startDelay + duration) time_ = due_ = 0;
  playing_ = true;
}
void ParticleSystem::Restart() {
  Clear();
  time_ = due_ = 0;
  playing_ = true;
}
void ParticleSystem::OnEnable() {
  Renderer::OnEnable();
  if (playOnAwake) Restart();
}

void ParticleSystem::Update() {
  const float delta = gameClock.delta;
  for (auto& p : particles_) p.age += delta, p.position += p.way * delta;
  std::erase_if(particles_, [](const Particle& p) { return !(p.age < p.life); });
  count();
  if (!playing_) return;

  // New particles are due only for the part of this step between `before` and `until`. With a
  // delay of 0.5, a step from 0.4 to 0.6 counts for 0.1 seconds.
  const float before = std::max(time_, startDelay);
  time_ += delta;
  const float until = loop ? time_ : std::min(time_, startDelay + duration);
  if (!(until > before)) {
    if (!loop && time_ > startDelay) playing_ = false;
    return;
  }
  // The cap keeps a long frame or a huge rate from making the loop below run for long.
  if (const float more = (until - before) * rate; more > 0) due_ += std::min(more, float(room()));
  // Each particle gets the age it would have if born on time. With 2.5 due at rate 10 the ages are
  // 0.15 and 0.05 seconds, and 0.5 stays due for the next update.
  for (int born = int(due_); born > 0; --born) bear((--due_) / rate);
  count();
}

/// How many particles the system may have. The limits keep frames short, however many particles and systems scripts ask for.
int ParticleSystem::room() const {
  constexpr int most = 100'000, mostOfAll = 300'000;
  // The sum without counted_ is what the other systems hold: if that is 250,000, this one may have
  // 50,000 at most. It stays right while bear adds particles that aren't counted yet.
  return std::clamp(maxParticles, 0, std::min(most, mostOfAll - sum_ + counted_));
}
void ParticleSystem::count() {
  sum_ += int(particles_.size()) - counted_;
  counted_ = int(particles_.size());
}

void ParticleSystem::bear(float age) {
  // A particle that would already have outlived its time is left out.
  if (int(particles_.size()) >= room() || !(age < startLifetime)) return;
  // Directions are spread evenly over the cap that `spread` cuts out of a sphere.
  const float up = chance::between(std::cos(glm::radians(std::clamp(spread, 0.f, 180.f))), 1.f);
  // The height `up` is chosen evenly, not the angle, as equal slices of a sphere's height have
  // equal areas. `out` is the radius at that height: 0.8 for 0.6.
  const float turn = chance::between(0, glm::two_pi<float>()), out = std::sqrt(std::max(0.f, 1 - up * up));
  const glm::vec3 way = glm::vec3(out * std::cos(turn), up, out * std::sin(turn)) * startSpeed;
  // It starts as far out as it would have flown by this age, so particles of one frame don't leave
  // in a clump.
  particles_.push_back({way * age, way, age, startLifetime, startSize});
}

void ParticleSystem::draw(const Camera& camera) {
  if (particles_.empty()) return;
  const auto& view = *camera.get_transform();
  const glm::vec3 right = view.get_right(), up = view.get_up();
  const glm::mat4 place = get_transform()->worldMatrix();

  const std::size_t corners = particles_.size() * 4;
  mesh_->vertices.clear(), mesh_->colors.clear();
  static constexpr glm::vec2 corner[] = {{-0.5f, -0.5f}, {-0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, -0.5f}};
  for (auto& p : particles_) {
    const glm::vec3 middle = place * glm::vec4(p.position, 1);
    Color color = startColor;
    // Fades evenly to nothing: at age 0.2 of 0.8, three quarters of the alpha are left.
    color.a *= 1 - p.age / p.life;
    for (const auto& c : corner) {
      mesh_->vertices.push_back(middle + (right * c.x + up * c.y) * p.size);
      mesh_->colors.push_back(color);
    }
  }
  // These lists are alike for each square, so only missing entries are added, and the surplus is
  // cut off below. The second square begins at vertex 4 and has the triangles 4, 5, 6 and 4, 6, 7.
  while (mesh_->uv.size() < corners) {
    const int first = int(mesh_->uv.size());
    for (const auto& c : corner) mesh_->uv.push_back({c.x + 0.5f, c.y + 0.5f}), mesh_->normals.push_back({0, 0, -1});
    for (const int i : {0, 1, 2, 0, 2, 3}) mesh_->triangles.push_back(first + i);
  }
  mesh_->triangles.resize(particles_.size() * 6);
  mesh_->uv.resize(corners), mesh_->normals.resize(corners);
  mesh_->Apply();
  // The corners are already in the world, hence the identity matrix.
  submit(camera, glm::mat4(1), *mesh_, sharedMaterial ? *sharedMaterial : plain());
}

MEMBERS(ParticleSystem) {
  return {FIELD(duration), FIELD(loop), FIELD(startDelay), FIELD(rate), FIELD(startLifetime), FIELD(startSpeed),
          FIELD(startSize), FIELD(spread), FIELD(startColor), FIELD(maxParticles), FIELD(playOnAwake), METHOD(Play),
          METHOD(Stop), METHOD(Clear), METHOD(Restart), READONLY(isPlaying), READONLY(particleCount)};
}

}  // namespace dance
