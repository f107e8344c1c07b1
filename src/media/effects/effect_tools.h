// The effects that are loaded, and those that are playing. Scripts decide which effect plays, and how: their effect player
// shows it and adds it to these lists. The host removes it when its time is up, in real time, and keeps reusable instances.
#pragma once
#include "engine/binding/map.h"
#include "engine/drawing/material.h"
#include "foundation/singleton.h"
#include "foundation/switches/game_ids.h"
#include "media/effects/eff_load_param.h"

namespace dance {

class EffectTools : public Object {
  CLASS(EffectTools, Object)
 public:
  using ObjectList = List<Handle<SceneObject>>;

  /// A loaded effect, from which the instances are cloned.
  class EffectBaseInfo : public Object {
    CLASS(EffectBaseInfo, Object)
   public:
    EffectBaseInfo() { HOTFIX_NEW(); }
    std::string szAsset;
    Handle<SceneObject> EffectObj;
    bool ClearExitDance = false;  // is deleted when the dance ends
    int iEffectId = 0;
    Shared<ObjectList> listEffectPool;  // idle instances, to be used again
  };
  /// An effect that is playing.
  class DelEffInfo : public Object {
    CLASS(DelEffInfo, Object)
   public:
    DelEffInfo() { HOTFIX_NEW(); }
    int iEffectId = 0, iUniqueId = 0;
    float fEndTime = 0;  // real time
    Handle<SceneObject> ObjInst;
    Shared<List<Shared<Material>>> listNewMat;  // made for this instance
    bool bRecycle = false;                      // goes back to the pool when it ends
    EffLoadParam::PlayFinishCallBack finishCall;

    void DeleteObjInst();
    void AddNewMaterial(Shared<Material> mat);
  };

  EffectTools();
  static EffectTools* get_Instance();
  static constexpr InstanceOf<EffectTools> Instance{};

  // The scripts fill these; the lists may hold empty entries.
  Shared<Map> mEffectList = make<Map>();  // EffectBaseInfo by unique id
  Shared<List<Shared<DelEffInfo>>> DelEffLst = make<List<Shared<DelEffInfo>>>();
  Shared<List<Shared<EffLoadParam>>> LoadingEffectList = make<List<Shared<EffLoadParam>>>();

  int get_MakeEffectUniqueId();
  SceneObject* get_EffectPoolRootObj();

  /// These return the unique id at once, while the scripts go on loading.
  int LoadAsset(std::string szAssetName, EFFECT_ID EffectId, std::string szParticleName, bool bClearExitDance,
                std::string strPreAsset = "");
  int LoadAssetForPool(std::string szAssetName, EFFECT_ID EffectId, std::string szParticleName, bool bClearExitDance,
                       bool b2dLayer, int iPoolCount);
  /// Returns the instance's id, for Delete; 0 when the scripts show nothing.
  int AutoPlayAndDel(int iEffectId, Shared<EffLoadParam> loadParam);
  int AutoPlayAndDel(std::string EffectName, Shared<EffLoadParam> loadParam);

  SceneObject* CreateEffectObject(int iUniqueId, bool b2dLayer);
  SceneObject* CreateEffectObjectWidthParent(int iUniqueId, Transform* parent, Vector3 pos, Vector3 rot, Vector3 scale,
                                             bool b2dLayer = true);
  /// The new object's scale is 0, so the effect is invisible until the caller sets another.
  SceneObject* CreateEffectObjectWidthParent(int iUniqueId, Transform* parent, bool b2dLayer = true);
  void RecycleEffect(Shared<EffectBaseInfo> info, SceneObject* instance);
  void RecyclePlayingEffect(int iUniqueId, Transform* RecycleMatchParent);
  /// Deletes everything with that id, whether it is playing, loaded or still loading.
  void Delete(int iUniqueId);
  void Clear(bool bForceClearAll);
  void ShowEffect(int iUniqueId, bool bShow);
  Shared<DelEffInfo> GetEffectObjInstInfo(int iUniqId);
  /// Ends the effects whose time is up. Scripts register it with the main loop when they play an effect, and it unregisters
  /// itself when none is left: Host.MainLoopScript.AddUpdateHandler(EUpdatePriority.Realtime, effects.OnUpdate)
  void OnUpdate(float fDelta);

  void SetLayerRecurrence(SceneObject* object, bool pIs2Dlayer, Transform* pParent = nullptr);
  void SetLayerRecurrence(SceneObject* object, ELayer layer);
  void SetLayerRecurrence2D(SceneObject* object);
  SceneObject* GetChildObject(Transform* Parent, std::string szName);

 private:
  Shared<EffectBaseInfo> loaded(int uniqueId) const;
  void load(const std::string& asset, const Shared<ParamData>& how);
  int play(const Any& effect, const Shared<EffLoadParam>& how);
  template <class F>
  void endLeftovers(const F& due);

  /// Effects that still play after Clear. They end without calling back.
  Shared<List<Shared<DelEffInfo>>> leftovers_ = make<List<Shared<DelEffInfo>>>();

  Handle<SceneObject> effRootObj;
  inline static int m_iEffectIdCount = 0;
};

}  // namespace dance
