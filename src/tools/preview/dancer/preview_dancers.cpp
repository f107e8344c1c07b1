/*
 * Hands clips to each dancer's driver, and sets up the microphone and the arm's bone names
 * whenever a dance starts. CheckSingAnimation leads that work: it first undoes the last dance's
 * state through StopSingAnimation, then shows a microphone, renames the arm if the chart says that
 * it is held, and plays the microphone's clip. Both go through ChangeBoneNameForMicAnim, and after
 * a renaming they call findBonesAnew, because a running animation otherwise keeps the bones it
 * found under the old names. A dancer or microphone that the scene lacks is skipped.
 */
#include "tools/preview/dancer/preview_dancers.h"

#include "engine/scene_object.h"
#include "foundation/scene/scene_search.h"
#include "foundation/text/replace.h"

namespace dance {

void PreviewDancers::InitPlayerAnim(AnimationClip* clip, std::string name, bool male) {
  HOTFIX(InitPlayerAnim, clip, name, male);
  if (!clip) return;
  // The name is listed even when this dancer is missing. PlayAni starts no dance while the list is
  // empty.
  m_danceIdArr.push_back(name);
  if (const auto dancer = driver(male)) dancer->AddClip(name, clip);
}

void PreviewDancers::SetAnimatinLayer(Animation* animation, std::string name) {
  HOTFIX(SetAnimatinLayer, animation, name);
  auto* const state = animation ? animation->GetState(name) : nullptr;
  if (!state) return;
  // The microphone's clip belongs on the layer below: on the dance's own layer it would fade out as soon as the dance begins,
  // and the arm would stop halfway.
  const auto isOf = [&](int microphone) {
    const auto* row = GetAnimData(microphone);
    const std::string clip = row ? row->get<"M_szMale">() : "";
    // The "0" is the clip number that CheckSingAnimation appends to the name. Without the check
    // for an empty name, a clip called "0" would pass for the microphone's.
    return !clip.empty() && (name == clip || name == clip + "0");
  };
  state->layer = isOf(MIC_ID_L) || isOf(MIC_ID_R) ? 0 : 1;
}

void PreviewDancers::SetFacePos(SceneObject* dancer, bool faceToFace, bool male) {
  HOTFIX(SetFacePos, dancer, faceToFace, male);
  // Only the male dancer turns, by 180 degrees, while the other stays at 0. Turning both would
  // leave them facing the same way again.
  if (dancer) dancer->get_transform()->set_eulerAngles({0, faceToFace && male ? 180.f : 0.f, 0});
}

void PreviewDancers::InitMICModel() {
  HOTFIX(InitMICModel);
  m_MICL_MALE = SceneObject::find("MIC_L_MALE");
  m_MICR_MALE = SceneObject::find("MIC_R_MALE");
  m_MICL_FEMALE = SceneObject::find("MIC_L_FEMALE");
  m_MICR_FEMALE = SceneObject::find("MIC_R_FEMALE");
  for (const bool male : {true, false}) showMicrophone(male, MICHand::None);
}

void PreviewDancers::LoadMICAnimation() {
  HOTFIX(LoadMICAnimation);
  // Both dancers get the clip from the male column, because CheckSingAnimation plays that one for
  // either of them.
  for (const int id : {MIC_ID_L, MIC_ID_R})
    if (const auto* row = GetAnimData(id))
      for (const bool male : {true, false}) LoadAnimationAsset(row->get<"M_szMale">(), 0, male);
}

void PreviewDancers::showMicrophone(bool male, MICHand hand) {
  // Each side compares with the hand by itself, so None hides both, and a change of hands hides
  // the one shown before.
  if (auto& left = male ? m_MICL_MALE : m_MICL_FEMALE) left->SetActive(hand == MICHand::MICHand_L);
  if (auto& right = male ? m_MICR_MALE : m_MICR_FEMALE) right->SetActive(hand == MICHand::MICHand_R);
}

void PreviewDancers::CheckSingAnimation(bool male) {
  HOTFIX(CheckSingAnimation, male);
  // This comes before the early returns, so that a song that isn't sung, or a dance without a
  // microphone, still gets plain bone names back.
  StopSingAnimation(male);
  if (!m_CurMisicInfo) return engine_log::info("---   m_CurMisicInfo = null.  检查MusicList表");
  if (m_CurMisicInfo->get<"PlayType">() != int(PlayType::Type_Sing)) return;
  const auto hand = MICHand(m_CurMICHand);
  if (hand != MICHand::MICHand_L && hand != MICHand::MICHand_R) return;
  showMicrophone(male, hand);

  const bool left = hand == MICHand::MICHand_L;
  const auto* row = GetAnimData(left ? MIC_ID_L : MIC_ID_R);
  const auto dancer = driver(male);
  if (!row || !dancer) return;
  // PlayAnimByIndex sets the number to 0 before it starts the dancers, so a clip "x" is played as
  // "x0".
  const std::string clip = row->get<"M_szMale">() + std::to_string(m_nCurrentPlayingAnimClip);
  const auto* dance = getDanceByIndex(m_curDance);
  const bool holds = dance && dance->bHoldMIC == 1;
  dancer->Foreach([&](const Handle<Animation>& each) {
    // The arm is found by its plain name, which StopSingAnimation has just restored. If the dance
    // doesn't hold the microphone, the names stay plain and the dance can still move the arm.
    ChangeBoneNameForMicAnim(SceneSearch::FindChild(left ? SING_L_BONE_NAME : SING_R_BONE_NAME, each->get_transform()), holds);
    findBonesAnew(*each);
    each->Play(clip);
  });
}

void PreviewDancers::StopSingAnimation(bool male) {
  HOTFIX(StopSingAnimation, male);
  showMicrophone(male, MICHand::None);
  if (const auto dancer = driver(male))
    dancer->Foreach([&](const Handle<Animation>& each) {
      bool held = false;
      for (auto& arm : {SING_L_BONE_NAME, SING_R_BONE_NAME}) {
        auto* const bone = FindChild(arm + "_1", each->get_transform());
        ChangeBoneNameForMicAnim(bone, false);
        // Remembers whether either arm was renamed, so that a dancer with plain names isn't
        // switched off and on for nothing.
        held = held || bone;
      }
      if (held) findBonesAnew(*each);  // or dances that began meanwhile would never move the arm
    });
}

void PreviewDancers::ChangeBoneNameForMicAnim(Transform* bone, bool add) {
  HOTFIX(ChangeBoneNameForMicAnim, bone, add);
  if (!bone) return;
  SceneObject& object = bone->owner();
  const std::string name = object.get_name();
  // A name changes only if it isn't yet in the wanted state, so adding twice still gives "Bip01 L
  // Clavicle_1" with a single suffix.
  if (name.ends_with(MIC_BONE_NAME_EXT) != add && !name.empty())
    object.set_name(add ? name + MIC_BONE_NAME_EXT : replaced<char>(name, "_1", ""));
  for (std::size_t i = 0; i < object.children().size(); ++i)
    ChangeBoneNameForMicAnim(object.children()[i]->get_transform(), add);
}

Transform* PreviewDancers::FindChild(std::string name, Transform* parent) {
  HOTFIX(FindChild, name, parent);
  // The first match in the tree wins, and a missing parent gives null.
  if (parent)
    for (auto* each : parent->owner().tree())
      if (each->get_name() == name) return each->get_transform();
  return nullptr;
}

MemberList PreviewDancers::members() {
  return {HIDDEN_FIELD(m_MaleAnimCtr), HIDDEN_FIELD(m_FemaleAnimCtr), HIDDEN_FIELD(MIC_ID_L), HIDDEN_FIELD(MIC_ID_R),
          HIDDEN_FIELD(MIC_BONE_NAME_EXT), HIDDEN_FIELD(SING_L_BONE_NAME), HIDDEN_FIELD(SING_R_BONE_NAME),
          HIDDEN_FIELD(m_MICL_MALE), HIDDEN_FIELD(m_MICR_MALE), HIDDEN_FIELD(m_MICL_FEMALE), HIDDEN_FIELD(m_MICR_FEMALE),
          METHOD(InitPlayerAnim), METHOD(SetAnimatinLayer), METHOD(SetFacePos), METHOD(InitMICModel), METHOD(LoadMICAnimation),
          METHOD(ChangeBoneNameForMicAnim), HIDDEN(CheckSingAnimation), HIDDEN(StopSingAnimation), HIDDEN(FindChild)};
}

}  // namespace dance
