// Scales the interface so that its design fits the display, and hides what the design leaves free at the sides.
#pragma once
#include "engine/component.h"
#include "engine/math.h"

namespace dance {

class UIRoot : public Component {
  CLASS(UIRoot, Component)
 public:
  UIRoot() { HOTFIX_NEW(); }

  inline static std::vector<Handle<UIRoot>> mRoots;  // all there are
  static std::vector<Handle<UIRoot>> get_list();
  bool automatic = true;             // the scripts' own
  Vector2 m_ManualHeight{960, 640};  // the size of the design, both sides
  Vector2 get_manualHeight();
  void set_manualHeight(Vector2 value);
  bool onrequst = true;              // by its height; else by its width
  inline static Vector2 ScreenSize;  // of the display, in units of the design
  float difference = 0;              // by how much the design is wider than the display, in the world
  /// Of the display, in each unit of the design.
  static float pixelsPerUnit();

  /// A message to every root's object and all below it.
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
  Handle<Transform> mTrans;  // for the scripts
  float offest1 = 0;  // the display's width by its height
};

/// Marks a corner or side that screens hang on.
class UIAnchor : public Component {
  CLASS(UIAnchor, Component)
 public:
  UIAnchor() { HOTFIX_NEW(); }
};

}  // namespace dance
