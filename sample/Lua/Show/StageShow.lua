-- The stage's show, and where the targets of its tracks are. The director stands on an object of the stage.
StageShow = Class(Mono)

local function manager(functions)
  function functions.GetInstance() return functions end
  return functions
end

function StageShow:Awake()
  local stage = self.transform.parent
  StageMgr = manager {FindStageTrans = function(_, name) return stage:Find(name) end}
  LightBrainMgr = manager {GetLight = function() return stage:Find 'Lights' end}
  CameraBrainMgr = manager {GetVircamBrain = function() return self.camera.transform end}
end

--- Answers what ends it.
function StageShow:Play()
  self.director = self.object:GetComponent(Host.PlayableDirector)
  return BrovaTimelineMgr.GetInstance():Play(self.director)
end
function StageShow:Pause(paused)
  if paused then self.director:Pause() else self.director:Play() end
end
