// Keeps an object in the shape of the display. A designer records how it stands on displays of five shapes; the component
// chooses the record that suits the present one, and puts it back. In a scene file:
//
//   {"class": "UIAutoAlign",
//    "m_Align_16P9": {"class": "UIAutoAlign.AutoAlign", "IsValid": 1, "TranPos": [-480, 250, 0], "TranScale": [1, 1, 1]}}
//
// On a wider display what stands far from the middle moves out with the edge, and a notch lifts what lies above it. What is
// recorded, and how it is put back, stands in auto_align.h and auto_align.cpp.
#pragma once
#include "engine/math.h"
#include "engine/scene_object.h"

namespace dance {

class UIAutoAlign : public Component {
  CLASS(UIAutoAlign, Component)
 public:
  /// Shapes that screens are designed for; the last one counts them.
  NESTED_ENUM(UIAutoAlign, AlignResolution, RES_3P2, RES_4P3, RES_16P9, RES_16P10, RES_16P9_6, RES_MAX);
  NESTED_ENUM(UIAutoAlign, ForceExpandType, None, AlignLeft, AlignRight);

  /// A wide display shows what was designed for a narrower one, with its outer parts moved out.
  class ExpandAlignSetting : public Record {
    CLASS(ExpandAlignSetting, Record)
   public:
    ExpandAlignSetting() { HOTFIX_NEW(); }
    AlignResolution BaseAlign = AlignResolution::RES_3P2;
    float AspectRateMax = 0;     // for displays narrower than this
    float ApplyXPos = 150;       // what is so far from the centre moves outward
    float XAdd = 0, XScale = 1;  // worked out for the display
  };
  /// Displays from one shape to another, both included, that use a design of their own choice.
  class CustomAlignSetting : public Record {
    CLASS(CustomAlignSetting, Record)
   public:
    CustomAlignSetting() { HOTFIX_NEW(); }
    float AspectRateMin = 0, AspectRateMax = 0;
    AlignResolution UseAlign = AlignResolution::RES_3P2;
  };
  /// How the object stands on displays of one shape.
  class AutoAlign;

  UIAutoAlign();

  bool IgnoreExpandSetting = false;  // stays where it is on wide displays
  bool ExpandSettingScale = false;   // grows wider there
  bool iPhoneXBottomMove = false;    // a notch lifts it, by what the display tells
  float iPhoneXCustomMove = 0;       // or by so much
  ForceExpandType ChildForceExpand = ForceExpandType::None;  // moves out even inside another that does

  /// Once, until the display changes.
  void UpdateAlignValue();
  void UpdateAlignByMode(AlignResolution Mode);
  void RecordAlignData(AlignResolution Mode);
  void RecordAllMode();
  void RecordAllAlignDataZ();
  /// Missing for what is no shape.
  Shared<AutoAlign> GetRecordAlignData(AlignResolution Mode);
  void CopyTo(AlignResolution Src, AlignResolution Dst) { HOTFIX(CopyTo, Src, Dst); }

  void Awake() override;
  void OnDisable() override;

 private:
  struct Records;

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

  /// Hardly ever changed: clones share them until a script asks for one.
  std::shared_ptr<Records> records_;
  bool m_bAlreadyDoAlign = false;
};

}  // namespace dance
