-- Where the client finds script objects, such as those for texts, settings and sounds.
LuaClassMgr = {}

local performance = {}
--- Whether the player has chosen the lowest graphics quality.
function performance:IsLowPerformance() return require 'Lua.Loader.Choices'.quality == 1 end

function LuaClassMgr.GetDataLoader() return require 'Lua.Loader.DataLoader' end
function LuaClassMgr.GetSoundTools() return require 'Lua.Loader.SoundTools' end
function LuaClassMgr.GetAndroidPermissionGranter() return require 'Lua.Interface.Permissions' end
function LuaClassMgr.GetBusinessCardMgr() return {RegisterLBSFunc = Host.CoreLocationAndroid.startUpdatingLocation} end
function LuaClassMgr.GetMessageBox() return Tips end
function LuaClassMgr.GetEffectTools() return EffectPlayer.instance end
function LuaClassMgr.GetPerformance() return performance end
function LuaClassMgr.GetLuaMgrInstance()
  return {
    GetLuaAction = FilmActions.GetLuaAction, CreateLockMsgBox = function(_, marker) marker:Explain() end,
    CreateCameraUI = function() Screen.current:ChangeTo 'TakePhoto' end,
  }
end
function LuaClassMgr.Action_Camera() return FilmActions.camera end
