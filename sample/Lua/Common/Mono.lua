-- The base class of the scripts that belong to components.
Mono = Class()

function Mono:OnInitLuaMono(component)
  self.component = component
  self.object = component.sceneObject
  self.transform = component.transform
end

--- Finds a component on an object below this one, by the object's path.
function Mono:Get(path, class) return self.transform:Find(path).sceneObject:GetComponent(class) end

--- Writes a line of text, with smaller letters if it would be wider than `width`, in pixels of the design.
function Mono:Write(path, text, width) Mono.Fit(self:Get(path, Host.UILabel), text, width) end

function Mono.Fit(label, text, width)
  label:RefreshLanguageUIFontScale()  -- back to the size that the designer chose
  label.text = text
  local size = label.transform.localScale.x
  size = math.min(size, width * label.fontSize / label.realTextSize.x)
  label.transform.localScale = Vector3(size, size, 1)
end
