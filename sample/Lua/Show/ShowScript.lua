-- Walks a dancer along the runway, and does what the signs on its path points say:
--
--   runway:InitFromLuaGet()
--   runway.luaClass:Begin(dancer)
--
-- The client is made for models that look towards -z. The sample's look towards +z, so their runway is rotated by half a turn:
-- this turns the way once but the dancers twice, and they face forwards.
ShowScript = Class(Mono)
FashionShowSign = Class(Mono)  -- designers fill it in, and the walk reads it

local Loop = Host.MainLoopScript
local rounds, walking, waiting = 10, 10, 8  -- the last two are the dancers' moves
Host.replace(Host.ShowScript, {})  -- replaces nothing, but gives access to the walk's private fields

function ShowScript:Awake()
  self.runway = self.component
  self.step = function(delta) self:Walk(delta) end
  self.runway:Init()
end
function ShowScript:OnDestroy() Loop.DelUpdateHandler(self.step) end

function ShowScript:Begin(dancer)
  local runway = self.runway
  runway:DrawPathLine()
  runway:BindHero(dancer)
  runway:StartFashionShow()
  runway.mCurrLoopNum = rounds
  self.dancer, self.waits, self.turned = dancer, 0, nil
  self:Act(walking)
  Loop.AddUpdateHandler(EUpdatePriority.Realtime, self.step)
end
function ShowScript:Stop()
  Loop.DelUpdateHandler(self.step)
  self.runway:StopRotation()
  self.runway:EndFashionShow()
  self:Act(waiting)
end

function ShowScript:Act(move)
  if move ~= self.move then self.dancer.luaClass:Act(move) end
  self.move = move
end

function ShowScript:Walk(delta)
  local runway = self.runway
  while delta > 0 and runway.mKey do delta = self:Go(delta) end
  self:Place()
  if not runway.mKey then return self:Stop() end
  if runway.mCurrLineTime >= runway.mRotKeyTime then self:Turn() end
end

--- Goes on to the next sign or corner, and returns the time that is left there: a frame may be of any length.
function ShowScript:Go(delta)
  local runway = self.runway
  if self.waits > 0 then
    local waited = math.min(self.waits, delta)
    self.waits = self.waits - waited
    if self.waits == 0 then self:Act(walking) end
    return delta - waited
  end
  local time, length = runway.mCurrLineTime + delta, runway.mCurrLineData.mTime
  local sign = runway:CheckFrameNode(time)
  if sign then
    runway.mCurrLineTime = sign.mStartTime
    self:Follow(sign)
    return time - sign.mStartTime
  end
  runway.mCurrLineTime = math.min(time, length)
  if time <= length then return 0 end
  runway:NextPoint(time - length)
  runway.mCurrLineTime = 0
  return time - length
end

--- Does what a sign says. The dancer stands still for a pose, and for a turn on the spot.
function ShowScript:Follow(sign)
  local says = sign.mFashionShowSign
  if says.mType == FashionShowType.PLAYACTION then
    self:Act(says.mActionIdList[0])
  elseif says.mType == FashionShowType.ROTATION then
    self:Act(walking)
    self.runway:StartRotation(false)
  else
    return
  end
  self.waits = sign.mContinueTime
end

--- Turns the dancer while she walks around a corner, if the next leg has a sign for it.
function ShowScript:Turn()
  local next = self.runway:GetNextPoint()
  if next == self.turned then return end
  self.turned = next
  next:CopyToCurrLineList()
  next:NextSubLineData()
  self.runway:StartRotation(true)
end

function ShowScript:Place()
  local runway = self.runway
  local leg, marker = runway.mCurrLineData, runway.mCube.transform
  local start, way, part = leg.mStartPosition, leg.mDir, runway.mCurrLineTime / leg.mTime
  marker.localPosition = Vector3(start.x + way.x * part, start.y + way.y * part, start.z + way.z * part)
  self.dancer.transform.position = marker.position
end
