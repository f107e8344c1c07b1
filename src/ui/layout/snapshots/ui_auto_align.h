// Fits an object to the shape of the display. A designer records its layout for displays of five shapes; the component chooses
// the record that suits the current display, and applies it. In a scene file:
//
//   {"class": "UIAutoAlign",
//    "m_Align_16P9": {"class": "UIAutoAlign.AutoAlign", "IsValid": 1, "TranPos": [-480, 250, 0], "TranScale": [1, 1, 1]}}
//
// On a wider display, objects far from the middle move out with the edges. A notch lifts the objects that are set to avoid it.
// For what is recorded, and how it is applied, see auto_align.h and auto_align.cpp.
#pragma once
#include "engine/math.h"
#include "engine/scene_object.h"

namespace dance {

class UIAutoAlign : public Component {
  CLASS(UIAutoAlign, Component)
 public:
  /// The shapes that screens are designed for; RES_MAX is their number.
  NESTED_ENUM(UIAutoAlign, AlignResolution, RES_3P2, RES_4P3, RES_16P9, RES_16P10, RES_16P9_6, RES_MAX);
  NESTED_ENUM(UIAutoAlign, ForceExpandType, None, AlignLeft, AlignRight);

  /// A wide display shows what was designed for a narrower one, with its outer parts moved out.
  class ExpandAlignSetting : public Record {
    CLASS(ExpandAlignSetting, Record)
   public:
    ExpandAlignSetting() { HOTFIX_NEW(); }
    AlignResolution BaseAlign = AlignResolution::RES_3P2;
    float AspectRateMax = 0;     // for displays narrower than this
    float ApplyXPos = 150;       // objects at least this far from the centre move out
    float XAdd = 0, XScale = 1;  // for the current display: how far objects move out, and the factor for stretched ones
  };
  /// The design to use on displays from one aspect ratio to another, both included.
  class CustomAlignSetting : public Record {
    CLASS(CustomAlignSetting, Record)
   public:
    CustomAlignSetting() { HOTFIX_NEW(); }
    float AspectRateMin = 0, AspectRateMax = 0;
    AlignResolution UseAlign = AlignResolution::RES_3P2;
  };
  /// The layout of the object on displays of one shape.
  class AutoAlign;

  UIAutoAlign();

  bool IgnoreExpandSetting = false;  // stays where it is on wide displays
  bool ExpandSettingScale = false;   // is stretched on wide displays
  bool iPhoneXBottomMove = false;    // with a notch, the object is lifted by the usual height
  float iPhoneXCustomMove = 0;       // with a notch, it is lifted by this much as well
  ForceExpandType ChildForceExpand = ForceExpandType::None;  // moves out to this side, even below another UIAutoAlign

  /// Applies the record for the display, but only once until the next UpdateUIAlign event.
  void UpdateAlignValue();
  /// Applies the object's layout, if it has one, even before it wakes. Called before something records where the object stands.
  /// Waking applies the layout again, as the display or the records may have changed by then.
  static void applyTo(const SceneObject& object);
  void UpdateAlignByMode(AlignResolution Mode);
  void RecordAlignData(AlignResolution Mode);
  void RecordAllMode();
  void RecordAllAlignDataZ();
  /// Null if `Mode` is no shape.
  Shared<AutoAlign> GetRecordAlignData(AlignResolution Mode);
  void CopyTo(AlignResolution Src, AlignResolution Dst) { HOTFIX(CopyTo, Src, Dst); }

  void Awake() override;
  void OnDisable() override;

 private:
  struct Records;
  using Place = std::pair<Vector3, Vector3>;  // position and scale
  Place place() const;

  void UpdateUIAlign(Any vParam);
  Shared<AutoAlign> FindValidAlign();
  void SetAlignValue(Shared<AutoAlign> Align, Shared<ExpandAlignSetting> ExpandSetting);
  bool ExistsSameTweenGroupId(Shared<List<Shared<class AlignTween>>> listTween, int iId);

  Shared<AutoAlign> recordFor(AlignResolution shape) const;
  Records& ownRecords();
  void shareRecords(const UIAutoAlign& from, const CloneMap& map);
  template <AlignResolution Shape>
  Shared<AutoAlign> record();
  template <AlignResolution Shape>
  void setRecord(Shared<AutoAlign> record);

  /// Records hardly ever change, so clones share them until a script asks for one.
  std::shared_ptr<Records> records_;
  bool m_bAlreadyDoAlign = false;
  std::optional<Place> early_;  // where applyTo has put the object
};

}  // namespace dance
