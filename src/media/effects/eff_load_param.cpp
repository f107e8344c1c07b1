#include "media/effects/eff_load_param.h"

#include "engine/binding/short_overload.h"

namespace dance {

void EffLoadParam::SetInfo(float fTime, ELayer eLayer, Root root, Vector3 scale, Vector3 pos, Quaternion ro, bool _InitInvisible,
                           PlayFinishCallBack playFinishCall, bool _useConfigRootBone, InstantiateCallback InstCall,
                           Any _instCBParam, bool _bDelLoadRootNull) {
  HOTFIX(SetInfo, fTime, eLayer, root, scale, pos, ro, _InitInvisible, playFinishCall, _useConfigRootBone, InstCall, _instCBParam,
         _bDelLoadRootNull);
  fDurTime = fTime, effectLayer = eLayer, RootTrans = root, vScale = scale, vPos = pos, rotation = ro;
  InitInvisible = _InitInvisible, bDelLoadRootNull = _bDelLoadRootNull, useConfigRootBone = _useConfigRootBone;
  finishCall = std::move(playFinishCall), InstantiateCall = std::move(InstCall), instCBParam = std::move(_instCBParam);
  AlreadyDeleted = false, iUniqueId = 0;
}

#define CHOICES false, PlayFinishCallBack(), true, InstantiateCallback(), Any(), false
#define CHOSEN bool, PlayFinishCallBack, bool, InstantiateCallback, Any, bool
MEMBERS(EffLoadParam) {
  return {FIELD(fDurTime), FIELD(effectLayer), FIELD(RootTrans), FIELD(vScale), FIELD(vPos), FIELD(rotation), FIELD(InitInvisible),
          FIELD(AlreadyDeleted), FIELD(iUniqueId), FIELD(bDelLoadRootNull), FIELD(useConfigRootBone), FIELD(finishCall),
          FIELD(InstantiateCall), FIELD(instCBParam), METHOD(GetLayer), METHOD(Is2DLayer), METHOD(SetInfo, CHOICES),
          SHORT_CONSTRUCTOR((CHOICES), float, bool, Root, Vector3, Vector3, CHOSEN),
          SHORT_CONSTRUCTOR((CHOICES), float, ELayer, Root, Vector3, Vector3, CHOSEN),
          SHORT_CONSTRUCTOR((CHOICES), float, bool, Root, Vector3, Vector3, Quaternion, CHOSEN),
          SHORT_CONSTRUCTOR((CHOICES), float, ELayer, Root, Vector3, Vector3, Quaternion, CHOSEN)};
}

}  // namespace dance
