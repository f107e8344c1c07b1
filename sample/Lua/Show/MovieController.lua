-- Plays a film. Its designer has filled in what happens at which time:
--
--   film:GetComponent(Host.MovieController).luaClass:Begin(function() ... end)  -- called at its end
MovieController = Class(Mono)

local each, Loop = require 'Lua.Common.Each', Host.MainLoopScript
Host.replace(Host.MovieController, {})  -- replaces nothing, but gives access to the film's private fields

function MovieController:Awake()
  self.film = self.component
  self.step = function(delta) self:Advance(delta) end
end
function MovieController:OnDestroy() Loop.DelUpdateHandler(self.step) end

function MovieController:Begin(ended)
  self:Order()
  self:Stop()
  self.ended = ended
  Host.MovieController.instance = self.film
  self:Show(true)
  self.film:StartMovie()
  Loop.AddUpdateHandler(EUpdatePriority.Realtime, self.step)
end
function MovieController:Stop()
  self.film:StopMovie()
  self:Show(false)
  Loop.DelUpdateHandler(self.step)
end

--- The players, and what they throw, are only visible while the film plays.
function MovieController:Show(seen)
  for person, i in each(self.film.movieData.personData.personInfoList) do
    self.film.allPlayer[i] = person.model
    person.model:SetActive(seen)
  end
  for _, action in ipairs(self.actions) do
    if action.editForLoadObj then action.editForLoadObj:SetActive(seen) end
  end
end

--- Sorts all actions by time.
function MovieController:Order()
  local order, start = Host.ActionNodeDataComparer(), 0
  self.actions = {}
  for node in each(self.film.movieData.movieNodeData) do
    local events = {}
    for event in each(node.eventDataList) do table.insert(events, event) end
    table.sort(events, function(a, b) return order:Compare(a, b) < 0 end)
    for _, event in ipairs(events) do
      event:SetActionStartTime(start)
      for action in each(event.actionDatas) do table.insert(self.actions, action) end
    end
    start = start + node.movieTimeLength
  end
  self.length = start
end

--- Plays the film for `delta` seconds. An action that fails isn't continued.
function MovieController:Advance(delta)
  local film = self.film
  if film.isPause then return end
  film.curAllTime = film.curAllTime + delta
  local time, playing = film.curAllTime, film.updateActionList
  while film.actionIndex < #self.actions and self.actions[film.actionIndex + 1].actionStartTime <= time do
    film.actionIndex = film.actionIndex + 1
    local data = self.actions[film.actionIndex]
    local action = data:GetAction()()
    if action:Play(data) then playing:Add(function(now) return action:Update(now) end) end
  end
  for i = playing.Count - 1, 0, -1 do
    local update = playing[i]
    playing:RemoveAt(i)
    if not update(time) then playing:Insert(i, update) end
  end
  if time < self.length then return end
  self:Stop()
  self.ended()
end
