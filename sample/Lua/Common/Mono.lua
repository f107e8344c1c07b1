-- The base of the classes that stand behind script components.
Mono = Class()

function Mono:OnInitLuaMono(component)
  self.component = component
  self.object = component.sceneObject
  self.transform = component.transform
end
