// Effects that are being shown, by the ids they got when they were started.
#pragma once
#include "engine/binding/class_table.h"
#include "foundation/singleton.h"

namespace dance {

class EffectTools : public Object {
  CLASS(EffectTools, Object)
 public:
  EffectTools() { HOTFIX_NEW(); }
  static EffectTools* get_Instance();
  static constexpr InstanceOf<EffectTools> Instance{};

  /// The scripts start effects, and end them.
  void Delete(int iUniqueId) { HOTFIX(Delete, iUniqueId); }
};

}  // namespace dance
