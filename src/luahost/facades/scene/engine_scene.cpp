/*
 * Carries script calls over to the engine's animation, scene, drawing and physics code. Every
 * member first lets HOTFIX_STATIC hand the arguments to a replacement, and only then does its own
 * work. The animation functions answer a missing controller or animation with an empty result,
 * while those for activity, materials and pictures pass the objects they take through present,
 * which raises an error for a missing one. Both message functions share send and differ only in
 * how far the message reaches. The member tables at the end make the functions available by name.
 */
#include "luahost/facades/scene/engine_scene.h"

#include "engine/animation/motion.h"
#include "engine/drawing/picture_files.h"
#include "foundation/text/format.h"
#include "luahost/script_messages.h"

namespace dance {

namespace {

// Setting and comparing a clip both build the key here, so they address the same placeholder.
// Layer and index are doubles, and the key fits only if whole numbers are written without a
// decimal part.
std::string placeholder(double layer, double index) { return formatText("AnimState{0}_{1}", layer, index); }

// Sorts out which of the two values is the argument and which the option, then sends the message
// from the component's owner.
void send(Component* component, const std::optional<std::string>& method, const Any& obj, const Any& obj2,
          SceneObject::Reach reach) {
  // Without a method name nothing is sent. The same holds when obj is empty but obj2 is given, so
  // an option without an argument has to come as obj.
  if (!method || (!obj && obj2)) return;
  // The enum's type is compared as well as its kind, so a member of another enum with the same
  // number isn't taken for an option.
  const auto optionIn = [](const Any& value) -> std::optional<SendMessageOptions> {
    auto* member = value.exactly<Any::EnumMember>();
    if (!member || member->type != &enumInfo(SendMessageOptions())) return std::nullopt;
    return SendMessageOptions(member->value);
  };
  // Once obj2 is given, obj is the argument even if it is itself one of SendMessageOptions.
  const auto alone = obj2 ? std::nullopt : optionIn(obj);
  // Without obj2, an ordinary argument leads to RequireReceiver. Only an obj2 of the wrong type
  // leaves this empty and causes the error below.
  const auto option = obj2 ? optionIn(obj2) : alone.value_or(SendMessageOptions::RequireReceiver);
  if (!option) throw std::invalid_argument("the last argument of a message must be one of SendMessageOptions");
  // An option that came alone has done its work, so the receiver gets an empty argument instead of
  // the option.
  present(component).owner().send(*method, alone ? Any() : obj, option == SendMessageOptions::RequireReceiver, reach);
}

}  // namespace

// ---- animations

void EngineScene::SetAnimatorOverrideController(OverrideController* controller, double layer, double index,
                                                AnimationClip* clip) {
  HOTFIX_STATIC(SetAnimatorOverrideController, controller, layer, index, clip);
  if (controller) controller->SetClip(placeholder(layer, index), clip);
}
bool EngineScene::ComparaAnimatorOverrideControllerClip(OverrideController* controller, double layer, double index,
                                                        AnimationClip* clip) {
  HOTFIX_STATIC(ComparaAnimatorOverrideControllerClip, controller, layer, index, clip);
  // A missing controller or an empty place gives false, even if `clip` is null too. Two nulls
  // don't count as equal.
  const auto held = controller ? controller->GetClip(placeholder(layer, index)) : nullptr;
  return held && held.get() == clip;
}
AnimationState* EngineScene::GetAnimationState(Animation* animation, std::string name) {
  HOTFIX_STATIC(GetAnimationState, animation, name);
  return animation ? animation->GetState(name) : nullptr;
}
Shared<List<Shared<AnimationState>>> EngineScene::GetAnimitaionStateList(Animation* animation) {
  HOTFIX_STATIC(GetAnimitaionStateList, animation);
  // The script gets null here, not an empty list, and has to check for it before it loops.
  if (!animation) return nullptr;
  return make<List<Shared<AnimationState>>>(animation->GetStates());
}

// ---- messages and activity

void EngineScene::SendMessage(Component* component, std::optional<std::string> method, Any obj, Any obj2) {
  HOTFIX_STATIC(SendMessage, component, method, obj, obj2);
  send(component, method, obj, obj2, SceneObject::Reach::Self);
}
void EngineScene::BroadcastMessage(Component* component, std::optional<std::string> method, Any obj, Any obj2) {
  HOTFIX_STATIC(BroadcastMessage, component, method, obj, obj2);
  send(component, method, obj, obj2, SceneObject::Reach::Descendants);
}
void EngineScene::SetActive(SceneObject* object, bool show) {
  HOTFIX_STATIC(SetActive, object, show);
  // Each object in the tree gets the flag itself, which overwrites earlier settings. A child that
  // was switched off on its own is switched on when `show` is true.
  for (auto* each : present(object).tree()) each->SetActive(show);
}

// ---- materials and pictures

Shared<Material> EngineScene::MaterialByShader(Shared<Shader> shader) {
  HOTFIX_STATIC(MaterialByShader, shader);
  // The check comes before the material is made, so a missing shader is an error and never ends up
  // inside a material.
  return make<Material>(Shared<Shader>(&present(shader.get())));
}
Shared<Material> EngineScene::MaterialByString(std::string text) {
  HOTFIX_STATIC(MaterialByString, text);
  return make<Material>(text);
}
Shared<Material> EngineScene::MaterialByMateral(Material* material) {
  HOTFIX_STATIC(MaterialByMateral, material);
  return present(material).Copy();
}
Any EngineScene::LoadLocalMaterial() {
  HOTFIX_STATIC(LoadLocalMaterial);
  return {};
}
void EngineScene::LoadImage(Picture* picture, Bytes image) {
  HOTFIX_STATIC(LoadImage, picture, image);
  tryDecodePicture(image, present(picture));
}
Bytes EngineScene::GetStreamBuffer(Picture* picture, int quality) {
  HOTFIX_STATIC(GetStreamBuffer, picture, quality);
  return encodeJpeg(present(picture), quality);
}

// ---- rays, boxes, shakes

bool EngineScene::RaycastOutHitInfo(Vector3 origin, Vector3 direction, Out<RayHit> hit, float maxDistance, Bits layerMask) {
  HOTFIX_STATIC(RaycastOutHitInfo, origin, direction, hit, maxDistance, layerMask);
  // The hit is written straight into the script's out parameter, and the result tells whether
  // there was one.
  return physics::rayCast({origin, direction}, hit.value, maxDistance, layerMask);
}
bool EngineScene::Raycast10(Ray ray, Out<RayHit> hit, float maxDistance, Bits layerMask) {
  HOTFIX_STATIC(Raycast10, ray, hit, maxDistance, layerMask);
  return physics::rayCast(ray, hit.value, maxDistance, layerMask);
}
bool EngineScene::Raycast9(Ray ray, Out<RayHit> hit) {
  HOTFIX_STATIC(Raycast9, ray, hit);
  // Distance and layers are left to the defaults of rayCast, so a change of those changes what
  // this form finds.
  return physics::rayCast(ray, hit.value);
}
Bounds EngineScene::Encapsulate1(Bounds box, Vector3 point) {
  HOTFIX_STATIC(Encapsulate1, box, point);
  // The point becomes a box of size zero. `box` is a copy, so scripts must use the result: a box
  // from 0 to 2 on one axis and a point at 5 give 0 to 5.
  return box.with({point, {}});
}
Bounds EngineScene::Encapsulate2(Bounds box, Bounds other) {
  HOTFIX_STATIC(Encapsulate2, box, other);
  return box.with(other);
}
void EngineScene::ShakePositionByVector3(SceneObject* object, Vector3 amount, double time) {
  HOTFIX_STATIC(ShakePositionByVector3, object, amount, time);
  startMotion(present(object), Motion::Shake, amount, float(time));
}

// Scripts find the members by these exact spellings, Compara and Animitaion included, so renaming
// a function breaks its callers.
MemberList EngineScene::members() {
  return {METHOD(SetAnimatorOverrideController), METHOD(ComparaAnimatorOverrideControllerClip), METHOD(GetAnimationState),
          METHOD(GetAnimitaionStateList), METHOD(SendMessage), METHOD(BroadcastMessage), METHOD(SetActive),
          METHOD(MaterialByShader), METHOD(MaterialByString), METHOD(MaterialByMateral), METHOD(LoadLocalMaterial),
          METHOD(LoadImage), METHOD(GetStreamBuffer), METHOD(RaycastOutHitInfo), METHOD(Raycast10), METHOD(Raycast9),
          METHOD(Encapsulate1), METHOD(Encapsulate2), METHOD(ShakePositionByVector3)};
}

void TransformExtension::LookAtLua(Transform* transform, Vector3 worldPosition, Vector3 worldUp) {
  HOTFIX_STATIC(LookAtLua, transform, worldPosition, worldUp);
  present(transform).LookAt(worldPosition, worldUp);
}
FACADE(TransformExtension) { return {GENERIC(LookAtLua)}; }
// Registers the method with the transform class during static initialization. METHOD needs a class
// called Self, which the alias supplies because this lambda stands outside any class.
static const Extension onTransforms(classOf<Transform>(), [] {
  using Self = TransformExtension;
  return MemberList{METHOD(LookAtLua)};
});

}  // namespace dance
