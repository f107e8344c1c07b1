// Settings that designers make for the points and areas of a scene: where avatars sit down, which area a gate leads to, what a
// model is called. The script classes of the same names read them.
#include "engine/animation/animation.h"
#include "luahost/script_class.h"

namespace dance {

ENUM(EInteractiveType,
     None, SitSpring, OnRichDanceShow, OnPopularityDanceShow, OnCupDanceShow, OnLevelDanceShow, OnFireworksPoint, SitChair,
     WishingWell, PetTrackEnd, PetTrackEntry, SitSwing, SitSwingBack, SitFitnessBall, SitYaoYaoYi, CarryBox, CarryBoxEndPoint);
ENUM(EGroundEntryType,
     None, EnterSpringArea, LeaveSpringArea, EnterDanceArea, LeaveDanceArea, EnterSpring2FloorArea, LeaveSpring2FloorArea);

namespace {

using Objects = std::vector<Handle<SceneObject>>;
using Ids = std::vector<int>;

/// A point where avatars do something. All points share one SitMaxCount, and a point can be linked to another one.
class AvatarPoint : public LuaBehaviour {
  CLASS(AvatarPoint, LuaBehaviour)
 public:
  inline static int SitMaxCount = 2;
  Handle<AvatarPoint> OtherInteractiveEvent;
};
MemberList AvatarPoint::members() { return {FIELD(SitMaxCount), FIELD(OtherInteractiveEvent)}; }

const ScriptClass placeRecords[] = {
    {.name = "SceneObjectInteractive",
     .base = extends<AvatarPoint>(),
     .fields = {{"UniqueId", 0},
                {"MountPoints", Objects()},
                {"IsFreePoint", false},
                {"CanSitMorePlayer", false},
                {"SitDownId", 0}, {"SittingId", 0}, {"StandUpId", 0},  // animations of a single avatar, and of the first of two
                {"Double_1_SittingId", 0},
                {"Double_2_SitDownId", 0}, {"Double_2_SittingId", 0}, {"Double_2_StandUpId", 0},
                {"RelaxId", Ids()}, {"Double_1_RelaxId", Ids()}, {"Double_2_RelaxId", Ids()},
                {"InteractiveType", EInteractiveType::None},
                {"posIndex", 0},
                {"InteractiveObjAnim", Handle<Animation>()},
                {"InteractiveObjAnimID_1", 0}, {"InteractiveObjAnimID_2", 0}}},
    {.name = "GroundRoomEntry",
     .fields = {{"EntryType", EGroundEntryType::None},
                {"EntryTarget", Handle<SceneObject>()},
                {"EntryTarget2", Handle<SceneObject>()}}},
    {.name = "SceneFireworksSetting",
     .fields = {{"effectRootList", Objects()}, {"cameraLookAtFireworks", Handle<Transform>()}}},
    {.name = "SceneModelName",
     .base = extends<LuaBehaviourUpdate>(),
     .fields = {{"SceneModelObjectName", ""},
                {"SceneModelObjectNameEx", ""},
                {"OffsetX", 0.f},
                {"OffsetY", 0.f},
                hidden("mCachedScenePKG", Handle<SceneObject>()),
                hidden("mChildContainer", Handle<SceneObject>()),
                hidden("mCachedSceneModel", Handle<Transform>()),
                hidden("mCachedTrans", Handle<Transform>())}},
    {.name = "AutoDestoryUI", .fields = {{"DESTORY_TIME", 999999.f}, {"UID", 0}}},  // seconds, and the number of the screen
    {"SetSceneModelTitle"},
    {"ChangeSpecificGameObjectPosition"},
    {.name = "AthleticsUI_Photo", .base = extends<LuaBehaviourUpdate>()},
    {.name = "AthleticsUI_Tour", .base = extends<LuaBehaviourUpdate>()},
};

}  // namespace
}  // namespace dance
