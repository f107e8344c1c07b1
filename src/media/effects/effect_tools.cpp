/*
 * Tracks visual effects by unique id from load to removal. Loading and playing are handed to Lua
 * functions, which fill the three lists; the code here clones instances from loaded effects and
 * takes entries out again. OnUpdate compares the end times of playing entries with the real-time
 * clock, and either returns an instance to its pool or passes the id to Delete. Clear moves what
 * still plays into a private list of leftovers, which OnUpdate and Delete also work through. An
 * entry leaves its list before its finish callback runs, since callbacks may call these methods
 * and change the lists.
 */
#include "media/effects/effect_tools.h"

#include "engine/binding/short_overload.h"
#include "engine/clock.h"
#include "engine/guard_call.h"
#include "engine/next_number.h"
#include "foundation/calls/script_calls.h"
#include "luahost/main_loop_script.h"

namespace dance {

namespace {

/// Visits the entries of a list from the last to the first. The visitor may remove any of them.
template <class T, class F>
void backwards(const Shared<List<T>>& list, const F& visit) {
  // The bound is taken again before each visit, because a visitor may remove several entries. With
  // 5 entries, if the visit to place 4 leaves only 2, the next place is 1.
  for (std::size_t left = list->items.size(); (left = std::min(left, list->items.size())) > 0;) {
    --left;
    visit(list->items[left], left);
  }
}
// The entry is moved out before the erase, so the caller holds it while it cleans up. A reference
// into the list, such as the visitor's own argument, must not be used after this call.
template <class T>
T takeOut(const Shared<List<T>>& list, std::size_t place) {
  T entry = std::move(list->items[place]);
  list->items.erase(list->items.begin() + std::ptrdiff_t(place));
  return entry;
}
/// A script that fails here must not keep the other effects from ending.
void tellFinished(const EffectTools::DelEffInfo& effect) {
  if (effect.finishCall) guardCall(effect.finishCall, "end of an effect");
}
/// Scripts register OnUpdate itself as an update handler. The main loop passes no object, so this adds the only instance.
int onUpdate(lua_State* L) {
  // From the main loop the stack holds just the time step; the insert makes it instance, time
  // step, which is the order that the bound method reads. A call with an object at place 1 goes
  // through unchanged.
  if (!vm::boxAt(L, 1)) {
    push(L, EffectTools::get_Instance());
    lua_insert(L, 1);
  }
  return thunks::call<&EffectTools::OnUpdate>(L);
}
void leaveMainLoop() {
  lua_State* L = vm::open();
  const vm::StackGuard guard(L);
  lua_pushcfunction(L, onUpdate);
  MainLoopScript::DelUpdateHandler(LuaFunctionRef(L, -1));
}
// Gives the first match only, skipping empty entries, or null. The pointer is borrowed from the
// list, so it has to be used before anything can remove the entry.
template <class T>
T* withId(const Shared<List<Shared<T>>>& list, int uniqueId) {
  const auto found = std::ranges::find_if(list->items, [&](auto& entry) { return entry && entry->iUniqueId == uniqueId; });
  return found == list->items.end() ? nullptr : found->get();
}

}  // namespace

void EffectTools::DelEffInfo::DeleteObjInst() {
  HOTFIX(DeleteObjInst);
  if (listNewMat) {
    for (auto& material : listNewMat->items) SceneObject::destroy(material);
    listNewMat->items.clear();
  }
  if (ObjInst) SceneObject::destroyAtOnce(ObjInst);
}
void EffectTools::DelEffInfo::AddNewMaterial(Shared<Material> mat) {
  HOTFIX(AddNewMaterial, mat);
  if (!mat) return;
  if (!listNewMat) listNewMat = make<List<Shared<Material>>>();
  listNewMat->Add(std::move(mat));
}

EffectTools::EffectTools() {
  m_iEffectIdCount = 100000;
  HOTFIX_NEW();
}
EffectTools* EffectTools::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  static const auto instance = make<EffectTools>();
  return instance;
}
int EffectTools::get_MakeEffectUniqueId() {
  HOTFIX(get_MakeEffectUniqueId);
  return m_iEffectIdCount = nextNumber(m_iEffectIdCount);
}
SceneObject* EffectTools::get_EffectPoolRootObj() {
  HOTFIX(get_EffectPoolRootObj);
  if (!effRootObj) effRootObj = &SceneObject::create("DanceEffRootObj");
  return effRootObj;
}

// ---- what the scripts do

