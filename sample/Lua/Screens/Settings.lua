-- The settings, and what they do.
Settings = Class(Screen)

local texts = require 'Lua.Loader.DataLoader'
local choices = require 'Lua.Loader.Choices'

function Settings:Start()
  local settings = self:Get('Middle', Host.SysSettingsEvent).luaClass
  Controls.Radio(self, 'TopRight/Language', GlobalValue.GetLanguageType(), function(language)
    Language.Choose(language)
    settings:OfferLights()
  end)
  self:Get('Middle/Tabs', Host.UITabCrtl):SelectDefault(true, true)
end

-- The screen's middle part.
SysSettingsEvent = Class(Mono)

local function keep(name) return function(value) choices[name] = value end end

function SysSettingsEvent:Start()
  Controls.Slider(self, 'Sound/Music/Slider', choices.music, function(volume)
    choices.music = volume
    DanceStage.song:SetLoudness()
  end)
  Controls.Slider(self, 'Sound/Effects/Slider', choices.effects, function(volume)
    choices.effects = volume
    Host.WidgetTools.soundVolume = volume
  end)
  Controls.Slider(self, 'Sound/Voices/Slider', choices.voices, keep 'voices')

  local function change(name)
    return function(value)
      choices[name] = value
      self.stage:GetComponent(Host.LuaBehaviour).luaClass:Show()
    end
  end
  Controls.Radio(self, 'Stage/Quality/Radio', choices.quality, change 'quality')
  Controls.Switch(self, 'Stage/Fans/Switch', choices.fans, change 'fans')
  Controls.Number(self, 'Play/Speed/Number', choices.noteSpeed, keep 'noteSpeed')
  Controls.Switch(self, 'Play/Combo/Switch', choices.combo, keep 'combo')
  Controls.Switch(self, 'Play/Pauses/Switch', choices.pauses, keep 'pauses')
end

--- The lights may have changed in the lobby, and so may the language.
function SysSettingsEvent:OnEnable() self:OfferLights() end
function SysSettingsEvent:OfferLights()
  local lights = self.lights:GetComponent(Host.LuaBehaviourAll).luaClass
  local names = {texts:GetMessageTxt(54), texts:GetMessageTxt(55), texts:GetMessageTxt(56)}
  Controls.DropDown(self, 'Stage/Lights/List', names, lights.colors, function(number) lights:Choose(number) end)
end

function SysSettingsEvent:Slide(name, value) Controls.Tell(self.transform:Find(name .. '/Slider').sceneObject, value) end
function SysSettingsEvent:OnMusicSliderChange(volume) self:Slide('Sound/Music', volume) end
function SysSettingsEvent:OnVoiceSliderChange(volume) self:Slide('Sound/Voices', volume) end
function SysSettingsEvent:OnClose() Screen.current:ChangeTo 'Lobby' end
