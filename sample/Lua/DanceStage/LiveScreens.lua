-- The big screens on the stage show what a camera of their own sees.
LiveScreens = Class(Mono)

function LiveScreens:Awake()
  local view = Host.RenderTarget(512, 288)
  self.transform:Find('Camera').sceneObject:GetComponent(Host.Camera).target = view
  for _, screen in ipairs {'Left', 'Right'} do
    self.transform:Find(screen).sceneObject:GetComponent(Host.Image).picture = view
  end
end
