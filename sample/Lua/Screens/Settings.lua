-- The settings, and what they do.
Settings = Class(Screen)

local texts = require 'Lua.Loader.DataLoader'
local choices = require 'Lua.Loader.Choices'

function Settings:Awake()
  Screen.Awake(self)
  MonoToScript.functions['Settings.Back'] = function() self:ChangeTo 'Lobby' end
  local function keep(name) return function(value) choices[name] = value end end

  Controls.Slider(self, 'Middle/Sound/Music/Slider', choices.music, function(volume)
    choices.music = volume
    DanceStage.song:SetLoudness()
  end)
  Controls.Slider(self, 'Middle/Sound/Effects/Slider', choices.effects, function(volume)
    choices.effects = volume
    Host.WidgetTools.soundVolume = volume
  end)
  Controls.Slider(self, 'Middle/Sound/Voices/Slider', choices.voices, keep 'voices')
  Controls.Switch(self, 'Middle/Play/Pauses/Switch', choices.pauses, keep 'pauses')

  local function change(name)
    return function(value)
      choices[name] = value
      self.stage:GetComponent(Host.LuaBehaviour).luaClass:Show()
    end
  end
  Controls.Radio(self, 'Middle/Stage/Quality/Radio', choices.quality, change 'quality')
  Controls.Switch(self, 'Middle/Stage/Fans/Switch', choices.fans, change 'fans')
  Controls.Radio(self, 'TopRight/Language', GlobalValue.GetLanguageType(), function(language)
    Language.Choose(language)
    self:OfferLights()
  end)
  Controls.Number(self, 'Middle/Play/Speed/Number', choices.noteSpeed, keep 'noteSpeed')
  Controls.Switch(self, 'Middle/Play/Combo/Switch', choices.combo, keep 'combo')
  self.tabs = self:Get('Middle/Tabs', Host.UITabCrtl)
end

--- The lights may have changed in the lobby, and so may the language.
function Settings:OfferLights()
  local lights = self.lights:GetComponent(Host.LuaBehaviourAll).luaClass
  local names = {texts:GetMessageTxt(54), texts:GetMessageTxt(55), texts:GetMessageTxt(56)}
  Controls.DropDown(self, 'Middle/Stage/Lights/List', names, lights.colors, function(number) lights.colors = number end)
end

function Settings:OnEnable()
  Screen.OnEnable(self)
  self:OfferLights()
end

function Settings:Start() self.tabs:SelectDefault(true, true) end
