// Small pictures that are born at an even rate, fly straight on, and fade: sparks, stars, dust. In a scene file:
//
//   {"class": "ParticleSystem", "rate": 40, "startSpeed": 120, "startSize": 16, "startLifetime": 0.8, "spread": 180,
//    "sharedMaterial": {"class": "Material", "shaderName": "Unlit/Transparent Colored", "texture": "@star.png"}}
//
// They move with their object, and are as large as they were told to be, whatever its scale.
#pragma once
#include "engine/drawing/renderer.h"

namespace dance {

class ParticleSystem : public Renderer {
  PLAIN_CLASS(ParticleSystem, Renderer)
 public:
  float duration = 5;      // of a round, in which they are born
  bool loop = true;        // a round after the other
  float startDelay = 0;    // before the first
  float rate = 10;         // in a second
  float startLifetime = 1;  // of each
  float startSpeed = 1, startSize = 1;
  float spread = 20;  // degrees to all sides of the object's upward direction; 180 is everywhere
  Color startColor{1, 1, 1, 1};
  int maxParticles = 1000;
  bool playOnAwake = true;  // whenever the object appears

  /// Goes on, or begins when it is over.
  void Play();
  /// No new ones; those that are there fly on.
  void Stop() { playing_ = false; }
  void Clear() { particles_.clear(), count(); }
  /// From the first moment, with none.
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
  int counted_ = 0;            // of them, in the sum
  inline static int sum_ = 0;  // of all systems
  bool playing_ = false;
  float time_ = 0;  // since the start, the delay included
  float due_ = 0;   // part of the next one
  const Shared<Mesh> mesh_ = make<Mesh>();
};

}  // namespace dance
