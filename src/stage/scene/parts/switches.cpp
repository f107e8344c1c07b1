// Objects that switch themselves on or off once the scene has started. In a scene file:
//
//   {"class": "AutoActive", "mTime": 2, "mActive": false}
#include "engine/routine.h"
#include "engine/scene_object.h"

namespace dance {

namespace {

/// Switches its object on or off after `mTime` seconds, even if it has been switched off by then. Does nothing if `mTime` is
/// less than 0.01.
class AutoActive : public Component {
  CLASS(AutoActive, Component)
 public:
  AutoActive() { HOTFIX_NEW(); }
  float mTime = 0;
  bool mActive = false;

  void Start() override { HOTFIX(Start); if (mTime >= 0.01f) startRoutine(later()); }
  void OnActiveSelf() { HOTFIX(OnActiveSelf); owner().SetActive(mActive); }

 private:
  Shared<Routine> later() {
    co_await seconds(mTime);
    OnActiveSelf();
  }
};

class MakeitDisable : public Component {
  CLASS(MakeitDisable, Component)
 public:
  MakeitDisable() { HOTFIX_NEW(); }
  void Start() override { HOTFIX(Start); owner().SetActive(false); }
};

MEMBERS(AutoActive) { return {FIELD(mTime), FIELD(mActive), HIDDEN(Start), HIDDEN(OnActiveSelf), HOST_CONSTRUCTOR}; }
MEMBERS(MakeitDisable) { return {HIDDEN(Start), HOST_CONSTRUCTOR}; }

}  // namespace
}  // namespace dance
