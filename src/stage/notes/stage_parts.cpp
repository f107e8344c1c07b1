// Components of the stage that hold what their scripts need.
#include "engine/drawing/renderer.h"
#include "foundation/protocol_enums.h"
#include "luahost/script_class.h"
#include "ui/motion/ui_spin_sprite.h"

namespace dance {

using MusicCodec::EPetTrackBarrierType;

namespace {

/// An obstacle on the pets' track.
class Barrier : public LuaBehaviour {
  CLASS(Barrier, LuaBehaviour)
 public:
  void DisPlayBarrier(bool isShow) {
    HOTFIX(DisPlayBarrier, isShow);
    // Switches only the first mesh found, and does nothing if there is none. The renderer is
    // switched and not its object, so the object itself stays active.
    if (const auto meshes = owner().componentsBelow<MeshRenderer>(); !meshes.empty()) meshes.front()->set_enabled(isShow);
  }
};
MemberList Barrier::members() { return {METHOD(DisPlayBarrier)}; }

// A row adds to its base just what it names; the last two need nothing beyond a name. The field
// defaults fix the types that scripts see, so an empty handle list still says what it holds.
const ScriptClass parts[] = {
    {.name = "BarrierParam",
     .base = extends<Barrier>(),
     .fields = {{"BarrierType", EPetTrackBarrierType{}}, {"NodeIndx", 0}, {"Len", 0}, {"IsEnter", false}}},
    {.name = "NumberGroup", .fields = {{"arrSpinSprite", std::vector<Handle<UISpinSprite>>()}}},
    {"MusicDanceState_Dance_Photo_Input"},
    {"MusicDanceState_Dance_Photo_ShowTime"},
};

}  // namespace
}  // namespace dance
