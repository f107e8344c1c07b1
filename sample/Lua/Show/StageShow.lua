-- Plays the stage's shows, and says where the targets of their tracks are. The shows' directors are children of this object,
-- named after the music.
StageShow = Class(Mono)

local function manager(functions)
  function functions.GetInstance() return functions end
  return functions
end

function StageShow:Awake()
  local stage = self.transform.parent
  StageMgr = manager {FindStageTrans = function(_, name)
    return stage:Find(name) or Host.ClientLog.Instance:LogWarning('A show wants what the stage does not have: ' .. name)
  end}
  LightBrainMgr = manager {GetLight = function() return stage:Find 'Lights' end}
  CameraBrainMgr = manager {GetVircamBrain = function() return self.camera.transform end}
end

--- Returns a function that ends the show. Music without a show of its own gets the first one.
function StageShow:Play(song)
  local show = self.transform:Find(song.row.Music) or self.transform:GetChild(0)
  self.director = show.sceneObject:GetComponent(Host.PlayableDirector)
  return BrovaTimelineMgr.GetInstance():Play(self.director, song)
end
function StageShow:Pause(paused)
  if paused then self.director:Pause() else self.director:Play() end
end
