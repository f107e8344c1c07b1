-- The screen on the island's wall shows what a camera above it sees. The client decides which picture the camera
-- draws into, and how often.
WallEye = Class(Mono)

function WallEye:Step(delta)
  local order = Host.Camera.main.sceneObject:GetComponent(Host.ScreenToTexture)
  if not order.TargetTexture then return end
  order.fFrameTime = order.fFrameTime + delta
  if order.fFrameTime < order.UpdateTime then return end
  order.fFrameTime = 0
  self.transform:LookAt(self.friend.transform.position)
  local eye = self.object:GetComponent(Host.Camera)
  eye.target = order.TargetTexture
  eye:Render()
end
