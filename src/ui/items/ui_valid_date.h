// The badge that says how long an item is valid. It has a child for each period, named "1", "3", "7", "15", "30" and "Forever",
// and shows one of them.
#pragma once
#include "engine/scene_object.h"
#include "foundation/protocol_enums.h"

namespace dance {

class UIValidDate : public Component {
  CLASS(UIValidDate, Component)
 public:
  using EValidTimeType = MusicCodec::EValidTimeType;
  UIValidDate() { HOTFIX_NEW(); }
  EValidTimeType nowDate = EValidTimeType::MONTH;
  void SetValidDate(EValidTimeType eValidDate);
  void Awake() override;

 private:
  struct Badge {
    const char* name;
    Handle<SceneObject> UIValidDate::*child;
  };
  static const Badge badges[];
  void findChildren();
  Handle<SceneObject> mDay1, mDay3, mDay7, mDay15, mDay30, mForever;
};

}  // namespace dance