void EffectTools::load(const std::string& asset, const Shared<ParamData>& how) {
  ScriptCalls::CSCallLua("GetParticleAssetMgr", "LoadAsset", true, {asset, how});
}
int EffectTools::LoadAsset(std::string szAssetName, EFFECT_ID EffectId, std::string szParticleName, bool bClearExitDance,
                           std::string strPreAsset) {
  HOTFIX(LoadAsset, szAssetName, EffectId, szParticleName, bClearExitDance, strPreAsset);
  const int id = get_MakeEffectUniqueId();
  const auto how = make<ParamData>(int(EffectId), id, szParticleName, bClearExitDance);
  how->szPreAsset = strPreAsset;
  return load(szAssetName, how), id;
}
int EffectTools::LoadAssetForPool(std::string szAssetName, EFFECT_ID EffectId, std::string szParticleName, bool bClearExitDance,
                                  bool b2dLayer, int iPoolCount) {
  HOTFIX(LoadAssetForPool, szAssetName, EffectId, szParticleName, bClearExitDance, b2dLayer, iPoolCount);
  if (iPoolCount <= 0) return 0;
  const int id = get_MakeEffectUniqueId();
  const auto how = make<ParamData>(int(EffectId), id, int(b2dLayer), iPoolCount, szParticleName, bClearExitDance);
  return load(szAssetName, how), id;
}

int EffectTools::play(const Any& effect, const Shared<EffLoadParam>& how) {
  // The script writes the id through the Ref, and when it writes nothing, the 0 stays. Any lets
  // one script function take either an effect's number or its name.
  int id = 0;
  ScriptCalls::CSCallLuaAs("GetEffectTools", "AutoPlayAndDel_CS", false, Ref(id), {effect, how});
  return id;
}
int EffectTools::AutoPlayAndDel(int iEffectId, Shared<EffLoadParam> loadParam) {
  HOTFIX(AutoPlayAndDel, iEffectId, loadParam);
  return iEffectId <= 0 || !loadParam ? 0 : play(iEffectId, loadParam);
}
int EffectTools::AutoPlayAndDel(std::string EffectName, Shared<EffLoadParam> loadParam) {
  HOTFIX(AutoPlayAndDel, EffectName, loadParam);
  return EffectName.empty() || !loadParam ? 0 : play(EffectName, loadParam);
}

// ---- instances

Shared<EffectTools::EffectBaseInfo> EffectTools::loaded(int uniqueId) const {
  return mEffectList->find(uniqueId).object<EffectBaseInfo>();
}

SceneObject* EffectTools::CreateEffectObject(int iUniqueId, bool b2dLayer) {
  HOTFIX(CreateEffectObject, iUniqueId, b2dLayer);
  const auto info = loaded(iUniqueId);
  // Null while the effect has no entry or no object yet. The clone is not put into DelEffLst here,
  // so OnUpdate does not end it unless a script adds an entry.
  if (!info || !info->EffectObj) return nullptr;
  SceneObject& instance = info->EffectObj->clone();
  if (b2dLayer) SetLayerRecurrence2D(&instance);
  return &instance;
}
SceneObject* EffectTools::CreateEffectObjectWidthParent(int iUniqueId, Transform* parent, Vector3 pos, Vector3 rot,
                                                        Vector3 scale, bool b2dLayer) {
  HOTFIX(CreateEffectObjectWidthParent, iUniqueId, parent, pos, rot, scale, b2dLayer);
  SceneObject* instance = CreateEffectObject(iUniqueId, b2dLayer);
  if (!instance) return nullptr;
  instance->setParent(parent ? &parent->owner() : nullptr, false);
  auto& at = *instance->get_transform();
  at.set_localPosition(pos);
  at.set_rotation(Quaternion::fromEuler(rot));
  at.set_localScale(scale);
  return instance;
}
SceneObject* EffectTools::CreateEffectObjectWidthParent(int iUniqueId, Transform* parent, bool b2dLayer) {
  HOTFIX(CreateEffectObjectWidthParent, iUniqueId, parent, b2dLayer);
  return CreateEffectObjectWidthParent(iUniqueId, parent, {}, {}, {}, b2dLayer);
}

