// How an effect is shown: for how long, where, and who is told about it. Host code fills one in, and the scripts' effect player
// reads it:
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
  bool AlreadyDeleted = false;    // deleted while it was loading, so the effect must not be shown
  int iUniqueId = 0;              // Delete and ShowEffect find the effect by it, even while it is loading
  bool bDelLoadRootNull = false;  // the effect ends when its root is gone
  bool useConfigRootBone = true;  // the effect hangs on the bone that its own settings name
  PlayFinishCallBack finishCall;
  InstantiateCallback InstantiateCall;
  Any instCBParam;

  /// The layer is an ELayer, or a bool: whether the effect is drawn among the widgets.
  template <class Layer>
  EffLoadParam(float fTime, Layer eLayer, Root root, Vector3 scale, Vector3 pos, Quaternion ro, bool _InitInvisible = false,
               PlayFinishCallBack playFinishCall = {}, bool useConfigRootBone = true, InstantiateCallback InstCall = {},
               Any instCBParam = {}, bool _bDelLoadRootNull = false) {
    SetInfo(fTime, layerOf(eLayer), root, scale, pos, ro, _InitInvisible, playFinishCall, useConfigRootBone, InstCall,
            instCBParam, _bDelLoadRootNull);
    HOTFIX_NEW(fTime, eLayer, root, scale, pos, ro, _InitInvisible, playFinishCall, useConfigRootBone, InstCall, instCBParam,
               _bDelLoadRootNull);
  }
  template <class Layer>
  EffLoadParam(float fTime, Layer eLayer, Root root, Vector3 scale, Vector3 pos, bool _InitInvisible = false,
               PlayFinishCallBack playFinishCall = {}, bool useConfigRootBone = true, InstantiateCallback InstCall = {},
               Any instCBParam = {}, bool _bDelLoadRootNull = false) {
    SetInfo(fTime, layerOf(eLayer), root, scale, pos, {}, _InitInvisible, playFinishCall, useConfigRootBone, InstCall,
            instCBParam, _bDelLoadRootNull);
    HOTFIX_NEW(fTime, eLayer, root, scale, pos, _InitInvisible, playFinishCall, useConfigRootBone, InstCall, instCBParam,
               _bDelLoadRootNull);
  }
  void SetInfo(float fTime, ELayer eLayer, Root root, Vector3 scale, Vector3 pos, Quaternion ro, bool _InitInvisible = false,
               PlayFinishCallBack playFinishCall = {}, bool useConfigRootBone = true, InstantiateCallback InstCall = {},
               Any instCBParam = {}, bool _bDelLoadRootNull = false);

  ELayer GetLayer() { HOTFIX(GetLayer); return effectLayer; }
  bool Is2DLayer() { HOTFIX(Is2DLayer); return effectLayer == ELayer::UI2D; }

 private:
  static ELayer layerOf(ELayer layer) { return layer; }
  static ELayer layerOf(bool b2d) { return b2d ? ELayer::UI2D : ELayer::Default; }
  template <class Layer, class... Turn>
  static Member constructor();
};

}  // namespace dance
