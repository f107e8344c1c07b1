-- The base of the classes that stand behind script components.
Mono = Class()

function Mono:OnInitLuaMono(component)
  self.component = component
  self.object = component.sceneObject
  self.transform = component.transform
end

--- A component of an object below, by its path.
function Mono:Get(path, class) return self.transform:Find(path).sceneObject:GetComponent(class) end
