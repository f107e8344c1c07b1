// Measures the frame rate, and shows it in the upper left corner of developers' builds. Scripts read the figures, and can have
// them averaged over a while: Host.DisplayFPS.BeginSampleAverageFPS().
#pragma once
#include "ui/text/label/ui_label.h"

namespace dance {

class DisplayFPS : public Component {
  CLASS(DisplayFPS, Component)
 public:
  DisplayFPS() { HOTFIX_NEW(); }

  static void BeginSampleAverageFPS();
  static void EndSampleAverageFPS();
  static float get_SampleAverageFPS();
  /// The frame rate in the last complete interval.
  static float GetRealTimeFPS();

  float updateInterval = 0.5f;  // seconds
  std::vector<float> ScreenRates{1.3333f, 1.5f, 1.6f, 1.666f, 1.7777f, 2};
  static constexpr float MAX_ASPECT_RATE_DELTA = 0.04f;

  void Start() override;
  void Update() override;

 private:
  /// The colour of a good, a poor or a bad value. With `inverse` small values are good.
  std::string ClampColor(float value, float t1, float t2, bool inverse);
  std::string details();

  float timeleft = 0, accum = 0, showMemTime = 0;
  int frames = 0;
  std::string szMem;
  std::string szColorRed = "[ff0000]", szColorYellow = "[ffff00]", szColorGreen = "[00ff00]";
  Handle<UILabel> m_uiLabel;
  int m_nWidth = 1280, m_nHeight = 720;

  inline static float RealTimeFPS = 0, AverageFPS = 0, TotalSampleFPS = 0;
  inline static float MaxFrameTime = 0;     // milliseconds
  inline static float CurMaxDeltaTime = 0;  // seconds, in the current interval
  inline static bool SampleFPS = false;
  inline static int SampleTimes = 0;
};

}  // namespace dance
