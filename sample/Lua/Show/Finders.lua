-- Where the targets of the shows are.
local function manager(functions)
  function functions.GetInstance() return functions end
  return functions
end
local function at(path)
  local object = Host.SceneObject.find(path)
  return object and object.transform
end

StageMgr = manager {FindStageTrans = function(_, name) return at('/Stage/' .. name) end}
CameraBrainMgr = manager {GetVircamBrain = function() return at '/Main Camera' end}
LightBrainMgr = manager {GetLight = function() return at '/Stage/Lights' end}
