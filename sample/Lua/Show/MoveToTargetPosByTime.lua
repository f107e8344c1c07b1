-- Moves a thrown ball to its target in an arc. It leaves the hand at the thrower's angle, but no steeper than the limit.
MoveToTargetPosByTime = Class(Mono)

local Loop = Host.MainLoopScript
Host.replace(Host.MoveToTargetPosByTime, {})  -- replaces nothing, but gives access to the ball's private fields

function MoveToTargetPosByTime:Awake()
  self.step = function(delta) self:Fly(delta) end
  Loop.AddUpdateHandler(EUpdatePriority.Realtime, self.step)
end
function MoveToTargetPosByTime:OnDestroy() Loop.DelUpdateHandler(self.step) end

function MoveToTargetPosByTime:Fly(delta)
  local ball = self.component
  if not ball.isRun or delta == 0 then return end
  if ball.curTime == 0 then self.start = self.transform.position end
  ball.curTime = ball.curTime + delta
  local from, to, part = self.start, ball.targetPos, math.min(ball.curTime / ball.allTime, 1)
  local height = ball.distance * math.tan(math.rad(math.min(ball.p_up, ball.p_angle))) * part * (1 - part)
  local function between(a, b) return a + (b - a) * part end
  self.transform.position = Vector3(between(from.x, to.x), between(from.y, to.y) + height, between(from.z, to.z))
  if part < 1 then return end
  ball.isRun = false
  if ball.finishCallBack then ball.finishCallBack() end
end
