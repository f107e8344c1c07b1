// The two dancers of the dance preview: their clips, which way they face, and the microphones for songs that are sung.
//
// When a dancer holds a microphone, a clip of its own moves that arm, on a layer below the dance. To keep the dance away from
// the arm, the arm's bones get a suffix that only the microphone's clip knows.
#pragma once
#include "tools/preview/dancer/dance_editor_player_anim.h"
#include "tools/preview/player/preview_dances.h"

namespace dance {

class PreviewDancers : public PreviewDances {
  CLASS(PreviewDancers, PreviewDances)
 public:
  Shared<DanceEditorPlayerAnim> m_MaleAnimCtr, m_FemaleAnimCtr;

  int MIC_ID_L = 135, MIC_ID_R = 136;  // in the list of animations
  std::string MIC_BONE_NAME_EXT = "_1";
  std::string SING_L_BONE_NAME = "Bip01 L Clavicle", SING_R_BONE_NAME = "Bip01 R Clavicle";
  Handle<SceneObject> m_MICL_MALE, m_MICR_MALE, m_MICL_FEMALE, m_MICR_FEMALE;

  void InitPlayerAnim(AnimationClip* clip, std::string name, bool male);
  void SetAnimatinLayer(Animation* animation, std::string name);
  void SetFacePos(SceneObject* dancer, bool faceToFace, bool male);
  void InitMICModel();
  void LoadMICAnimation();
  /// Adds the suffix to the names of the bone and all bones below it, or removes it.
  void ChangeBoneNameForMicAnim(Transform* bone, bool add);

  /// Called at the start of a dance. Puts the last microphone away, and shows this dance's if the song is sung.
  void CheckSingAnimation(bool male);
  void StopSingAnimation(bool male);
  /// Finds a bone by its whole name, which may contain a slash.
  Transform* FindChild(std::string name, Transform* parent);

 private:
  Shared<DanceEditorPlayerAnim> driver(bool male) const { return male ? m_MaleAnimCtr : m_FemaleAnimCtr; }
  void showMicrophone(bool male, MICHand hand);
};

}  // namespace dance
