// Components that only mark objects of a developer's scene, or carry a value for the scripts there.
#include "engine/scene_object.h"

namespace dance {
namespace {

// Makes a whole component from a name: the class and its member list, which holds just the
// constructor. The expansion ends with a function body, so a use takes no semicolon.
#define MARKER(name)                    \
  class name : public Component {       \
    CLASS(name, Component)              \
   public:                              \
    name() { HOTFIX_NEW(); }            \
  };                                    \
  MEMBERS(name) { return {HOST_CONSTRUCTOR}; }
MARKER(CameraToObject)
MARKER(MainCameraToObject)
MARKER(SceneCameraToObject)
MARKER(SetEditorValue)

class AmbientColorToObject : public Component {
  CLASS(AmbientColorToObject, Component)
 public:
  AmbientColorToObject() { HOTFIX_NEW(); }
  Color AmbientColor{};
};

class EditorSetUseLightProbes : public Component {
  CLASS(EditorSetUseLightProbes, Component)
 public:
  EditorSetUseLightProbes() { HOTFIX_NEW(); }
  float mLastUpdateTime = 0;
};

class DelegateTest : public Component {
  CLASS(DelegateTest, Component)
 public:
  DelegateTest() { HOTFIX_NEW(); }
  int Index = 0;
};

// The three handles are plain fields for whoever fills them; nothing in this class reads them.
class AnimationEditorExtra : public Component {
  CLASS(AnimationEditorExtra, Component)
 public:
  AnimationEditorExtra() { HOTFIX_NEW(); }
  Handle<SceneObject> maleModel, femalModel, petModel;
  // Start and Update do no work of their own: the hook is their whole body.
  void Start() override { HOTFIX(Start); }
  void Update() override { HOTFIX(Update); }
};

MEMBERS(AmbientColorToObject) { return {FIELD(AmbientColor), HOST_CONSTRUCTOR}; }
// Listed with HIDDEN_FIELD, whereas AmbientColor and Index use FIELD, though all three are public
// in C++.
MEMBERS(EditorSetUseLightProbes) { return {HIDDEN_FIELD(mLastUpdateTime), HOST_CONSTRUCTOR}; }
MEMBERS(DelegateTest) { return {FIELD(Index), HOST_CONSTRUCTOR}; }
MEMBERS(AnimationEditorExtra) {
  return {FIELD(maleModel), FIELD(femalModel), FIELD(petModel), HIDDEN(Start), HIDDEN(Update), HOST_CONSTRUCTOR};
}

}  // namespace
}  // namespace dance
