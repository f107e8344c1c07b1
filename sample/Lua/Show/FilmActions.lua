-- What films need from the scripts: an object for each action, how dancers act, and how the stage is seen.
FilmActions = {camera = {}}

-- The client's classes are called like the kinds of actions, but for these.
local classes = {InitTran = 'Init', LoadEffectToBone = 'BindEffectAndPlay'}
-- A ball or the like in a player's hand. The client notes who has it.
local Held = Class()

function FilmActions.GetLuaAction(kind)
  local name = tostring(kind)
  return name == 'LoadItemToBone' and Held or Host['Action_' .. (classes[name] or name)]
end

Host.replace(Host.BaseAction, 'PlayAction', function(_, player, move)
  if player then player:GetComponent(Host.DancePlayer).luaClass:Act(move) end
end)

function FilmActions.camera:Play(action)
  StageCamera.Show(action.name)
  return false
end

function Held:Play(data)
  local items, model = Host.Action_BindingItemToBone, data.editForLoadObj.transform
  items():Play(data)
  items.GetGameObjectByID(data.loadItem_ItemOwnerKey).ball = model.sceneObject
  LuaTransformUtility.SetParent(model, GlobalFunction.FindChild(data.boneName, data.target.transform))
  model.localPosition, model.localEulerAngles = data.loadItem_Pos, data.loadItem_Rot
  return false
end
