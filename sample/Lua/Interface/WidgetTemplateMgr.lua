-- Makes the pictures and links inside texts. The designer keeps what they are made of as children of one object: atlases,
-- and templates by the names that texts use.
WidgetTemplateMgr = Class(Mono)

function WidgetTemplateMgr:Awake() WidgetTemplateMgr.instance = self end
function WidgetTemplateMgr:getInstance() return self.instance end

function WidgetTemplateMgr:Copy(name, parent)
  local copy = Host.WidgetTools.AddChild(parent, self.transform:Find(name).sceneObject)
  copy:SetActive(true)
  return copy
end

--- Shows a picture in its place. Its size counts pixels of the letters, which the label may show smaller.
local function place(object, param)
  local label = param.objMsgReciver
  local scale = label.transform.localScale.x / label:GetComponent(Host.UILabel).fontSize
  object.transform.localPosition = param.vPos
  object.transform.localScale = Vector3(param.vSize.x * scale, param.vSize.y * scale, 1)
  return object
end

function WidgetTemplateMgr:CreateNewSprite(param, done)
  local atlas = self.transform:Find(param.szRes).sceneObject:GetComponent(Host.Atlas)
  done(place(Host.WidgetTools.AddSprite(param.objParent, atlas, param.szName).sceneObject, param), param.nWidgetIndex)
end

function WidgetTemplateMgr:CreateNewTex(param, done)
  done(place(self:Copy(param.szRes, param.objParent), param), param.nWidgetIndex)
end

function WidgetTemplateMgr:CreateNewAnimTex(param, done)
  local object = place(self:Copy(param.szRes, param.objParent), param)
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
