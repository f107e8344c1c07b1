// Small pictures that are born at an even rate, fly straight on, and fade: sparks, stars, dust. In a scene file:
//
//   {"class": "ParticleSystem", "rate": 40, "startSpeed": 120, "startSize": 16, "startLifetime": 0.8, "spread": 180,
//    "sharedMaterial": {"class": "Material", "shaderName": "Unlit/Transparent Colored", "texture": "@star.png"}}
//
// They move with their object, but keep their size whatever its scale.
#pragma once
#include "engine/drawing/renderer.h"

namespace dance {

class ParticleSystem : public Renderer {
  PLAIN_CLASS(ParticleSystem, Renderer)
 public:
  float duration = 5;      // how long a round of new particles lasts, in seconds
  bool loop = true;        // one round after another
  float startDelay = 0;    // before the first round
  float rate = 10;         // particles per second
  float startLifetime = 1;  // how long each particle lives, in seconds
  float startSpeed = 1, startSize = 1;
  float spread = 20;  // how far directions may lean from the object's upward axis, in degrees; 180: anywhere
  Color startColor{1, 1, 1, 1};
  int maxParticles = 1000;
  bool playOnAwake = true;  // begins again whenever the object becomes active

  /// Goes on after Stop. If the system doesn't loop, and its only round is over, it begins again.
  void Play();
  /// Makes no new particles; the existing ones fly on.
  void Stop() { playing_ = false; }
  void Clear() { particles_.clear(), count(); }
  /// Begins again, without any particles.
  void Restart();
  bool get_isPlaying() const { return playing_; }
  int get_particleCount() const { return int(particles_.size()); }

  ~ParticleSystem() override { Clear(); }
  void OnEnable() override;
  void Update() override;
  void draw(const Camera& camera) override;

 private:
  struct Particle {
    glm::vec3 position, way;  // in the object's space
    float age, life, size;
  };
  int room() const;
  void bear(float age);
  void count();

  std::vector<Particle> particles_;
  int counted_ = 0;            // how many of them `sum_` includes
  inline static int sum_ = 0;  // the particles of all systems
  bool playing_ = false;
  float time_ = 0;  // since the start, the delay included
  float due_ = 0;   // how much of the next particle is due
  const Shared<Mesh> mesh_ = make<Mesh>();
};

}  // namespace dance
