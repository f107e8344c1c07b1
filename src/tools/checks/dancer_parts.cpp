// Hides and shows parts of all dancers called "CreatePlayer_..." at once, for developers who want to know what each part costs.
#include "engine/drawing/particles/particle_system.h"
#include "engine/engine.h"
#include "stage/actors/dance_player.h"

namespace dance {

namespace {

/// A part of a dancer: the objects whose names contain one of these.
using Fragments = std::span<const char* const>;

constexpr const char* effect[] = {"parpkg"};
constexpr const char* hair[] = {"_hair_"};
constexpr const char* body[] = {"_ub_"};
constexpr const char* hand[] = {"Bip01 L Hand", "Bip01 R Hand", "_ubl_",     "root_ubl", "root_wristl",
                                "_wristl_",     "_wrisl_",      "_wristr_", "_wrisr_",  "_hand_"};
constexpr const char* leg[] = {"_db_"};
constexpr const char* shoes[] = {"_foot_"};
constexpr const char* wing[] = {"root_wing", "_wing_", "root_back", "root_hip"};
constexpr const char* head[] = {"top_", "_ear_", "_eyes_", "_neck_", "_top_", "_earring_", "root_EarsL", "root_EarsR"};

std::vector<Handle<DancePlayer>> dancers() {
  std::vector<Handle<DancePlayer>> found;
  for (auto* top : Engine::roots())
    for (auto* each : top->componentsBelow<DancePlayer>(true))
      if (each->owner().get_name().find("CreatePlayer_") != std::string::npos) found.push_back(each);
  return found;
}

std::vector<Handle<SceneObject>> partsOfAll(Fragments fragments) {
  SceneSearch::ObjectList found = make<List<Handle<SceneObject>>>();
  for (auto& dancer : dancers())
    for (const char* fragment : fragments)
      if (dancer) SceneSearch::FindAllObj(dancer->get_transform(), found, fragment);
  return found->items;
}

}  // namespace

class GroundRommTool : public Object {
  CLASS(GroundRommTool, Object)
 public:
  GroundRommTool() { HOTFIX_NEW(); }
  static GroundRommTool* get_Insance() {
    HOTFIX_STATIC(get_Insance);
    static const auto instance = make<GroundRommTool>();
    return instance;
  }
  /// Only stored for scripts: nothing in the client uses it.
  bool get_IsCloseBoneCalc() { HOTFIX(get_IsCloseBoneCalc); return closesBones_; }
  void set_IsCloseBoneCalc(bool value) { HOTFIX(set_IsCloseBoneCalc, value); closesBones_ = value; }

  std::vector<Handle<ParticleSystem>> m_ParticleSystemList;
  /// Fills the list again, and returns its length.
  int GetParticleSystemCount();
  /// Switch the particle systems off one by one from the front, and on again from the back. Both return how many are on.
  int CloseOneParticle();
  int OpenOneParticle();

  template <Name method, const auto& fragments, bool on>
  void turnPart() {
    REPLACED_((slot<GroundRommTool, method>), void, this);
    for (auto& each : partsOfAll(fragments))
      if (each) each->SetActive(on);
  }
  /// Switches all dancers on or off, except for the player's own.
  template <Name method, bool on>
  void turnModels() {
    REPLACED_((slot<GroundRommTool, method>), void, this);
    for (auto& each : dancers())
      if (each && !each->IsControlPlayer()) each->owner().SetActive(on);
  }

 private:
  static bool isOn(const Handle<ParticleSystem>& each) { return each && each->owner().get_activeSelf(); }
  int countOn() const { return int(std::ranges::count_if(m_ParticleSystemList, isOn)); }
  bool closesBones_ = false;
};

int GroundRommTool::GetParticleSystemCount() {
  HOTFIX(GetParticleSystemCount);
  m_ParticleSystemList.clear();
  for (auto& each : partsOfAll(effect))
    for (auto* particles : each->componentsBelow<ParticleSystem>(true)) m_ParticleSystemList.push_back(particles);
  return int(m_ParticleSystemList.size());
}

int GroundRommTool::CloseOneParticle() {
  HOTFIX(CloseOneParticle);
  const auto first = std::ranges::find_if(m_ParticleSystemList, isOn);
  if (first != m_ParticleSystemList.end()) (*first)->owner().SetActive(false);
  return countOn();
}

int GroundRommTool::OpenOneParticle() {
  HOTFIX(OpenOneParticle);
  const auto last = std::find_if(m_ParticleSystemList.rbegin(), m_ParticleSystemList.rend(),
                                 [](auto& each) { return each && !each->owner().get_activeSelf(); });
  if (last != m_ParticleSystemList.rend()) (*last)->owner().SetActive(true);
  return countOn();
}

#define TURN(m, ...) thunks::method<&Self::__VA_ARGS__>(#m, true, SLOT_(#m))
/// The pair of methods that hide and show a part.
#define PART(name, fragments) \
  TURN(Close##name, turnPart<"Close" #name, fragments, false>), TURN(Open##name, turnPart<"Open" #name, fragments, true>)

MEMBERS(GroundRommTool) {
  return {READONLY(Insance), PROPERTY(IsCloseBoneCalc), FIELD(m_ParticleSystemList), METHOD(GetParticleSystemCount),
          METHOD(CloseOneParticle), METHOD(OpenOneParticle), CONSTRUCTOR(), PART(AllAvatarEffect, effect), PART(Hair, hair),
          PART(Body, body), PART(Hand, hand), PART(Leg, leg), PART(Shoes, shoes), PART(Wing, wing), PART(Head, head),
          TURN(CloseAllModel, turnModels<"CloseAllModel", false>), TURN(OpenAllModel, turnModels<"OpenAllModel", true>)};
}

}  // namespace dance
