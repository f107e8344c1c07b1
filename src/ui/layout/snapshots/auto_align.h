// What is recorded about an object for displays of one shape: a small record for each kind of component that a designer may
// want to lay out differently there.
#pragma once
#include "ui/layout/snapshots/ui_auto_align.h"
#include "widgets/panel.h"

namespace dance {

class AlignTransform : public Record {
  CLASS(AlignTransform, Record)
 public:
  AlignTransform() { HOTFIX_NEW(); }
  Vector3 Pos, Scale;
  Quaternion Rot;
};
class AlignSceneCameraSetting : public Record {
  CLASS(AlignSceneCameraSetting, Record)
 public:
  AlignSceneCameraSetting() { HOTFIX_NEW(); }
  Vector3 Pos, Rot;
  float FOV = 0;
};
class AlignBoxCol : public Record {
  CLASS(AlignBoxCol, Record)
 public:
  AlignBoxCol() { HOTFIX_NEW(); }
  Vector3 Center, Size;
};
class AlignClipPanel : public Record {
  CLASS(AlignClipPanel, Record)
 public:
  AlignClipPanel() { HOTFIX_NEW(); }
  PanelClipping Clipping = PanelClipping::None;
  Vector4 ClipRange;
  Vector2 Softness;
};
class AlignGrid : public Record {
  CLASS(AlignGrid, Record)
 public:
  AlignGrid() { HOTFIX_NEW(); }
  bool bDefault = false;  // whether a grid was recorded
  int iMaxPerLine = 0;
  float fCellHeight = 0, fCellWidth = 0, fDefaultOffsetX = 0, fDefaultOffsetY = 0;
};
class AlignUICenterOnChild : public Record {
  CLASS(AlignUICenterOnChild, Record)
 public:
  AlignUICenterOnChild() { HOTFIX_NEW(); }
  Vector3 OffsetPos;
};
class AlignLabel : public Record {
  CLASS(AlignLabel, Record)
 public:
  AlignLabel() { HOTFIX_NEW(); }
  bool bIsValid = false;
  int nLineWidth = 0, nLineCount = 0;
};
class AlignEffect : public Record {
  CLASS(AlignEffect, Record)
 public:
  AlignEffect() { HOTFIX_NEW(); }
  static constexpr float unrecorded = std::numeric_limits<float>::lowest();
  bool bIsValid = false;
  float Duration = 0, StartSize = 0;
  float StartDelay = unrecorded, startLifetime = unrecorded, StartSpeed = unrecorded, EffectScale = unrecorded;
};
class AlignTween : public Record {
  CLASS(AlignTween, Record)
 public:
  AlignTween() { HOTFIX_NEW(); }
  bool bIsValid = false;
  int TweenGroupId = 0;
  Vector3 From, To;
};
class UIAnimationParam : public Record {
  CLASS(UIAnimationParam, Record)
 public:
  UIAnimationParam() { HOTFIX_NEW(); }
  Vector3 FromParam, ToParam;
};
class UIDraggablePanelParam : public Record {
  CLASS(UIDraggablePanelParam, Record)
 public:
  UIDraggablePanelParam() { HOTFIX_NEW(); }
  Vector3 Center, Extents;
};

class UIAutoAlign::AutoAlign : public Record {
  CLASS(AutoAlign, Record)
 public:
  using Tweens = Shared<List<Shared<AlignTween>>>;

  AutoAlign() { HOTFIX_NEW(); }
  explicit AutoAlign(AlignResolution eMode) : AlignMode(eMode) { HOTFIX_NEW(eMode); }

  int IsValid = 0;  // 1 once a layout was recorded
  AlignResolution AlignMode = AlignResolution::RES_3P2;

  Shared<AlignTransform> ObjTransform = make<AlignTransform>();
  Shared<AlignSceneCameraSetting> ObjSceneCamera = make<AlignSceneCameraSetting>();
  Shared<AlignBoxCol> ObjBoxCollider = make<AlignBoxCol>();
  Shared<AlignClipPanel> ObjClipPanel = make<AlignClipPanel>();
  Shared<AlignGrid> ObjAlignGrid = make<AlignGrid>();
  Shared<AlignUICenterOnChild> ObjAlignUICenterOnChild = make<AlignUICenterOnChild>();
  Shared<AlignLabel> ObjAlignLabel = make<AlignLabel>();
  Shared<AlignEffect> ObjAlignEffect = make<AlignEffect>();
  // One entry for each tween group.
  Tweens listAlignTweenPos = make<List<Shared<AlignTween>>>(), listAlignTweenScale = make<List<Shared<AlignTween>>>(),
         listAlignTweenRot = make<List<Shared<AlignTween>>>();
  Shared<UIAnimationParam> ObjAnimationParam = make<UIAnimationParam>();
  Shared<UIDraggablePanelParam> ObjDraggablePanelParam = make<UIDraggablePanelParam>();

