-- The script main loop: the client calls these functions, and update handlers, timers, events and requests run from here.
MainLoopScript = {}

local Frame = Host.MainLoopScript
local priorities = {EUpdatePriority.Realtime, EUpdatePriority.High, EUpdatePriority.Normal, EUpdatePriority.Low}

function MainLoopScript.Awake()
  Host.TimeMgr.Instance:start()  -- adds its timers to the realtime handlers
  local function leave(unseen)
    if DanceStage then DanceStage.song:Leave(unseen) end  -- the makers' tools have no stage
  end
  -- The replacement also gives this script access to the two Launch functions below, which aren't public.
  Host.replace(Frame, 'OnApplicationFocus', function(_, focused) leave(not focused) end)
  -- The song also goes on when the game becomes visible again, since some desktops give the focus back late.
  Host.EventMgr.Instance:RegisterEvent(EEventType.AppPause, leave)
end

function MainLoopScript.Update()
  for _, priority in ipairs(priorities) do Frame.LaunchUpdateHandler(priority) end
  Frame.LaunchNextFrameHandler()
  Host.EventMgr.Instance:Update()
  Host.MessageBox.Instance:Update()
  Host.HttpUtil.Instance:Update()
  Host.LuaDownLoadMgr.GetInstance():Update()
end
