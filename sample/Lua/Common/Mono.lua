-- The base of the classes that stand behind script components.
Mono = Class()

function Mono:OnInitLuaMono(component)
  self.component = component
  self.object = component.sceneObject
  self.transform = component.transform
end

--- A component of an object below, by its path.
function Mono:Get(path, class) return self.transform:Find(path).sceneObject:GetComponent(class) end

--- Writes a line that may be too long for its place: then its letters are smaller. Widths are pixels of the design.
function Mono:Write(path, text, width) Mono.Fit(self:Get(path, Host.UILabel), text, width) end

function Mono.Fit(label, text, width)
  label:RefreshLanguageUIFontScale()  -- to the size that the designer chose
  label.text = text
  local size = label.transform.localScale.x
  size = math.min(size, width * label.fontSize / label.realTextSize.x)
  label.transform.localScale = Vector3(size, size, 1)
end