void EffectTools::RecycleEffect(Shared<EffectBaseInfo> info, SceneObject* instance) {
  HOTFIX(RecycleEffect, info, instance);
  if (!info || !instance) return;
  if (!info->listEffectPool) info->listEffectPool = make<ObjectList>();
  instance->setParent(get_EffectPoolRootObj());
  instance->SetActive(false);
  // An instance recycled twice must stay in the pool once, or it could be handed out to two users
  // at the same time.
  if (!info->listEffectPool->Contains(instance)) info->listEffectPool->Add(instance);
}
void EffectTools::RecyclePlayingEffect(int iUniqueId, Transform* RecycleMatchParent) {
  HOTFIX(RecyclePlayingEffect, iUniqueId, RecycleMatchParent);
  const auto info = loaded(iUniqueId);
  const auto list = DelEffLst;
  // Whether a parent was asked for is remembered separately. Finish callbacks may destroy it in
  // mid-loop, and the emptied handle must then match nothing rather than everything.
  const Handle<Transform> under = RecycleMatchParent;
  const bool anywhere = !RecycleMatchParent;
  backwards(list, [&](const Shared<DelEffInfo>& each, std::size_t place) {
    if (!each || each->iUniqueId != iUniqueId || !each->bRecycle) return;
    if (!anywhere && (!under || !each->ObjInst || each->ObjInst->parent() != &under->owner())) return;
    const auto effect = takeOut(list, place);
    info ? RecycleEffect(info, effect->ObjInst) : effect->DeleteObjInst();
    tellFinished(*effect);
  });
}

// ---- the end

template <class F>
void EffectTools::endLeftovers(const F& due) {
  backwards(leftovers_, [&](const Shared<DelEffInfo>& each, std::size_t place) {
    // An entry whose instance is already gone is dropped whether due or not; DeleteObjInst then
    // still destroys its materials.
    if (each && each->ObjInst && !due(*each)) return;
    if (const auto effect = takeOut(leftovers_, place)) effect->DeleteObjInst();
  });
}

void EffectTools::Delete(int iUniqueId) {
  HOTFIX(Delete, iUniqueId);
  if (iUniqueId <= 0) return;
  // Holds the list itself, since a finish callback could replace the field while the loop runs.
  const auto list = DelEffLst;
  backwards(list, [&](const Shared<DelEffInfo>& each, std::size_t place) {
    if (!each || each->iUniqueId != iUniqueId) return;
    const auto effect = takeOut(list, place);
    effect->DeleteObjInst();
    tellFinished(*effect);
  });
  endLeftovers([&](auto& effect) { return effect.iUniqueId == iUniqueId; });
  if (const auto info = loaded(iUniqueId)) {
    // The entry goes first, so a lookup during the cleanup no longer finds the effect; info keeps
    // it alive until its pool is emptied. The cast gives the key the 64-bit type that Clear reads.
    mEffectList->items.erase(std::int64_t(iUniqueId));
    if (const auto pool = info->listEffectPool)
      backwards(pool, [&](Handle<SceneObject>, std::size_t place) {
        if (const auto instance = takeOut(pool, place)) SceneObject::destroyAtOnce(instance);
      });
    // A failing script is caught here, so that the step below still marks a load in progress.
    guardCall([&] { ScriptCalls::CSCallLua("GetParticleAssetMgr", "DeleteAsset", true, {info->szAsset, true}); },
              "end of an effect");
  }
  if (auto* loading = withId(LoadingEffectList, iUniqueId)) loading->AlreadyDeleted = true;
}

void EffectTools::OnUpdate(float fDelta) {
  HOTFIX(OnUpdate, fDelta);
  const auto list = DelEffLst;
  // The handler leaves in the first update that finds both lists empty, not in the one that ends
  // the last effect, so an effect started by a finish callback keeps it registered.
  if (list->items.empty() && leftovers_->items.empty()) return leaveMainLoop();
  const auto due = [now = gameClock.realTime](const DelEffInfo& effect) { return double(effect.fEndTime) <= now; };
  endLeftovers(due);
  backwards(list, [&](const Shared<DelEffInfo>& each, std::size_t place) {
    // Empty entries are removed, as they would keep the list from ever becoming empty and the
    // handler from leaving.
    if (!each) return void(takeOut(list, place));
    if (!due(*each)) return;
    const auto info = loaded(each->iUniqueId);
    // Delete goes by id, so it also ends entries with the same id that are not due yet, and
    // unloads the effect.
    if (!each->bRecycle || !info) return Delete(each->iUniqueId);
    const auto effect = takeOut(list, place);
    RecycleEffect(info, effect->ObjInst);
    tellFinished(*effect);
  });
}

void EffectTools::Clear(bool bForceClearAll) {
  HOTFIX(Clear, bForceClearAll);
  // Ids are collected first, because Delete erases from the map that this loop walks.
  std::vector<int> ended;
  for (auto& [key, info] : mEffectList->items)
    if (auto* effect = info.object<EffectBaseInfo>(); bForceClearAll || (effect && effect->ClearExitDance))
      if (const auto* id = std::get_if<std::int64_t>(&key)) ended.push_back(int(*id));
  for (const int id : ended) Delete(id);
  for (auto& loading : LoadingEffectList->items)
    if (loading) loading->AlreadyDeleted = true;
  // What still plays runs on to its end time, out of reach of ShowEffect and GetEffectObjInstInfo.
  // Take Clear(false) with effect 5 flagged ClearExitDance and effect 7 not: 5 is deleted and its
  // callbacks run, while 7 stays loaded, but its playing instances come here and are later
  // destroyed, not pooled.
  std::ranges::move(std::exchange(DelEffLst->items, {}), std::back_inserter(leftovers_->items));
}

