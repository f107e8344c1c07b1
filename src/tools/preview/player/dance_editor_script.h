// The dance preview: shows the dances of a song on two bare dancers while an authors' tool says which time it is. The tool
// writes a line of four numbers, with a tab between: the line's own number, the time in milliseconds, the song's number, and
// whether it pauses.
//
// Dances start as the time reaches them, each with a clip that leads over to it. A pause shows how the dancers stand at its
// time.
#pragma once
#include "tools/preview/player/preview_folder.h"
#include "ui/text/label/ui_label.h"

namespace dance {

class DanceEditorScript : public PreviewFolder {
  CLASS(DanceEditorScript, PreviewFolder)
 public:
  DanceEditorScript() { HOTFIX_NEW(); }
  NESTED_ENUM(DanceEditorScript, RunMode, Editor, exe);
  RunMode m_runMode = RunMode::exe;

  void Start() override;
  void Update() override;
  void OnGUI() override;

  /// What the time in the song means for the dancers. With `reset` it chooses the dance.
  void PlayAni(float seconds, bool reset);
  /// Of the present dance: as long as the chart says, its clip has to play at this speed.
  float GetNextAnimSpeed();
  /// Finds the camera that shows this time.
  void StartPlayCameraData(int time);

 private:
  /// The time that the tool's line asks for, or -1 for none.
  int readDanceIni();
  void reloadMusic();
  void refreshUI(int seconds);
  void pauseMusic();
  void continueMusic();
  /// Starts the present dance, or shows the moment of it that comes after so many seconds of the song.
  void PlayAnimByIndex(int index, float seek);
  void startDance(bool male, float seek);
  void leadOver(bool male, float seconds);
  int danceAt(float time);
  float speedOf(const AnimationState& dance);

  bool m_bLoading = false, m_bPause = false;
  bool m_bDisableCamera = true;
  int m_CameraStartTime = 0, m_curCameraIndex = 0;
  Shared<CameraListArray> m_CameraList;
  int m_nCurMusicNumber = -1;
  int m_CrossIndex = -1;  // the dance that already leads over to the next
  int m_nCurrentPlayingAnimIndex = 0;
  int m_DanceIniVersion = 0, m_DancePlayVersion = 0;  // of the line that was read last, and of the last that changed the dance
  float m_JumpOffset = 0;
  int m_nAnimClipCount = 1;
  float m_nAnimClipSpeed = 1;
  Handle<UILabel> m_MusicLabel;
  std::vector<std::string> m_errString;
};

}  // namespace dance
