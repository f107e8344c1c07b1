// Scales the interface so that its design fits the display, and covers the strips that the design leaves free at the sides.
#pragma once
#include "engine/component.h"
#include "engine/math.h"

namespace dance {

class UIRoot : public Component {
  CLASS(UIRoot, Component)
 public:
  UIRoot() { HOTFIX_NEW(); }

  inline static std::vector<Handle<UIRoot>> mRoots;  // all existing roots
  static std::vector<Handle<UIRoot>> get_list();
  bool automatic = true;             // used by scripts only
  Vector2 m_ManualHeight{960, 640};  // the width and height of the design
  Vector2 get_manualHeight();
  void set_manualHeight(Vector2 value);
  bool onrequst = true;              // true fits the design by its height, false by its width
  inline static Vector2 ScreenSize;  // of the display, in units of the design
  float difference = 0;              // by how much the design is wider than the display, in world units
  /// How many pixels of the display make one unit of the design.
  static float pixelsPerUnit();

  /// Sends a message to every root's object and all active ones below it.
  static void Broadcast(std::string funcName);
  static void Broadcast(std::string funcName, Any param);

  void Awake() override;
  void Start() override;
  void Update() override;
  void OnDestroy() override;

 private:
  void fit();
  void CalculateScreenSize();
  void CheckResetManualHeight();
  void CheckShowUIAlignMask(int iMatchIndex);

  int m_iSaveScreenWidth = 0, m_iSaveScreenHeight = 0;
  Handle<SceneObject> m_UIAlignMask;
  Handle<Transform> mTrans;  // used by scripts only
  float offest1 = 0;  // the display's width divided by its height
};

/// Marks a corner or side that screens are attached to.
class UIAnchor : public Component {
  CLASS(UIAnchor, Component)
 public:
  UIAnchor() { HOTFIX_NEW(); }
};

}  // namespace dance
