// The part of GlobalFunction that restarts effects and animations, and turns places in the scene into places in the interface.
#include "engine/animation/skeletal_animation.h"
#include "engine/drawing/particles/particle_system.h"
#include "engine/drawing/particles/trail.h"
#include "foundation/global_function.h"
#include "ui/motion/animation/ui_animation.h"
#include "ui/textures/ui_texture.h"
#include "ui/tools/global_script_instance_mgr.h"
#include "widgets/panel.h"

namespace dance {

// A set of static functions without any state of its own. They become part of GlobalFunction
// through the Extension below, so a new function must also be entered in members().
struct SceneEffects {
  CLASS(SceneEffects, void)
 public:
  static float GetSkeletalAnimationDuration(SceneObject* obj) {
    HOTFIX_STATIC(GetSkeletalAnimationDuration, obj);
    // Stays 0 for a null object, or if no figure below it has an animation. Durations of 1.5, 3
    // and 2 give 3, even when they belong to different figures.
    float longest = 0;
    if (obj)
      for (auto* figure : obj->componentsBelow<SkeletalAnimation>())
        for (const float duration : figure->durations) longest = std::max(longest, duration);
    return longest;
  }
  static void ClearTrailRenderer(SceneObject* obj) {
    HOTFIX_STATIC(ClearTrailRenderer, obj);
    if (obj)
      for (auto* trail : obj->componentsBelow<Trail>()) trail->Clear();
  }
  static void ClearParticleSystem(SceneObject* obj) {
    HOTFIX_STATIC(ClearParticleSystem, obj);
    // Covers every particle system that the search below the object finds; null is accepted and
    // does nothing.
    if (obj)
      for (auto* particles : obj->componentsBelow<ParticleSystem>()) particles->Restart();
  }

  static Vector3 GetWidgetPosFromScenePos(Vector3 scenePos) {
    HOTFIX_STATIC(GetWidgetPosFromScenePos, scenePos);
    // The manager's Instance is used without a test, so it has to exist before scripts call this.
    // A missing camera is allowed for and gives the zero vector.
    const auto* interface = GlobalScriptInstanceMgr::Instance->get__UI2DCamera();
    const auto* scene = Camera::get_main();
    // The screen is the common ground of both cameras: the main camera projects the point onto it,
    // and the interface camera turns the result into a place in its own world.
    return interface && scene ? interface->ScreenToWorld(scene->WorldToScreen(scenePos)) : Vector3();
  }
  static void ScreenPosToWidgetPos(Vector3 screenPos, Transform* uiObject, bool overwriteZ) {
    HOTFIX_STATIC(ScreenPosToWidgetPos, screenPos, uiObject, overwriteZ);
    // A null object also leaves the camera null, so the single test below covers both cases.
    const auto* interface = uiObject ? GlobalScriptInstanceMgr::Instance->get__UI2DCamera() : nullptr;
    if (!interface) return;
    Vector3 there = interface->ScreenToWorld(screenPos);
    // Keeps the object's depth, so that only x and y follow the screen position.
    if (!overwriteZ) there.z = uiObject->get_position().z;
    uiObject->set_position(there);
  }
  /// Returns -1, 0 or 1: the points are closer than `distance`, as far apart or farther. `tolerance` is for squared distances.
  static int CheckPositionDistance(Vector3 a, Vector3 b, float distance, float tolerance) {
    HOTFIX_STATIC(CheckPositionDistance, a, b, distance, tolerance);
    const glm::vec3 way = glm::vec3(a) - glm::vec3(b);
    // Compares squares, which saves the root. Points 3 apart in x and 4 in y give 25: a distance
    // of 5 leads to 0, and a distance of 6 to 25 - 36 = -11, hence -1. A tolerance of 11 or more
    // would turn that into 0 too.
    const float beyond = glm::dot(way, way) - distance * distance;
    return std::abs(beyond) <= tolerance ? 0 : beyond < 0 ? -1 : 1;
  }

  // The numbered functions each stand for one overload of UIAnimation::Play, so that a caller can
  // choose it by name instead of by argument types.
  static void AniPlay1(UIAnimation* ani, bool bForward, bool bFinishNotActive, float fTempDelay) {
    HOTFIX_STATIC(AniPlay1, ani, bForward, bFinishNotActive, fTempDelay);
    present(ani).Play(bForward, bFinishNotActive, fTempDelay);
  }
  static void AniPlay2(UIAnimation* ani, bool bForward, bool bFinishNotActive, bool bInitFromTo, float fTempDelay) {
    HOTFIX_STATIC(AniPlay2, ani, bForward, bFinishNotActive, bInitFromTo, fTempDelay);
    // Here bInitFromTo comes before the delay; the order has to match the overload.
    present(ani).Play(bForward, bFinishNotActive, bInitFromTo, fTempDelay);
  }
  static void AniPlay3(UIAnimation* ani, bool bForward) {
    HOTFIX_STATIC(AniPlay3, ani, bForward);
    present(ani).Play(bForward);
  }
  static void PlayAndReset1(UITweener* tweener, bool forward) {
    HOTFIX_STATIC(PlayAndReset1, tweener, forward);
    present(tweener).PlayAndReset(forward);
  }
  static bool LuaCallPanelIsVisible(Panel* panel, UITexture* texture) {
    HOTFIX_STATIC(LuaCallPanelIsVisible, panel, texture);
    return present(panel).IsVisible(&present(texture));
  }
};
MemberList SceneEffects::members() {
  return {METHOD(GetSkeletalAnimationDuration), METHOD(ClearTrailRenderer), METHOD(ClearParticleSystem),
          METHOD(GetWidgetPosFromScenePos), METHOD(ScreenPosToWidgetPos), METHOD(CheckPositionDistance), METHOD(AniPlay1),
          METHOD(AniPlay2), METHOD(AniPlay3), METHOD(PlayAndReset1), METHOD(LuaCallPanelIsVisible)};
}
// Hands over the function itself, not its result, while static variables are initialised.
static const Extension effectsOfUtilities(classOf<GlobalFunction>(), SceneEffects::members);

}  // namespace dance
