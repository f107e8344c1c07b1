-- What films need from the scripts: a class for each kind of action, the dancers' moves, and the camera's views.
FilmActions = {camera = {}}

-- The client's classes are named after the kinds of actions, except for these.
local classes = {InitTran = 'Init', LoadEffectToBone = 'BindEffectAndPlay'}
-- Puts a ball or the like into a player's hand. The client notes who has it.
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
