// Decides how the interface fits the display: which of the designed shapes it uses, how far the outer parts move out on a wider
// display, and how much room a notch takes. It belongs on the root of the interface, and wakes before everything below it.
#pragma once
#include "engine/math.h"
#include "ui/layout/snapshots/ui_auto_align.h"

namespace dance {

class UIAutoAlignRoot : public Component {
  CLASS(UIAutoAlignRoot, Component)
 public:
  using Resolution = UIAutoAlign::AlignResolution;
  using Expansion = Shared<UIAutoAlign::ExpandAlignSetting>;
  using Custom = Shared<UIAutoAlign::CustomAlignSetting>;

  UIAutoAlignRoot() { HOTFIX_NEW(); }

  // Indexed by AlignResolution.
  inline static std::vector<int> ManualWidths{960, 1024, 1136, 1024, 1066}, ManualHeights{640, 768, 640, 640, 640};
  inline static std::vector<float> ScreenRates{1.5f, 1.3333f, 1.7777f, 1.6f, 1.666f};
  inline static float MAX_ASPECT_RATE_DELTA = 0.03f;

  Resolution m_AlignMode = Resolution::RES_3P2;
  bool isSyncGameView = true;    // a designer's setting, without effect in the game
  bool EditorNotchMode = false;  // for UISelfAlign, a notch is EditorNotchSize pixels wide
  float EditorNotchSize = 40;
  std::vector<Expansion> ExpandAlignList;
  std::vector<Custom> CustomAlignSetting;

  inline static bool OpenKelmarVR = false;
  inline static bool s_EditorNotchMode = false;
  inline static float s_EditorNotchSize = 0;

  /// Width and height of a design.
  static Vector2 designSize(Resolution resolution);
  /// The AlignResolution of the display. It is worked out once, and again with `bForceRecal`.
  static int GetMatchAlignIndex();
  static int GetMatchAlignIndex(bool bForceRecal);
  static Expansion GetMatchExpandSetting();
  static float GetiPhoneXHeightMove();
  static float GetiPhoneXLeftRightMove();
  static void SetiPhoneXLeftRightMove(float value);
  /// Does nothing until a script replaces it.
  static void SetAlignMode(Resolution mValue) { HOTFIX_STATIC(SetAlignMode, mValue); }
  static Resolution get_EditorInitAlignMode();
  static void set_EditorInitAlignMode(Resolution value);
  static int get_CurrentScreenWidth();
  static void set_CurrentScreenWidth(int value);
  static int get_CurrentScreenHeight();
  static void set_CurrentScreenHeight(int value);
  static bool get_PerfectMatchAlign();

  // The steps of the match, which scripts can replace.
  static Expansion GetMatchExpandAlignSetting(float fAspectRate);
  static Custom GetMatchCustomAlignSetting(float fAspectRate);
  static void CalcExpandAlignValue(Expansion ExpandSetting, float fAspectRate);

  // Conversions between the design and the display.
  int GetRootWidth();
  int GetRootHeight();
  float Root2ScreenW(float v);
  float Root2ScreenH(float v);
  float Screen2RootW(float v);
  float Screen2RootH(float v);
  Vector2 Root2Screen(Vector2 vec);
  Vector2 Screen2Root(Vector2 vec);

  void Awake() override;
  void Start() override;
  void Update() override;

 private:
  void UpdateAlign();
  void ResetUIAlign();

  inline static int m_iSaveScreenW = 0, m_iSaveScreenH = 0;
  inline static int m_iMatchIndex = -1;
  inline static bool m_bPerfectMatch = false;
  inline static float m_iPhoneXHeightMove = 0, m_iPhoneXLeftRightMove = 0;
  inline static Expansion m_MatchExpandSetting;
  inline static std::vector<Expansion> m_ExpandAlignList;
  inline static Custom m_MatchCustomSetting;
  inline static std::vector<Custom> s_CustomAlignList;
  inline static Resolution m_EditorInitAlignMode = Resolution::RES_3P2;
};

}  // namespace dance
