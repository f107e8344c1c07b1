// How an effect is shown: how long, where, and who hears of it. Host code fills one in, and the scripts' effect player reads
// it:
//
//   EffectTools::Instance->AutoPlayAndDel(id, make<EffLoadParam>(2.f, true, get_transform(), Vector3(1, 1, 1), Vector3()));
#pragma once
#include "data/load/load_param.h"
#include "foundation/scene/scene_search.h"

namespace dance {

class EffLoadParam : public BaseLoadParam {
  CLASS(EffLoadParam, BaseLoadParam)
 public:
  using Root = dance::Handle<Transform>;
  using PlayFinishCallBack = Callback<void()>;
  using InstantiateCallback = Callback<void(int iUniqueId, dance::Handle<SceneObject> EffectInstObj, Any param)>;

  float fDurTime = 0;
  ELayer effectLayer = ELayer::Default;
  Root RootTrans;
  Vector3 vScale, vPos;
  Quaternion rotation;
  bool InitInvisible = false;
  bool AlreadyDeleted = false;    // while it was loading: the result is not wanted any more
  int iUniqueId = 0;              // of the load, while it goes on
  bool bDelLoadRootNull = false;  // ends with its root
  bool useConfigRootBone = true;  // hangs on the bone that the effect's own settings name
  PlayFinishCallBack finishCall;
  InstantiateCallback InstantiateCall;
  Any instCBParam;

#define CHOICES                                                                                       \
  bool _InitInvisible = false, PlayFinishCallBack playFinishCall = {}, bool useConfigRootBone = true, \
       InstantiateCallback InstCall = {}, Any instCBParam = {}, bool _bDelLoadRootNull = false
#define CHOSEN _InitInvisible, playFinishCall, useConfigRootBone, InstCall, instCBParam, _bDelLoadRootNull
  EffLoadParam(float fTime, ELayer eLayer, Root root, Vector3 scale, Vector3 pos, Quaternion ro, CHOICES) {
    SetInfo(fTime, eLayer, root, scale, pos, ro, CHOSEN);
    HOTFIX_NEW(fTime, eLayer, root, scale, pos, ro, CHOSEN);
  }
  EffLoadParam(float fTime, ELayer eLayer, Root root, Vector3 scale, Vector3 pos, CHOICES) {
    SetInfo(fTime, eLayer, root, scale, pos, {}, CHOSEN);
    HOTFIX_NEW(fTime, eLayer, root, scale, pos, CHOSEN);
  }
  EffLoadParam(float fTime, bool b2d, Root root, Vector3 scale, Vector3 pos, Quaternion ro, CHOICES) {
    SetInfo(fTime, layerOf(b2d), root, scale, pos, ro, CHOSEN);
    HOTFIX_NEW(fTime, b2d, root, scale, pos, ro, CHOSEN);
  }
  EffLoadParam(float fTime, bool b2d, Root root, Vector3 scale, Vector3 pos, CHOICES) {
    SetInfo(fTime, layerOf(b2d), root, scale, pos, {}, CHOSEN);
    HOTFIX_NEW(fTime, b2d, root, scale, pos, CHOSEN);
  }
  void SetInfo(float fTime, ELayer eLayer, Root root, Vector3 scale, Vector3 pos, Quaternion ro, CHOICES);
#undef CHOICES
#undef CHOSEN

  ELayer GetLayer() { HOTFIX(GetLayer); return effectLayer; }
  bool Is2DLayer() { HOTFIX(Is2DLayer); return effectLayer == ELayer::UI2D; }

 private:
  static ELayer layerOf(bool b2d) { return b2d ? ELayer::UI2D : ELayer::Default; }
};

}  // namespace dance
