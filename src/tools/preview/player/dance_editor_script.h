// The dance preview: two plain dancers show the dances of a song, at the time that an authors' tool asks for. The tool writes a
// line of four numbers, separated by tabs: the line's own number, the time in milliseconds, the song's number, and whether it
// is paused.
//
// A dance starts when the time reaches it, after a clip that leads over to it. During a pause, the dancers show the pose of
// that moment.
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

  /// Brings the dancers to this time in the song. With `reset`, it also chooses the dance.
  void PlayAni(float seconds, bool reset);
  /// Returns the speed at which the current dance's clip lasts as long as the chart says.
  float GetNextAnimSpeed();
  /// Finds the first camera that starts at this time or later.
  void StartPlayCameraData(int time);

 private:
  /// Reads the tool's line. Returns the time that it asks for, or -1 when there is nothing new.
  int readDanceIni();
  void reloadMusic();
  void refreshUI(int seconds);
  void pauseMusic();
  void continueMusic();
  /// Starts the current dance, or with `seek` shows the pose at that many seconds of the song.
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
  int m_DanceIniVersion = 0, m_DancePlayVersion = 0;  // the numbers of the last line, and of the last that changed the dance
  float m_JumpOffset = 0;
  int m_nAnimClipCount = 1;
  float m_nAnimClipSpeed = 1;
  Handle<UILabel> m_MusicLabel;
  std::vector<std::string> m_errString;
};

}  // namespace dance
