/*
 * Fills in the settings of an effect and describes the class to scripts. The constructors and
 * later changes all go through SetInfo, so the fields are set in one place.
 */
#include "media/effects/eff_load_param.h"

#include "engine/binding/short_overload.h"

namespace dance {

// Overwrites every setting, so an object can be filled in again for another effect.
void EffLoadParam::SetInfo(float fTime, ELayer eLayer, Root root, Vector3 scale, Vector3 pos, Quaternion ro,
                           bool _InitInvisible, PlayFinishCallBack playFinishCall, bool _useConfigRootBone,
                           InstantiateCallback InstCall, Any _instCBParam, bool _bDelLoadRootNull) {
  HOTFIX(SetInfo, fTime, eLayer, root, scale, pos, ro, _InitInvisible, playFinishCall, _useConfigRootBone, InstCall,
         _instCBParam, _bDelLoadRootNull);
  fDurTime = fTime, effectLayer = eLayer, RootTrans = root, vScale = scale, vPos = pos, rotation = ro;
  InitInvisible = _InitInvisible, bDelLoadRootNull = _bDelLoadRootNull, useConfigRootBone = _useConfigRootBone;
  finishCall = std::move(playFinishCall), InstantiateCall = std::move(InstCall), instCBParam = std::move(_instCBParam);
  // These two describe a particular showing. Cleared here, they keep a reused object from passing
  // for the earlier effect or for a deleted one.
  AlreadyDeleted = false, iUniqueId = 0;
}

// `Turn` is either empty or one Quaternion, which gives the forms without and with a rotation. The
// six values stand for the last six parameters, in order, and must match the defaults in the
// class.
template <class Layer, class... Turn>
Member EffLoadParam::constructor() {
  return SHORT_CONSTRUCTOR((false, PlayFinishCallBack(), true, InstantiateCallback(), Any(), false), float, Layer, Root,
                           Vector3, Vector3, Turn..., bool, PlayFinishCallBack, bool, InstantiateCallback, Any, bool);
}
MEMBERS(EffLoadParam) {
  return {FIELD(fDurTime), FIELD(effectLayer), FIELD(RootTrans), FIELD(vScale), FIELD(vPos), FIELD(rotation),
          FIELD(InitInvisible), FIELD(AlreadyDeleted), FIELD(iUniqueId), FIELD(bDelLoadRootNull), FIELD(useConfigRootBone),
          FIELD(finishCall), FIELD(InstantiateCall), FIELD(instCBParam), METHOD(GetLayer), METHOD(Is2DLayer),
          METHOD(SetInfo, false, PlayFinishCallBack(), true, InstantiateCallback(), Any(), false), constructor<bool>(),
          constructor<ELayer>(), constructor<bool, Quaternion>(), constructor<ELayer, Quaternion>()};
}

}  // namespace dance
