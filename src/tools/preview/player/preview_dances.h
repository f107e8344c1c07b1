// To scripts and scenes, `DanceEditorScript`, the dance preview, is one class. Its parts, each derived from the one above:
//
//   PreviewDances      what is danced: the chart's song, the tables, and the current dance
//   PreviewDancers     the two dancers, their clips and microphones: dancer/preview_dancers.h
//   PreviewFolder      the files that the authors' tools leave for the preview: preview_folder.h
//   DanceEditorScript  the player, which follows the authors' tool: dance_editor_script.h
#pragma once
#include "engine/animation/animation.h"
#include "tools/preview/data/dance_editor_loader.h"

namespace dance {

class PreviewDances : public Component {
  CLASS(PreviewDances, Component)
 public:
  NESTED_ENUM(DanceEditorScript, PlayType, Type_Sing = 1);
  /// Scripts know the first one as NULL, which is a macro here.
  enum class MICHand : int { None, MICHand_L, MICHand_R };
  inline static EnumInfo info_MICHand{"DanceEditorScript.MICHand", "NULL, MICHand_L, MICHand_R", false};
  friend const EnumInfo& enumInfo(MICHand) { return info_MICHand; }

  Shared<CommonAnimListArray> m_animitionArray;
  Shared<List<Any>> m_MusicList = make<List<Any>>();  // of MusicListTabLine
  Shared<List<Shared<DanceEditorInputData>>> m_dynInputArr;
  int m_nMusicIndex = 0;
  Shared<MusicListTabLine> m_CurMisicInfo;  // the song's row in that table

  /// A dance is known by its position: after the chart's dances come two endings.
  int m_curDance = 0;
  std::vector<int> m_vEndingDance;  // their animations
  int m_CurMICHand = 0;             // the MICHand of the dance that is being started
  int m_nCurrentPlayingAnimClip = 0;  // 0 while a dance starts
  std::vector<std::string> m_danceIdArr;  // the clips that the dancers have got since the chart was read

  Handle<SceneObject> m_DancePlayerMale, m_DancePlayerFemale;
  Handle<Animation> m_MaleAnimation, m_FemaleAnimation;  // on the dancers themselves

  /// Returns null when there is no such row.
  CommonAnimList* GetAnimData(int id);
  /// Returns the current song; `index` is ignored.
  DanceEditorInputData* getDanceInfoByIndex(int index);

  // These look up a dance by position in the song's first list, or in its second when `list` isn't 0. Times are in ms.
  static constexpr int never = std::numeric_limits<int>::max();
  int getDanceOffsetByIndex(int index, int list = 0);
  int getDanceTimeByIndex(int index, int list = 0);
  int getDanceIdByIndex(int index, int list = 0);
  DanceEditorDance* getDanceByIndex(int index, int list = 0);
  /// Returns the name of the clip that one of the two dancers plays in that dance.
  std::optional<std::string> getDanceNameByIndex(int index, bool male);
  int GetDanceMICHandByIndex(int index);

  /// Loads a clip for the dancer from its bundle. Returns 1, or 0 when the name is empty or "0".
  virtual int LoadAnimationAsset(std::string name, int index, bool male) = 0;

 private:
  Shared<List<Shared<DanceEditorDance>>> dances(int list);
};

}  // namespace dance