void EffectTools::ShowEffect(int iUniqueId, bool bShow) {
  HOTFIX(ShowEffect, iUniqueId, bShow);
  if (auto* effect = withId(DelEffLst, iUniqueId); effect && effect->ObjInst) effect->ObjInst->SetActive(bShow);
  if (auto* loading = withId(LoadingEffectList, iUniqueId)) loading->InitInvisible = !bShow;
}
Shared<EffectTools::DelEffInfo> EffectTools::GetEffectObjInstInfo(int iUniqId) {
  HOTFIX(GetEffectObjInstInfo, iUniqId);
  return withId(DelEffLst, iUniqId);
}

// ---- the instance's tree

void EffectTools::SetLayerRecurrence(SceneObject* object, bool pIs2Dlayer, Transform* pParent) {
  HOTFIX(SetLayerRecurrence, object, pIs2Dlayer, pParent);
  // A 2D object takes the layer its parent has, which need not be UI2D. Without the 2D flag the
  // parent is ignored and the layer is Default.
  if (pIs2Dlayer && pParent) return SceneSearch::SetLayerRecurrence(object, pParent->owner().get_layer());
  SetLayerRecurrence(object, pIs2Dlayer ? ELayer::UI2D : ELayer::Default);
}
void EffectTools::SetLayerRecurrence(SceneObject* object, ELayer layer) {
  HOTFIX(SetLayerRecurrence, object, layer);
  SceneSearch::SetLayerRecurrence(object, layer);
}
void EffectTools::SetLayerRecurrence2D(SceneObject* object) {
  HOTFIX(SetLayerRecurrence2D, object);
  SetLayerRecurrence(object, ELayer::UI2D);
}
SceneObject* EffectTools::GetChildObject(Transform* Parent, std::string szName) {
  HOTFIX(GetChildObject, Parent, szName);
  return present(Parent).owner().child(szName);
}

MEMBERS(EffectTools::EffectBaseInfo) {
  return {FIELD(szAsset), FIELD(EffectObj), FIELD(ClearExitDance), FIELD(iEffectId), FIELD(listEffectPool), CONSTRUCTOR()};
}
MEMBERS(EffectTools::DelEffInfo) {
  return {FIELD(iEffectId), FIELD(iUniqueId), FIELD(fEndTime), FIELD(ObjInst), FIELD(listNewMat), FIELD(bRecycle),
          FIELD(finishCall), METHOD(DeleteObjInst), METHOD(AddNewMaterial), CONSTRUCTOR()};
}
// The defaults repeat those of the header and have to change with them, except that scripts may
// also leave out RecyclePlayingEffect's parent, which then matches anywhere. OnUpdate is bound by
// hand, since it must also work without an object.
MEMBERS(EffectTools) {
  using Param = Shared<EffLoadParam>;
  return {READONLY(Instance), FIELD(mEffectList), FIELD(DelEffLst), FIELD(LoadingEffectList), HIDDEN_FIELD(effRootObj),
          HIDDEN_FIELD(m_iEffectIdCount), READONLY(MakeEffectUniqueId), READONLY(EffectPoolRootObj),
          METHOD(LoadAsset, std::string()), METHOD(LoadAssetForPool), OVERLOAD(AutoPlayAndDel, int, Param),
          OVERLOAD(AutoPlayAndDel, std::string, Param), METHOD(CreateEffectObject),
          SHORT_OVERLOAD((true), CreateEffectObjectWidthParent, int, Transform*, Vector3, Vector3, Vector3, bool),
          SHORT_OVERLOAD((true), CreateEffectObjectWidthParent, int, Transform*, bool), METHOD(RecycleEffect),
          METHOD(RecyclePlayingEffect, static_cast<Transform*>(nullptr)), METHOD(Delete), METHOD(Clear), METHOD(ShowEffect),
          METHOD(GetEffectObjInstInfo), {.name = "OnUpdate", .call = &onUpdate, .slot = SLOT_("OnUpdate")},
          SHORT_OVERLOAD((static_cast<Transform*>(nullptr)), SetLayerRecurrence, SceneObject*, bool, Transform*),
          OVERLOAD(SetLayerRecurrence, SceneObject*, ELayer), METHOD(SetLayerRecurrence2D), METHOD(GetChildObject),
          HOST_CONSTRUCTOR};
}

}  // namespace dance
