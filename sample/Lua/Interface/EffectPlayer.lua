-- Plays the effects that the client asks for: by number, or for films by the name of a file. The designer keeps them as
-- children of one object.
EffectPlayer = Class(Mono)

local effects = Host.EffectTools.Instance

function EffectPlayer:Awake() EffectPlayer.instance = self end

--- Returns a number by which the client can end the effect early.
function EffectPlayer:AutoPlayAndDel_CS(id, how)
  local template = self.transform:Find(tostring(id):match '([^/]+)%.prefab$' or tostring(id))
  if not template then return 0 end
  local effect = Host.EffectTools.DelEffInfo()
  effect.iUniqueId = effects.MakeEffectUniqueId
  effect.ObjInst = Host.WidgetTools.AddChild(how.RootTrans.sceneObject, template.sceneObject)
  effect.ObjInst.transform.localPosition, effect.ObjInst.transform.localScale = how.vPos, how.vScale
  effect.ObjInst:SetActive(true)
  effect.fEndTime = Host.GameClock.realTime + how.fDurTime
  effects.DelEffLst:Add(effect)
  Host.MainLoopScript.AddUpdateHandler(EUpdatePriority.Realtime, effects.OnUpdate)
  return effect.iUniqueId
end
