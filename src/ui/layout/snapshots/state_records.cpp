/*
 * Implements the records that put a transform or camera back, groups of them, and the recording of
 * whole screens. DoRecord and SetToInit of a single record end in its OnRecord and OnSetToInit,
 * while a group passes the call on to its members. UIAutoAlignDoRecord keeps no layouts itself: it
 * goes through the UIAutoAlign components below an object and lets each one record or copy its
 * own.
 */
#include "ui/layout/snapshots/state_records.h"

#include "ui/layout/root/ui_auto_align_root.h"
#include "ui/layout/snapshots/ui_3d_player_renderer.h"

namespace dance {

// Relies on RecordCom, which InitRecord sets before it calls this.
void RecordTransform::OnRecord() {
  HOTFIX(OnRecord);
  Pos = RecordCom->get_localPosition(), Rot = RecordCom->get_rotation(), Scale = RecordCom->get_localScale();
}
void RecordTransform::OnSetToInit(Transform* pTrans) {
  HOTFIX(OnSetToInit, pTrans);
  if (!pTrans) return;
  const auto place = [pTrans](Vector3 position, Quaternion rotation, Vector3 scale) {
    pTrans->set_localPosition(position);
    pTrans->set_rotation(rotation);
    pTrans->set_localScale(scale);
  };
  // The camera of the player's avatar goes back to where it was at first, wherever it was when recorded.
  auto* renderer = UI3DPlayerRenderer::registered();
  // registered() may return null, in which case the recorded place is used.
  if (renderer && renderer->get_Player3DCameraTrans() == pTrans)
    place(renderer->get_Player3DCameraInitPos(), renderer->get_Player3DCameraInitRot(), renderer->get_Player3DCameraInitSca());
  else
    place(Pos, Rot, Scale);
}

void RecordCamera::OnRecord() {
  HOTFIX(OnRecord);
  InitFov = RecordCom->fieldOfView;
  InitParent = RecordCom->get_transform()->get_parent();
}
void RecordCamera::OnSetToInit(Camera* pCamera) {
  HOTFIX(OnSetToInit, pCamera);
  if (!pCamera) return;
  pCamera->fieldOfView = InitFov;
  // A camera that had no parent when recorded is given none again.
  pCamera->owner().setParent(InitParent ? &InitParent->owner() : nullptr);
}

// The list is taken by value, so a group can even be given its own: two entries then become four.
void RecordMutil::AddRange(Records pRecord) {
  HOTFIX(AddRange, pRecord);
  RecordInfos.insert(RecordInfos.end(), pRecord.begin(), pRecord.end());
}
void RecordMutil::visit(void (IRecord::*what)()) {
  // Without this check, a group that contains itself, directly or through another group, would
  // recurse without end.
  if (visiting_) throw ScriptError("a group of records is a part of itself");
  // The assignment yields visiting_ itself, to which now refers. The destructor thus clears the
  // flag even if a record throws, and the group stays usable.
  const struct Visit {
    bool& now;
    ~Visit() { now = false; }
  } visit{visiting_ = true};
  // Goes through a copy, as a record may run a script that changes RecordInfos. The copy also
  // keeps the records alive meanwhile.
  for (const auto& each : Records(RecordInfos)) ((*each).*what)();
}
void RecordMutil::DoRecord() {
  HOTFIX(DoRecord);
  visit(&IRecord::DoRecord);
}
void RecordMutil::SetToInit() {
  HOTFIX(SetToInit);
  visit(&IRecord::SetToInit);
}

namespace {
template <class F>
void each(SceneObject* object, const F& visit) {
  for (auto* layout : present(object).componentsBelow<UIAutoAlign>()) visit(*layout);
}
}  // namespace

void UIAutoAlignDoRecord::RecordAlign(SceneObject* obj) {
  HOTFIX(RecordAlign, obj);
  each(obj, [](auto& layout) { layout.RecordAlignData(UIAutoAlignRoot::get_EditorInitAlignMode()); });
}
void UIAutoAlignDoRecord::RecordToAllMode(SceneObject* obj) {
  HOTFIX(RecordToAllMode, obj);
  each(obj, [](auto& layout) { layout.RecordAllMode(); });
}
void UIAutoAlignDoRecord::RecordAllModeZ(SceneObject* obj) {
  HOTFIX(RecordAllModeZ, obj);
  each(obj, [](auto& layout) { layout.RecordAllAlignDataZ(); });
}
void UIAutoAlignDoRecord::CopyTo(SceneObject* obj) {
  HOTFIX(CopyTo, obj);
  each(obj, [this](auto& layout) { layout.CopyTo(Src, Dst); });
}

MEMBERS(IRecord) { return {}; }
MEMBERS(RecordTransform) {
  return {FIELD(Pos), FIELD(Rot), FIELD(Scale), HIDDEN(OnRecord), HIDDEN(OnSetToInit), CONSTRUCTOR(), CONSTRUCTOR(Transform*)};
}
MEMBERS(RecordCamera) {
  return {FIELD(InitFov), FIELD(InitParent), HIDDEN(OnRecord), HIDDEN(OnSetToInit), CONSTRUCTOR(), CONSTRUCTOR(Camera*)};
}
MEMBERS(RecordMutil) {
  return {FIELD(RecordInfos), METHOD(AddRange), METHOD(DoRecord), METHOD(SetToInit), CONSTRUCTOR(), CONSTRUCTOR(Records)};
}
MEMBERS(UIAutoAlignDoRecord) {
  return {FIELD(Src), FIELD(Dst), METHOD(RecordAlign), METHOD(RecordToAllMode), METHOD(RecordAllModeZ), METHOD(CopyTo),
          HOST_CONSTRUCTOR};
}

}  // namespace dance
