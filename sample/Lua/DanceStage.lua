-- The game's package: a stage, a dancer, and songs to dance to.
DanceStage = {}

function DanceStage.Init()
  Host.SoundTools.Init()
  DanceStage.song = require 'Lua.DanceStage.Song'()
  DanceStage.song:Play()
  for _, part in ipairs {
    'Shaders', 'MonoToScript', 'WidgetTemplateMgr', 'UILabelExtLua', 'DefaultFont',
    'Controls', 'UIInputCrtl', 'UIVoiceCtrl', 'UIDragPanelLoadTip', 'UIItemContent', 'EffectPlayer', 'Tips',
    'MessageBoxEvent', 'Language', 'LogoRotation', 'LogoLogic', 'PlatformControl',
    'Screen', 'Lobby', 'Settings', 'Chat', 'Songs', 'Result', 'Prizes', 'Tour',
  } do
    require('Lua.Interface.' .. part)
  end
  for _, component in ipairs {
    'StageCamera', 'Dancer', 'Fans', 'Touches', 'Notes', 'StageLights', 'LiveScreens', 'ScoreBoard',
  } do
    require('Lua.DanceStage.' .. component)
  end
  for _, part in ipairs {
    'StoredClip', 'StageShow', 'CameraAutoControl', 'CameraTrack', 'LightTrack', 'DancerTrack', 'BrovaTimelineMgr',
  } do
    require('Lua.Show.' .. part)
  end
  require 'Lua.Network.Collector'
  require 'Lua.Network.ClientNetwork'
  require 'Lua.Network.SdkCallbackMessage'
  Screen.Open 'Logo'
end
