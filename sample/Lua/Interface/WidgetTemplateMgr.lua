-- Makes the pictures and links inside texts. The designer keeps what they are made of as children of one object: atlases,
-- and templates by the names that texts use.
WidgetTemplateMgr = Class(Mono)

function WidgetTemplateMgr:Awake() WidgetTemplateMgr.instance = self end
function WidgetTemplateMgr:getInstance() return self.instance end

--- Copies a template. If another player's text names one that doesn't exist, its place in the text stays empty.
function WidgetTemplateMgr:Copy(name, parent)
  local template = self.transform:Find(name)
  if not template then return end
  local copy = Host.WidgetTools.AddChild(parent, template.sceneObject)
  copy:SetActive(true)
  return copy
end

--- Puts a picture in its place. `vSize` assumes the font's native size, so it is scaled to the label's.
local function place(object, param)
  local label = param.objMsgReciver
  local scale = label.transform.localScale.x / label:GetComponent(Host.UILabel).fontSize
  object.transform.localPosition = param.vPos
  object.transform.localScale = Vector3(param.vSize.x * scale, param.vSize.y * scale, 1)
  return object
end

function WidgetTemplateMgr:CreateNewSprite(param, done)
  local pictures = self.transform:Find(param.szRes)
  if not pictures then return end
  local atlas = pictures.sceneObject:GetComponent(Host.Atlas)
  done(place(Host.WidgetTools.AddSprite(param.objParent, atlas, param.szName).sceneObject, param), param.nWidgetIndex)
end

function WidgetTemplateMgr:CreateNewTex(param, done)
  local copy = self:Copy(param.szRes, param.objParent)
  if copy then done(place(copy, param), param.nWidgetIndex) end
end

function WidgetTemplateMgr:CreateNewAnimTex(param, done)
  local copy = self:Copy(param.szRes, param.objParent)
  if not copy then return end
  local object = place(copy, param)
  object:GetComponent(Host.UIAnimTextureWidget).luaClass:Play(param)
  done(object, param.nWidgetIndex)
end

--- A link names the function that it calls.
function WidgetTemplateMgr:CreateNewLink(param, done)
  local object = self:Copy('link', param.objParent)
  object.transform.localPosition = param.center
  object:GetComponent(Host.BoxCollider).size = param.size
  object:GetComponent(Host.MonoToScriptNoParamEvent).ScriptFunctionName = param.szUserData
  done(object, param.nWidgetIndex)
end

UILinkWidget = Class(Mono)

-- Shows the frames of a strip of pictures one after another.
UIAnimTextureWidget = Class(Mono)

function UIAnimTextureWidget:Play(param)
  local picture = self.object:GetComponent(Host.UITexture)
  local width, time = param.nTexWidth / picture.mainTexture.width, 0
  self.step = function(delta)
    time = time + delta
    local frame = math.floor(time * param.nFrameRate) % param.nFrameCount
    picture.uvRect = Rect(frame * width, 0, width, 1)
  end
  self.step(0)
  Host.MainLoopScript.AddUpdateHandler(EUpdatePriority.Realtime, self.step)
end

function UIAnimTextureWidget:OnDestroy() Host.MainLoopScript.DelUpdateHandler(self.step) end
