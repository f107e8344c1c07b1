-- The script main loop: the client calls these functions, and everything else in the game runs from here.
MainLoopScript = {}

local Frame = Host.MainLoopScript
local priorities = {EUpdatePriority.Realtime, EUpdatePriority.High, EUpdatePriority.Normal, EUpdatePriority.Low}

function MainLoopScript.Awake()
  Host.TimeMgr.Instance:start()  -- its timers go with the realtime handlers
  -- This replacement also opens the two functions below to this loop.
  Host.replace(Frame, 'OnApplicationFocus', function(_, focused)
    if DanceStage then DanceStage.song:Leave(not focused) end  -- the makers' tools have no stage
  end)
end

function MainLoopScript.Update()
  for _, priority in ipairs(priorities) do Frame.LaunchUpdateHandler(priority) end
  Frame.LaunchNextFrameHandler()
  Host.EventMgr.Instance:Update()
  Host.MessageBox.Instance:Update()
  Host.HttpUtil.Instance:Update()
  Host.LuaDownLoadMgr.GetInstance():Update()
end
