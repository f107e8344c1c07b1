// Places a stage to suit the display, by the first entry whose range includes the width divided by the height. In a scene file:
//
//   {"class": "StageAlign", "AlignList": [
//     {"class": "StageAlign.StageAlignTransform", "MinRate": 1.7, "MaxRate": 1.8, "Pos": [0, -1, 0]}]}
#include "engine/system_facts.h"
#include "engine/transform.h"

namespace dance {

namespace {

class StageAlign : public Component {
  CLASS(StageAlign, Component)
 public:
  class StageAlignTransform : public Record {
    CLASS(StageAlignTransform, Record)
   public:
    StageAlignTransform() { HOTFIX_NEW(); }
    float MinRate = 0, MaxRate = 0;  // MaxRate itself is outside the range
    Vector3 Pos, Scale{1, 1, 1};
    Quaternion Rot;
  };

  StageAlign() { HOTFIX_NEW(); }
  bool DoRecordSelf = false, DoRecordChild = false;  // the client uses neither these nor EditorScreenRate
  float EditorScreenRate = 0;
  std::vector<Shared<StageAlignTransform>> AlignList;

  void Awake() override {
    HOTFIX(Awake);
    const float rate = float(systemFacts.screenWidth) / float(systemFacts.screenHeight);
    const auto fits = [=](const auto& entry) { return entry && entry->MinRate <= rate && rate < entry->MaxRate; };
    const auto entry = std::ranges::find_if(AlignList, fits);
    if (entry == AlignList.end()) return;
    get_transform()->set_localPosition((*entry)->Pos);
    get_transform()->set_localRotation((*entry)->Rot);
    get_transform()->set_localScale((*entry)->Scale);
  }

 private:
  int m_iLastWidthEditor = 0, m_iLastHeightEditor = 0;
};

MEMBERS(StageAlign::StageAlignTransform) {
  return {FIELD(MinRate), FIELD(MaxRate), FIELD(Pos), FIELD(Scale), FIELD(Rot), CONSTRUCTOR()};
}
MEMBERS(StageAlign) {
  return {FIELD(DoRecordSelf), FIELD(DoRecordChild), FIELD(EditorScreenRate), FIELD(AlignList), HIDDEN(Awake),
          HIDDEN_FIELD(m_iLastWidthEditor), HIDDEN_FIELD(m_iLastHeightEditor), HOST_CONSTRUCTOR};
}

}  // namespace
}  // namespace dance