  // What scripts and scene files see: VALUE(name, type, where it is kept).
#define ALIGN_VALUES(VALUE)                                           \
  VALUE(TranPos, Vector3, ObjTransform->Pos)                          \
  VALUE(TranScale, Vector3, ObjTransform->Scale)                      \
  VALUE(TranRot, Quaternion, ObjTransform->Rot)                       \
  VALUE(SceneCameraPos, Vector3, ObjSceneCamera->Pos)                 \
  VALUE(SceneCameraRot, Vector3, ObjSceneCamera->Rot)                 \
  VALUE(SceneCameraFOV, float, ObjSceneCamera->FOV)                   \
  VALUE(ColCenter, Vector3, ObjBoxCollider->Center)                   \
  VALUE(ColSize, Vector3, ObjBoxCollider->Size)                       \
  VALUE(Clipping, PanelClipping, ObjClipPanel->Clipping)              \
  VALUE(ClipRange, Vector4, ObjClipPanel->ClipRange)                  \
  VALUE(ClipSoftness, Vector2, ObjClipPanel->Softness)                \
  VALUE(GridAlign, Shared<AlignGrid>, ObjAlignGrid)                   \
  VALUE(LabelAlign, Shared<AlignLabel>, ObjAlignLabel)                \
  VALUE(EffectAlign, Shared<AlignEffect>, ObjAlignEffect)             \
  VALUE(AnimFromParam, Vector3, ObjAnimationParam->FromParam)         \
  VALUE(AnimToParam, Vector3, ObjAnimationParam->ToParam)             \
  VALUE(DraggablePanelCenter, Vector3, ObjDraggablePanelParam->Center) \
  VALUE(DraggablePanelExtents, Vector3, ObjDraggablePanelParam->Extents) \
  VALUE(CenterOnChildOffset, Vector3, ObjAlignUICenterOnChild->OffsetPos)
#define VALUE(name, type, place)                            \
  type get_##name() { HOTFIX(get_##name); return lent(place); } \
  void set_##name(type value) { HOTFIX(set_##name, value); place = std::move(value); }
  ALIGN_VALUES(VALUE)
#undef VALUE
  Tweens get_AlignTweenPos() { HOTFIX(get_AlignTweenPos); return lent(listAlignTweenPos); }
  Tweens get_AlignTweenScale() { HOTFIX(get_AlignTweenScale); return lent(listAlignTweenScale); }
  Tweens get_AlignTweenRot() { HOTFIX(get_AlignTweenRot); return lent(listAlignTweenRot); }

  /// Whether a getter has handed out a part of this record, which may then change at any time.
  bool partsLent() const { return partsLent_; }

 private:
  template <class T>
  const T& lent(const T& value) { return value; }
  template <class T>
  const Shared<T>& lent(const Shared<T>& part) { return partsLent_ = true, part; }
  bool partsLent_ = false;
};

/// How recorded places are adapted to the current display.
struct AlignPlacing {
  Shared<UIAutoAlign::ExpandAlignSetting> expansion;  // null if the object doesn't move out
  UIAutoAlign::ForceExpandType toward = UIAutoAlign::ForceExpandType::None;
  bool widens = false;
  float lift = 0;

  /// Adapts both ends of a movement. For an object that stands still, pass its place twice.
  void put(Vector3& from, Vector3& to) const;
};

/// Records the current layout of the object's transform and components, but not of its tweens.
void recordAlign(SceneObject& object, UIAutoAlign::AutoAlign& record);
/// Lays out the object as recorded. Records of components that it doesn't have are ignored.
void applyAlign(SceneObject& object, UIAutoAlign::AutoAlign& record, const AlignPlacing& placing);

}  // namespace dance
